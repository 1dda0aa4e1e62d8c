/*
 * Fades a view to 0.35 alpha while its control, or anything above it in the hierarchy, is not
 * interactable.
 */
#include "devconsole/widgets/values/ControlWidget.h"

#include "engine/data/Types.h"

namespace devconsole {

constexpr float disabledAlpha = 0.35f;

void ControlView::SetInteractable(bool interactable) {
    _control->SetInteractable(interactable);
    Draw();
}

void ControlView::Draw() { _face->SetAlpha(_control->IsInteractableInHierarchy() ? 1 : disabledAlpha); }

REGISTER_TYPE(ControlView)

}  // namespace devconsole
