/*
 * Joins a control's own flag with that of its groups, and stretches parts by their anchors.
 */
#include "engine/ui/controls/Control.h"

#include "engine/ui/CanvasGroup.h"

namespace engine {

bool Control::IsInteractableInHierarchy() const { return _interactable && CanvasGroup::At(Owner()).IsInteractable; }

void Control::Span(const Ref<SceneObject>& part, LayoutAxis axis, float from, float to) {
    if (!part) return;
    // The part needs a RectTransform, or the cast throws. Anchors on the other axis are kept.
    auto& rect = dynamic_cast<RectTransform&>(part->GetTransform());
    Vector2 min = rect.AnchorMin(), max = rect.AnchorMax();
    min[static_cast<int>(axis)] = from;
    max[static_cast<int>(axis)] = to;
    rect.SetAnchors(min, max);
}

}  // namespace engine
