#include "game/economy/energy/EnergyCounter.h"

#include "engine/data/Types.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/energy/EnergyController.h"

namespace game {

void EnergyCounter::SetVisible(bool visible) {
    const GameManager* game = GameManager::Instance();
    Owner().SetActive(visible && game && game->EnergyController().IsEnergyAvailable());
}

REGISTER_TYPE(EnergyCounter)

}  // namespace game
