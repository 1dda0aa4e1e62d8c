/*
 * Fills and animates the card of a time-locked level and turns button presses into an unlock.
 * Initialize picks the buttons, and a subscription change picks the pay buttons anew. Show fills
 * the card for the active level and pops its elements in, with input off until the last one is
 * there. The window does not unlock the level itself: after a payment or a watched video it calls
 * _unlockAction, which its owner supplies. Show and Hide both first kill the tweens that carry the
 * window as id.
 */
#include "meta/events/location/UnlockLevelWindow.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "engine/services/Publisher.h"
#include "engine/text/Text.h"
#include "engine/tween/TransformTweens.h"
#include "framework/device/AdsService.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/data/Currency.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "game/economy/purchases/SubscriptionHandler.h"
#include "game/economy/store/StoreRules.h"
#include "meta/city/overlays/PopInCard.h"
#include "meta/events/EventViews.h"

#include <utility>

namespace events {

using engine::Ease;
using game::GameManager;
namespace Tweens = engine::Tweens;

static bool ArePurchasesEnabled() { return engine::Publisher::Current().ArePurchasesEnabled(); }

// Set-up.

void UnlockLevelWindow::Initialize(std::function<void()> unlockAction, std::function<void()> closeAction) {
    if (game::GameSettings::Instance().EnableBanner) MoveUp(100);
    _unlockAction = std::move(unlockAction);
    _closeButton->Clicked.Add(this, std::move(closeAction));
    // ConfigureButtons hands _unlockAction on to the video handler, so the action must be set by
    // now.
    ConfigureButtons();
    // The store that this window opens sells subscriptions.
    if (auto* subscription = game::SubscriptionHandler::Instance())
        subscription->SubscriptionStateChanged.Add(this, [this](bool) { ShowPayButtons(); });
    Owner().SetActive(false);
}

void UnlockLevelWindow::MoveUp(float distance) {
    RectTransform().SetAnchoredPosition(RectTransform().AnchoredPosition() + engine::Vector2{0, distance});
}

// Runs again after each subscription change, so it sets both pay buttons from the current state
// instead of switching one of them. With purchases off, both are hidden.
void UnlockLevelWindow::ShowPayButtons() {
    const bool canBuy = ArePurchasesEnabled(), isSubscriber = game::IapServiceHelper::HasAnySubsciption();
    _unlockByTicketsButton->Owner().SetActive(canBuy && !isSubscriber);
    _unlockByFreeButton->Owner().SetActive(canBuy && isSubscriber);
    if (isSubscriber) _skipButtonsContainer->Owner().SetActive(false);
}

void UnlockLevelWindow::ConfigureButtons() {
    const bool canBuy = ArePurchasesEnabled();
    const bool canSkip = game::GameSettings::Instance().SpecialEventsSettings.IsLevelUnlockWithAdsEnabled && canBuy &&
                         !game::IapServiceHelper::HasAnySubsciption();
    _unlockByAdsButton->Owner().SetActive(!canBuy);
    _skipButtonsContainer->Owner().SetActive(canSkip);
    ShowPayButtons();

    _unlockByTicketsButton->Clicked.Add(this, &UnlockLevelWindow::TryUnlockByTickets);
    _unlockByFreeButton->Clicked.Add(this, &UnlockLevelWindow::TryUnlockByTickets);
    if (!canBuy) SetUpVideo(*_unlockByAdsButton, "ad_rewarded_event_level_unlock", _unlockAction);
    if (canSkip) {
        SetUpVideo(*_skipButton, "ad_rewarded_event_level_skip_timer", [this] { TrySkipUnlockTimeLevel(); });
        // Adds to the banner's shift: with a banner and a container 120 high, the window ends at
        // 100 - 120 = -20 from its template position.
        MoveUp(-_skipButtonsContainer->Height());
    }
}

void UnlockLevelWindow::SetUpVideo(ui::RewardedVideoButtonModule& button, const std::string& placement,
                                   std::function<void()> onWatched) {
    button.SetAdsPlacement(placement);
    game::AnalyticsHelper::TrackRewardedVideoOffer(placement);
    button.AdImpressionCompleted.Add(this,
                                     [onWatched = std::move(onWatched)](const framework::AdsImpressionResult& result) {
                                         if (result.IsWatched) onWatched();
                                     });
}

// Showing.

void UnlockLevelWindow::Show(std::shared_ptr<SpecialEventLocation> location,
                             const SpecialEventViewContent* viewContent) {
    Tweens::Kill(this);
    Owner().SetActive(true);
    _windowRoot->SetInteractable(false);
    _location = std::move(location);
    // Fill comes before PopIn, which gives a step only to active elements, and Fill decides that
    // for the reward.
    Fill(viewContent);
    PopIn();
}

void UnlockLevelWindow::Fill(const SpecialEventViewContent* viewContent) {
    const int index = _location->ActiveLevelIdx();
    const SpecialEventLocationSettings& settings = _location->Settings();
    _unlockPrice->SetValue(engine::Fill("{0}", {settings.GetLevelUnlockPrice(index)}));
    _previewImage->SetSprite(viewContent ? viewContent->GetLevelPreview(_location->ActiveLevelId()) : nullptr);
    _level->SetValue(engine::Fill("{0}", {index + 1}));
    // The interval is in seconds and a part of a minute is dropped: 5430 becomes 90.
    const int minutes = static_cast<int>(settings.GetLevelUnlockInterval(index) / 60);
    EventViews::SetArgument(*_skipRVText, engine::Fill("{0}", {minutes}));
    Update();

    // The cell measures its model, so it must not be shrunk by the last closing.
    for (engine::Transform* part : {&_windowRoot->GetTransform(), &_reward->GetTransform()})
        part->SetLocalScale(engine::Vector3::One);
    const auto reward = _location->GetReward(index);
    _reward->Owner().SetActive(reward != nullptr);
    if (reward) EventViews::ShowRewardItem(*_rewardItem, *reward);
}

void UnlockLevelWindow::PopIn() {
    using city::PopInCard::ShowElement;
    ShowElement(*_title, 2, this);
    ShowElement(*_preview, 3, this);
    // The stars take the place of step 4 and follow each other by 0.1 seconds: with an
    // OpenElementDelay of 0.1, three stars start at 0.4, 0.5 and 0.6.
    float delay = 4 * game::GameSettings::Instance().OpenElementDelay;
    for (const auto& star : _stars) {
        Tweens::Scale(*star, 1, 1).From(0).SetDelay(delay).SetEase(Ease::OutElastic).SetUnscaled().SetId(this);
        delay += 0.1f;
    }
    // A hidden element uses up no step, so the pop-in has no gap. With the reward and the skip
    // buttons hidden and the other four active, those take steps 5 to 8 and the close button takes
    // 9.
    int step = 5;
    for (engine::RectTransform* element :
         {_lockIcon.Get(), _timerPanel.Get(), _reward.Get(), &engine::RectOf(*_skipText), _unlockButtonsContainer.Get(),
          _skipButtonsContainer.Get()})
        if (element->Owner().IsActive()) ShowElement(*element, step++, this);
    ShowElement(_closeButton->GetTransform(), step, this).OnComplete(this, [this] {
        _windowRoot->SetInteractable(true);
    });
    city::PopInCard::Show(*_windowRoot, this).LinkTo(this);
}

engine::Tween UnlockLevelWindow::Hide() {
    _windowRoot->SetInteractable(false);
    // Must come before the hiding starts, since that is started for the same window. It also stops
    // a pop-in that is still running, whose end would turn input on again.
    Tweens::Kill(this);
    return city::PopInCard::Hide(*_windowRoot, this);
}

void UnlockLevelWindow::Update() {
    if (_location) EventViews::ShowCountdown(*_timer, _location->NextLevelUnlockDateTime());
}

// Unlocking.

void UnlockLevelWindow::TryUnlockByTickets() {
    game::GameSaveData& save = *game::GameSaveData::Instance();
    const int price = _location->Settings().GetLevelUnlockPrice(_location->ActiveLevelIdx());
    // Exactly the price is enough: 10 tickets for a price of 10 unlock the level and leave 0. With
    // too few, the store opens if it can, and the level stays locked.
    if (save.Get(game::Currency::Tickets) >= price) {
        save.Change(game::Currency::Tickets, -price, NextLevelUnlockPlacement);
        _unlockAction();
    } else if (game::CanOpenStore()) {
        GameManager::ShowStoreScreen();
    }
}

void UnlockLevelWindow::TrySkipUnlockTimeLevel() {
    // Takes one whole interval off the wait: with 90 minutes left and an interval of 60, 30 remain
    // and the countdown goes on from there. The unlock follows only when the time has come.
    _location->ChangeNextLevelUnlockDateTime(
        -_location->Settings().GetLevelUnlockInterval(_location->ActiveLevelIdx()));
    if (_location->IsLevelUnlocked()) _unlockAction();
}

REGISTER_TYPE(UnlockLevelWindow)

}  // namespace events
