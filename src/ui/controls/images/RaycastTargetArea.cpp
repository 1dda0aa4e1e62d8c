/*
 * Decides whether a touch counts as a hit on an area that draws nothing.
 */
#include "ui/controls/images/RaycastTargetArea.h"

#include "engine/data/Types.h"
#include "engine/ui/ScreenPoint.h"

namespace ui {

bool RaycastTargetArea::AcceptsTouch(engine::Vector2 screenPoint, const engine::Camera* camera) const {
    if (!_isRound) return true;
    const engine::Rect area = Rect().Rect();
    const auto point = ScreenToLocal(Rect(), screenPoint, camera);
    // Dividing by half the size turns the ellipse into a unit circle: in a 200 by 100 area, a
    // point 50 right of and 25 above the centre becomes (0.5, 0.5), which is inside.
    return point && ((*point - area.Center()) / (area.Size() / 2)).LengthSquared() <= 1;
}

REGISTER_TYPE(RaycastTargetArea)

}  // namespace ui
