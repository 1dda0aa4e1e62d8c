#pragma once

#include "engine/maths/Geometry.h"
#include "engine/scene/Layer.h"

#include <cstdint>
#include <limits>
#include <span>
#include <vector>

namespace engine {

class Collider;

/// Whether a query also finds triggers.
enum class Triggers { Reported, Ignored };

/// Spatial queries. They see every move, switch and activation made before them, even within the same frame. Their
/// shape tests are the engine's own, because items stand flush with furniture, and the collision margins of the library
/// that simulates rigid bodies would make each contact an overlap.
namespace Physics {

constexpr std::uint32_t AllLayers = ~0u;
constexpr std::uint32_t RayLayers = ~Layer::Mask(Layer::IgnoredByRays);
constexpr float Unlimited = std::numeric_limits<float>::max();

struct Hit {
    engine::Collider* Collider = nullptr;
    Vector3 Point;
    float Distance = 0;

    explicit operator bool() const { return Collider != nullptr; }
};

// Rays hit colliders from outside only, so not one that they start in. A zero direction hits nothing.

/// The nearest hit, if there is one.
Hit Raycast(const Ray& ray, float length = Unlimited, std::uint32_t layers = RayLayers,
            Triggers triggers = Triggers::Reported);
/// All hits, nearest first.
std::vector<Hit> RaycastAll(const Ray& ray, float length = Unlimited, std::uint32_t layers = RayLayers,
                            Triggers triggers = Triggers::Reported);
/// The nearest hits that fit into the buffer; returns their number.
int RaycastAll(std::span<Hit> hits, const Ray& ray, float length = Unlimited, std::uint32_t layers = RayLayers,
               Triggers triggers = Triggers::Reported);

// Overlap queries return colliders in scene order. A collider that only touches the volume doesn't overlap it.

std::vector<Collider*> OverlapBox(const Vector3& center, const Vector3& halfExtents, const Quaternion& rotation = {},
                                  std::uint32_t layers = AllLayers, Triggers triggers = Triggers::Reported);
std::vector<Collider*> OverlapSphere(const Vector3& center, float radius, std::uint32_t layers = AllLayers,
                                     Triggers triggers = Triggers::Reported);
/// The first colliders that fit into the buffer; returns their number.
int OverlapBox(std::span<Collider*> found, const Vector3& center, const Vector3& halfExtents,
               const Quaternion& rotation = {}, std::uint32_t layers = AllLayers,
               Triggers triggers = Triggers::Reported);
int OverlapSphere(std::span<Collider*> found, const Vector3& center, float radius, std::uint32_t layers = AllLayers,
                  Triggers triggers = Triggers::Reported);

/// The length of the shortest translation that separates the two; 0 when they are apart. Works for disabled colliders
/// too.
float Penetration(const Collider& a, const Collider& b);

/// Steps agents, rigid bodies and trigger contacts; called by the frame loop.
void Step();

}  // namespace Physics
}  // namespace engine
