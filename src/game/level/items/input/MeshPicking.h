#pragma once

#include "engine/core/Geometry.h"

namespace engine {
class Collider;
}

namespace game {

/// Colliders are larger than what the player sees, and overlap on the screen. This returns how far along the ray the
/// meshes are that the collider stands for: those of its item or piece of furniture, or else of its own object.
/// Infinite when the ray misses them.
float DistanceToMeshes(const engine::Collider& collider, const engine::Ray& ray);

}  // namespace game
