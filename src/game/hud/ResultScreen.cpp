/*
 * Pays the level's reward while the screen loads, so the continue button only closes it. The
 * labels show the amounts from `Parameters`, and `Pay` books the same amounts in the save and then
 * lets the HUD counters run up to the new totals. The counters it raises stay on top until
 * `OnDestroy` lowers them.
 */
#include "game/hud/ResultScreen.h"

#include "engine/core/Text.h"
#include "engine/data/Types.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/GameSaveData.h"
#include "game/hud/GameHudManager.h"
#include "ui/controls/CurrencyControl.h"

namespace game {

static constexpr float countingTime = 0.8f;

void ResultScreen::OnLoaded() {
    UIScreen::OnLoaded();
    _gems->SetValue("+" + engine::TextArgument(Parameters.Reward).Text());
    _stars->SetValue("+" + engine::TextArgument(Parameters.StarsReward).Text());
    // The photo is optional twice: a layout may lack the image, and a result without a photo hides
    // it.
    if (_roomPhoto) {
        _roomPhoto->Owner().SetActive(Parameters.RoomPhoto != nullptr);
        _roomPhoto->SetSprite(Parameters.RoomPhoto.Get());
    }
    _continueButton->Clicked.Add(this, &ResultScreen::OnContinue);
    Pay();
}

void ResultScreen::Pay() {
    GameSaveData& save = *GameSaveData::Instance();
    const auto pay = [&](Currency currency, int amount) {
        const int total = save.Change(currency, amount, "level_reward");
        GameHudManager* hud = GameHudManager::Instance();
        // The save is already changed here, so without a HUD only the display is skipped.
        if (!hud) return;
        hud->SetResourcesVisible(true);
        hud->GetCurrencyControl(static_cast<int>(currency)).SetOnTop(true);
        hud->SetCurrency(currency, total, countingTime);
    };
    pay(Parameters.Currency, Parameters.Reward);
    pay(Currency::Stars, Parameters.StarsReward);
}

void ResultScreen::OnContinue() { CloseWith({}); }

void ResultScreen::OnDestroy() {
    if (GameHudManager* hud = GameHudManager::Instance())
        for (const Currency currency : {Parameters.Currency, Currency::Stars})
            hud->GetCurrencyControl(static_cast<int>(currency)).SetOnTop(false);
    UIScreen::OnDestroy();
}

REGISTER_TYPE(ResultScreen)

}  // namespace game
