/*
 * Sizes a scroll view's content one axis at a time. `Fit` compares the content's preferred size
 * with the viewport, and that one result decides the size, whether the axis scrolls and which
 * padding applies. Without a scroll view it changes nothing.
 */
#include "game/economy/store/ScrollContentSizeFitter.h"

#include "engine/data/Types.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/layout/RectTransform.h"

#include <algorithm>

namespace game {

REGISTER_TYPE(ScrollContentSizeFitter)

void ScrollContentSizeFitter::Fit(engine::LayoutAxis axis) {
    if (!_scroll) return;
    engine::RectTransform& content = Rect();
    const bool isHorizontal = axis == engine::LayoutAxis::Horizontal;
    const float preferred = engine::Layout::SizesOf(content, axis).Preferred;
    const float viewport = isHorizontal ? _scroll->Viewport().Width() : _scroll->Viewport().Height();
    // Content exactly as long as the viewport counts as fitting. In a viewport of 600, a preferred
    // 900 gives size 900 and the expanded padding, while 400 gives 600 and the collapsed one.
    const bool overflows = preferred > viewport;
    const engine::Padding& padding = overflows ? _expandedPadding : _collapsedPadding;
    const bool setsPadding = _overridePadding && _layout;

    if (isHorizontal) {
        // With both anchors at the same x, the width no longer stretches with the parent. The y
        // anchors are left to the vertical pass.
        content.SetAnchorMax({content.AnchorMin().x, content.AnchorMax().y});
        content.SetWidth(std::max(preferred, viewport));
        if (_controlHorizontalScrolling) _scroll->SetHorizontal(overflows);
        if (setsPadding) {
            _layout->Padding().Left = padding.Left;
            _layout->Padding().Right = padding.Right;
        }
    } else {
        content.SetAnchorMax({content.AnchorMax().x, content.AnchorMin().y});
        content.SetHeight(std::max(preferred, viewport));
        if (_controlVerticalScrolling) _scroll->SetVertical(overflows);
        if (setsPadding) {
            _layout->Padding().Top = padding.Top;
            _layout->Padding().Bottom = padding.Bottom;
        }
    }
}

}  // namespace game
