/*
 * Passes sizes set by hand to the layout; the setters, and enabling or disabling the component,
 * mark the rectangle dirty.
 */
#include "engine/ui/layout/LayoutElement.h"

#include "engine/data/Types.h"
#include "engine/ui/UiNode.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/RectTransform.h"

namespace engine {

void LayoutElement::SetMinimum(Vector2 size) {
    _minimum = size;
    Changed();
}
void LayoutElement::SetPreferred(Vector2 size) {
    _preferred = size;
    Changed();
}
void LayoutElement::SetFlexible(Vector2 share) {
    _flexible = share;
    Changed();
}
void LayoutElement::SetIgnored(bool ignored) {
    _ignored = ignored;
    Changed();
}

void LayoutElement::Changed() {
    RectTransform& rect = RectOf(*this);
    // Ignored only while the component works, so that switching it off returns the object to its
    // group.
    rect.Node().IsIgnoredByLayout = _ignored && IsWorking();
    Layout::MarkDirty(rect);
}

void LayoutElement::OnEnable() { Changed(); }
void LayoutElement::OnDisable() { Changed(); }

// A value of -1 makes Layout::SizesOf skip that part and leave it to other components.
LayoutSizes LayoutElement::Sizes(LayoutAxis axis) const {
    const int i = static_cast<int>(axis);
    return {_minimum[i], _preferred[i], _flexible[i]};
}

REGISTER_TYPE(LayoutElement)

}  // namespace engine
