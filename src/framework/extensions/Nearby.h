#pragma once

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Transform.h"

#include <limits>
#include <vector>

namespace framework {

inline bool IsPartOf(const engine::Component& component, const engine::Transform* tree) {
    return tree && (&component.GetTransform() == tree || component.GetTransform().IsBelow(*tree));
}

/// The component T of every collider that overlaps the box, except those below `except`. An object with two colliders
/// is listed twice.
template <class T>
std::vector<T*> GetAllInBounds(const engine::Bounds& bounds, const engine::Transform* except = nullptr) {
    std::vector<T*> all;
    for (engine::Collider* collider : engine::Physics::OverlapBox(bounds.Center, bounds.Extents()))
        if (T* found = IsPartOf(*collider, except) ? nullptr : collider->Get<T>()) all.push_back(found);
    return all;
}

template <class T>
struct Nearest {
    T* Found = nullptr;
    engine::Vector3 Point;  ///< the closest point of its collider

    explicit operator bool() const { return Found != nullptr; }
};

/// The component T whose collider is closest to a position, within the radius. T may also be on the parent of the
/// collider's object.
template <class T>
Nearest<T> GetClosest(const engine::Vector3& position, float radius, bool checkParentAlso = false,
                      const engine::Transform* except = nullptr) {
    Nearest<T> nearest;
    float least = std::numeric_limits<float>::max();
    for (engine::Collider* collider : engine::Physics::OverlapSphere(position, radius)) {
        if (IsPartOf(*collider, except)) continue;
        T* found = collider->Get<T>();
        if (const engine::Transform* parent = collider->GetTransform().Parent(); !found && checkParentAlso && parent)
            found = parent->Get<T>();
        if (!found) continue;
        engine::Vector3 point = collider->ClosestPoint(position);
        float distance = DistanceSquared(point, position);
        if (distance >= least) continue;
        nearest = {found, point};
        least = distance;
    }
    return nearest;
}

/// Searches from the centre of the collider's bottom face.
template <class T>
Nearest<T> GetClosest(const engine::Collider& collider, float radius, bool checkParentAlso = false) {
    const engine::Bounds bounds = collider.Bounds();
    return GetClosest<T>(bounds.Center + engine::Vector3::Down * bounds.Extents().y, radius, checkParentAlso);
}

}  // namespace framework
