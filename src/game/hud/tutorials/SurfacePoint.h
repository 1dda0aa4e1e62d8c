#pragma once

#include "engine/core/Object.h"
#include "engine/maths/Vector.h"

namespace engine {
class Transform;
}

namespace game {

/// A spot that a tutorial hand points at, as a local point of the overlay's surface.
class SurfacePoint {
public:
    /// Which camera sees the spot.
    enum class Space { World, Ui };

    SurfacePoint(Space space, const engine::Vector3& position) : _space(space), _offset(position) {}
    /// Follows the target, and stays at its last point once the target is destroyed.
    SurfacePoint(Space space, const engine::Transform& target, const engine::Vector3& offset);

    engine::Vector2 Project();
    /// None for a position, and once the target is destroyed.
    const engine::Transform* Target() const { return _target.Get(); }

private:
    Space _space;
    engine::Ref<const engine::Transform> _target;
    engine::Vector3 _offset;  ///< from the target, or from the world's origin
    engine::Vector2 _lastKnown;
};

}  // namespace game
