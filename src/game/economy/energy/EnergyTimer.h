#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace engine {
class Text;
}

namespace game {

/// Shows the time until the next unit of energy.
class EnergyTimer final : public engine::Component {
public:
    void UpdateState();

protected:
    void Update() override { UpdateState(); }

private:
    engine::Ref<engine::Text> _restoreTimer;
    bool _autoHide = false;                   ///< hides the text while energy is full
    engine::Ref<engine::SceneObject> _plate;  ///< optional; hidden with the text

    FIELDS(EnergyTimer, _restoreTimer, _autoHide, _plate)
};

}  // namespace game
