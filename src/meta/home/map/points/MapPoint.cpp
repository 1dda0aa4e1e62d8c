/*
 * Registers MapPoint, whose methods are all inline in its header.
 */
#include "meta/home/map/points/MapPoint.h"

#include "engine/data/Types.h"

namespace home {

REGISTER_TYPE(MapPoint)

}  // namespace home
