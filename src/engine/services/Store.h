#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

namespace engine {

enum class StoreKind { None, GooglePlay, AppleAppStore, Amazon };
enum class ProductType { Consumable, NonConsumable, Subscription };
enum class PurchaseFailure { ProductUnavailable, UserCancelled, DuplicateTransaction, Other };
/// What the store does next: forget the purchase, or report it again at the next start.
enum class PurchaseAnswer { Complete, Pending };

struct Product {
    std::string Id;
    ProductType Type = ProductType::Consumable;
    std::map<std::string, std::string> StoreIds;  ///< by the store's name, where it differs from Id

    // What the store knows of it.
    std::string PriceText;
    bool IsAvailable = false;
    bool IsOwned = false;
};

struct Purchase {
    std::string ProductId;
    std::string Transaction;
    std::string Receipt;
    bool IsDeferred = false;  ///< accepted, but not paid yet
};

/// Receives everything that the store reports, including purchases that nobody requested.
class StoreListener {
public:
    virtual ~StoreListener() = default;
    virtual void OnStoreReady() = 0;
    /// There is no second try.
    virtual void OnStoreFailed(const std::string& reason) = 0;
    virtual PurchaseAnswer OnPurchased(const Purchase& purchase) = 0;
    virtual void OnPurchaseFailed(const std::string& productId, PurchaseFailure reason) = 0;
};

/// The platform's in-app purchase service.
class Store {
public:
    static Store& Current();
    virtual ~Store() = default;

    virtual StoreKind Kind() = 0;
    /// The listener lives as long as the program. Purchases of earlier runs that are still pending follow its
    /// OnStoreReady.
    virtual void Start(std::vector<Product> products, StoreListener& listener) = 0;
    /// Once the store is ready; in the order given.
    virtual const std::vector<Product>& Products() = 0;
    /// Of those products; none for an unknown one.
    const Product* Find(const std::string& productId);

    /// The outcome goes to the listener.
    virtual void Buy(const std::string& productId) = 0;
    /// Ends a purchase that was answered with Pending.
    virtual void Complete(const Purchase& purchase) = 0;
    /// Reports what the player owns to the listener, then whether that worked.
    virtual void Restore(std::function<void(bool succeeded)> done) = 0;
};

}  // namespace engine
