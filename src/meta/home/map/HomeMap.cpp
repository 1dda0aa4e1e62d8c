#include "meta/home/map/HomeMap.h"

#include "engine/data/Types.h"
#include "engine/render/Camera.h"

namespace home {

REGISTER_TYPE(HomeMap)

}  // namespace home
