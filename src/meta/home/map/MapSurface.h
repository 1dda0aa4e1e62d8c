#pragma once

#include "engine/core/Object.h"
#include "engine/core/Vector.h"

#include <optional>

namespace engine {
class Camera;
class Canvas;
class RectTransform;
}  // namespace engine

namespace home {

/// The rectangle of the home screen in which pins float over the map, with what it takes to place them there.
struct MapSurface {
    engine::Ref<engine::Camera> MapCamera;
    engine::Ref<engine::Canvas> Canvas;
    engine::Ref<engine::RectTransform> Rect;

    /// Where a world point appears, in the rectangle's local space and also outside of it; none when the conversion
    /// fails.
    std::optional<engine::Vector2> Project(const engine::Vector3& point) const;
};

}  // namespace home
