#include "meta/home/map/MapScrollArea.h"

#include "engine/data/Types.h"

namespace home {

REGISTER_TYPE(MapScrollArea)

}  // namespace home
