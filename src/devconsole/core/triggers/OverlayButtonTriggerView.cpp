/*
 * Gives the floating button its click event and its pressed look.
 */
#include "devconsole/core/triggers/OverlayButtonTriggerView.h"

#include "engine/data/Types.h"
#include "engine/maths/Vector.h"

namespace devconsole {

constexpr float pressedScale = 1.1f;

void OverlayButtonTriggerView::Init(IDevConsoleDesigner& designer, const OverlayButtonTrigger& trigger) {
    // The defaults must be set before InitFloating, which lets stored values replace them. Set
    // afterwards, they would override the stored state.
    SetVisible(trigger.VisibleByDefault);
    SetPosition(trigger.DefaultPosition, trigger.DefaultAnchor);
    InitFloating(designer, "Button");
}

void OverlayButtonTriggerView::OnPointerClick(engine::PointerData& pointer) {
    // UiMovableObject marks the pointer as used while dragging, so letting go after a drag does
    // not open the console.
    if (!IsDragging() && !pointer.Used) Clicked();
}

void OverlayButtonTriggerView::OnPointerDown(engine::PointerData&) {
    GetTransform().SetLocalScale(engine::Vector3::One * pressedScale);
}
// Returns to the fixed scale of one, whatever the scale was before the press.
void OverlayButtonTriggerView::OnPointerUp(engine::PointerData&) { GetTransform().SetLocalScale(engine::Vector3::One); }

REGISTER_TYPE(OverlayButtonTriggerView)

}  // namespace devconsole
