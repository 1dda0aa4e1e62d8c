/*
 * Pays currency into the save first, then shows it flying to the HUD; without a HUD the payment
 * still counts and only the flight is dropped.
 */
#include "game/economy/store/Rewards.h"

#include "engine/scene/Transform.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/hud/GameHudManager.h"

namespace game {

void GiveCurrency(Currency currency, int amount, const engine::Transform& source, const std::string& placement) {
    if (amount <= 0) return;
    GameSaveData::Instance()->Change(currency, amount, placement);
    FlyCurrency(currency, amount, source);
}

void FlyCurrency(Currency currency, int amount, const engine::Transform& source) {
    GameHudManager* hud = GameHudManager::Instance();
    if (!hud || amount <= 0) return;
    // The balance is passed as a function, so it is read from the save when the HUD calls it.
    hud->SetCurrencyWithFx(
        currency, amount, [currency] { return GameSaveData::Instance()->Get(currency); }, source.Position(),
        GameHudManager::CurrencyFxDuration);
    FeedbacksLibrary::Instance().FlyingCurrency.Play();
}

}  // namespace game
