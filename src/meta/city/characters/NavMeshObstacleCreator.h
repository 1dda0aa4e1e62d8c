#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/navigation/NavSurface.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Component.h"

#include <vector>

namespace city {

/// Turns box colliders of scenery into obstacles that carve the navigation mesh.
class NavMeshObstacleCreator : public engine::Component {  ///< unused
protected:
    void Start() override;
    virtual void SetupObstacle(engine::NavObstacle& obstacle, const engine::BoxCollider& collider);

private:
    std::vector<engine::Ref<engine::BoxCollider>> _colliders;  ///< empty: those of its own object

    FIELDS(NavMeshObstacleCreator, _colliders)
};

/// The outline of a walkable area, as a note for authors. The running game doesn't read it.
class NavMeshArea final : public engine::Component {  ///< unused
public:
    std::vector<engine::Vector3> Points;

    FIELDS(NavMeshArea, Points)
};

}  // namespace city
