/*
 * Places a drop-down's list when it starts, then marks and scrolls to the selected row. The size
 * comes first, because the number of rows that fit decides whether and how far to scroll. Clicks
 * that were not drags close the list.
 */
#include "devconsole/widgets/values/DropdownViewAutoscroll.h"

#include "engine/data/Types.h"
#include "engine/maths/Numbers.h"
#include "engine/maths/Vector.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Dropdown.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/RectTransform.h"

#include <algorithm>

namespace devconsole {

constexpr float screenMargin = 120;  ///< clear of notches, and room for the tap that closes the list
constexpr float minWidth = 560;

int DropdownViewAutoscroll::FitOnScreen(int options) {
    engine::RectTransform& list = engine::RectOf(*this);
    engine::RectTransform& screen = engine::Canvas::Of(Owner())->Rect();
    const float rowHeight = _view->RowHeight();
    // The smallest limit wins: 30 options, 10 lines at most and a screen of 1000 with rows of 40
    // give min(30, 10, 19) = 10.
    const int lines =
        std::min({options, _view->MaxLines(), engine::ToInt((screen.Height() - 2 * screenMargin) / rowHeight)});
    const engine::Vector2 size{std::max(list.Width(), minWidth), static_cast<float>(lines) * rowHeight};

    // The list hangs from the control's lower right corner, unless the screen ends first.
    const engine::Vector2 corner =
        screen.PointToLocal(_view->RectTransform().WorldCorners()[3]).XY() - screen.Rect().Min();
    list.SetParent(&screen, false);
    list.SetAnchors({}, {});
    list.SetPivot({1, 1});
    list.SetSize(size);
    // This places the upper right corner, so a width of 560 needs x of at least 600 to leave 40 at
    // the left.
    list.SetAnchoredPosition(
        {std::max(corner.x, size.x + screenMargin / 3), std::max(corner.y, size.y + screenMargin)});
    return lines;
}

void DropdownViewAutoscroll::Start() {
    engine::Dropdown& dropdown = _view->Dropdown();
    const int options = static_cast<int>(dropdown.Options().size());
    const int lines = FitOnScreen(options);
    _selectionMark->Owner().SetActive(dropdown.Value() >= 0);
    _selectionMark->Rect().SetAnchoredPosition({0, -static_cast<float>(dropdown.Value()) * _view->RowHeight()});
    engine::Layout::UpdateAll();
    // Also keeps the division below from having a zero divisor.
    if (options <= lines) return;
    const int firstRow = dropdown.Value() - lines / 2;
    // For 30 options, 10 lines and value 15, firstRow is 10 and the position 1 - 10/20 = 0.5. Near
    // the ends firstRow / 20 leaves 0 to 1 and is clamped.
    _scroll->SetNormalizedPosition(
        {0, 1 - engine::Clamp01(static_cast<float>(firstRow) / static_cast<float>(options - lines))});
}

void DropdownViewAutoscroll::OnPointerClick(engine::PointerData& pointer) {
    if (!pointer.Dragged) _view->Dropdown().Close();
}

REGISTER_TYPE(DropdownViewAutoscroll)

}  // namespace devconsole
