/*
 * Keeps an on/off value; setting the value it already has raises nothing, and a drag doesn't flip
 * it.
 */
#include "engine/ui/controls/Toggle.h"

#include "engine/data/Types.h"

namespace engine {

void Toggle::SetValue(bool value) {
    if (_value == value) return;
    _value = value;
    OnValueChanged(value);
    Changed(value);
}

void Toggle::OnPointerClick(PointerData& pointer) {
    if (!pointer.Dragged && IsInteractableInHierarchy()) SetValue(!_value);
}

REGISTER_TYPE(Toggle)

}  // namespace engine
