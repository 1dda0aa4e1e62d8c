#pragma once

#include "engine/time/DateTime.h"
#include "game/economy/data/IAPStoreSettings.h"

#include <optional>
#include <string_view>

namespace game {
class GameSaveData;
class GameSettings;
}  // namespace game

/// The rules for what each product grants.
namespace game::PurchaseRules {

/// The expiry after buying a subscription at `now`. The period counts from now, but never shortens the `current` one.
/// Empty for any other product.
std::optional<engine::DateTime> RenewedExpiry(std::string_view productId, engine::DateTime current,
                                              engine::DateTime now);

/// The reward of a gem or ticket pack. Null without a row for the product, or if the row pays another currency than its
/// list.
const StoreReward* FindPackReward(const IAPStoreSettings& packs, std::string_view productId);

/// The tickets that come with removing the ads: the settings' amount the first time for a save, 0 from then on.
int ClaimNoAdsTickets(const GameSettings& settings, GameSaveData& save);

/// Grants a save what the player has paid for in the `former` one that it replaces, unless it has that purchase, too.
/// False when it had everything.
bool KeepPurchases(const GameSettings& settings, const GameSaveData& former, GameSaveData& save);

}  // namespace game::PurchaseRules
