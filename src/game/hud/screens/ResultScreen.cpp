/*
 * Leads the player through the end of a level: stars or gift progress first, then the reward,
 * which can be multiplied. OnLoaded prepares the parts and AnimateIn picks the path. A gift that
 * is complete is offered or opened before ShowReward runs; otherwise the reward comes with the
 * opening animation. The choices on the reward end in TakeReward, which fills Result, flies the
 * currency to the HUD and then calls Close. _isRewardTaken makes sure that the reward is settled
 * once.
 */
#include "game/hud/screens/ResultScreen.h"

#include "engine/core/Errors.h"
#include "engine/data/Types.h"
#include "engine/maths/Numbers.h"
#include "engine/text/Text.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/device/AppReviewService.h"
#include "framework/device/AudioService.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/effects/Vfx.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/economy/gifts/GiftBoxController.h"
#include "game/economy/gifts/GiftItemController.h"
#include "game/economy/purchases/SubscriptionHandler.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/controls/ComplexButton.h"
#include "game/hud/controls/RewardControls.h"
#include "game/hud/screens/ScreenMotion.h"
#include "ui/animation/Confetti.h"
#include "ui/controls/buttons/ZephraButton.h"
#include "ui/localization/LocalizedTextModule.h"

#include <algorithm>
#include <utility>

namespace game {

using namespace ScreenMotion;
namespace Tweens = engine::Tweens;

static constexpr float closeButtonDelay = 3;
static constexpr float duration = 0.5f;
static constexpr float giftViewDuration = 0.4f;
// Also used by AnimateIn, which holds the reward back until the last star has started.
static constexpr float starInterval = 0.4f;
static constexpr float bannerLift = 120;

// Opening.

void ResultScreen::Awake() {
    _closeButton->Clicked.Add(this, &ResultScreen::OnCloseButtonClicked);
    _nextButton->Clicked.Add(this, &ResultScreen::OnCloseButtonClicked);

    ComplexButton& multiply = _ticketCurrencyRewardControl->Button();
    multiply.Initialize("ad_rewarded_gems_x3", "ad_rewarded_gems_x3");
    multiply.UseCompleted.Add(this, [this](ComplexButton&, ButtonContainerBase&, bool isPaid) {
        // A reward of 50 with a multiplier of 3 gives 150, and the clamped product can't overflow.
        // An unpaid use leaves the screen as it is.
        if (isPaid) TakeReward(engine::MulClamped(Parameters.Reward, Parameters.RewardMultiplier));
    });
    _giftRewardedVideoButton->Initialize("ad_rewarded_gift", "ad_rewarded_gift");
    _giftRewardedVideoButton->UseCompleted.Add(
        this, [this](ComplexButton&, ButtonContainerBase&, bool isPaid) { SetGiftOfferResult(isPaid); });

    // Without a subscription the pay button may have nothing to offer, which would leave no way out.
    if (SubscriptionHandler* subscription = SubscriptionHandler::Instance())
        subscription->SubscriptionStateChanged.Add(this, [this](bool) {
            const bool isOffering = IsGiftOffered() || _ticketCurrencyRewardControl->IsVisible();
            // StartCloseButton checks the subscription itself, so this brings the button in only
            // when none is held any more.
            if (isOffering && !_isRewardTaken && !_closeButton->Owner().IsActive()) StartCloseButton();
        });

    MakeRoomForBanner(*_ticketCurrencyRewardControl, bannerLift);
    MakeRoomForBanner(*_closeButton, bannerLift);
    MakeRoomForBanner(*_roomPhotoBorder, bannerLift);
    // The caption and _giftPercent are optional, so their uses are guarded by null checks.
    if (_caption) MakeRoomForBanner(*_caption, bannerLift);
}

void ResultScreen::OnLoaded() {
    // Remote config must not make the pay button a way to lose the reward.
    Parameters.RewardMultiplier = std::max(Parameters.RewardMultiplier, 1);
    SetUpReward();
    SetUpGift();
    framework::AudioService::Instance().StopMusic();
    _nextButton->Owner().SetActive(false);
    HoldBack(*_closeButton);
    // The screen shows either the gift's progress or the photo with its stars.
    _roomPhotoBorder->Owner().SetActive(!Parameters.ShowGiftProgress);
    _starsRoot->Owner().SetActive(!Parameters.ShowGiftProgress);
    if (!Parameters.ShowGiftProgress) SetUpStars();
    if (Parameters.RoomPhoto) _roomPhoto->SetSprite(Parameters.RoomPhoto.Get());
    _confetti->Show();
    FeedbacksLibrary::Instance().GiftProgressComplete.Play();

    UIScreen::OnLoaded();
    ForceRebuildLayoutImmediate();
    AnimateIn();
}

void ResultScreen::SetUpReward() {
    TicketCurrencyRewardControl& control = *_ticketCurrencyRewardControl;
    control.Hide(false);
    if (GameHudManager* hud = GameHudManager::Instance()) {
        hud->SetResourcesVisible(true);
        control.SetCurrency(hud->GetCurrencyDefinition(static_cast<int>(Parameters.Currency)));
    }
    control.SetReward(Parameters.Reward);
    control.SetRewardMultiplier(Parameters.RewardMultiplier);
    if (!Parameters.RewardText.empty())
        control.RewardText().Get<ui::LocalizedTextModule>()->SetCustomText(Parameters.RewardText);
    // The reward is captured by value, so the formatter doesn't depend on Parameters later.
    _closeButtonText->SetFormatter([reward = Parameters.Reward](const engine::Culture&, const std::string& text) {
        return engine::Fill(text, {reward});
    });
}

void ResultScreen::SetUpGift() {
    // A controller has to be chosen even without gift progress, because the lines below and Close
    // use it in any case.
    if (Parameters.GiftViewType == GiftViewType::GiftItem)
        _giftController = _giftViewController;
    else if (Parameters.GiftViewType == GiftViewType::GiftBox)
        _giftController = _giftBoxController;
    else
        throw engine::NotImplemented(
            engine::Fill("Gift type '{0}' is not implemented.", {static_cast<int>(Parameters.GiftViewType)}));

    if (_giftPercent) _giftPercent->Owner().SetActive(false);
    _giftRewardedVideoButton->Owner().SetActive(false);
    _giftController->Owner().SetActive(false);
    if (!Parameters.ShowGiftProgress) return;
    _giftController->SetGift(Parameters.GiftType);
    _giftController->SetProgress(Parameters.GiftProgress);
}

void ResultScreen::SetUpStars() {
    // Without a rating, be it switched off in the settings or negative, the first LevelSize stars
    // are shown, filled from the start.
    const bool isRated = GameSettings::Instance().EnableQualityStars && Parameters.QualityStars >= 0;
    for (std::size_t i = 0; i < _stars.size(); ++i) {
        engine::Image& star = *_stars[i];
        // With a rating of 2, stars 0 and 1 are earned and pop in after 0.4 and 0.8 seconds, and
        // the rest stay visible but empty. std::cmp_less keeps -1 from turning into a huge
        // unsigned number.
        const bool isEarned = std::cmp_less(i, Parameters.QualityStars);
        star.Owner().Parent()->SetActive(isRated || std::cmp_less(i, Parameters.LevelSize));
        star.SetFillAmount(!isRated || isEarned ? 1 : 0);
        if (!isRated || !isEarned) continue;
        star.GetTransform().SetLocalScale(engine::Vector3::Zero);
        engine::DelayedCall(static_cast<float>(i + 1) * starInterval, this, [this, i] { PopStar(i); });
    }
}

void ResultScreen::PopStar(std::size_t index) {
    engine::Image& star = *_stars[index];
    FeedbacksLibrary::Instance().GetStar.Play();
    Tweens::Tint(star, engine::Color::White, duration).From(engine::Color::White.WithAlpha(0));
    Tweens::Scale(star.GetTransform(), 1, duration).From(engine::Vector3::One * 2);
    if (index < _starsFX.size() && _starsFX[index]) _starsFX[index]->Play();
}

void ResultScreen::AnimateIn() {
    FadeIn(this, *_shade, duration);
    if (_caption) PopIn(this, *_caption, duration, 0.1f);
    const float delay = _caption ? 0.2f : 0.1f;
    if (Parameters.ShowGiftProgress) return ShowGiftProgress(delay);
    PopIn(this, *_roomPhotoBorder, duration, delay + 0.05f);
    PopIn(this, *_starsRoot, duration, delay + 0.1f);
    // With a caption and two stars this is 0.2 + 0.8 + 0.1 = 1.1 seconds, after the second star's
    // start at 0.8. A rating of -1 adds nothing.
    ShowReward(delay + static_cast<float>(std::max(Parameters.QualityStars, 0)) * starInterval + 0.1f);
}

// The gift.

void ResultScreen::ShowGiftProgress(float delay) {
    const float target = Parameters.GiftProgress + Parameters.GiftProgressDiff;
    // 0.6 plus 0.25 is 0.85, so the reward appears along with the progress; 0.75 plus 0.25 reaches
    // 1, and the reward waits for the gift.
    const bool isReached = target >= 1;
    _giftController->Owner().SetActive(true);
    if (_giftPercent && !_giftController->IsProgressViewEmbedded()) {
        _giftPercent->Owner().SetActive(true);
        PopIn(this, *_giftPercent, duration, delay);
    }
    PopIn(this, *_giftController, giftViewDuration, 0.1f);
    _giftController->SetProgressWithAnimation(target, delay + 0.7f, duration, [this, isReached] {
        if (!isReached) return;
        SetInteractable(true);
        OfferGift();
    });
    // Input stays locked until the progress animation has ended and OfferGift decides what comes
    // next.
    if (isReached)
        SetInteractable(false);
    else
        ShowReward(delay);
}

void ResultScreen::OfferGift() {
    // A gift that needs no video counts as unlocked at once.
    if (!Parameters.GiftForRewardedVideo) return SetGiftOfferResult(true);
    _giftRewardedVideoButton->Owner().SetActive(true);
    PopIn(this, *_giftRewardedVideoButton, duration);
    StartCloseButton();
}

bool ResultScreen::IsGiftOffered() const { return _giftRewardedVideoButton->Owner().IsActive(); }

void ResultScreen::SetGiftOfferResult(bool unlocked) {
    Result.IsGiftUnlocked = unlocked;
    // From here IsGiftOffered is false, so the next press of the close button takes the reward
    // instead of declining the gift.
    _giftRewardedVideoButton->Owner().SetActive(false);
    // The button may already be in view from the gift offer; the reward brings it in anew after
    // its own delay.
    HoldBack(*_closeButton);
    if (!unlocked) return ShowReward(0);
    // Blocks input while the gift opens, since ShowReward hasn't run yet.
    SetInteractable(false);
    _giftController->OpenGiftBoxWithAnimation([this] {
        SetInteractable(true);
        ShowReward(0);
    });
}

// The reward.

void ResultScreen::ShowReward(float delay) {
    if (Parameters.Reward > 0) {
        _ticketCurrencyRewardControl->Show(true, duration, delay);
        StartCloseButton();
    } else {
        _closeButton->SetInteractable(true);  // frees the back button
        _nextButton->Owner().SetActive(true);
        PopIn(this, *_nextButton, duration, delay);
    }
}

void ResultScreen::StartCloseButton() {
    const SubscriptionHandler* subscription = SubscriptionHandler::Instance();
    // Without a handler the player counts as not subscribed and gets the button.
    if (!subscription || !subscription->HasAnySubscription()) OfferLate(*_closeButton, duration, closeButtonDelay);
}

void ResultScreen::OnCloseButtonClicked() {
    if (IsGiftOffered())
        SetGiftOfferResult(false);
    else
        TakeReward(Parameters.Reward);
}

void ResultScreen::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    const bool reacts = IsInteractable() && _closeButton->IsInteractable();
    // Declining the gift keeps the screen open for the reward, so that press is suppressed, as is
    // one that comes while the close button is held back.
    if (!reacts || IsGiftOffered()) args.Suppress();
    if (reacts) OnCloseButtonClicked();
}

void ResultScreen::TakeReward(int reward) {
    // Lets only the first call through, so that a second one can't book the reward or start the
    // closing twice.
    if (std::exchange(_isRewardTaken, true)) return;
    Result.Reward = reward;
    Result.StarsReward = Parameters.StarsReward;
    // Only the part above the base reward is booked here: 150 taken for a base of 50 changes the
    // save by 100.
    if (reward != Parameters.Reward)
        GameSaveData::Instance()->Change(Parameters.Currency, reward - Parameters.Reward, "result_x3");
    if (GameHudManager* hud = GameHudManager::Instance()) {
        const auto fly = [hud](Currency currency, int amount, const engine::Component& source) {
            // The balance is read from the save through a callback, so the change above has to
            // come first.
            hud->SetCurrencyWithFx(
                currency, amount, [currency] { return GameSaveData::Instance()->Get(currency); },
                source.GetTransform().Position());
        };
        fly(Parameters.Currency, reward, _ticketCurrencyRewardControl->RewardValueText());
        fly(Currency::Stars, Parameters.StarsReward, *_starsRoot);
    }
    FeedbacksLibrary::Instance().FlyingCurrency.Play();

    SetInteractable(false);
    // Gives the currency half a second to fly. _isRewardTaken is set by then, so Close goes on to
    // the exit animation.
    Tweens::Wait(0.5f).SetUnscaled().OnComplete(this, [this] {
        auto& review = framework::AppReviewService::Instance();
        if (Parameters.AllowToShowRateApp && !review.HasImpressions()) review.TryRequestReview();
        Close();
    });
}

// Closing.

void ResultScreen::Close() {
    // Code may close the screen before the player has chosen.
    if (!_isRewardTaken) return TakeReward(Parameters.Reward);
    ClosingStarted();
    // Stops entrance tweens that carry the screen's id, before the exit tweens are started.
    Tweens::Kill(this);
    Withdraw(*_closeButton, duration);
    PopOut(this, *_nextButton, duration);
    float delay = 0;
    if (_ticketCurrencyRewardControl->IsVisible()) {
        delay = 0.1f;
        _ticketCurrencyRewardControl->Hide(true, duration, delay);
    }
    PopOut(this, *_roomPhotoBorder, duration, delay);
    PopOut(this, *_starsRoot, duration, delay);
    if (_caption) PopOut(this, *_caption, duration, delay);
    if (_giftPercent) {
        delay += 0.1f;
        PopOut(this, *_giftPercent, duration, delay);
    }
    PopOut(this, *_giftController, giftViewDuration, 0.1f);
    // With the reward and _giftPercent present, delay is 0.2, so the shade ends at 0.7 together
    // with the percent text, and the gift view is gone by 0.5. The base class closes the screen
    // only after that.
    FadeOut(this, *_shade, duration, delay).OnComplete(this, [this] { UIScreen::Close(); });
}

REGISTER_TYPE(ResultScreen)

}  // namespace game
