#pragma once

#include "engine/maths/Vector.h"

#include <optional>

namespace engine {

class Camera;
class RectTransform;

/// Where a point of the screen lies in the space of a rectangle, also outside of it. None when its plane is missed.
/// Overlays have no camera.
std::optional<Vector2> ScreenToLocal(const RectTransform& rect, Vector2 screenPoint, const Camera* camera);
bool ContainsScreenPoint(const RectTransform& rect, Vector2 screenPoint, const Camera* camera);

}  // namespace engine
