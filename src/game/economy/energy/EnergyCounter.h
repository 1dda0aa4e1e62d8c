#pragma once

#include "engine/scene/Component.h"

namespace game {

/// The energy on the HUD. It is there only in places that want it, and only while starting a level costs any.
class EnergyCounter final : public engine::Component {
public:
    void SetVisible(bool visible);
};

}  // namespace game
