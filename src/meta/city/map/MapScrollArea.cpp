#include "meta/city/map/MapScrollArea.h"

#include "engine/data/Types.h"

namespace city {

REGISTER_TYPE(MapScrollArea)

}  // namespace city
