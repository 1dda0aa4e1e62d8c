/*
 * Mirrors the subscription's state for listeners: Init loads and announces it, then a single
 * routine checks it once a second and raises an event on a change.
 */
#include "game/economy/purchases/SubscriptionHandler.h"

#include "engine/data/Types.h"
#include "game/economy/purchases/IapServiceHelper.h"

namespace game {

void SubscriptionHandler::Init() {
    IapServiceHelper::FetchSubsciptions();
    _hasAnySubscription = IapServiceHelper::HasAnySubsciption();
    _expirationDate = IapServiceHelper::SubscriptionExpirationTime();
    if (!_stateUpdate.IsRunning()) _stateUpdate = StartRoutine(this, UpdateState());
    _isInitialized = true;
    SubscriptionHandlerInitialized();
}

engine::Routine SubscriptionHandler::UpdateState() {
    for (;; co_yield engine::Seconds{1}) {
        const bool isActive = IapServiceHelper::HasAnySubsciption();
        // Copied only while active, so the last expiry remains after a lapse.
        if (isActive) _expirationDate = IapServiceHelper::SubscriptionExpirationTime();
        // In this loop, continue still runs the co_yield in the header, so the one-second wait is
        // kept.
        if (isActive == _hasAnySubscription) continue;
        _hasAnySubscription = isActive;
        SubscriptionStateChanged(isActive);
    }
}

REGISTER_TYPE(SubscriptionHandler)

}  // namespace game
