/*
 * Sells one repair at a time. Show opens the window for an object, and a purchase or any way of
 * closing it ends in Finish, which reports the result to the callback. `_mapObject` doubles as the
 * open flag: Show sets it and Finish clears it. The price is read once in Show, and that same
 * amount is charged on purchase.
 */
#include "meta/home/shop/RepairObjectController.h"

#include "engine/data/Types.h"
#include "engine/ui/Text.h"
#include "engine/ui/layout/RectTransform.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "meta/home/data/HomeData.h"
#include "meta/home/data/HomeSettings.h"
#include "meta/home/map/HomeMap.h"
#include "meta/home/map/objects/RepairableMapObject.h"
#include "meta/home/shop/ShopCommon.h"
#include "ui/animation/UIAnimationExtensions.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace home {

void RepairObjectController::Awake() {
    _closeButton->Clicked.Add(this, &RepairObjectController::Close);
    _purchaseButton->Clicked.Add(this, &RepairObjectController::OnPurchaseClicked);
    SetVisible(false);
}

RepairableMapObject* RepairObjectController::MapObject() const { return _mapObject.Get(); }

void RepairObjectController::SetVisible(bool visible) {
    // Compared before SetActive changes the state, so that the back button handler is added and
    // removed once per change, however often this is called.
    if (visible != _windowCanvasGroup->Owner().IsActive()) ShopCommon::SetHandlesBackButton(*this, visible);
    _rootCanvasGroup->SetBlocksTouches(visible);
    _windowCanvasGroup->Owner().SetActive(visible);
}

void RepairObjectController::Show(RepairableMapObject& object, Callback callback) {
    // An earlier sale that is still open gets its `false` here, before its callback is
    // overwritten.
    Close();
    _mapObject = &object;
    _callback = std::move(callback);
    _rootCanvasGroup->SetInteractable(true);
    SetVisible(true);
    ShopCommon::IgnoreTouchesWhileOpening(*this);

    // By the home's current step, not by the object's own.
    const HomeMap& map = object.MapZone()->Map();
    _price = map.Settings()->GetMapObjectPrices(map.Data()->ProgressionStepIndex).front();
    _priceView->SetValue(std::to_string(_price));

    _windowCanvasGroup->GetTransform().SetLocalScale({});
    _windowCanvasGroup->SetAlpha(0);
    ui::UIAnimationExtensions::ShowCanvasGroup(*_windowCanvasGroup);
    ShopCommon::PopIn(*_closeButton, 0.05f);
}

void RepairObjectController::OnPurchaseClicked() {
    // TryPay has already taken the gems when it returns true. On false the panel stays open.
    if (!ShopCommon::TryPay(_price)) return NotEnoughMoney(game::Currency::Gems);
    _mapObject->SetRepaired();
    _mapObject->ShowState(RepairableMapObject::State::Repaired, true);
    game::FeedbacksLibrary::Instance().SuccessPurchase.Play();
    game::AnalyticsHelper::TrackCollectedItem("home", _mapObject->Id(), 0, game::ItemSource::SoftCurrency);
    Finish(true);
}

void RepairObjectController::Finish(bool repaired) {
    // Only the first call after a Show gets past this, so a second tap during the closing
    // animation cannot report twice.
    if (!std::exchange(_mapObject, nullptr)) return;
    _rootCanvasGroup->SetInteractable(false);
    ShopCommon::HideTutorials();
    ShopCommon::PopOut(*_closeButton);
    // The window stays active until the animation ends, and with it the back button handler.
    ui::UIAnimationExtensions::HideCanvasGroup(*_windowCanvasGroup).OnComplete(this, [this] { SetVisible(false); });
    // Moved out before the call, so the callback may call Show again without its new callback
    // being lost.
    if (const Callback callback = std::exchange(_callback, {})) callback(repaired);
}

void RepairObjectController::OnBackButtonPressed(ui::BackButtonPressedEventArgs& args) {
    args.Suppress();
    Close();
}

void RepairObjectController::OnPointerClick(engine::PointerData& pointer) {
    // A click with no pressed object counts as outside the window and closes the panel.
    const bool isOnWindow =
        pointer.Pressed && pointer.Pressed->GetTransform().IsBelow(_windowCanvasGroup->GetTransform());
    if (!isOnWindow) Close();
}

REGISTER_TYPE(RepairObjectController)

}  // namespace home
