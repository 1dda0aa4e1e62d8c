#pragma once

#include "engine/core/Object.h"
#include "game/economy/purchases/PurchaseResults.h"

#include <functional>
#include <string>

namespace game {

/// Flags: the alerts that a purchase may show.
struct PurchaseProductOperationAlerts {
    static constexpr int None = 0, InProgress = 1, Success = 2, Failed = 4, Deferred = 8;
    static constexpr int All = InProgress | Success | Failed;
    static constexpr int Default = InProgress | Failed | Deferred;
};

struct PurchaseProductOptions {
    int Alerts = PurchaseProductOperationAlerts::Default;
    std::string ProductId;
    /// The seller. If it is destroyed before the store answers, the callback is dropped and the result counts as an
    /// unfinished transaction. Without an owner the callback comes in any case.
    engine::Ref<const engine::Object> Owner;
    std::function<void(const PurchaseProductResult&)> Callback;
};

/// Flags: the alerts that a restore may show.
struct RestorePurchasesOperationAlerts {
    static constexpr int None = 0, InProgress = 1, Success = 2, Failed = 4, NothingToRestore = 8;
    static constexpr int All = InProgress | Success | Failed | NothingToRestore;
};

struct RestorePurchasesOptions {
    int Alerts = RestorePurchasesOperationAlerts::All;
    std::function<void(const RestorePurchasesResult&)> Callback;
};

}  // namespace game
