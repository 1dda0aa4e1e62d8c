/*
 * Runs a series of gift box openings as one coroutine. Awake wires the buttons, OnLoaded presents
 * the first box, and a tap or a paid use of the pay button starts Collect, which fills the reel,
 * saves the result, plays the opening, the spin and the flight, and then presents another box or
 * closes. _collectedItemsCount decides whether a box is free and whether one follows; Grant raises
 * it before the animations, so later checks already refer to the following box. The pay button's
 * tweens have an id of their own and have to be killed apart from the screen's.
 */
#include "game/economy/gifts/GiftsScreen.h"

#include "engine/data/Types.h"
#include "engine/tween/TransformTweens.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/effects/Vfx.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/gifts/GiftBox.h"
#include "game/economy/gifts/GiftRules.h"
#include "game/economy/gifts/GiftsScreenItem.h"
#include "game/economy/gifts/GiftsScreenItemsReel.h"
#include "game/economy/purchases/SubscriptionHandler.h"
#include "game/hud/controls/ComplexButton.h"
#include "game/hud/screens/ScreenMotion.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/catalogue/ItemsLibrary.h"
#include "meta/events/SpecialEventsController.h"
#include "meta/events/data/SpecialEventsSettings.h"
#include "meta/home/HomeUtils.h"
#include "ui/animation/Confetti.h"
#include "ui/animation/TweenExtensions.h"
#include "ui/controls/buttons/ZephraButton.h"

#include <algorithm>

namespace game {

using namespace ScreenMotion;
using engine::Ease;
using engine::Sequence;
using engine::Vector3;
namespace Tweens = engine::Tweens;

// Includes the predefined item: with one, 8 random items are drawn and it becomes the ninth.
static constexpr int desiredItemsCount = 9;
static constexpr float duration = 0.4f;
static constexpr float closeButtonDelay = 3;

// Reports the step only while exactly one level is completed, so later visits to the screen add
// nothing to the tutorial funnel.
static void TrackAfterFirstLevel(const char* step) {
    if (GameSaveData::Instance()->CompletedLevelsCount() == 1) AnalyticsHelper::TrackTutorialStep(step);
}

// Three uncollected items are the minimum; with two left, no further box is offered.
bool GiftsScreen::IsAvailable() { return ItemsLibrary::Instance().GetNotCollectedStuffCount() > 2; }

// Offering a box.

void GiftsScreen::Awake() {
    _rewardedVideoButton->UseCompleted.Add(this, [this](ComplexButton&, ButtonContainerBase&, bool isPaid) {
        if (isPaid) StartCollecting(true);
    });
    _openButton->Clicked.Add(this, [this] { StartCollecting(false); });
    _closeButton->Clicked.Add(this, &GiftsScreen::Close);
    _rewardedVideoButton->Owner().SetActive(false);
    _homeButton->Owner().SetActive(false);
    HoldBack(*_closeButton);

    // Without a subscription the pay button may have nothing to offer, which would leave no way out.
    if (SubscriptionHandler* subscription = SubscriptionHandler::Instance())
        subscription->SubscriptionStateChanged.Add(this, [this](bool) {
            // The pay button being active marks the paid stage. During the free stage the open
            // button is the way on, so no close button is needed yet.
            const bool isOffering = _rewardedVideoButton->Owner().IsActive();
            if (isOffering && !_closeButton->Owner().IsActive()) StartCloseButton(0);
        });

    MakeRoomForBanner(*_rewardedVideoButton, 100);
    MakeRoomForBanner(*_openButton, 100);
    MakeRoomForBanner(*_closeButton, 100);
}

void GiftsScreen::OnLoaded() {
    _rewardedVideoButton->Initialize("ad_rewarded_gift_box", "ad_rewarded_gift_box");
    if (IsNextBoxFree()) TrackAfterFirstLevel("item_box_1");
    // An event's reward opens above the event's map, whose own 3D elements must stay behind it.
    if (Parameters.ConcreteReward) SetPlaneDistance(PlaneDistance() - 100);
    _reel->Owner().SetActive(false);
    for (const auto& box : {_giftBox1, _giftBox2, _giftBox3}) box->SetVisible(false);

    FadeIn(this, *_shade, duration);
    // Has to come before the pop-ins, because it sets _giftBox, which one of them animates.
    ShowNextBox();
    PopIn(this, *_caption, duration, 0.05f);
    PopIn(this, *_giftBox, duration, 0.1f);
    PopIn(this, *_description, duration, 0.15f);
    PopIn(this, *_openButton, duration, 0.2f);
    UIScreen::OnLoaded();
}

// With one free item and StuffBoxesForAds at 2, the counts 1 and 2 still allow a paid box, and at
// 3 the paid total reaches 2 and the series ends. An event's reward never has a successor.
bool GiftsScreen::HasNextBox() const {
    const int paidBoxesOpened = _collectedItemsCount - Parameters.FreeItemsCount;
    return !Parameters.ConcreteReward && IsAvailable() &&
           (IsNextBoxFree() || paidBoxesOpened < GameSettings::Instance().StuffBoxesForAds);
}

// Later animations go through _giftBox, so the choice between the three boxes is made here alone.
// The previous box must already be hidden, as this doesn't hide it.
void GiftsScreen::ShowNextBox() {
    _giftBox = Parameters.ConcreteReward ? _giftBox3 : IsNextBoxFree() ? _giftBox1 : _giftBox2;
    _giftBox->SetVisible(true);
    _giftBox->PlayIdle();
}

void GiftsScreen::ShowPayButton(float delay) {
    engine::Transform& button = _rewardedVideoButton->GetTransform();
    _openButton->Owner().SetActive(false);
    button.Owner().SetActive(true);
    PopIn(&button, button, duration, delay);
    // The idle bounce begins one second after the pop-in has ended: with a delay of 0.15 that is
    // 0.15 + 0.4 + 1 = 1.55 seconds. The wait carries the button's transform as its id, which lets
    // PopOutOffer cancel it.
    Tweens::Wait(delay + duration + 1).SetId(button).OnComplete(&button, [&button] {
        ui::TweenExtensions::BounceInfinite(button, 0.03f, 0.18f);
    });
    StartCloseButton(delay);
}

// Subscribers get no close button. For others a button that is already active pops in with the
// rest, while an inactive one is held back: a delay of 0.15 becomes 3.15 seconds.
void GiftsScreen::StartCloseButton(float delay) {
    const SubscriptionHandler* subscription = SubscriptionHandler::Instance();
    if (subscription && subscription->HasAnySubscription()) return;
    if (_closeButton->Owner().IsActive())
        PopIn(this, *_closeButton, duration, delay + 0.05f);
    else
        OfferLate(*_closeButton, duration, delay + closeButtonDelay);
}

// The delay is a step, not a total: 0.05 staggers the parts at 0.05, 0.1 and 0.15 seconds, and 0
// sends them off together.
void GiftsScreen::PopOutOffer(float delay) {
    // Ends the pay button's pending wait, which killing the screen's own tweens wouldn't reach.
    Tweens::Kill(_rewardedVideoButton->GetTransform());
    PopOut(this, *_description, duration, delay);
    PopOut(this, *_openButton, duration, 2 * delay);
    PopOut(this, *_rewardedVideoButton, duration, 2 * delay);
    if (_closeButton->Owner().IsActive()) PopOut(this, *_closeButton, duration, 3 * delay);
}

// Opening a box.

Stuff* GiftsScreen::GetPredefinedItem() const {
    ItemsLibrary& library = ItemsLibrary::Instance();
    if (Parameters.ConcreteReward) {
        engine::Guid guid;
        return engine::Guid::TryParse(Parameters.ConcreteReward->RewardGuidText, guid) ? library.GetStuff(guid)
                                                                                       : nullptr;
    }
    const GameSettings& settings = GameSettings::Instance();
    if (const auto planned =
            GiftRules::NextPredefinedItem(settings, GameSaveData::Instance()->CollectedStuff(),
                                          home::HomeUtils::GetCurrentHomeActiveZoneIdx(), !IsNextBoxFree()))
        return library.GetStuff(*planned);
    const std::vector<Stuff*> random = library.GetRandomNotCollectedStuff(1, GiftRules::AllPredefinedItems(settings));
    return random.empty() ? nullptr : random.front();
}

// The target goes last and its index is handed to the reel, so the returned item and the one the
// spin stops on are the same. Without a predefined item the last random one takes that role. An
// event's reel holds at most its single item.
Stuff* GiftsScreen::FillReel() {
    Stuff* predefined = GetPredefinedItem();
    std::vector<Stuff*> items;
    if (!Parameters.ConcreteReward)
        items = ItemsLibrary::Instance().GetRandomNotCollectedStuff(desiredItemsCount - (predefined ? 1 : 0));
    if (predefined) items.push_back(predefined);
    _reel->Owner().SetActive(true);
    // FlyHome squashes the reel's height to 0. The scale must be back before Initialize, since the
    // items are fitted to the world size of their cells.
    _reel->GetTransform().SetLocalScale(Vector3::One);
    _reel->Initialize(items, static_cast<int>(items.size()) - 1);
    SetFrameInFront(true);
    return items.empty() ? nullptr : items.back();
}

// Moves the frame along z alone: -700 brings it in front of the items, 0 puts it back.
void GiftsScreen::SetFrameInFront(bool inFront) {
    constexpr float deepestItem = 700;
    const Vector3 position = _itemsFrame->LocalPosition();
    _itemsFrame->SetLocalPosition({position.x, position.y, inFront ? -deepestItem : 0});
}

// A second tap is ignored while a box is still being opened.
void GiftsScreen::StartCollecting(bool isPaid) {
    if (!_collecting.IsRunning()) _collecting = StartRoutine(this, Collect(isPaid));
}

engine::Routine GiftsScreen::Collect(bool isPaid) {
    SetInteractable(false);
    // Granted at once, because the game may be closed while the box opens.
    Grant(FillReel(), isPaid);
    // The reel had to be active while its items were measured; now it stays hidden until the box
    // has opened.
    _reel->Owner().SetActive(false);
    PopOutOffer(0.05f);
    // Shared with the callback, because Close can stop this routine while the box is still
    // opening.
    const auto isOpen = std::make_shared<bool>(false);
    _giftBox->PlayOpen(false, [this] { _giftBoxVfx->Play(); }, [isOpen] { *isOpen = true; });
    co_yield engine::Until{[isOpen] { return *isOpen; }};
    _giftBox->SetVisible(false);

    _reel->Owner().SetActive(true);
    // Read before FlyHome, which takes the won item off the reel and so lowers the count. A single
    // item is shown without a spin.
    const bool spins = _reel->Count() > 1;
    if (spins) co_yield _reel->Spin();
    const engine::Ref<GiftsScreenItem> item = _reel->GetCurrentItem();
    if (item) {
        SetFrameInFront(false);
        const Sequence flight = FlyHome(*item);
        // After a spin the reel stays visible while it collapses. With a single item it is now
        // empty and disappears at once.
        _reel->Owner().SetActive(spins);
        co_yield flight;
        // Detached by FlyHome, the item is no longer reached by the reel's Clear and has to be
        // destroyed here. The awaited sequence lasts longer than the item's own, so its tweens are
        // done.
        Destroy(&item->Owner());
    }
    _reel->Clear();
    _reel->Owner().SetActive(false);
    co_yield engine::Seconds{0.1f};

    if (!HasNextBox()) {
        Close();
        co_return;
    }
    TrackAfterFirstLevel("item_box_2_ads");
    ShowNextBox();
    PopIn(this, *_giftBox, duration);
    PopIn(this, *_description, duration, 0.1f);
    if (IsNextBoxFree())
        PopIn(this, *_openButton, duration, 0.15f);
    else
        ShowPayButton(0.15f);
    co_yield engine::Seconds{0.2f};
    SetInteractable(true);
}

void GiftsScreen::Grant(const Stuff* item, bool isPaid) {
    GameSaveData& save = *GameSaveData::Instance();
    ++_collectedItemsCount;
    // Only free boxes of the normal series use up the saved stock, which stops at 0. An event's
    // reward leaves it alone.
    if (!isPaid && !Parameters.ConcreteReward) save.FreeGiftBoxes = std::max(save.FreeGiftBoxes - 1, 0);
    // An event's item may be missing from the catalogue; its skin is granted all the same.
    if (item) {
        save.AddCollectedStuff(item->Guid().value());
        // The total is taken after the item was added, so it includes this one.
        AnalyticsHelper::TrackCollectedItem("gift", item->AnalyticsId(), static_cast<int>(save.CollectedStuff().size()),
                                            isPaid ? ItemSource::Adverts : ItemSource::Free);
    }
    if (Parameters.ConcreteReward)
        GameManager::Instance()->SpecialEventsController().EventRewardReceived(*Parameters.ConcreteReward);
}

// Starts the item's flight and returns the longer animation of the home button, so that awaiting
// the result covers both.
Sequence GiftsScreen::FlyHome(GiftsScreenItem& item) {
    engine::RectTransform& home = *_homeButton;
    const float width = home.Width();
    home.Owner().SetActive(true);
    // Placed at its resting position just long enough to read the flight's target, then moved
    // aside by its own width, from where it slides in.
    home.SetAnchoredPosition({0, home.AnchoredPosition().y});
    const Vector3 target = home.Position() + Vector3::Left * 40;
    home.SetAnchoredPosition({width, home.AnchoredPosition().y});

    engine::Transform& won = item.GetTransform();
    // Taken off the reel and put under the screen, so that neither the reel's collapse nor its
    // Clear affects the won item.
    _reel->DetachItem(item);
    won.SetParent(&GetTransform());
    _confetti->Show();
    FeedbacksLibrary::Instance().GiftProgressComplete.Play();
    // Grows until 0.5 seconds, rests until 2.5, then shrinks into the target until 3.0.
    Sequence::New()
        .Append(Tweens::Scale(won, 2, 0.5f).SetEase(Ease::OutBack))
        .Wait(2)
        .Append(Tweens::Scale(won, 0, 0.5f).SetEase(Ease::InQuad))
        .Join(Tweens::Position(won, target, 0.5f).SetEase(Ease::InSine))
        .SetUnscaled()
        .SetId(item);
    Tweens::Scale(_reel->GetTransform(), engine::Coordinate::Y, 0, 0.5f).SetEase(Ease::OutExpo).SetUnscaled();

    // Slides in from 2.3 to 2.7 seconds, is in place when the item lands at 3.0, and is gone by
    // 3.6.
    return Sequence::New()
        .Wait(2.3f)
        .Append(Tweens::AnchoredPosition(home, engine::Coordinate::X, 0, duration).SetEase(Ease::OutExpo))
        .Wait(0.5f)
        .Append(Tweens::AnchoredPosition(home, engine::Coordinate::X, width, duration).SetEase(Ease::OutExpo))
        .SetUnscaled()
        .SetId(home);
}

// Closing.

void GiftsScreen::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    CloseOnBackButton(args, _closeButton->IsInteractable());
}

// Stopping the routine loses no gift, since Grant has already saved it. The old tweens are killed
// before the pop-outs start, because these use the same id. The base Close waits for the end of
// the fade.
void GiftsScreen::Close() {
    ClosingStarted();
    StopRoutine(_collecting);
    Tweens::Kill(this);
    PopOut(this, *_caption, duration);
    PopOut(this, *_giftBox, duration);
    PopOutOffer(0);
    FadeOut(this, *_shade, duration).OnComplete(this, [this] { UIScreen::Close(); });
}

REGISTER_TYPE(GiftsScreen)

}  // namespace game
