#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/render/Camera.h"
#include "engine/scene/Component.h"

#include <cstdint>

namespace engine {

/// Raycasts from its object's camera for touches that no canvas takes, and hits the nearest collider on the chosen
/// layers.
class WorldRaycaster : public Component {
public:
    static constexpr bool OnePerObject = true;

    LayerMask Layers;

    Camera& ViewedBy() const { return *Get<Camera>(); }
    /// None when there is nothing.
    SceneObject* HitAt(Vector2 screenPoint) const;

    FIELDS(WorldRaycaster, Layers)
};

}  // namespace engine
