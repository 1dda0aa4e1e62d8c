#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "meta/map/MapSurface.h"

#include <optional>

namespace meta {

/// A point of the map that a button on the canvas follows for as long as the anchor's object is active.
class SurfaceAnchor : public engine::Component {
public:
    static constexpr int UpdateOrder = 100;  // after the camera has moved

    /// The anchor in the local space of the surface; none when the projection fails.
    std::optional<engine::Vector2> CalculatePosition() const { return _surface.Project(GetTransform().Position()); }

protected:
    void LateUpdate() override { UpdatePosition(); }
    virtual void UpdatePosition() = 0;

    MapSurface _surface;
};

}  // namespace meta
