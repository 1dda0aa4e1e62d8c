/*
 * Tells whether the canvas group allows a widget to be used, and turns a strip's orientation and
 * thickness into layout requests.
 */
#include "devconsole/widgets/BaseWidgetView.h"

#include "engine/data/Types.h"
#include "engine/maths/Vector.h"
#include "engine/ui/CanvasGroup.h"

namespace devconsole {

bool BaseWidgetView::GetParentsAllowInteractions() const { return engine::CanvasGroup::At(Owner()).IsInteractable; }

void BaseWidgetView::SetStripSize(LayoutOrientation orientation, float thickness) {
    using engine::Vector2;
    const bool isHorizontal = orientation == LayoutOrientation::Horizontal;
    // A horizontal strip of 10 prefers {-1, 10} and flexes by {1, -1}; a vertical one swaps the
    // axes.
    LayoutElement().SetPreferred(isHorizontal ? Vector2{-1, thickness} : Vector2{thickness, -1});
    LayoutElement().SetFlexible(isHorizontal ? Vector2{1, -1} : Vector2{-1, 1});
}

REGISTER_TYPE(BaseWidgetView)

}  // namespace devconsole
