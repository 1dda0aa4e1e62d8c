#pragma once

#include "game/economy/store/ShopPopup.h"

namespace game {

class PurchaseProductButtonModule;

/// Sells the no-ads pack on its own, as a sale beside its regular price.
class StoreNoAdsPackScreen final : public ShopPopup<StoreNoAdsPackScreen> {
protected:
    void OnLoaded() override;

private:
    engine::Ref<PurchaseProductButtonModule> _iapButton;
    engine::Ref<engine::Text> _noSalePrice;
    // Both are hidden when the settings have no regular price.
    engine::Ref<engine::SceneObject> _noSalePriceBase;
    engine::Ref<engine::SceneObject> _saleBase;

    FIELDS(StoreNoAdsPackScreen, _iapButton, _noSalePrice, _noSalePriceBase, _saleBase)
};

}  // namespace game
