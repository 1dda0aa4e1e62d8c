#pragma once

#include <functional>
#include <string>

namespace engine {
class DateTime;
}

namespace game {

class GameSaveData;
struct EngineIapConfig;
struct PurchaseProductResult;
struct RestorePurchasesResult;

/// The way by which a product reaches the player.
enum class IapOperationType { Purchase, Restore, UncompletedTransaction };

/// The game's side of purchasing: the catalogue, granting a product's content, and the subscription's expiry.
namespace IapServiceHelper {

/// Declares all products, and subscribes granting and analytics to the purchase service.
void Configure(EngineIapConfig& config);

// Both grant the content before they call back. The callbacks come in any case.
void PurchaseProduct(const std::string& productId, std::function<void(const PurchaseProductResult&)> callback = {});
void RestorePurchases(std::function<void(const RestorePurchasesResult&)> callback = {});

/// Grants a product and writes the save; errors are logged. For `Purchase` the seller has already given a pack's
/// currency.
void OpenProductContentSafety(const std::string& productId, IapOperationType operation);

/// Grants the game in play what the player has paid for in another save, unless it has that purchase, too. Writes the
/// save, and throws FileError when that fails.
void KeepPurchases(const GameSaveData& other);

/// Takes the subscription's expiry from the publisher or, if the publisher has none, from the save.
void FetchSubsciptions();
/// In UTC.
const engine::DateTime& SubscriptionExpirationTime();
bool HasAnySubsciption();

}  // namespace IapServiceHelper
}  // namespace game
