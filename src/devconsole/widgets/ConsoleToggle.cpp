/*
 * Draws a switch and flips it on a tap. The tap sets and redraws the value before it calls
 * ValueChanged, so the new state is already in place; SetValue alone does not report a change.
 */
#include "devconsole/widgets/ConsoleToggle.h"

#include "devconsole/core/InternalResources.h"
#include "engine/data/Types.h"

namespace devconsole {

static engine::Color Darkened(engine::Color color, float factor) {
    // Alpha is kept, so an unusable switch gets darker but no more transparent.
    return {color.r * factor, color.g * factor, color.b * factor, color.a};
}

ConsoleToggle& ConsoleToggle::Create() {
    return InternalResources::CreateFromResource<ConsoleToggle>("Controls/ConsoleToggle");
}

ConsoleToggle& ConsoleToggle::SetValue(bool value) {
    _value = value;
    Draw();
    return *this;
}

void ConsoleToggle::ApplyInteractable(bool interactable) {
    _interactable = interactable;
    Draw();
}

void ConsoleToggle::OnPointerClick(engine::PointerData& pointer) {
    if (!pointer.Dragged && InteractableInHierarhy()) ValueChanged(SetValue(!_value));
}

void ConsoleToggle::Draw() {
    const bool isUsable = InteractableInHierarhy();
    // The knob sits at x = 20 when on and at -20 when off; y stays at -2.
    _knob->Rect().SetAnchoredPosition({_value ? KnobShiftX : -KnobShiftX, KnobShiftY});
    _bar->SetColor(Darkened(_value ? _barOnColor : _barOffColor, isUsable ? 1 : 0.6f));
    _knob->SetColor(Darkened(_value ? _knobOnColor : _knobOffColor, isUsable ? 1 : 0.5f));
}

REGISTER_TYPE(ConsoleToggle)

}  // namespace devconsole
