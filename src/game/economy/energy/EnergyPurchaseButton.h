#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "game/economy/data/EnergyConfig.h"

namespace game {

/// Takes the payment for an energy offer. The offer grants the energy.
class EnergyPurchaseButton : public engine::Component {
public:
    /// The argument says whether the player has paid.
    engine::Event<bool> PurchaseCompleted;

    virtual void Configure(const EnergyPurchaseConfig& config) = 0;
};

}  // namespace game
