#pragma once

#include "engine/data/FieldMacros.h"
#include "game/core/data/Currency.h"
#include "game/economy/energy/EnergyPurchaseButton.h"

#include <string>

namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

namespace game {

/// Pays an energy offer with tickets, gems or stars. Opens the store if the player has too few.
class EnergyPurchaseCurrencyButton final : public EnergyPurchaseButton {
public:
    void Configure(const EnergyPurchaseConfig& config) override;

protected:
    void Awake() override;

private:
    void Buy();

    engine::Ref<engine::Button> _button;
    engine::Ref<engine::Image> _currencyIcon;
    engine::Ref<engine::Text> _price;

    std::string _purchaseId;
    Currency _currency = Currency::Gems;
    int _priceValue = 0;

    FIELDS(EnergyPurchaseCurrencyButton, _button, _currencyIcon, _price)
};

}  // namespace game
