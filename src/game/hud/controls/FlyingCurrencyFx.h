#pragma once

#include "game/core/data/Currency.h"
#include "game/hud/controls/IconFlight.h"

/// Lets a currency's icons fly into its counter in the HUD. Reward givers use `GameHudManager::SetCurrencyWithFx`.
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
