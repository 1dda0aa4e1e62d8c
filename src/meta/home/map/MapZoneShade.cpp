/*
 * Registers MapZoneShade, whose methods are all inline in its header.
 */
#include "meta/home/map/MapZoneShade.h"

#include "engine/data/Types.h"

namespace home {

REGISTER_TYPE(MapZoneShade)

}  // namespace home
