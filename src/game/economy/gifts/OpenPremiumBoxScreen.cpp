/*
 * Shows the offer and reports the answer through the screen's output. A watched video closes with
 * ShouldOpenBox set, while the close button and the back button go through Close, which sets no
 * output. The close button arrives late, and the back button is tied to it.
 */
#include "game/economy/gifts/OpenPremiumBoxScreen.h"

#include "engine/data/Types.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/hud/screens/ScreenMotion.h"
#include "ui/controls/buttons/RewardedVideoButtonModule.h"

namespace game {

using namespace ScreenMotion;

static constexpr float popTime = 0.5f;
static constexpr float declineDelay = 3;

void OpenPremiumBoxScreen::Awake() {
    _closeButton->Clicked.Add(this, &OpenPremiumBoxScreen::Close);
    _openBoxButton->SetAdsPlacement("ad_rewarded_premium_box");
    _openBoxButton->AdImpressionCompleted.Add(this, [this](const framework::AdsImpressionResult& video) {
        // An ad that was broken off leaves the offer open for another try.
        if (video.IsWatched) CloseWith({.ShouldOpenBox = true});
    });
}

void OpenPremiumBoxScreen::OnLoaded() {
    UIScreen::OnLoaded();
    ForceRebuildLayoutImmediate();
    FadeIn(this, *_shade, popTime);
    const float delay = _text ? 0.1f : 0;
    if (_text) PopIn(this, *_text, popTime, delay);
    PopIn(this, *_openBoxButton, popTime, delay);
    AnalyticsHelper::TrackRewardedVideoOffer(*_openBoxButton);
    OfferLate(*_closeButton, popTime, declineDelay);
}

void OpenPremiumBoxScreen::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    CloseOnBackButton(args, _closeButton->IsInteractable());
}

void OpenPremiumBoxScreen::Close() {
    ClosingStarted();
    // Pending pop-ins would work against the pop-outs, which share their id, so they end first.
    engine::Tweens::Kill(this);
    Withdraw(*_closeButton, popTime);
    if (_text) PopOut(this, *_text, popTime);
    PopOut(this, *_openBoxButton, popTime);
    // The base Close has to wait until the fade is over, or the animation would be cut off.
    FadeOut(this, *_shade, popTime).OnComplete(this, [this] { UIScreen::Close(); });
}

REGISTER_TYPE(OpenPremiumBoxScreen)

}  // namespace game
