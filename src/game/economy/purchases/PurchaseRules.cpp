/*
 * Works out what purchases grant, from the settings and the save alone. RenewedExpiry and
 * FindPackReward only compute, while ClaimNoAdsTickets and KeepPurchases change the save.
 * KeepPurchases applies the pack and ticket rules to a former save, and the marks it leaves keep a
 * second merge from paying again.
 */
#include "game/economy/purchases/PurchaseRules.h"

#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/economy/purchases/IapProductIds.h"

#include <algorithm>
#include <utility>

namespace game::PurchaseRules {

std::optional<engine::DateTime> RenewedExpiry(std::string_view productId, engine::DateTime current,
                                              engine::DateTime now) {
    // Bought on 10 March, a week runs to 17 March; if the current expiry is 30 March, that later
    // date stays.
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
    // The exchange marks the save and returns the old mark, so with 50 in the settings the first
    // call gives 50 and the next 0.
    return std::exchange(save.NoAdsTicketsWasAdded, true) ? 0 : std::max(settings.NoAdsTickets, 0);
}

bool KeepPurchases(const GameSettings& settings, const GameSaveData& former, GameSaveData& save) {
    constexpr auto placement = "former_save";
    // Compared before the merge below, which would hide the difference. For the flags, > means
    // that only the former save has it.
    bool hasMore = former.VantorKitIsPremium > save.VantorKitIsPremium ||
                   former.SubscriptionTimestamp > save.SubscriptionTimestamp ||
                   former.NoAdsTicketsWasAdded > save.NoAdsTicketsWasAdded;
    save.VantorKitIsPremium = save.VantorKitIsPremium || former.VantorKitIsPremium;
    save.SubscriptionTimestamp = std::max(save.SubscriptionTimestamp, former.SubscriptionTimestamp);
    if (former.NoAdsTicketsWasAdded) save.Change(Currency::Tickets, ClaimNoAdsTickets(settings, save), placement);
    for (const auto& [transaction, productId] : former.GrantedProducts()) {
        if (save.WasTransactionGranted(transaction)) continue;
        hasMore = true;
        save.AddGrantedTransaction(transaction, productId);
        if (const StoreReward* reward = FindPackReward(settings.IAPStoreSettings, productId))
            save.Change(reward->CurrencyType, std::max(reward->Amount, 0), placement);
        // The expiry was merged above; this adds one day's tickets for each subscription
        // transaction that is new to the save.
        if (IapProductIds::IsSubscription(productId))
            save.Change(Currency::Tickets, std::max(settings.VipDailyTickets, 0), placement);
    }
    return hasMore;
}

}  // namespace game::PurchaseRules
