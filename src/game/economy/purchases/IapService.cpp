/*
 * Turns the store's answers into purchase and restore results. A request is stored as the one
 * running operation before the store is asked; the answer takes it out again and ends it in
 * Complete, which runs the callback, updates the owned record, raises the event and shows the
 * message, in that order. A payment that matches no running purchase goes through
 * ProcessUnfinished instead. The value returned to the store decides whether a transaction stays
 * open, so a delivered one is closed only once the ledger, if there is one, is committed.
 */
#include "game/economy/purchases/IapService.h"

#include "engine/core/Callback.h"
#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "framework/host/AppHostBuilder.h"

#include <algorithm>
#include <memory>
#include <utility>

namespace game {

using engine::PurchaseAnswer;
using engine::Store;
using PurchaseCode = PurchaseProductResultCode;
using RestoreCode = RestorePurchasesResultCode;

IapService& IapService::Instance() {
    static engine::StaticState<std::unique_ptr<IapService>> service([] { return std::make_unique<IapService>(); });
    return **service;
}

void IapService::Run(const EngineIapConfig& config) {
    // The flag stays set even if the store fails to start, so a later call does nothing.
    if (std::exchange(_isRunning, true)) return;
    _config = config;
    _localData = IapServiceData::LoadOrCreate();
    Store::Current().Start(config.Products, *this);
}

void IapService::OnStoreFailed(const std::string& reason) {
    _isReady = false;
    engine::Log::Error("Failed to initialize StoreController. Reason = " + reason);
}

// Products.

const std::vector<engine::Product>* IapService::Products() const {
    return _isReady ? &Store::Current().Products() : nullptr;
}
const engine::Product* IapService::GetProduct(const std::string& productId) const {
    return _isReady ? Store::Current().Find(productId) : nullptr;
}
bool IapService::IsProductAvailable(const std::string& productId) const {
    const engine::Product* product = GetProduct(productId);
    return product && product->IsAvailable;
}
// Answers from the local record, so it doesn't need the store to be ready, but it finds nothing
// until Run has loaded that record.
bool IapService::IsProductPurchased(const std::string& productId) const {
    return _localData.PurchasedProductIds.contains(productId);
}

void IapService::KeepOwned(const engine::Product* product) {
    // KeepPurchasedProduct refuses kinds other than non-consumables, so those cause no write.
    if (product && _localData.KeepPurchasedProduct(*product)) _localData.Save();
}

// Buying.

void IapService::PurchaseProduct(const std::string& productId, Callback callback) {
    PurchaseProduct({.ProductId = productId, .Callback = std::move(callback)});
}

void IapService::PurchaseProduct(PurchaseProductOptions options) {
    // A copy, because the options are moved into the operation while the id is still needed for
    // Buy and TakePurchase.
    const std::string id = options.ProductId;
    PurchaseProductIntended(id);
    const engine::Product* product = GetProduct(id);
    if (!product) {
        if (options.Callback)
            options.Callback({_isReady ? PurchaseCode::ProductNotRegistered : PurchaseCode::ServiceNotReady, id});
        return;
    }
    PurchaseProductStarted(*product);
    // The refused request ends as an operation of its own, so the running one keeps its state.
    if (IsBusy()) return Complete({.Options = std::move(options)}, PurchaseCode::ConcurentOperationDenied);

    // Must be stored before Buy, since the store's answers look for the operation here.
    _purchase = PurchaseOperation{.Options = std::move(options)};
    _purchase->Wait.Begin(_purchase->Options.Alerts & PurchaseProductOperationAlerts::InProgress);
    if (engine::Guarded("purchase", [&] { Store::Current().Buy(id); })) return;
    // If an answer has already ended the operation when Buy fails, TakePurchase finds nothing and
    // the callback isn't run a second time.
    if (auto operation = TakePurchase(id)) Complete(std::move(*operation), PurchaseCode::Failed);
}

std::optional<IapService::PurchaseOperation> IapService::TakePurchase(const std::string& productId) {
    // With tickets1 running, an answer for gems1 gets nothing and leaves the purchase waiting.
    if (!_purchase || _purchase->Options.ProductId != productId) return std::nullopt;
    return std::exchange(_purchase, std::nullopt);
}

PurchaseAnswer IapService::OnPurchased(const engine::Purchase& purchase) {
    const engine::Product* product = GetProduct(purchase.ProductId);
    // The seller hears "deferred" now and its operation ends. When the payment arrives later, no
    // operation waits for it, so it is handled as unfinished.
    if (purchase.IsDeferred) {
        if (auto operation = TakePurchase(purchase.ProductId))
            Complete(std::move(*operation), PurchaseCode::Deferred, &purchase);
        return PurchaseAnswer::Pending;
    }
    // Restored products are no consumables, and have no transaction. Anything else that turns up meanwhile is
    // unfinished.
    if (_restore && purchase.Transaction.empty() && product && product->Type != engine::ProductType::Consumable) {
        // Only collected here; OnRestored reports the whole list at the end.
        _restore->AddProduct(product);
        return PurchaseAnswer::Complete;
    }
    // A transaction that is already in the ledger must not end a running purchase of the same
    // product, which still waits for its own transaction.
    if (!WasDelivered(purchase))
        if (auto operation = TakePurchase(purchase.ProductId)) return Deliver(std::move(*operation), purchase);
    return ProcessUnfinished(purchase);
}

PurchaseAnswer IapService::ProcessUnfinished(const engine::Purchase& purchase) {
    if (!_config.ProcessUnfinishedTransactions) return PurchaseAnswer::Complete;
    // Held purchases touch neither the ledger nor the goods, and the store keeps them open until
    // they are released.
    if (_config.HoldUnfinishedTransactions) {
        _held.push_back(purchase);
        return PurchaseAnswer::Pending;
    }
    if (!WasDelivered(purchase))
        return Deliver({.Options = {.ProductId = purchase.ProductId}, .IsUnfinishedTransaction = true}, purchase);
    // The goods were granted before, but the owned record or the last commit may be missing. Both
    // are repeated, so that a transaction left pending by a failed write can be closed.
    KeepOwned(GetProduct(purchase.ProductId));
    return Commit();
}

void IapService::ReleaseUnfinishedTransactions() {
    // Cleared first, or ProcessUnfinished would put each purchase back on the list. The store was
    // answered "pending" for these, so it now has to be told explicitly when one is complete.
    _config.HoldUnfinishedTransactions = false;
    for (const engine::Purchase& purchase : std::exchange(_held, {}))
        if (ProcessUnfinished(purchase) == PurchaseAnswer::Complete) Store::Current().Complete(purchase);
}

bool IapService::WasDelivered(const engine::Purchase& purchase) const {
    // Without a ledger or a transaction id nothing can be recognised, and the purchase counts as
    // new.
    return _config.Ledger && !purchase.Transaction.empty() && _config.Ledger->Contains(purchase.Transaction);
}

PurchaseAnswer IapService::Deliver(PurchaseOperation operation, const engine::Purchase& purchase) {
    // Entered before the callbacks run, because a save made while granting the goods must already
    // contain the transaction.
    if (_config.Ledger && !purchase.Transaction.empty()) _config.Ledger->Add(purchase);
    Complete(std::move(operation), PurchaseCode::Ok, &purchase);
    return Commit();
}

PurchaseAnswer IapService::Commit() {
    // A failed write leaves the transaction pending, so the store can report it again.
    return !_config.Ledger || _config.Ledger->Commit() ? PurchaseAnswer::Complete : PurchaseAnswer::Pending;
}

static PurchaseCode CodeOf(engine::PurchaseFailure reason) {
    switch (reason) {
        case engine::PurchaseFailure::ProductUnavailable: return PurchaseCode::ProductUnavailable;
        case engine::PurchaseFailure::UserCancelled: return PurchaseCode::UserCancelled;
        case engine::PurchaseFailure::DuplicateTransaction: return PurchaseCode::ProductAlreadyOwned;
        case engine::PurchaseFailure::Other: break;
    }
    return PurchaseCode::Failed;
}

void IapService::OnPurchaseFailed(const std::string& productId, engine::PurchaseFailure reason) {
    // No purchase can run beside a restore, so there is none to end here. "Duplicate" means that
    // the product is owned already, which counts as restored; other failures are dropped.
    if (_restore) {
        if (reason == engine::PurchaseFailure::DuplicateTransaction) _restore->AddProduct(GetProduct(productId));
    } else if (auto operation = TakePurchase(productId)) {
        Complete(std::move(*operation), CodeOf(reason));
    } else if (_config.ProcessUnfinishedTransactions) {
        // Nobody asked for this product, so the result reaches only the event and the message.
        Complete({.Options = {.ProductId = productId}}, CodeOf(reason));
    }
}

// The caller has already taken an ended operation out of its slot, so the callback may start the
// next request.
void IapService::Complete(PurchaseOperation operation, PurchaseCode code, const engine::Purchase* purchase) {
    operation.Wait.End();
    const PurchaseProductOptions& options = operation.Options;
    // If the seller is gone, its callback is skipped and the result is marked unfinished, so that
    // a listener of the event can grant the goods.
    const bool isSellerGone = options.Owner.IsGone();
    const PurchaseProductResult result{.ResultCode = code,
                                       .ProductId = options.ProductId,
                                       .Product = GetProduct(options.ProductId),
                                       .Purchase = purchase,
                                       .IsUnfinishedTransaction = operation.IsUnfinishedTransaction || isSellerGone};
    // Guarded, so that a failing callback doesn't stop the record, the event or the message.
    if (options.Callback && !isSellerGone) engine::Guarded("purchase", [&] { options.Callback(result); });
    if (result.IsSucceeded()) KeepOwned(result.Product);
    PurchaseProductComplete(result);
    IapServiceSupport::ShowMessage(result, options.Alerts);
}

// Restoring.

void IapService::RestoreOperation::AddProduct(const engine::Product* product) {
    // The same product can come from OnPurchased and again from the owned products in OnRestored;
    // it is listed once.
    if (product && std::ranges::find(Products, product) == Products.end()) Products.push_back(product);
}

void IapService::RestorePurchases(RestoreCallback callback) {
    RestorePurchases(RestorePurchasesOptions{.Callback = std::move(callback)});
}

void IapService::RestorePurchases(RestorePurchasesOptions options) {
    if (!_isReady) {
        // Only the callback hears of this refusal; the two below also raise the event.
        if (options.Callback) options.Callback({.ResultCode = RestoreCode::ServiceNotReady});
        return;
    }
    RestoreOperation operation{.Options = std::move(options)};
    if (IsBusy()) return Complete(std::move(operation), RestoreCode::ConcurentOperationDenied);
    if (Store::Current().Kind() != engine::StoreKind::GooglePlay)
        return Complete(std::move(operation), RestoreCode::NotSupported);

    _restore = std::move(operation);
    _restore->Wait.Begin(_restore->Options.Alerts & RestorePurchasesOperationAlerts::InProgress);
    const auto ask = [this] { Store::Current().Restore([this](bool succeeded) { OnRestored(succeeded); }); };
    if (!engine::Guarded("restore", ask)) OnRestored(false);
}

void IapService::OnRestored(bool succeeded) {
    // The restore may have ended already, for example if the store answered and then failed inside
    // Restore.
    if (!_restore) return;
    for (const engine::Product& product : Store::Current().Products())
        if (succeeded && product.IsOwned && product.Type != engine::ProductType::Consumable)
            _restore->AddProduct(&product);
    // The slot is emptied before Complete runs, so the callback doesn't find the service busy.
    Complete(*std::exchange(_restore, std::nullopt), succeeded ? RestoreCode::Ok : RestoreCode::Failed);
}

void IapService::Complete(RestoreOperation operation, RestoreCode code) {
    operation.Wait.End();
    const RestorePurchasesResult result{code, std::move(operation.Products)};
    if (operation.Options.Callback) engine::Guarded("restore", [&] { operation.Options.Callback(result); });
    if (result.IsSucceeded())
        for (const engine::Product* product : result.Products) KeepOwned(product);
    RestorePurchasesComplete(result);
    IapServiceSupport::ShowMessage(result, operation.Options.Alerts);
}

void AddEngineInAppPurchase(framework::AppHostBuilder& builder,
                            const std::function<void(EngineIapConfig&)>& configure) {
    // The configuration is filled in now, but the store starts only with the run action. Listeners
    // that `configure` adds are therefore in place before the first result.
    EngineIapConfig config;
    configure(config);
    builder.AddRunAction("purchases", [config = std::move(config)] { IapService::Instance().Run(config); });
}

}  // namespace game
