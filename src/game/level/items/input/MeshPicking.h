#pragma once

#include "engine/physics/Physics.h"

#include <span>

namespace game {

/// Colliders are larger than what the player sees, and overlap on the screen. Of the ray's hits, nearest first, this
/// returns the one whose meshes are nearest along the ray, or null when the ray misses them all. A collider stands for
/// the meshes of its item or piece of furniture, or else for those of its own object.
const engine::Physics::Hit* FindSeen(std::span<const engine::Physics::Hit> hits, const engine::Ray& ray);

}  // namespace game
