/*
 * Registers a tutorial type whose ShouldBeShown neither shows nor finishes anything.
 */
#include "game/hud/tutorials/level/Tutorial_Zoom.h"

#include "engine/data/Types.h"

namespace game {

REGISTER_TYPE(Tutorial_Zoom)

}  // namespace game
