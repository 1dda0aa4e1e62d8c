#include "game/hud/screens/ResultScreen.h"

#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/device/AppReviewService.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/hud/GameHudManager.h"
#include "ui/animation/Confetti.h"
#include "ui/animation/TweenExtensions.h"
#include "ui/controls/values/CurrencyControl.h"

namespace game {

static constexpr float countingTime = 0.5f;
static constexpr float startTime = 0.4f;  // first the player sees what there is
static constexpr float flyingTime = 0.7f;
static constexpr float arrivalTime = startTime + flyingTime;

void ResultScreen::OnLoaded() {
    UIScreen::OnLoaded();
    _gems->SetValue("+" + engine::TextArgument(Parameters.Reward).Text());
    _stars->SetValue("+" + engine::TextArgument(Parameters.StarsReward).Text());
    if (_roomPhoto) {
        _roomPhoto->Owner().SetActive(Parameters.RoomPhoto != nullptr);
        _roomPhoto->SetSprite(Parameters.RoomPhoto.Get());
    }
    _continueButton->Clicked.Add(this, &ResultScreen::OnContinue);
    Pay();
    _confetti->Show();
    FeedbacksLibrary::Instance().GetStar.Play();
    Delayed(this, startTime, [this] {
        if (Parameters.Reward > 0) FlyToCounter(Parameters.Currency, *_gemIcon);
        if (Parameters.StarsReward > 0) FlyToCounter(Currency::Stars, *_starIcon);
    });
}

void ResultScreen::Pay() {
    GameSaveData& save = *GameSaveData::Instance();
    const auto pay = [&](Currency currency, int amount) {
        save.Change(currency, amount, "level_reward");
        GameHudManager* hud = GameHudManager::Instance();
        if (!hud) return;
        hud->SetResourcesVisible(true);
        hud->GetCurrencyControl(static_cast<int>(currency)).SetOnTop(true);
        // The counter waits for what flies into it, even if the screen is left before.
        engine::DelayedCall(arrivalTime, hud, [hud, currency] {
            hud->SetCurrency(currency, GameSaveData::Instance()->Get(currency), countingTime);
        });
    };
    pay(Parameters.Currency, Parameters.Reward);
    pay(Currency::Stars, Parameters.StarsReward);
}

void ResultScreen::FlyToCounter(Currency currency, const engine::Image& icon) {
    GameHudManager* hud = GameHudManager::Instance();
    if (!hud) return;
    const engine::Vector3 start = icon.GetTransform().Position();
    engine::Vector3 end = hud->GetCurrencyControl(static_cast<int>(currency)).Image().GetTransform().Position();
    end.z = start.z;
    FeedbacksLibrary::Instance().FlyingCurrency.Play();
    for (int i = 0; i < 5; ++i) {
        engine::SceneObject& flying = Clone(icon.Owner(), &Owner());
        flying.GetTransform().SetPosition(start);
        ui::TweenExtensions::FlyTo(flying.GetTransform(), end, flyingTime, -1, 200)
            .SetDelay(0.08f * static_cast<float>(i))
            .OnComplete(&flying, [&flying] { Destroy(&flying); });
    }
}

void ResultScreen::OnContinue() {
    // Nobody is in a better mood than who has just finished a room.
    auto& review = framework::AppReviewService::Instance();
    if (Parameters.AllowToShowRateApp && !review.HasImpressions()) review.TryRequestReview();
    CloseWith({});
}

void ResultScreen::OnDestroy() {
    if (GameHudManager* hud = GameHudManager::Instance())
        for (const Currency currency : {Parameters.Currency, Currency::Stars})
            hud->GetCurrencyControl(static_cast<int>(currency)).SetOnTop(false);
    UIScreen::OnDestroy();
}

REGISTER_TYPE(ResultScreen)

}  // namespace game
