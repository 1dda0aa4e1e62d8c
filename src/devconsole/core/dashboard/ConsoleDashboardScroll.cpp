/*
 * Sizes the grid cells to the viewport less the grid's padding, so that one page fills the view.
 * This happens on enabling and whenever the rectangle changes.
 */
#include "devconsole/core/dashboard/ConsoleDashboardScroll.h"

#include "engine/data/Types.h"
#include "engine/maths/Vector.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/layout/Padding.h"

#include <utility>

namespace devconsole {

void ConsoleDashboardScroll::OnEnable() {
    // Comes first so that the base class is enabled with the cell size already fitted.
    FitCellsToViewport();
    ScrollRectGridSnapping::OnEnable();
}

void ConsoleDashboardScroll::Start() { Scroll().SetInertia(false); }

void ConsoleDashboardScroll::FitCellsToViewport() {
    const engine::Padding& padding = std::as_const(Grid()).Padding();
    const engine::Vector2 size = ViewportSize() - engine::Vector2{static_cast<float>(padding.Horizontal()),
                                                                  static_cast<float>(padding.Vertical())};
    // Without this return, an unchanged size would still snap the content to a whole page.
    if (size == CellSize()) return;
    // A resized window stays on its page.
    const float page = engine::Round(ContentPosition().x / CellSizeWithSpacing().x);
    // The page is computed before this line because it needs the old size: without spacing, x =
    // -1600 at width 800 is page -2, which becomes x = -1200 at width 600.
    Grid().SetCellSize(size);
    SetContentPosition({page * CellSizeWithSpacing().x, 0});
}

REGISTER_TYPE(ConsoleDashboardScroll)
REGISTER_TYPE(ConsoleDashboardScrollContent)

}  // namespace devconsole
