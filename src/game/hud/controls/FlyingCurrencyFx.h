#pragma once

#include "game/core/data/Currency.h"
#include "game/hud/controls/IconFlight.h"

/// Flies a currency's icons into its counter in the HUD. To grant a reward, use `GameHudManager::SetCurrencyWithFx`.
namespace game::FlyingCurrencyFx {

struct ShowOptions {
    game::Currency Currency = game::Currency::Gems;
    int CurrencyAmount = 0;
    bool SetCurrencyControlOnTop = true;
    /// A missing parent and target are those of the counter; a count below 1 follows from the amount.
    IconFlight Flight;
};

void Show(ShowOptions options);
int GetParticlesCountFor(int value, Currency currency);

}  // namespace game::FlyingCurrencyFx
