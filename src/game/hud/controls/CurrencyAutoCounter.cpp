/*
 * Listens to the save while enabled and copies each new total of its own currency to the HUD.
 * Changes made while it is disabled don't reach it.
 */
#include "game/hud/controls/CurrencyAutoCounter.h"

#include "engine/data/Types.h"
#include "game/core/data/GameSaveData.h"
#include "game/hud/GameHudManager.h"

namespace game {

void CurrencyAutoCounter::DeferredOnEnable() {
    if (auto* save = GameSaveData::Instance()) save->CurrencyChanged.Add(this, &CurrencyAutoCounter::OnCurrencyChanged);
}

void CurrencyAutoCounter::DeferredOnDisable() {
    if (auto* save = GameSaveData::Instance())
        save->CurrencyChanged.Remove(this, &CurrencyAutoCounter::OnCurrencyChanged);
}

void CurrencyAutoCounter::OnCurrencyChanged(int currency, int total, int, const std::string&) {
    GameHudManager* hud = GameHudManager::Instance();
    // The event is raised with the currency as a number, so other currencies are filtered out
    // here.
    if (hud && currency == static_cast<int>(_currentcy)) hud->SetCurrency(_currentcy, total);
}

REGISTER_TYPE(CurrencyAutoCounter)

}  // namespace game
