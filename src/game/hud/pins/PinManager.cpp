#include "game/hud/pins/PinManager.h"

#include "engine/data/Types.h"

namespace game {

REGISTER_TYPE(PinManager)

}  // namespace game
