#pragma once

#include "engine/core/Object.h"
#include "engine/maths/Vector.h"

#include <optional>

namespace engine {
class Camera;
class Canvas;
class RectTransform;
}  // namespace engine

namespace meta {

/// The rectangle of a screen in which pins float over the map, with what it takes to place them there.
struct MapSurface {
    engine::Ref<engine::Camera> Camera;  ///< of the map
    engine::Ref<engine::Canvas> Canvas;
    engine::Ref<engine::RectTransform> Rect;  ///< the pins' parent, with its pivot in the centre

    /// Where a world point appears, in the rectangle's local space and also outside of it; none when the conversion
    /// fails.
    std::optional<engine::Vector2> Project(const engine::Vector3& point) const;
};

}  // namespace meta
