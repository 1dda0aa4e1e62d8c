#pragma once

#include "engine/data/FieldMacros.h"
#include "game/economy/energy/EnergyPurchaseButton.h"

namespace game {

class ComplexButton;

/// Pays an energy offer through the pay button: with a rewarded video or a ticket. The offer's price is not used.
class EnergyPurchaseADsButton final : public EnergyPurchaseButton {
public:
    void Configure(const EnergyPurchaseConfig& config) override;

protected:
    void Awake() override;

private:
    engine::Ref<ComplexButton> _button;

    FIELDS(EnergyPurchaseADsButton, _button)
};

}  // namespace game
