/*
 * Combines the canvas groups on an object and its ancestors into one alpha and two flags. The walk
 * runs anew at each request and stores nothing, so a setter only keeps its value and reports
 * through Changed. Enabling and disabling also keep the node's count of groups in step and mark
 * the order.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/data/Types.h"
#include "engine/ui/CanvasContent.h"
#include "engine/ui/UiNode.h"
#include "engine/ui/layout/RectTransform.h"

namespace engine {

CanvasGroup::State CanvasGroup::At(const SceneObject& object) {
    State state;
    for (const SceneObject* at = &object; at; at = at->Parent()) {
        bool isLast = false;
        for (const CanvasGroup* group : at->GetAll<CanvasGroup>()) {
            if (!group->IsEnabled()) continue;
            state.Alpha *= group->_alpha;
            state.IsInteractable &= group->_interactable;
            state.BlocksTouches &= group->_blocksTouches;
            // Ends the walk only after this object's other groups have counted too. Alphas
            // multiply: 0.5 here and 0.5 on the parent give 0.25.
            isLast |= group->_ignoresParents;
        }
        if (isLast) break;
    }
    return state;
}

void CanvasGroup::SetAlpha(float alpha) {
    if (_alpha == alpha) return;
    _alpha = alpha;
    Changed();
}
void CanvasGroup::SetInteractable(bool interactable) {
    if (_interactable == interactable) return;
    _interactable = interactable;
    Changed();
}
void CanvasGroup::SetBlocksTouches(bool blocks) {
    if (_blocksTouches == blocks) return;
    _blocksTouches = blocks;
    Changed();
}
void CanvasGroup::SetIgnoresParents(bool ignores) {
    if (_ignoresParents == ignores) return;
    _ignoresParents = ignores;
    Changed();
}

void CanvasGroup::Changed() {
    auto* rect = dynamic_cast<RectTransform*>(&GetTransform());
    // Outside an active UI hierarchy only the notice is dropped; the stored value still counts in
    // At.
    if (!rect || !rect->Owner().IsActiveInHierarchy()) return;
    CanvasContent::MarkGeometryBelow(*rect);
    rect->TellCanvasGroupChanged();
}

void CanvasGroup::OnEnable() {
    ++RectOf(*this).Node().CanvasGroups;
    CanvasContent::MarkOrder(RectOf(*this));
    Changed();
}

void CanvasGroup::OnDisable() {
    --RectOf(*this).Node().CanvasGroups;
    CanvasContent::MarkOrder(RectOf(*this));
    Changed();
}

REGISTER_TYPE(CanvasGroup)

}  // namespace engine
