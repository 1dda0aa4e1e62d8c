/*
 * Turns presses and drags along a bar into a value from 0 to 1 and places the handle by it. Both
 * go through SetValue, which clamps, redraws and then raises Changed.
 */
#include "engine/ui/controls/Scrollbar.h"

#include "engine/data/Types.h"
#include "engine/ui/ScreenPoint.h"

namespace engine {

void Scrollbar::SetValue(float value) {
    value = Clamp01(value);
    if (_value == value) return;
    _value = value;
    Show();
    Changed(value);
}

void Scrollbar::SetSize(float size) {
    _size = Clamp01(size);
    Show();
}

void Scrollbar::SetDirection(ScrollDirection direction) {
    _direction = direction;
    Show();
}

void Scrollbar::Awake() { Show(); }

LayoutAxis Scrollbar::Along() const {
    return _direction == ScrollDirection::BottomToTop ? LayoutAxis::Vertical : LayoutAxis::Horizontal;
}

// The handle travels over what its size leaves free: with size 0.2 and value 0.5 it spans 0.4 to
// 0.6.
void Scrollbar::Show() {
    const float start = _value * (1 - _size);
    Span(_handle, Along(), start, start + _size);
}

float Scrollbar::PositionOf(const PointerData& pointer) const {
    const int axis = static_cast<int>(Along());
    const std::optional<Vector2> point = ScreenToLocal(Rect(), pointer.Position, pointer.PressCamera.Get());
    const float length = Rect().Size()[axis];
    return point && length > 0 ? ((*point)[axis] - Rect().Rect().Min()[axis]) / length : 0;
}

void Scrollbar::OnPointerDown(PointerData& pointer) {
    if (!IsInteractableInHierarchy()) return;
    // A press beside the handle brings its middle there.
    const float position = PositionOf(pointer), start = _value * (1 - _size);
    // With size 0.2 and value 0, a press at 0.7 gives (0.7 - 0.1) / 0.8 = 0.75, so the handle
    // starts at 0.6. A handle of size 1 can't travel, and the division would be by zero.
    if ((position < start || position > start + _size) && _size < 1) SetValue((position - _size / 2) / (1 - _size));
    _grip = position - _value * (1 - _size);
}

void Scrollbar::OnDrag(PointerData& pointer) {
    if (_size < 1 && IsInteractableInHierarchy()) SetValue((PositionOf(pointer) - _grip) / (1 - _size));
}

REGISTER_TYPE(Scrollbar)

}  // namespace engine
