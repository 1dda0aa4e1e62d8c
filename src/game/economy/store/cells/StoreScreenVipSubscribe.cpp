/*
 * Prepares a subscription offer whose payment opens the product's content without giving a reward.
 */
#include "game/economy/store/cells/StoreScreenVipSubscribe.h"

#include "engine/data/Types.h"
#include "ui/localization/LocalizedTextModule.h"

namespace game {

REGISTER_TYPE(StoreScreenVipSubscribe)

void StoreScreenVipSubscribe::Initialize(const std::string& subscriptionId, const std::string& timeKey,
                                         float flareDelay) {
    RewardPlacement = "IAPStoreVip";
    if (_timeText) _timeText->SetKey(timeKey);
    // An empty id keeps the product already set on the button.
    if (!subscriptionId.empty()) SetProductId(subscriptionId);
    // With a null reward, `GiveReward` does nothing.
    Bind(nullptr, flareDelay);
}

}  // namespace game
