#pragma once

#include "engine/services/Store.h"

#include <memory>
#include <string>
#include <vector>

namespace game {

/// Records granted transactions in the same file as the goods. A purchase that the store reports again, because the
/// game was killed before the store heard "complete", is recognised and not granted twice.
class IPurchaseLedger {
public:
    virtual ~IPurchaseLedger() = default;
    virtual bool Contains(const std::string& transaction) const = 0;
    /// In memory only.
    virtual void Add(const engine::Purchase& purchase) = 0;
    /// Writes ledger and goods to disk. False if that failed.
    [[nodiscard]] virtual bool Commit() = 0;
};

struct EngineIapConfig {
    std::vector<engine::Product> Products;
    /// Off: purchases that nobody asked for are completed without a result.
    bool ProcessUnfinishedTransactions = true;
    /// Unfinished transactions stay pending until `IapService::ReleaseUnfinishedTransactions`.
    bool HoldUnfinishedTransactions = false;
    std::shared_ptr<IPurchaseLedger> Ledger;  ///< optional

    engine::Product& AddProduct(const std::string& id, engine::ProductType type) {
        return Products.emplace_back(engine::Product{.Id = id, .Type = type});
    }
};

}  // namespace game
