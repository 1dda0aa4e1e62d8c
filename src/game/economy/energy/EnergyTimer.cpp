/*
 * Polls the restore time each frame and prints it as a countdown.
 */
#include "game/economy/energy/EnergyTimer.h"

#include "engine/data/Types.h"
#include "engine/ui/Text.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/energy/EnergyController.h"

namespace game {

REGISTER_TYPE(EnergyTimer)

void EnergyTimer::UpdateState() {
    const GameManager* game = GameManager::Instance();
    // Until the game and its energy exist, the label keeps what it last showed.
    if (!game || !game->EnergyController().IsEnergyAvailable()) return;
    const float seconds = game->EnergyController().RestoreTime();
    // `NotRestoring` is the lowest float, so the sign alone tells whether a countdown runs.
    const bool isRunning = seconds >= 0;
    if (_autoHide) {
        _restoreTimer->Owner().SetActive(isRunning);
        if (_plate) _plate->SetActive(isRunning);
    }
    if (isRunning) _restoreTimer->SetValue(EnergyRules::TimerText(seconds));
}

}  // namespace game
