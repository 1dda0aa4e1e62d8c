#pragma once

#include "engine/scene/Component.h"

namespace game {

/// Energy is what starting a level costs, once there are places to get it. Until then all levels are free.
class EnergyController final : public engine::Component {
public:
    void Initialize() {}
    bool IsEnergyAvailable() const { return false; }
};

}  // namespace game
