#include "game/economy/energy/EnergyController.h"

#include "engine/data/Types.h"

namespace game {

REGISTER_TYPE(EnergyController)

}  // namespace game
