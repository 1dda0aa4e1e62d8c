#pragma once

#include "engine/core/Color.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

namespace framework {

/// Marks a place for those who build a scene. In the game it takes itself away.
class SphereGizmo final : public engine::Component {
protected:
    void Awake() override { Destroy(this); }

private:
    float _size = 0.1f;
    engine::Color _color{1, 0, 1, 1};

    FIELDS(SphereGizmo, _size, _color)
};

}  // namespace framework
