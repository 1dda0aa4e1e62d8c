/*
 * Registers the two map point components as engine types.
 */
#include "meta/city/map/MapPoint.h"

#include "engine/data/Types.h"

namespace city {

REGISTER_TYPE(MapPoint)
REGISTER_TYPE(MapPoints)

}  // namespace city
