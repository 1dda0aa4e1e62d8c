/*
 * Passes a click on unless the pointer was dragged or the control isn't interactable.
 */
#include "engine/ui/controls/Button.h"

#include "engine/data/Types.h"

namespace engine {

void Button::OnPointerClick(PointerData& pointer) {
    if (!pointer.Dragged && IsInteractableInHierarchy()) Clicked();
}

REGISTER_TYPE(Button)

}  // namespace engine
