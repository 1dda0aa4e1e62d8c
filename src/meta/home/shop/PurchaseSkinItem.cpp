/*
 * Adds a price and a purchase button to the card. A click either pays and raises Purchased or
 * raises NotEnoughMoney; listeners do the rest.
 */
#include "meta/home/shop/PurchaseSkinItem.h"

#include "engine/data/Types.h"
#include "engine/ui/Text.h"
#include "meta/home/shop/ShopCommon.h"

namespace home {

void PurchaseSkinItem::Awake() {
    MapObjectModifierItem::Awake();
    _purchaseButton->Clicked.Add(this, &PurchaseSkinItem::OnPurchaseClicked);
}

void PurchaseSkinItem::SetPurchased(bool purchased) {
    _isPurchased = purchased;
    UpdateView();
}

void PurchaseSkinItem::SetPrice(int price) {
    _price = price;
    _priceText->SetValue(std::to_string(price));
}

engine::Tween PurchaseSkinItem::Show(float delay) {
    // The button follows its card by 0.1 s.
    ShopCommon::PopIn(*_purchaseButton, delay + 0.1f);
    return MapObjectModifierItem::Show(delay);
}

void PurchaseSkinItem::UpdateView() {
    MapObjectModifierItem::UpdateView();
    _purchaseButton->SetInteractable(!_isPurchased);
    _purchaseButtonGroup->SetBlocksTouches(!_isPurchased);
    _priceHolder->SetActive(!_isPurchased);
    // An owned skin shows one marker at a time: this one, or the base card's when selected.
    _purchasedStateHolder->SetActive(_isPurchased && !IsSelected());
}

void PurchaseSkinItem::OnPurchaseClicked() {
    if (!ShopCommon::TryPay(_price)) return NotEnoughMoney(*this);
    // Comes before the event, so the button is already disabled when listeners run and cannot
    // charge twice.
    SetPurchased(true);
    Purchased(*this);
}

REGISTER_TYPE(PurchaseSkinItem)

}  // namespace home
