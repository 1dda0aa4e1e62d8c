#pragma once

#include "meta/home/shop/MapObjectModifierItem.h"

namespace engine {
class Text;
}

namespace home {

/// The card of a skin that is sold for gems. Its purchase button takes the gems; the shop hands over the skin.
class PurchaseSkinItem final : public MapObjectModifierItem {
public:
    engine::Event<PurchaseSkinItem&> Purchased;
    engine::Event<PurchaseSkinItem&> NotEnoughMoney;

    bool IsPurchased() const { return _isPurchased; }
    void SetPurchased(bool purchased);
    int Price() const { return _price; }  ///< unused
    void SetPrice(int price);

    engine::Tween Show(float delay) override;

protected:
    void Awake() override;
    void UpdateView() override;
    bool AllowEnableSelectedStateHolder() const override { return _isPurchased; }

private:
    void OnPurchaseClicked();

    engine::Ref<ui::ZephraButton> _purchaseButton;
    engine::Ref<engine::CanvasGroup> _purchaseButtonGroup;
    engine::Ref<engine::Text> _priceText;
    engine::Ref<engine::SceneObject> _priceHolder;
    engine::Ref<engine::SceneObject> _purchasedStateHolder;  ///< shown while the skin is owned but not selected
    bool _isPurchased = false;
    int _price = 100;

    FIELDS(PurchaseSkinItem, _purchaseButton, _purchaseButtonGroup, _priceText, _priceHolder, _purchasedStateHolder)
};

}  // namespace home
