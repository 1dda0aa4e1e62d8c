#pragma once

#include "engine/maths/Vector.h"
#include "engine/tween/Tween.h"

namespace engine {
class Transform;
}

/// Movements that boxes and old furniture share.
namespace game::BoxMotions {

/// Stretches the object upwards, and lets it spring back to `scale`.
engine::Tween Bounce(engine::Transform& target, const engine::Vector3& scale);

/// Slides the object out through one of the two open sides of the room, chosen at random.
engine::Tween SlideOutOfRoom(engine::Transform& target);

}  // namespace game::BoxMotions
