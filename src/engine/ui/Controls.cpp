/*
 * Turns clicks, presses and drags into values of buttons, toggles, sliders and scrollbars. Pointer
 * input must pass IsInteractableInHierarchy, while setters called from code skip that check.
 * SetValue of a slider or scrollbar limits the value, returns if nothing changed, moves the parts
 * by their anchors and raises Changed last, so listeners find the new state in place.
 */
#include "engine/data/Types.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/Scrollbar.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"

namespace engine {

bool Control::IsInteractableInHierarchy() const { return _interactable && CanvasGroup::At(Owner()).IsInteractable; }

void Button::OnPointerClick(PointerData& pointer) {
    if (!pointer.Dragged && IsInteractableInHierarchy()) Clicked();
}

void Toggle::SetValue(bool value) {
    if (_value == value) return;
    _value = value;
    OnValueChanged(value);
    Changed(value);
}

void Toggle::OnPointerClick(PointerData& pointer) {
    if (!pointer.Dragged && IsInteractableInHierarchy()) SetValue(!_value);
}

/// Puts a part of a bar where it belongs, by its anchors alone: a bar of any length shows it right.
static void Span(const Ref<SceneObject>& part, int axis, float from, float to) {
    if (!part) return;
    auto& rect = dynamic_cast<RectTransform&>(part->GetTransform());
    Vector2 min = rect.AnchorMin(), max = rect.AnchorMax();
    min[axis] = from;
    max[axis] = to;
    rect.SetAnchors(min, max);
}

// Slider.

void Slider::SetValue(float value) {
    // Rounds before limiting, so the bounds win even if they are fractions: 2.7 in a range of 0 to
    // 2.5 becomes 3, then 2.5.
    if (_wholeNumbers) value = Round(value);
    value = Clamp(value, _minimum, _maximum);
    // Only NaN differs from itself. Once stored, it would equal no later value, not even another
    // NaN.
    if (value != value) value = _minimum;
    if (_value == value) return;
    _value = value;
    Show();
    Changed(value);
}

void Slider::SetRange(float minimum, float maximum) {
    _minimum = minimum;
    _maximum = maximum;
    SetValue(_value);
    // Needed although SetValue may show it too: a value of 5 stays the same when 0 to 10 becomes 0
    // to 20, but its place moves from 0.5 to 0.25.
    Show();
}

void Slider::SetWholeNumbers(bool whole) {
    _wholeNumbers = whole;
    SetValue(_value);
}

float Slider::NormalizedValue() const { return InverseLerp(_minimum, _maximum, _value); }

void Slider::Awake() { Show(); }

void Slider::Show() {
    Span(_fill, 0, 0, NormalizedValue());
    Span(_handle, 0, NormalizedValue(), NormalizedValue());
}

void Slider::OnPointerDown(PointerData& pointer) { Take(pointer); }
void Slider::OnDrag(PointerData& pointer) { Take(pointer); }

void Slider::Take(const PointerData& pointer) {
    // The handle's parent is the way along which it moves.
    auto* way = _handle ? dynamic_cast<RectTransform*>(_handle->GetTransform().Parent()) : &Rect();
    if (!way || way->Width() <= 0 || !IsInteractableInHierarchy()) return;
    // With a way 200 wide and a range of 0 to 10, a press 50 from its left edge gives 2.5.
    if (auto point = ScreenToLocal(*way, pointer.Position, pointer.PressCamera.Get()))
        SetValue(Lerp(_minimum, _maximum, (point->x - way->Rect().x) / way->Width()));
}

// Scrollbar.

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

void Scrollbar::Show() {
    // The value runs over the length that the handle leaves free. With value 0.5 and size 0.2 the
    // handle reaches from 0.4 to 0.6.
    const float start = _value * (1 - _size);
    Span(_handle, _direction == ScrollDirection::BottomToTop ? 1 : 0, start, start + _size);
}

float Scrollbar::PositionOf(const PointerData& pointer) const {
    const int axis = _direction == ScrollDirection::BottomToTop ? 1 : 0;
    const std::optional<Vector2> point = ScreenToLocal(Rect(), pointer.Position, pointer.PressCamera.Get());
    const float length = Rect().Size()[axis];
    return point && length > 0 ? ((*point)[axis] - Rect().Rect().Min()[axis]) / length : 0;
}

void Scrollbar::OnPointerDown(PointerData& pointer) {
    if (!IsInteractableInHierarchy()) return;
    // A press beside the handle brings its middle there.
    const float position = PositionOf(pointer), start = _value * (1 - _size);
    // A press at 0.9 with size 0.2 gives (0.9 - 0.1) / 0.8 = 1. A handle of full size has nowhere
    // to go, and the division would be by zero.
    if ((position < start || position > start + _size) && _size < 1) SetValue((position - _size / 2) / (1 - _size));
    // Uses the value after the jump and its limits, not the earlier start. OnDrag subtracts this
    // distance, so the handle doesn't leap to the pointer.
    _grip = position - _value * (1 - _size);
}

void Scrollbar::OnDrag(PointerData& pointer) {
    if (_size < 1 && IsInteractableInHierarchy()) SetValue((PositionOf(pointer) - _grip) / (1 - _size));
}

REGISTER_TYPE(Button)
REGISTER_TYPE(Toggle)
REGISTER_TYPE(Slider)
REGISTER_TYPE(Scrollbar)

}  // namespace engine
