#pragma once

#include "engine/core/Vector.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"

#include <vector>

namespace engine {

/// Ground that characters walk on: a flat outline, or the mesh that the object shows. All such ground of all scenes is
/// one; pieces that touch are joined.
class NavSurface final : public Component {
public:
    /// Around the ground, in the object's own space. None: its mesh is the ground, where it isn't too steep.
    std::vector<Vector3> Outline;

protected:
    void OnPresenceChanged() override;
    void Start() override;

    FIELDS(NavSurface, Outline)
};

/// A way between two places that no ground joins, such as a step or a jump. Both are in the object's own space.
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
