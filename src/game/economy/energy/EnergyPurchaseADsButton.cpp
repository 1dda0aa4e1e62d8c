/*
 * Passes the pay button's result on unchanged as `PurchaseCompleted`; `Configure` ignores the
 * offer and gives the button the same ad placement each time.
 */
#include "game/economy/energy/EnergyPurchaseADsButton.h"

#include "engine/data/Types.h"
#include "game/hud/controls/ComplexButton.h"

namespace game {

REGISTER_TYPE(EnergyPurchaseADsButton)

void EnergyPurchaseADsButton::Awake() {
    _button->UseCompleted.Add(this,
                              [this](ComplexButton&, ButtonContainerBase&, bool paid) { PurchaseCompleted(paid); });
}

void EnergyPurchaseADsButton::Configure(const EnergyPurchaseConfig&) {
    constexpr const char* placement = "ad_rewarded_get_energy";
    _button->Initialize(placement, placement);
}

}  // namespace game
