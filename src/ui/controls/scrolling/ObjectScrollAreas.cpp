/*
 * Moves the area's own object, either a panel by its anchored position or a scene object by its
 * world position. ScreenPointToScroll puts a finger into the same space as the focus point, so
 * that the base can subtract one from the other.
 */
#include "ui/controls/scrolling/ObjectScrollAreas.h"

#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScreenPoint.h"

namespace ui {

REGISTER_TYPE(ScrollArea2D)
REGISTER_TYPE(ScrollArea3D)

using engine::Vector2;
using engine::Vector3;

// ShowZoom scales all axes alike, so x stands for the whole zoom.
float ObjectScrollArea::ShownZoom() const { return GetTransform().LocalScale().x; }
void ObjectScrollArea::ShowZoom(float zoom) { GetTransform().SetLocalScale(Vector3::One * zoom); }

Vector3 ScrollArea2D::ShownFocusPoint() const {
    const Vector2 position = engine::RectOf(*this).AnchoredPosition();
    return {position.x, position.y, 0};
}
void ScrollArea2D::ShowFocusPoint(const Vector3& point) { engine::RectOf(*this).SetAnchoredPosition(point.XY()); }
Vector3 ScrollArea2D::ScreenPointToScroll(Vector2 screenPoint) const {
    // The parent's space stays still while the panel moves; the panel's own space would shift
    // under the finger.
    const auto* surface = dynamic_cast<const engine::RectTransform*>(GetTransform().Parent());
    const engine::Canvas* canvas = engine::Canvas::Of(Owner());
    if (!surface || !canvas) return {};
    const Vector2 point = ScreenToLocal(*surface, screenPoint, canvas->WorldCamera()).value_or(Vector2());
    return {point.x, point.y, 0};
}

void ScrollArea3D::Awake() {
    // The base subscribes to the gesture here; without this call the area would not react to
    // touches.
    ScrollArea::Awake();
    _plane = engine::Plane::Through(GetTransform().Position(), Vector3::Up);
}
Vector3 ScrollArea3D::ShownFocusPoint() const { return GetTransform().Position(); }
void ScrollArea3D::ShowFocusPoint(const Vector3& point) { GetTransform().SetPosition(point); }
Vector3 ScrollArea3D::ScreenPointToScroll(Vector2 screenPoint) const {
    const engine::Ray ray = _camera->ScreenRay(screenPoint);
    return ray.At(_plane.Raycast(ray).Distance);
}

}  // namespace ui
