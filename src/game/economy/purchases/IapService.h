#pragma once

#include "engine/core/Event.h"
#include "engine/data/EnumNames.h"
#include "engine/services/Store.h"

#include <functional>
#include <string>
#include <vector>

namespace framework {
class AppHostBuilder;
}

namespace game {

enum class PurchaseProductResultCode {
    None,
    Ok,
    Failed,
    Deferred,  ///< to be paid later
    NotSupported,
    ServiceNotReady,
    ConcurentOperationDenied,  ///< another purchase is still running
    ProductNotRegistered,
    ProductUnavailable,
    ProductAlreadyOwned,
    UserCancelled
};
ENUM_NAMES(PurchaseProductResultCode, None, Ok, Failed, Deferred, NotSupported, ServiceNotReady,
           ConcurentOperationDenied, ProductNotRegistered, ProductUnavailable, ProductAlreadyOwned, UserCancelled)

struct PurchaseProductResult {
    PurchaseProductResultCode ResultCode = PurchaseProductResultCode::None;
    std::string ProductId;
    const engine::Purchase* Purchase = nullptr;  ///< as the store reported it, if it did

    bool IsSucceeded() const {
        return ResultCode == PurchaseProductResultCode::Ok ||
               ResultCode == PurchaseProductResultCode::ProductAlreadyOwned;
    }
};

struct EngineIapConfig {
    std::vector<engine::Product> Products;
};

/// Sells what costs real money, one thing at a time. What the player gets for it is up to whoever sells it.
class IapService final : private engine::StoreListener {
public:
    using Callback = std::function<void(const PurchaseProductResult&)>;

    static IapService& Instance();

    /// The player wants to buy something, whatever comes of it.
    engine::Event<const std::string&> PurchaseProductIntended;
    engine::Event<const PurchaseProductResult&> PurchaseProductComplete;

    bool IsReady() const { return _isReady; }
    void PurchaseProduct(const std::string& productId, Callback callback = {});

    /// Opens the store; nothing is sold before.
    void Run(const EngineIapConfig& config);

private:
    void OnStoreReady() override { _isReady = true; }
    void OnStoreFailed(const std::string& reason) override;
    engine::PurchaseAnswer OnPurchased(const engine::Purchase& purchase) override;
    void OnPurchaseFailed(const std::string& productId, engine::PurchaseFailure reason) override;
    void Complete(const PurchaseProductResult& result);

    bool _isReady = false;
    std::string _productId;  ///< of the running purchase; empty: there is none
    Callback _callback;
};

/// The start of the program opens the store with what `configure` puts into it.
void AddEngineInAppPurchase(framework::AppHostBuilder& builder, const std::function<void(EngineIapConfig&)>& configure);

}  // namespace game
