#pragma once

namespace game::IapServiceHelper {

/// Asks the publisher when the player's subscription ends. What the publisher doesn't know, the save does.
void FetchSubsciptions();
bool HasAnySubsciption();

}  // namespace game::IapServiceHelper
