/*
 * Answers visibility and nearness questions with raycasts and overlap spheres. The two footprint
 * tests cast a ray from each sample point through IsPointVisibleToUser and stop as soon as the
 * answer is known.
 */
#include "game/level/items/grid/PhysicsHelper.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Transform.h"

namespace game {

using engine::Ray;
using engine::Vector3;

// Glass is recognised by a physics material without friction or bounce. A collider with no
// material blocks the view.
static bool IsSeeThrough(const engine::Collider& collider) {
    const auto& material = collider.Material;
    return material && material->DynamicFriction <= 0 && material->StaticFriction <= 0 && material->Bounciness <= 0;
}

bool PhysicsHelper::IsPointVisibleToUser(const Vector3& point, const Vector3& directionToCamera, Vector3* stoppedAt) {
    constexpr int panes = 3;
    constexpr float behindPane = 0.1f;
    Ray ray{point, directionToCamera};
    for (int i = 0;; ++i) {
        auto hit = engine::Physics::Raycast(ray, engine::Physics::Unlimited, IsPointVisibleLayerMask);
        if (!hit) return true;
        // The count is tested first: hits 0, 1 and 2 may be passed, but the fourth blocks even if
        // it is see-through.
        if (i == panes || !IsSeeThrough(*hit.Collider)) {
            if (stoppedAt) *stoppedAt = hit.Point;
            return false;
        }
        // Restarts a little behind the surface, since a ray from the hit point itself could strike
        // the same pane again.
        ray.Origin = hit.Point + ray.Direction * behindPane;
    }
}

/// The middle of a footprint, and its corners.
static constexpr Vector3 checkPoints[] = {{0, 0, 0}, {1, 0, 1}, {1, 0, -1}, {-1, 0, 1}, {-1, 0, -1}};

bool PhysicsHelper::IsVisibleToUser(const Vector3& center, float sizeX, float sizeZ, const Vector3& directionToCamera,
                                    float tolerance, int requiredPoints) {
    int visible = 0;
    for (const Vector3& point : checkPoints) {
        // The offset multiplies the full size, so a tolerance of 0.5 puts the samples on the
        // footprint's corners: for a width of 2 they lie 1 from the centre.
        const Vector3 offset = point * Vector3{sizeX * tolerance, 0, sizeZ * tolerance};
        if (IsPointVisibleToUser(center + offset, directionToCamera)) ++visible;
        if (visible >= requiredPoints) return true;
    }
    return false;
}

bool PhysicsHelper::IsVisibleToUser(const Vector3& position, const Vector3& size, const Vector3& directionToCamera,
                                    float tolerance, std::vector<RayHit>& stopped) {
    stopped.clear();
    for (const Vector3& point : checkPoints) {
        RayHit look{position + point * size * tolerance, {}};
        // On success, `stopped` keeps the points that were blocked before this one.
        if (IsPointVisibleToUser(look.origin, directionToCamera, &look.hit)) return true;
        stopped.push_back(look);
    }
    return false;
}

bool PhysicsHelper::StuffIsNearBounds(const engine::Bounds& bounds, const engine::Transform& stuff) {
    constexpr float reach = 0.2f;
    Colliders found;
    for (const Vector3& side : {Vector3::Left, Vector3::Right, Vector3::Forward, Vector3::Back}) {
        // Each probe is centred one full size from the middle: for a width of 1 that is 0.5 beyond
        // the face, and the sphere covers 0.3 to 0.7.
        const int count = engine::Physics::OverlapSphere(found, bounds.Center + side * bounds.Size, reach);
        for (int i = 0; i < count; ++i) {
            // Colliders count on the item itself or on a direct child, not deeper.
            const engine::Transform& at = found[i]->GetTransform();
            if (&at == &stuff || at.Parent() == &stuff) return true;
        }
    }
    return false;
}

}  // namespace game
