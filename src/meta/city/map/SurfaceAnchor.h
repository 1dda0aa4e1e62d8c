#pragma once

#include "engine/core/Vector.h"
#include "engine/render/Camera.h"
#include "engine/scene/Component.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

#include <optional>

namespace city {

/// The UI surface that holds the buttons floating over the map.
struct MapSurface {
    engine::Ref<engine::Camera> Camera;  ///< of the map
    engine::Ref<engine::Canvas> Canvas;
    engine::Ref<engine::RectTransform> Rect;  ///< the buttons' parent, with its pivot in the centre
};

/// A point of the map that a button on the canvas follows for as long as the anchor's object is active.
class SurfaceAnchor : public engine::Component {
public:
    static constexpr int UpdateOrder = 100;  // after the camera has moved

    /// The anchor in the local space of the surface; nothing when the projection fails.
    std::optional<engine::Vector2> CalculatePosition() const;

protected:
    void LateUpdate() override { UpdatePosition(); }
    virtual void UpdatePosition() = 0;

    MapSurface _surface;
};

}  // namespace city
