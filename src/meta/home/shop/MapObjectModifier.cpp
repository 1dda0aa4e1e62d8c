/*
 * Runs one opening of the skin shop at a time, from building the cards to the sale and the closing
 * animation. Show fills _items; Close moves them to _closingItems, where they stay until
 * FinishClosing destroys them. A sale or a free skin goes through TakeSkinAndClose, which sets the
 * result that Close hands to the callback. The video button follows its own path of hiding, reward
 * and waiting, tied to the shop by _mapObject, which is set only while the shop is open.
 */
#include "meta/home/shop/MapObjectModifier.h"

#include "engine/data/Types.h"
#include "engine/time/Time.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/economy/purchases/SubscriptionHandler.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/controls/ComplexButton.h"
#include "meta/home/HomeUtils.h"
#include "meta/home/data/HomeData.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/objects/SkinnedMapObject.h"
#include "meta/home/shop/PurchaseSkinItem.h"
#include "meta/home/shop/ShopCommon.h"
#include "meta/home/shop/SpecialEventSkinItem.h"

#include <algorithm>

namespace home {

using game::Currency;
namespace Tweens = engine::Tweens;

static const HomeGeneralSettings& GeneralSettings() { return game::GameSettings::Instance().HomeGeneralSettings; }

void MapObjectModifier::Awake() {
    _closeButton->Clicked.Add(this, &MapObjectModifier::Close);
    _adsButton->Owner().SetActive(false);
    _adsButton->Initialize("ad_rewarded_home_get_money", "ad_rewarded_home_get_money");
    // Hidden at once when a use starts; OnAdsCompleted brings it back if the shop is still open.
    _adsButton->UseStarting.Add(this, [this](game::ComplexButton&) { HideAdsButton(false); });
    _adsButton->UseCompleted.Add(this, [this](auto&, auto&, bool success) { OnAdsCompleted(success); });
    SetVisible(false);
}

engine::RectTransform& MapObjectModifier::RootTransform() const { return *_root; }
engine::RectTransform& MapObjectModifier::ItemsRoot() const { return _itemsLayout->Rect(); }

void MapObjectModifier::SetVisible(bool visible) {
    // Compared with the current state first, so that showing or hiding twice does not change the
    // back button handling twice.
    if (visible != _root->Owner().IsActive()) ShopCommon::SetHandlesBackButton(*this, visible);
    _rootCanvasGroup->SetBlocksTouches(visible);
    _root->Owner().SetActive(visible);
}

// Opening and closing.

void MapObjectModifier::Show(SkinnedMapObject& object, Callback callback) {
    // An earlier opening ends first, so that its closing animation cannot hide this one.
    Close();
    // Close only starts the animation, and does nothing when the shop was already closing. Ending
    // it here removes the old cards and raises Closed before the new Showing.
    if (!_closingItems.empty()) FinishClosing();

    _mapObject = &object;
    _callback = std::move(callback);
    // Worked out once for each opening, so that the label and the gems paid out agree.
    _adsReward = HomeUtils::CalculateAdsReward(GeneralSettings(), &object.Data());
    _adsButtonText->SetValue("+" + std::to_string(_adsReward));
    _ticketButtonText->SetValue(_adsButtonText->Value());
    _rootCanvasGroup->SetInteractable(true);
    _itemsLayout->SetEnabled(true);
    SetVisible(true);
    ShopCommon::IgnoreTouchesWhileOpening(*this);

    for (const auto& skin : object.Skins())
        if (!skin->IsDefault() && skin->IsAvailable()) AddItem(*skin);
    // With three cards, these start at 0, 0.05 and 0.1 s, the close button at 0.2 s and the video
    // button at 0.25 s, or later if a cooldown is running.
    const auto count = static_cast<float>(_items.size());
    ShopCommon::PopIn(*_closeButton, (count + 1) * ShowItemDelay);
    ShowAdsButton((count + 2) * ShowItemDelay);
    SetPrices();
    SnapToSelectedItem();
    ProcessSpecialEventSkins();
    Showing();
}

void MapObjectModifier::Close() {
    // A second call during the closing animation ends here, so the callback runs once for each
    // opening.
    if (!_mapObject) return;
    _rootCanvasGroup->SetInteractable(false);
    std::exchange(_mapObject, nullptr)->HideSkinPreview();
    _itemsLayout->SetEnabled(false);
    ShopCommon::HideTutorials();
    ShopCommon::PopOut(*_closeButton);
    HideAdsButton(true);

    _closingItems = std::exchange(_items, {});
    engine::Tween last;
    // Each card starts later than the one before, so the tween of the last card marks the end of
    // them all. Without cards it stays empty and the shop finishes at once.
    for (std::size_t i = 0; i < _closingItems.size(); ++i)
        last = _closingItems[i]->Hide(static_cast<float>(i) * HideItemDelay);
    if (last)
        last.OnComplete(this, &MapObjectModifier::FinishClosing);
    else
        FinishClosing();

    // Both members are reset before the callback runs, so it can open the shop again without its
    // new state being overwritten.
    const bool purchased = std::exchange(_purchaseComplete, false);
    if (const Callback callback = std::exchange(_callback, {})) callback(purchased);
}

void MapObjectModifier::FinishClosing() {
    // The member is emptied before the loop, while the temporary keeps the cards until it ends.
    // Tweens are killed first so that none works on a destroyed card.
    for (const auto& item : std::exchange(_closingItems, {})) {
        Tweens::Kill(item);
        engine::DestroyNow(&item->Owner());
    }
    SetVisible(false);
    Closed();
}

void MapObjectModifier::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    args.Suppress();
    Close();
}

void MapObjectModifier::OnPointerClick(engine::PointerData& pointer) {
    // Swiping across the shop must not close it.
    if (!pointer.Dragged) Close();
}

// The cards.

void MapObjectModifier::AddItem(MapObjectSkin& skin) {
    MapObjectModifierItem* item = nullptr;
    if (skin.IsSpecialEventSkin()) {
        item = &engine::Clone(*_specialEventSkinItemTemplate, &_itemsLayout->Owner());
    } else {
        PurchaseSkinItem& offer = engine::Clone(*_purchaseSkinItemTemplate, &_itemsLayout->Owner());
        offer.Purchased.Add(this, &MapObjectModifier::OnItemPurchased);
        offer.NotEnoughMoney.Add(this, [this](PurchaseSkinItem&) { NotEnoughMoney(Currency::Gems); });
        offer.SetPurchased(skin.IsPurchased());
        item = &offer;
    }
    item->SetName("Item-" + std::to_string(_items.size()));
    item->SetSkin(skin);
    item->SetSelected(&skin == _mapObject->SelectedSkin());
    item->Selected.Add(this, &MapObjectModifier::OnItemSelected);
    // Uses the count before this card is added: the first card has no delay, the second 0.05 s.
    item->Show(static_cast<float>(_items.size()) * ShowItemDelay);
    _items.emplace_back(item);
}

void MapObjectModifier::SetPrices() {
    // By the home's current step, not by the object's own.
    const HomeMap& map = _mapObject->MapZone()->Map();
    const auto prices = map.Settings()->GetMapObjectPrices(map.Data()->ProgressionStepIndex);
    // Counts purchase cards only, so a special event card between them uses up no price, while a
    // skin already owned does. Cards beyond the list take its last price: prices of 100 and 200
    // give three cards 100, 200 and 200. The list must not be empty.
    std::size_t tier = 0;
    for (const auto& item : _items)
        if (const auto offer = engine::As<PurchaseSkinItem>(item))
            offer->SetPrice(prices[std::min(tier++, prices.size() - 1)]);
}

void MapObjectModifier::SnapToSelectedItem() {
    // The cards were added just now; without a rebuild their positions would be out of date.
    engine::Layout::Rebuild(ItemsRoot());
    float position = 0;
    if (const auto selected = std::ranges::find_if(_items, [](const auto& item) { return item->IsSelected(); });
        selected != _items.end()) {
        const engine::RectTransform& rect = RectOf(**selected);
        const float x = rect.AnchoredPosition().x;
        // Scrolls only if the card's left edge lies beyond the padding, so the first card leaves
        // the strip at its start. A card centred at 600 and 200 wide has its edge at 500; in a
        // strip 2000 wide the position becomes 0.3.
        if (x - rect.Width() / 2 > static_cast<float>(_itemsLayout->Padding().Left)) position = x / ItemsRoot().Width();
    }
    _scroll->StopMovement();
    _scroll->SetNormalizedPosition({position, 0});
}

void MapObjectModifier::ProcessSpecialEventSkins() {
    // Erasing the id makes each highlight work once. This runs after SnapToSelectedItem and
    // replaces its position with the end of the strip.
    for (const auto& skin : _mapObject->Skins())
        if (skin->IsSpecialEventSkin() && skin->IsAvailable() &&
            _mapObject->Data().HighlightedSpecialEventSkins().erase(skin->Id()) > 0)
            _scroll->SetNormalizedPosition({1, 0});
}

void MapObjectModifier::OnItemSelected(MapObjectModifierItem& item) {
    for (const auto& other : _items) other->SetSelected(other == &item);
    MapObjectSkin& skin = item.Skin();
    _mapObject->ShowSkinPreview(skin);
    // A special event skin has no purchase step: the first tap takes it. Skins for gems are only
    // previewed here.
    if (skin.IsSpecialEventSkin() && !skin.IsPurchased()) TakeSkinAndClose(skin);
}

void MapObjectModifier::OnItemPurchased(PurchaseSkinItem& item) {
    // Only paid skins reach this line. With the last video at 100 s and a global cooldown of 300
    // s, a purchase at 250 s leaves 150 s to wait, and one at 450 s leaves none.
    _adsCooldown.OnPurchase(GeneralSettings());
    TakeSkinAndClose(item.Skin());
}

void MapObjectModifier::TakeSkinAndClose(MapObjectSkin& skin) {
    _purchaseComplete = true;
    // Selected first, because the purchase is saved at once.
    _mapObject->SelectSkin(skin, true);
    skin.SetSkinPurchased();
    game::FeedbacksLibrary::Instance().SuccessPurchase.Play();
    game::AnalyticsHelper::TrackCollectedItem(
        "home", skin.Id(), _mapObject->Data().GetPurchasedObjectsTotalCount(),
        skin.IsSpecialEventSkin() ? game::ItemSource::Unknown : game::ItemSource::SoftCurrency);
    // Comes last, because Close clears _mapObject, used above, and reads _purchaseComplete.
    Close();
}

// The rewarded video.

void MapObjectModifier::ShowAdsButton(float delay) {
    const auto* subscription = game::SubscriptionHandler::Instance();
    // The flag is set before the wait, so a second call cannot start another one. Without a
    // subscription handler the button is offered.
    if (_adsButtonVisible || (subscription && subscription->HasAnySubscription())) return;
    _adsButtonVisible = true;
    Tweens::Kill(_adsButton);
    _adsButton->Owner().SetActive(false);
    // The opening delay and the cooldown add up: 0.25 s and 12 s left make 12.25 s.
    Tweens::Wait(delay + _adsCooldown.SecondsLeft(engine::Time::Real()))
        .SetUnscaled()
        .SetId(_adsButton)
        .OnComplete(this, [this] {
            _adsButton->Owner().SetActive(true);
            ShopCommon::PopIn(*_adsButton);
        });
}

void MapObjectModifier::HideAdsButton(bool animated) {
    if (!std::exchange(_adsButtonVisible, false)) return;
    // Also cancels a wait that has not shown the button yet, so it cannot appear after the shop
    // has closed.
    Tweens::Kill(_adsButton);
    if (!animated) return _adsButton->Owner().SetActive(false);
    ShopCommon::PopOut(*_adsButton).OnComplete(this, [this] { _adsButton->Owner().SetActive(false); });
}

void MapObjectModifier::OnAdsCompleted(bool success) {
    // Recorded before ShowAdsButton, which reads the cooldown. With a chain of three, the third
    // video starts the inner cooldown. A failed video changes nothing and the button returns.
    if (success) _adsCooldown.OnVideoWatched(GeneralSettings(), engine::Time::Real());
    if (_mapObject) ShowAdsButton();
    if (!success) return;
    // Paid even if the shop has closed in the meantime, and whether or not there is a HUD to show
    // it.
    game::GameSaveData::Instance()->Change(Currency::Gems, _adsReward, "home");
    if (auto* hud = game::GameHudManager::Instance())
        hud->SetCurrencyWithFx(
            Currency::Gems, _adsReward, [] { return game::GameSaveData::Instance()->Get(Currency::Gems); },
            _adsButton->GetTransform().Position());
}

REGISTER_TYPE(MapObjectModifier)

}  // namespace home
