#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

#include <vector>

namespace engine {

/// A walkable surface: a flat outline, or the object's mesh. The surfaces of all scenes form one navigation mesh,
/// joined where they touch.
class NavSurface final : public Component {
public:
    /// The surface's outline in local space. If empty, the object's mesh is used wherever it isn't too steep.
    std::vector<Vector3> Outline;

protected:
    void OnPresenceChanged() override;
    void Start() override;

    FIELDS(NavSurface, Outline)
};

/// An off-mesh link, such as a step or a jump. Both ends are in local space.
class NavLink final : public Component {
public:
    Vector3 From, To;
    bool IsBothWays = true;

protected:
    void OnPresenceChanged() override;

    FIELDS(NavLink, From, To, IsBothWays)
};

/// A box that characters walk around.
class NavObstacle final : public Component {
public:
    Vector3 Center;
    Vector3 Size = Vector3::One;
    /// Carves a hole into the mesh, so that paths go around it or, at a closed door, don't exist. Other obstacles are
    /// only avoided locally.
    bool Carves = false;

protected:
    void OnPresenceChanged() override;

    FIELDS(NavObstacle, Center, Size, Carves)
};

}  // namespace engine
