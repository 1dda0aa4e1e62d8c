/*
 * Finds which of the colliders hit by a ray the player really sees there, by testing the ray
 * against the triangles of the meshes. FindSeen walks the hits, DistanceToMeshes gathers the
 * meshes that a collider stands for, and DistanceToMesh returns the distance to one of them. A
 * miss is infinity throughout, so the least value can be taken without special cases.
 */
#include "game/level/items/input/MeshPicking.h"

#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Transform.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/room/Furniture.h"

#include <algorithm>
#include <limits>

namespace game {

using engine::Vector3;

static constexpr float nowhere = std::numeric_limits<float>::infinity();

/// Both sides of a triangle count.
static float DistanceToMesh(const engine::Renderer& renderer, const engine::Ray& ray) {
    const auto* filter = renderer.Get<engine::MeshFilter>();
    if (!filter || !filter->SharedMesh) return nowhere;
    const engine::Transform& place = renderer.GetTransform();
    // The direction is deliberately not normalised after the change to local space. The result
    // then counts in steps of the world ray, and meshes of different scale can be compared.
    const Vector3 origin = place.PointToLocal(ray.Origin), direction = place.PointToLocal(ray.At(1)) - origin;
    std::vector<Vector3> points = filter->SharedMesh->Vertices();
    // With the ray's origin at zero, the edge tests need only the corners themselves.
    for (Vector3& point : points) point -= origin;
    float least = nowhere;
    for (int submesh = 0; submesh < filter->SharedMesh->SubmeshCount(); ++submesh) {
        const std::vector<std::uint32_t> corners = filter->SharedMesh->Triangles(submesh);
        for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
            const Vector3 &a = points[corners[i]], &b = points[corners[i + 1]], &c = points[corners[i + 2]];
            // The ray goes through the triangle if it passes all edges on the same side.
            const float ab = Dot(direction, Cross(a, b)), bc = Dot(direction, Cross(b, c)),
                        ca = Dot(direction, Cross(c, a)), sum = ab + bc + ca;
            const bool isInside = (ab >= 0 && bc >= 0 && ca >= 0) || (ab <= 0 && bc <= 0 && ca <= 0);
            // For the corners (-1, -1, 5), (1, -1, 5) and (0, 1, 5) and the direction (0, 0, 1),
            // the sum is 2 + 1 + 1 = 4 and the product 20, so the distance is 5. A sum of 0 means
            // a triangle seen edge-on or without area, and would divide by zero.
            if (isInside && sum != 0) least = std::min(least, Dot(a, Cross(b, c)) / sum);
        }
    }
    return least;
}

static float DistanceToMeshes(const engine::Collider& collider, const engine::Ray& ray) {
    float least = nowhere;
    if (const Stuff* stuff = Stuff::TryGetStuffFromTransform(collider.GetTransform())) {
        for (const auto& renderer : stuff->CurrentView().AllRenderers())
            if (renderer) least = std::min(least, DistanceToMesh(*renderer, ray));
        return least;
    }
    // Items that stand in or on the furniture are left out below, or a hit on the furniture would
    // be credited with their meshes.
    const auto* furniture = collider.Owner().InParents<Furniture>();
    for (const auto* renderer : (furniture ? furniture->Owner() : collider.Owner()).AllBelow<engine::MeshRenderer>())
        if (renderer->IsEnabled() && !renderer->Owner().InParents<Stuff>())
            least = std::min(least, DistanceToMesh(*renderer, ray));
    return least;
}

const engine::Physics::Hit* FindSeen(std::span<const engine::Physics::Hit> hits, const engine::Ray& ray) {
    const engine::Physics::Hit* seen = nullptr;
    float nearest = nowhere;
    for (const engine::Physics::Hit& hit : hits) {
        // This needs the hits sorted by distance and meshes that don't reach out in front of their
        // colliders: a collider that begins behind the nearest mesh can't win any more.
        if (hit.Distance > nearest) break;
        const float distance = DistanceToMeshes(*hit.Collider, ray);
        // On a tie the earlier hit stays. Infinity is not less than infinity either, so a miss
        // never becomes the result.
        if (distance >= nearest) continue;
        nearest = distance;
        seen = &hit;
    }
    return seen;
}

}  // namespace game
