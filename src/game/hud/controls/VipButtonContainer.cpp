/*
 * Offers a way of paying that is open while any subscription is held. The priority is recomputed
 * from the subscription handler on each state change while the container is enabled, and a click
 * on the button then reports the use as started and paid.
 */
#include "game/hud/controls/VipButtonContainer.h"

#include "engine/data/Types.h"
#include "game/economy/purchases/SubscriptionHandler.h"

namespace game {

constexpr int vipPriority = 15;

void VipButtonContainer::Awake() { _button->Clicked.Add(this, &VipButtonContainer::UseButton); }

void VipButtonContainer::OnEnable() {
    if (auto* subscription = SubscriptionHandler::Instance())
        subscription->SubscriptionStateChanged.Add(this, &VipButtonContainer::OnSubscriptionStateChanged);
}

void VipButtonContainer::OnDisable() {
    if (auto* subscription = SubscriptionHandler::Instance())
        subscription->SubscriptionStateChanged.Remove(this, &VipButtonContainer::OnSubscriptionStateChanged);
}

void VipButtonContainer::UpdatePriority(bool callback) {
    const auto* subscription = SubscriptionHandler::Instance();
    // A missing handler counts as no subscription.
    SetPriority(subscription && subscription->HasAnySubscription() ? vipPriority : Unavailable, callback);
}

void VipButtonContainer::UseButton() {
    if (Priority() == Unavailable) return;  // shown only because the button has no other way of paying
    // Nothing is charged, so start and success follow each other directly.
    UseStarting(*this);
    UseCompleted(*this, true);
}

REGISTER_TYPE(VipButtonContainer)

}  // namespace game
