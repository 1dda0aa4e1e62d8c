/*
 * Keeps a number within a range and moves a fill and a handle to match; presses and drags set it
 * through the same SetValue as code does.
 */
#include "engine/ui/controls/Slider.h"

#include "engine/data/Types.h"
#include "engine/ui/ScreenPoint.h"

namespace engine {

void Slider::SetValue(float value) {
    if (_wholeNumbers) value = Round(value);
    value = Clamp(value, _minimum, _maximum);
    // NaN differs from itself and would count as a change at each call.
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
    // The handle can move though the value stays: 5 is at 0.5 in 0 to 10, but at 0.25 in 0 to 20.
    Show();
}

void Slider::SetWholeNumbers(bool whole) {
    _wholeNumbers = whole;
    SetValue(_value);
}

float Slider::NormalizedValue() const { return InverseLerp(_minimum, _maximum, _value); }

void Slider::Awake() { Show(); }

void Slider::Show() {
    Span(_fill, LayoutAxis::Horizontal, 0, NormalizedValue());
    Span(_handle, LayoutAxis::Horizontal, NormalizedValue(), NormalizedValue());
}

void Slider::OnPointerDown(PointerData& pointer) { Take(pointer); }
void Slider::OnDrag(PointerData& pointer) { Take(pointer); }

void Slider::Take(const PointerData& pointer) {
    // The handle's parent is its track.
    auto* way = _handle ? dynamic_cast<RectTransform*>(_handle->GetTransform().Parent()) : &Rect();
    if (!way || way->Width() <= 0 || !IsInteractableInHierarchy()) return;
    // A finger 60 units into a track of 200 gives 0.3, which is 3 in a range of 0 to 10.
    if (auto point = ScreenToLocal(*way, pointer.Position, pointer.PressCamera.Get()))
        SetValue(Lerp(_minimum, _maximum, (point->x - way->Rect().x) / way->Width()));
}

REGISTER_TYPE(Slider)

}  // namespace engine
