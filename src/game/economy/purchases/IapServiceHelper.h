#pragma once

namespace engine {
class DateTime;
}
namespace game {
struct EngineIapConfig;
}

/// What the game has to sell, and the player's subscription.
namespace game::IapServiceHelper {

/// Declares all products, and tells analytics of every purchase.
void Configure(EngineIapConfig& config);

/// Asks the publisher when the player's subscription ends. What the publisher doesn't know, the save does.
void FetchSubsciptions();
/// In UTC.
const engine::DateTime& SubscriptionExpirationTime();
bool HasAnySubsciption();

}  // namespace game::IapServiceHelper
