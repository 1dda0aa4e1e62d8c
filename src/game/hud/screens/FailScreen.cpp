/*
 * Runs the choice after a failed level: restart by button, or skip once the rewarded video was
 * watched. Both go through Choose, which stores the result, locks the screen, shows an
 * interstitial if asked to, and then closes.
 */
#include "game/hud/screens/FailScreen.h"

#include "engine/data/Types.h"
#include "framework/device/AdsService.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/hud/screens/ScreenMotion.h"
#include "ui/controls/buttons/RewardedVideoButtonModule.h"

namespace game {

using namespace ScreenMotion;

static constexpr float failPopTime = 0.4f;

void FailScreen::Awake() {
    _restartButton->Clicked.Add(this, [this] { Choose(ResultCode::Restart); });
    _skipButton->SetAdsPlacement("ad_rewarded_skip_level");
    _skipButton->AdImpressionCompleted.Add(this, [this](const framework::AdsImpressionResult& video) {
        if (video.IsWatched) Choose(ResultCode::Skip);
    });
    MakeRoomForBanner(*_restartButton, 100);
    MakeRoomForBanner(*_skipButton, 100);
}

void FailScreen::OnLoaded() {
    UIScreen::OnLoaded();
    ForceRebuildLayoutImmediate();
    FadeIn(this, *_shade, failPopTime);
    PopIn(this, *_textHolder, failPopTime, 0.1f);
    PopIn(this, *_restartButton, failPopTime, 0.2f);
    _skipButton->Owner().SetActive(Parameters.ShowSkipButton);
    if (!Parameters.ShowSkipButton) return;
    PopIn(this, *_skipButton, failPopTime, 0.3f);
    AnalyticsHelper::TrackRewardedVideoOffer(*_skipButton);
}

void FailScreen::Choose(ResultCode choice) {
    Result = choice;
    SetInteractable(false);
    framework::IAdsService* ads = framework::AdsService::Instance();
    if (!ads || !Parameters.ShowInterstitial) return Close();
    ads->ShowInterstitial("ad_interstitial_stuff_snap", [screen = engine::Ref<FailScreen>(this)](const auto&) {
        // The ad may outlast the screen, so the callback holds a Ref and tests it.
        if (screen) screen->Close();
    });
}

void FailScreen::Close() {
    ClosingStarted();
    // Closing may start during the opening, whose tweens would pull the same objects the other
    // way.
    engine::Tweens::Kill(this);
    float delay = 0.1f;
    if (_skipButton->Owner().IsActiveInHierarchy()) {
        PopOut(this, *_skipButton, failPopTime, delay);
        delay = 0.2f;
    }
    PopOut(this, *_restartButton, failPopTime, delay);
    PopOut(this, *_textHolder, failPopTime, delay + 0.1f);
    // With the skip button shown, delay is 0.2: the text leaves at 0.3 and takes 0.4, and the
    // shade fades for 0.7, so both end together before the base class closes the screen.
    FadeOut(this, *_shade, delay + 0.5f).OnComplete(this, [this] { UIScreen::Close(); });
}

REGISTER_TYPE(FailScreen)

}  // namespace game
