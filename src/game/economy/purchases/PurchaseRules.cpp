#include "game/economy/purchases/PurchaseRules.h"

#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/economy/purchases/IapProductIds.h"

#include <algorithm>
#include <utility>

namespace game::PurchaseRules {

std::optional<engine::DateTime> RenewedExpiry(std::string_view productId, engine::DateTime current,
                                              engine::DateTime now) {
    if (productId == IapProductIds::VipWeek) return std::max(current, now.AddDays(7));
    if (productId == IapProductIds::VipMonth) return std::max(current, now.AddMonths(1));
    if (productId == IapProductIds::VipYear) return std::max(current, now.AddYears(1));
    return std::nullopt;
}

const StoreReward* FindPackReward(const IAPStoreSettings& packs, std::string_view productId) {
    const auto find = [productId](const std::vector<StorePackSettings>& rows, Currency currency) {
        const auto row = std::ranges::find(rows, productId, &StorePackSettings::ProductId);
        return row != rows.end() && row->Reward.CurrencyType == currency ? &row->Reward : nullptr;
    };
    const StoreReward* gems = find(packs.Gems, Currency::Gems);
    return gems ? gems : find(packs.Tickets, Currency::Tickets);
}

int ClaimNoAdsTickets(const GameSettings& settings, GameSaveData& save) {
    return std::exchange(save.NoAdsTicketsWasAdded, true) ? 0 : std::max(settings.NoAdsTickets, 0);
}

}  // namespace game::PurchaseRules
