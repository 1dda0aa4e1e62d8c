#pragma once

#include "engine/services/Store.h"

#include <optional>
#include <set>

namespace engine {

/// The desktop's stand-in for the store. Nothing is charged; owned products and unfinished purchases survive a restart.
class DesktopStore : public Store {
public:
    static DesktopStore& Current();

    bool CanStart = true;
    bool CanRestore = true;
    bool AreDeferred = false;                ///< accepted, to be paid later
    std::optional<PurchaseFailure> Failure;  ///< how purchases fail; none: they succeed
    std::set<std::string> NotForSale;        ///< by id
    std::string PriceText = "$0.99";         ///< of products that "texts/DesktopStore.json" doesn't list

    /// Reports every open purchase again, deferred ones as paid by now.
    void ReportUnfinished();

    StoreKind Kind() override { return StoreKind::GooglePlay; }
    void Start(std::vector<Product> products, StoreListener& listener) override;
    const std::vector<Product>& Products() override { return _products; }
    void Buy(const std::string& productId) override;
    void Complete(const Purchase& purchase) override;
    void Restore(std::function<void(bool succeeded)> done) override;

private:
    void Open();
    /// Adds what the player owned and what was unfinished. A failure is logged.
    void ReadFile();
    void Report(const Purchase& purchase);
    /// False, and logged, when the disk is full or can't be written.
    [[nodiscard]] bool Remember();

    std::vector<Product> _products;
    std::vector<Purchase> _unfinished;  ///< the latest is the last
    StoreListener* _listener = nullptr;
    bool _isFileUnread = false;  ///< read again before the next write, or else set aside
};

}  // namespace engine
