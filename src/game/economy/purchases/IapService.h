#pragma once

#include "engine/core/Event.h"
#include "engine/services/Store.h"
#include "game/economy/purchases/EngineIapConfig.h"
#include "game/economy/purchases/IapServiceData.h"
#include "game/economy/purchases/IapServiceSupport.h"
#include "game/economy/purchases/PurchaseOptions.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

// Purchases for real money.
//
// Product:                 an entry of the catalogue (`IapServiceHelper::Configure`). A consumable can be bought again;
//                          a non-consumable is owned for good and can be restored.
// Transaction:             one payment. The store reports it at every start until the game answers "complete".
// Seller:                  the button or screen that asked for a purchase. It grants the goods in its callback.
// Unfinished transaction:  a payment that no seller waits for: from an earlier run, paid late, or its seller is gone.
//                          `IapServiceHelper` grants it.
//
// Goods arrive exactly once because each transaction takes these steps in order: enter it in the ledger, grant the
// goods, write both to disk in one save, answer "complete".

namespace framework {
class AppHostBuilder;
}

namespace game {

/// Runs one purchase or restore at a time against the platform's store. It does not know what a product gives.
class IapService final : private engine::StoreListener {
public:
    using Callback = std::function<void(const PurchaseProductResult&)>;
    using RestoreCallback = std::function<void(const RestorePurchasesResult&)>;

    static IapService& Instance();

    /// Raised for every request, also one that is refused.
    engine::Event<const std::string&> PurchaseProductIntended;
    engine::Event<const engine::Product&> PurchaseProductStarted;
    // Raised after the request's own callback.
    engine::Event<const PurchaseProductResult&> PurchaseProductComplete;
    engine::Event<const RestorePurchasesResult&> RestorePurchasesComplete;

    /// Declares the catalogue to the store. Only the first call counts.
    void Run(const EngineIapConfig& config);
    bool IsRunning() const { return _isRunning; }
    bool IsReady() const { return _isReady; }
    /// Reports the transactions that were held back, and from now on every new one at once.
    void ReleaseUnfinishedTransactions();

    /// Null before the store is ready.
    const std::vector<engine::Product>* Products() const;  ///< unused
    /// Null for an unknown product, and before the store is ready.
    const engine::Product* GetProduct(const std::string& productId) const;
    bool IsProductAvailable(const std::string& productId) const;
    /// A non-consumable that was bought or restored on this device.
    bool IsProductPurchased(const std::string& productId) const;

    void PurchaseProduct(const std::string& productId, Callback callback = {});
    void PurchaseProduct(PurchaseProductOptions options);
    void RestorePurchases(RestoreCallback callback = {});
    void RestorePurchases(RestorePurchasesOptions options);

private:
    struct PurchaseOperation {
        PurchaseProductOptions Options;
        bool IsUnfinishedTransaction = false;
        IapServiceSupport::Wait Wait;
    };
    struct RestoreOperation {
        RestorePurchasesOptions Options;
        std::vector<const engine::Product*> Products;
        IapServiceSupport::Wait Wait;

        void AddProduct(const engine::Product* product);
    };

    void OnStoreReady() override { _isReady = true; }
    void OnStoreFailed(const std::string& reason) override;
    engine::PurchaseAnswer OnPurchased(const engine::Purchase& purchase) override;
    void OnPurchaseFailed(const std::string& productId, engine::PurchaseFailure reason) override;
    void OnRestored(bool succeeded);

    bool IsBusy() const { return _purchase || _restore; }
    /// Ends the running purchase and returns it, if it is one of this product.
    std::optional<PurchaseOperation> TakePurchase(const std::string& productId);
    engine::PurchaseAnswer ProcessUnfinished(const engine::Purchase& purchase);
    engine::PurchaseAnswer Deliver(PurchaseOperation operation, const engine::Purchase& purchase);
    bool WasDelivered(const engine::Purchase& purchase) const;
    engine::PurchaseAnswer Commit();
    void KeepOwned(const engine::Product* product);
    void Complete(PurchaseOperation operation, PurchaseProductResultCode code,
                  const engine::Purchase* purchase = nullptr);
    void Complete(RestoreOperation operation, RestorePurchasesResultCode code);

    EngineIapConfig _config;
    IapServiceData _localData;
    bool _isRunning = false;
    bool _isReady = false;
    std::optional<PurchaseOperation> _purchase;
    std::optional<RestoreOperation> _restore;
    std::vector<engine::Purchase> _held;
};

/// Adds the purchase service to the start-up, with the catalogue that `configure` fills in.
void AddEngineInAppPurchase(framework::AppHostBuilder& builder, const std::function<void(EngineIapConfig&)>& configure);

}  // namespace game
