#pragma once

#include "game/economy/store/ShopPopup.h"

#include <vector>

namespace game {

class StoreScreenVipSubscribe;
struct PurchaseProductResult;

/// Sells the subscription. A purchase closes it, and the tickets that come with the subscription fly off.
class VipStoreScreen final : public ShopPopup<VipStoreScreen> {
protected:
    void OnLoaded() override;

private:
    void OnPurchaseProductComplete(const PurchaseProductResult& result);

    std::vector<engine::Ref<StoreScreenVipSubscribe>> _subscriptions;  ///< week, month, year
    engine::Ref<engine::Button> _restorePurchasesButton;
    engine::Ref<engine::Transform> _ticketsTransform;  ///< the tickets fly from here

    FIELDS(VipStoreScreen, _subscriptions, _restorePurchasesButton, _ticketsTransform)
};

}  // namespace game
