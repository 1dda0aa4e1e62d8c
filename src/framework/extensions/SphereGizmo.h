#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Color.h"
#include "engine/scene/Component.h"

namespace framework {

/// Marks a position for level authors. It destroys itself in the game.
class SphereGizmo final : public engine::Component {  ///< unused
protected:
    void Awake() override { Destroy(this); }

private:
    float _size = 0.1f;
    engine::Color _color{1, 0, 1, 1};

    FIELDS(SphereGizmo, _size, _color)
};

}  // namespace framework
