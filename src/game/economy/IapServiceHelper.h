#pragma once

namespace engine {
class DateTime;
}

namespace game::IapServiceHelper {

/// Asks the publisher when the player's subscription ends. What the publisher doesn't know, the save does.
void FetchSubsciptions();
/// In UTC.
const engine::DateTime& SubscriptionExpirationTime();
bool HasAnySubsciption();

}  // namespace game::IapServiceHelper
