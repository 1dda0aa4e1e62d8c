#pragma once

#include "game/economy/store/ShopPopup.h"

#include <vector>

namespace game {

class StoreScreenVipSubscribe;
struct PurchaseProductResult;

/// Sells the subscription. A purchase while it is open adds a bonus of tickets and closes it.
class VipStoreScreen final : public ShopPopup<VipStoreScreen> {
public:
    static constexpr const char* RewardPlacement = "VipStoreScreen";

protected:
    void OnLoaded() override;

private:
    void OnPurchaseProductComplete(const PurchaseProductResult& result);

    std::vector<engine::Ref<StoreScreenVipSubscribe>> _subscriptions;  ///< week, month, year
    engine::Ref<engine::Button> _restorePurchasesButton;
    engine::Ref<engine::Transform> _ticketsTransform;  ///< the bonus flies from here

    FIELDS(VipStoreScreen, _subscriptions, _restorePurchasesButton, _ticketsTransform)
};

}  // namespace game
