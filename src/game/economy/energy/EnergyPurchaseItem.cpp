/*
 * Shows one energy offer and grants its energy once the payment button reports success.
 * `Configure` activates the button linked to the offer's currency and listens to it; after a
 * purchase it runs again to refresh the price.
 */
#include "game/economy/energy/EnergyPurchaseItem.h"

#include "engine/data/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/layout/RectTransform.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/energy/EnergyController.h"
#include "game/economy/energy/EnergyScreen.h"

namespace game {

REGISTER_TYPE(EnergyPurchaseItem)

void EnergyPurchaseItem::Configure(const EnergyPurchaseConfig& config) {
    _config = config;
    _energyAmount->SetValue("+" + std::to_string(config.energyAmount));
    // An amount of 1 shows the single icon, 2 or more the multiple one.
    _oneEnergyIcon->Owner().SetActive(config.energyAmount < 2);
    _multiplyEnergyIcon->Owner().SetActive(config.energyAmount > 1);

    // `Configure` also runs after each purchase; without this the handler could be added twice,
    // and one payment would then grant the energy twice.
    if (_activeButton) _activeButton->PurchaseCompleted.Remove(this, &EnergyPurchaseItem::OnPurchaseCompleted);
    for (const auto& [currency, button] : _buttonLinks) {
        if (currency == config.currency) {
            _activeButton = button;
            button->Configure(config);
            button->PurchaseCompleted.Add(this, &EnergyPurchaseItem::OnPurchaseCompleted);
        }
        button->Owner().SetActive(currency == config.currency);
    }
}

void EnergyPurchaseItem::OnPurchaseCompleted(bool completed) {
    if (!completed) return;
    GameManager::Instance()->EnergyController().ChangeEnergy(_config.energyAmount,
                                                             {.placement = EnergyScreen::EnergyScreenPlacement,
                                                              .dynamic = true,
                                                              .source = _oneEnergyIcon->Get<engine::RectTransform>()});
    Configure(_config);
}

}  // namespace game
