#include "devconsole/core/dashboard/ScrollContentSizeFitter.h"

#include "engine/data/Types.h"
#include "engine/ui/layout/Layout.h"

#include <algorithm>

namespace devconsole {

void ScrollContentSizeFitter::Fit(engine::LayoutAxis axis) {
    const int i = static_cast<int>(axis);
    engine::Vector2 anchorMax = Rect().AnchorMax();
    anchorMax[i] = Rect().AnchorMin()[i];
    Rect().SetAnchorMax(anchorMax);

    _fittedViewportSize = _viewport->Size();
    engine::Vector2 size = Rect().Size();
    size[i] = engine::Layout::SizesOf(Rect(), axis).Preferred;
    Rect().SetSize({std::max(size.x, _fittedViewportSize.x), std::max(size.y, _fittedViewportSize.y)});
}

// The content is not stretched by its anchors, so the layout does not learn of a resized viewport by itself.
void ScrollContentSizeFitter::LateUpdate() {
    if (_viewport->Size() != _fittedViewportSize) Changed();
}

REGISTER_TYPE(ScrollContentSizeFitter)

}  // namespace devconsole
