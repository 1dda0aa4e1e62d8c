#include "game/economy/purchases/IapService.h"

#include "engine/core/Callback.h"
#include "engine/core/StaticState.h"
#include "framework/host/AppHostBuilder.h"

#include <memory>
#include <utility>

namespace game {

using enum PurchaseProductResultCode;

IapService& IapService::Instance() {
    static engine::StaticState<std::unique_ptr<IapService>> service([] { return std::make_unique<IapService>(); });
    return **service;
}

void IapService::Run(const EngineIapConfig& config) { engine::Store::Current().Start(config.Products, *this); }

void IapService::OnStoreFailed(const std::string& reason) {
    engine::Log::Error("Failed to initialize StoreController. Reason = " + reason);
}

void IapService::PurchaseProduct(const std::string& productId, Callback callback) {
    PurchaseProductIntended(productId);
    const auto refuse = [&](PurchaseProductResultCode code) {
        if (callback) callback({code, productId});
    };
    if (!_isReady) return refuse(ServiceNotReady);
    if (!engine::Store::Current().Find(productId)) return refuse(ProductNotRegistered);
    if (!_productId.empty()) return refuse(ConcurentOperationDenied);
    _productId = productId;
    _callback = std::move(callback);
    engine::Store::Current().Buy(productId);
}

engine::PurchaseAnswer IapService::OnPurchased(const engine::Purchase& purchase) {
    // What was paid in an earlier run stays with the store until somebody can hand it over.
    if (purchase.ProductId != _productId) return engine::PurchaseAnswer::Pending;
    Complete({purchase.IsDeferred ? Deferred : Ok, purchase.ProductId, &purchase});
    return purchase.IsDeferred ? engine::PurchaseAnswer::Pending : engine::PurchaseAnswer::Complete;
}

static PurchaseProductResultCode CodeOf(engine::PurchaseFailure reason) {
    switch (reason) {
        case engine::PurchaseFailure::ProductUnavailable: return ProductUnavailable;
        case engine::PurchaseFailure::UserCancelled: return UserCancelled;
        case engine::PurchaseFailure::DuplicateTransaction: return ProductAlreadyOwned;
        case engine::PurchaseFailure::Other: break;
    }
    return Failed;
}

void IapService::OnPurchaseFailed(const std::string& productId, engine::PurchaseFailure reason) {
    if (productId == _productId) Complete({CodeOf(reason), productId});
}

void IapService::Complete(const PurchaseProductResult& result) {
    _productId.clear();
    if (const Callback callback = std::exchange(_callback, {})) engine::Guarded("purchase", [&] { callback(result); });
    PurchaseProductComplete(result);
}

void AddEngineInAppPurchase(framework::AppHostBuilder& builder,
                            const std::function<void(EngineIapConfig&)>& configure) {
    EngineIapConfig config;
    configure(config);
    builder.AddRunAction("purchases", [config = std::move(config)] { IapService::Instance().Run(config); });
}

}  // namespace game
