#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "game/economy/data/EnergyConfig.h"
#include "game/economy/energy/EnergyPurchaseButton.h"

#include <vector>

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

/// One offer of the energy screen.
class EnergyPurchaseItem final : public engine::Component {
public:
    struct ButtonLink {
        EnergyPurchaseCurrency purchaseCurrency = EnergyPurchaseCurrency::Tickets;
        engine::Ref<EnergyPurchaseButton> purchaseButton;

        FIELDS(ButtonLink, purchaseCurrency, purchaseButton)
    };

    /// Shows the offer, with the button of its currency at the current price.
    void Configure(const EnergyPurchaseConfig& config);

private:
    void OnPurchaseCompleted(bool completed);

    engine::Ref<engine::Text> _energyAmount;
    engine::Ref<engine::Image> _oneEnergyIcon;
    engine::Ref<engine::Image> _multiplyEnergyIcon;
    std::vector<ButtonLink> _buttonLinks;

    EnergyPurchaseConfig _config;
    engine::Ref<EnergyPurchaseButton> _activeButton;

    FIELDS(EnergyPurchaseItem, _energyAmount, _oneEnergyIcon, _multiplyEnergyIcon, _buttonLinks)
};

}  // namespace game
