#pragma once

#include "engine/core/Geometry.h"
#include "engine/scene/Layer.h"

#include <cstdint>
#include <limits>
#include <span>
#include <vector>

namespace engine {

class Collider;

/// Whether a question also finds colliders that are triggers.
enum class Triggers { Reported, Ignored };

/// Questions about what stands where. The present counts: they see every move, switch and activation made before them,
/// in the same call, too.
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

// Rays find a collider where they meet it from outside, so none that they begin in. A direction without length finds
// nothing.

/// The nearest collider on the way, if there is one.
Hit Raycast(const Ray& ray, float length = Unlimited, std::uint32_t layers = RayLayers,
            Triggers triggers = Triggers::Reported);
/// All on the way, the nearest first.
std::vector<Hit> RaycastAll(const Ray& ray, float length = Unlimited, std::uint32_t layers = RayLayers,
                            Triggers triggers = Triggers::Reported);
/// The nearest of them, as many as there is room for; answers their number.
int RaycastAll(std::span<Hit> hits, const Ray& ray, float length = Unlimited, std::uint32_t layers = RayLayers,
               Triggers triggers = Triggers::Reported);

// Areas find colliders in scene order. What only touches the area is not in it.

std::vector<Collider*> OverlapBox(const Vector3& center, const Vector3& halfExtents, const Quaternion& rotation = {},
                                  std::uint32_t layers = AllLayers, Triggers triggers = Triggers::Reported);
std::vector<Collider*> OverlapSphere(const Vector3& center, float radius, std::uint32_t layers = AllLayers,
                                     Triggers triggers = Triggers::Reported);
/// The first of them, as many as there is room for; answers their number.
int OverlapBox(std::span<Collider*> found, const Vector3& center, const Vector3& halfExtents,
               const Quaternion& rotation = {}, std::uint32_t layers = AllLayers,
               Triggers triggers = Triggers::Reported);
int OverlapSphere(std::span<Collider*> found, const Vector3& center, float radius, std::uint32_t layers = AllLayers,
                  Triggers triggers = Triggers::Reported);

/// The length of the shortest shift that parts the two; 0 when they are apart. Their places count, not whether they are
/// switched on.
float Penetration(const Collider& a, const Collider& b);

/// Characters walk, bodies fall, and triggers learn who has come and gone; a step of the frame.
void Step();

}  // namespace Physics
}  // namespace engine
