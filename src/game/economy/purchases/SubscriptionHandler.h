#pragma once

#include "engine/core/Event.h"
#include "engine/tasks/Routine.h"
#include "engine/time/DateTime.h"
#include "framework/config/Singleton.h"

namespace game {

/// Tracks whether the player has a subscription, and raises an event when one begins or ends.
class SubscriptionHandler final : public framework::Singleton<SubscriptionHandler> {
public:
    engine::Event<> SubscriptionHandlerInitialized;
    engine::Event<bool> SubscriptionStateChanged;

    /// Asks the publisher, and watches the clock from then on.
    void Init();
    bool IsInitialized() const { return _isInitialized; }
    bool HasAnySubscription() const { return _hasAnySubscription; }
    /// The expiry of the last known subscription, in UTC.
    engine::DateTime ExpirationDate() const { return _expirationDate; }

private:
    engine::Routine UpdateState();

    bool _isInitialized = false;
    bool _hasAnySubscription = false;
    engine::DateTime _expirationDate;
    engine::RoutineHandle _stateUpdate;
};

}  // namespace game
