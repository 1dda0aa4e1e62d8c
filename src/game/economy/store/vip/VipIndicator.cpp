/*
 * Keeps the VIP indicator in step with the subscription and opens or folds its popup. Handler
 * events and the start both lead to `UpdateState`, which reads the current state afresh.
 */
#include "game/economy/store/vip/VipIndicator.h"

#include "engine/data/Types.h"
#include "engine/ui/controls/Button.h"
#include "game/economy/purchases/SubscriptionHandler.h"
#include "game/economy/store/vip/VipIndicatorPopup.h"

namespace game {

REGISTER_TYPE(VipIndicator)

void VipIndicator::Start() {
    _button->Clicked.Add(this, &VipIndicator::SwitchIndicatorState);
    _popup->Hide(false);
    if (SubscriptionHandler* subscription = SubscriptionHandler::Instance()) {
        subscription->SubscriptionHandlerInitialized.Add(this, &VipIndicator::UpdateState);
        subscription->SubscriptionStateChanged.Add(this, [this](bool) { UpdateState(); });
    }
    // Covers a handler that was initialized before this component started listening.
    UpdateState();
}

void VipIndicator::UpdateState() {
    const SubscriptionHandler* subscription = SubscriptionHandler::Instance();
    // Until the handler is initialized the container is left as it is, rather than treating an
    // unknown state as no subscription.
    if (subscription && subscription->IsInitialized()) _container->SetActive(subscription->HasAnySubscription());
}

void VipIndicator::SetMinimized(bool minimized) {
    // A repeated request returns early, so the popup isn't shown or hidden twice in a row.
    if (minimized == _isMinimized) return;
    _isMinimized = minimized;
    if (minimized)
        _popup->Hide(true);
    else
        _popup->Show(true);
}

}  // namespace game
