/*
 * Registers the home's scroll area, whose behaviour is inline or inherited.
 */
#include "meta/home/map/MapScrollArea.h"

#include "engine/data/Types.h"
#include "engine/render/Camera.h"

namespace home {

REGISTER_TYPE(MapScrollArea)

}  // namespace home
