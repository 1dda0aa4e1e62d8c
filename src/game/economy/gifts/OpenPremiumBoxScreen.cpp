#include "game/economy/gifts/OpenPremiumBoxScreen.h"

#include "engine/data/Types.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/hud/screens/ScreenMotion.h"
#include "ui/controls/buttons/RewardedVideoButtonModule.h"

namespace game {

using namespace ScreenMotion;

static constexpr float duration = 0.5f;
static constexpr float closeButtonDelay = 3;

void OpenPremiumBoxScreen::Awake() {
    _closeButton->Clicked.Add(this, &OpenPremiumBoxScreen::Close);
    _openBoxButton->SetAdsPlacement("ad_rewarded_premium_box");
    _openBoxButton->AdImpressionCompleted.Add(this, [this](const framework::AdsImpressionResult& video) {
        if (video.IsWatched) CloseWith({.ShouldOpenBox = true});
    });
}

void OpenPremiumBoxScreen::OnLoaded() {
    UIScreen::OnLoaded();
    ForceRebuildLayoutImmediate();
    FadeIn(this, *_shade, duration);
    const float delay = _text ? 0.1f : 0;
    if (_text) PopIn(this, *_text, duration, delay);
    PopIn(this, *_openBoxButton, duration, delay);
    AnalyticsHelper::TrackRewardedVideoOffer(*_openBoxButton);
    OfferLate(*_closeButton, duration, closeButtonDelay);
}

void OpenPremiumBoxScreen::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    args.Suppress();
    if (IsInteractable() && _closeButton->IsInteractable()) Close();
}

void OpenPremiumBoxScreen::Close() {
    ClosingStarted();
    engine::Tweens::Kill(this);
    Withdraw(*_closeButton, duration);
    if (_text) PopOut(this, *_text, duration);
    PopOut(this, *_openBoxButton, duration);
    FadeOut(this, *_shade, duration).OnComplete(this, [this] { UIScreen::Close(); });
}

REGISTER_TYPE(OpenPremiumBoxScreen)

}  // namespace game
