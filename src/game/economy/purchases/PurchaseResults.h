#pragma once

#include "engine/data/EnumNames.h"
#include "engine/services/Store.h"

#include <string>
#include <vector>

namespace game {

enum class PurchaseProductResultCode {
    None,
    Ok,
    Failed,
    Deferred,  ///< accepted, to be paid later
    NotSupported,
    ServiceNotReady,
    ConcurentOperationDenied,  ///< another purchase or a restore is still running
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
    const engine::Product* Product = nullptr;    ///< null if the request was refused before the product was found
    const engine::Purchase* Purchase = nullptr;  ///< null unless the store reported one; valid only during the call
    bool IsUnfinishedTransaction = false;        ///< no seller waits for this result, so the catalogue grants it

    bool IsSucceeded() const;
    bool IsDeffered() const { return ResultCode == PurchaseProductResultCode::Deferred; }
    bool IsConsumable() const { return Product && Product->Type == engine::ProductType::Consumable; }
    /// The goods are due. Unlike `IsSucceeded`, this is false for a consumable that is "already owned": the store still
    /// holds that purchase and will report it by itself.
    bool IsPaid() const;
    std::string ToString() const;
};

enum class RestorePurchasesResultCode {
    None,
    Ok,
    Failed,
    NotSupported,
    ServiceNotReady,
    ConcurentOperationDenied,
    UserCancelled
};
ENUM_NAMES(RestorePurchasesResultCode, None, Ok, Failed, NotSupported, ServiceNotReady, ConcurentOperationDenied,
           UserCancelled)

struct RestorePurchasesResult {
    RestorePurchasesResultCode ResultCode = RestorePurchasesResultCode::None;
    std::vector<const engine::Product*> Products;  ///< each one once

    bool IsSucceeded() const { return ResultCode == RestorePurchasesResultCode::Ok; }
    std::string ToString() const;
};

}  // namespace game
