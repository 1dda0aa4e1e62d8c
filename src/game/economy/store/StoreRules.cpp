/*
 * Decides from settings, save and purchase state whether the store may open and which parts it
 * shows. Nothing is changed here, so the rules can be asked again after a purchase.
 */
#include "game/economy/store/StoreRules.h"

#include "engine/services/Publisher.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"

namespace game {

bool CanOpenStore() {
    const GameSaveData* save = GameSaveData::Instance();
    return save && engine::Publisher::Current().ArePurchasesEnabled() && save->HasRateAppImpressions();
}

StoreSections GetStoreSections(const GameSettings& settings, const GameSaveData& save, bool isPremium,
                               bool hasSubscription) {
    const bool offersVip = settings.IsVipAvailable && !hasSubscription;
    // With VIP on offer, the free gems are off. Otherwise a last rewarded level of 4 with 5 levels
    // completed offers them; the video then stores 5, and 5 < 5 withholds them until another level
    // is completed.
    return {.NoAdsPack = settings.IsNoAdsAvailable && !isPremium && !hasSubscription,
            .Tickets = hasSubscription ? settings.UseTicketsInStoreWhileVipActive
                                       : !settings.IsVipAvailable || settings.UseTicketsInStoreWithAvailableVip,
            .VipButton = offersVip,
            .GemsForAd = !offersVip && save.LastLevelStoreGemsForAds < save.CompletedLevelsCount()};
}

}  // namespace game
