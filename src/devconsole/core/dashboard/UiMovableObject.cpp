/*
 * Moves a rectangle by dragging or by call. Drags, anchored positions and the anchor reset all go
 * through the one-argument SetPosition, which pushes the rectangle back inside its parent. The
 * parent is dereferenced without a check, so there must be one.
 */
#include "devconsole/core/dashboard/UiMovableObject.h"

#include "engine/data/Types.h"
#include "engine/maths/Geometry.h"
#include "engine/ui/ScreenPoint.h"

#include <algorithm>

namespace devconsole {

using engine::Vector2;

constexpr Vector2 center{0.5f, 0.5f};

engine::RectTransform& UiMovableObject::Parent() const { return engine::RectOf(*_rectTransform->Parent()); }

void UiMovableObject::SetPosition(Vector2 position) {
    // The requested place is applied first because the bounds can only be measured there.
    _rectTransform->SetAnchoredPosition(position);
    const engine::Bounds bounds = _rectTransform->BoundsInParent();
    const engine::Rect area = Parent().Rect();
    // A right edge at 430 in an area ending at 400 gives min(-30, 0), so the rectangle moves back
    // by 30. While it lies inside, both terms are 0.
    for (int axis = 0; axis < 2; ++axis)
        position[axis] += std::min(area.Max()[axis] - bounds.Max().XY()[axis], 0.0f) +
                          std::max(area.Min()[axis] - bounds.Min().XY()[axis], 0.0f);
    _rectTransform->SetAnchoredPosition(position);
}

void UiMovableObject::SetPosition(Vector2 position, Vector2 anchor) {
    // In a parent of 800 x 600, anchor {1, 0} adds (400, -300), so (-100, 100) becomes (300,
    // -200).
    SetPosition(position + (anchor - center) * Parent().Size());
}

void UiMovableObject::ResetTransformAnchors() {
    _rectTransform->SetAnchorsInPlace(center, center);
    SetPosition(Position());
}

void UiMovableObject::OnBeginDrag(engine::PointerData& pointer) {
    _isDragging = true;
    const auto point = engine::ScreenToLocal(Parent(), pointer.Position, pointer.PressCamera.Get());
    // Keeps the gripped spot under the pointer. If the point cannot be converted, the offset is
    // zero and the position follows the pointer itself.
    _dragOffset = point ? Position() - *point : Vector2();
    pointer.Used = true;
}

void UiMovableObject::OnDrag(engine::PointerData& pointer) {
    if (const auto point = engine::ScreenToLocal(Parent(), pointer.Position, pointer.PressCamera.Get()))
        SetPosition(*point + _dragOffset);
    pointer.Used = true;
}

void UiMovableObject::OnEndDrag(engine::PointerData& pointer) {
    _isDragging = false;
    pointer.Used = true;
    // Raised after the flag is cleared, so listeners see IsDragging as false.
    EndDrag(*this);
}

REGISTER_TYPE(UiMovableObject)

}  // namespace devconsole
