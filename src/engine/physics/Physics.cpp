/*
 * Answers ray and overlap queries from the collider index, and steps agents, bodies and trigger
 * contacts. The vector and buffer variants share `FindAlong` and `FindIn`, which gather everything
 * into a static buffer and sort it, so a short caller buffer loses the farthest hits or the last
 * colliders in scene order. `Raycast` needs no buffer, as it keeps just the best hit.
 */
#include "engine/physics/Physics.h"

#include "engine/navigation/NavAgent.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ColliderIndex.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/TriggerContacts.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"

#include <algorithm>

namespace engine {

namespace {

/// Normalizes the ray's direction; false for a zero direction.
bool MakeUnit(Ray& ray) {
    // A unit direction makes distances along the ray true lengths: (0, 0, 5) becomes (0, 0, 1).
    ray.Direction = ray.Direction.Normalized();
    return ray.Direction.LengthSquared() > 0;
}

// Equal distances fall back to scene order, so the result doesn't depend on the order in which the
// index visits colliders.
bool IsNearer(const Physics::Hit& a, const Physics::Hit& b) {
    return a.Distance != b.Distance ? a.Distance < b.Distance : IsEarlier(*a.Collider, *b.Collider);
}

/// The hits of one query, in a buffer that is reused by the next.
std::vector<Physics::Hit>& FindAlong(Ray ray, float length, std::uint32_t layers, Triggers triggers) {
    static std::vector<Physics::Hit> hits;
    hits.clear();
    if (!MakeUnit(ray)) return hits;
    ColliderIndex::Now().Along(ray, length, layers, triggers, [&](const ColliderIndex::Entry& entry, float distance) {
        hits.push_back({entry.collider, ray.At(distance), distance});
        // Keeps the full length, as farther hits count too; `Raycast` shortens it instead.
        return length;
    });
    std::sort(hits.begin(), hits.end(), IsNearer);
    return hits;
}

// As with `FindAlong`, the next call overwrites the result, so callers copy from it at once.
std::vector<Collider*>& FindIn(const Shape& area, std::uint32_t layers, Triggers triggers) {
    static std::vector<Collider*> found;
    found.clear();
    ColliderIndex::Now().Overlapping(area, layers, triggers, [&](const ColliderIndex::Entry& entry) {
        found.push_back(entry.collider);
        return true;
    });
    std::sort(found.begin(), found.end(), [](const Collider* a, const Collider* b) { return IsEarlier(*a, *b); });
    return found;
}

template <class T>
int CopyInto(std::span<T> buffer, const std::vector<T>& found) {
    // With 8 found and room for 3, the first 3 are copied and 3 is returned; an empty buffer gives
    // 0.
    const std::size_t count = std::min(buffer.size(), found.size());
    std::copy_n(found.begin(), count, buffer.begin());
    return static_cast<int>(count);
}

}  // namespace

Physics::Hit Physics::Raycast(const Ray& along, float length, std::uint32_t layers, Triggers triggers) {
    Ray ray = along;
    Hit nearest;
    if (!MakeUnit(ray)) return nearest;
    ColliderIndex::Now().Along(ray, length, layers, triggers, [&](const ColliderIndex::Entry& entry, float distance) {
        const Hit hit{entry.collider, ray.At(distance), distance};
        // An empty `nearest` has distance 0 and no collider to compare, so the first hit is taken
        // without `IsNearer`.
        if (!nearest || IsNearer(hit, nearest)) nearest = hit;
        // The best distance becomes the new search length: after hits at 5 and 3 it is 3.
        return nearest.Distance;
    });
    return nearest;
}

std::vector<Physics::Hit> Physics::RaycastAll(const Ray& ray, float length, std::uint32_t layers, Triggers triggers) {
    return FindAlong(ray, length, layers, triggers);
}
int Physics::RaycastAll(std::span<Hit> hits, const Ray& ray, float length, std::uint32_t layers, Triggers triggers) {
    return CopyInto(hits, FindAlong(ray, length, layers, triggers));
}

std::vector<Collider*> Physics::OverlapBox(const Vector3& center, const Vector3& halfExtents,
                                           const Quaternion& rotation, std::uint32_t layers, Triggers triggers) {
    return FindIn(Shape::Box(center, halfExtents, rotation), layers, triggers);
}
std::vector<Collider*> Physics::OverlapSphere(const Vector3& center, float radius, std::uint32_t layers,
                                              Triggers triggers) {
    return FindIn(Shape::Ball(center, radius), layers, triggers);
}
int Physics::OverlapBox(std::span<Collider*> found, const Vector3& center, const Vector3& halfExtents,
                        const Quaternion& rotation, std::uint32_t layers, Triggers triggers) {
    return CopyInto(found, FindIn(Shape::Box(center, halfExtents, rotation), layers, triggers));
}
int Physics::OverlapSphere(std::span<Collider*> found, const Vector3& center, float radius, std::uint32_t layers,
                           Triggers triggers) {
    return CopyInto(found, FindIn(Shape::Ball(center, radius), layers, triggers));
}

// Works on the two world shapes directly, without the index.
float Physics::Penetration(const Collider& a, const Collider& b) {
    return DepthBetween(a.WorldShape(), b.WorldShape());
}

void Physics::Step() {
    NavAgent::StepAll(Time::Delta());
    RigidBody::StepAll(Time::Delta());
    // Comes last, so that contacts reflect where agents and bodies ended up in this step.
    UpdateTriggerContacts();
}

}  // namespace engine
