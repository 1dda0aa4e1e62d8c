/*
 * Fits a rectangle to the screen's safe area by stretching its anchors over the parent and
 * insetting its offsets. It runs on enabling and again after each change of the rectangle,
 * including those it makes itself.
 */
#include "ui/screens/SafeArea.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/render/Screen.h"
#include "engine/ui/Canvas.h"

namespace ui {

REGISTER_TYPE(SafeArea)

using engine::Vector2;
namespace Screen = engine::Screen;

void SafeArea::UpdateRectTransform() {
    if (!IsWorking()) return;
    const engine::Canvas* canvas = engine::Canvas::Of(Owner());
    if (!canvas) {
        engine::Log::Error("Cannot find canvas in parent.", this);
        return;
    }
    const engine::Rect safe = Screen::SafeArea();
    const auto inset = [scale = canvas->ScaleFactor()](float pixels, int expansion) {
        // Pixels become canvas units before the expansion is taken off: 100 pixels at scale 2 with
        // expansion 10 give 40. An expansion of 60 would give -10, which is raised to 0.
        return std::max(0.0f, engine::Truncate(pixels) / scale - static_cast<float>(expansion));
    };
    const Vector2 lowerLeft{inset(safe.x, _expandArea.Left), inset(safe.y, _expandArea.Bottom)};
    const Vector2 upperRight{inset(static_cast<float>(Screen::Width()) - safe.Max().x, _expandArea.Right),
                             inset(static_cast<float>(Screen::Height()) - safe.Max().y, _expandArea.Top)};

    // Changing the rectangle may re-enter this method.
    engine::RectTransform& rect = engine::RectOf(*this);
    // Writing only what differs ends the re-entry, as a nested call finds the values already set.
    if (rect.AnchorMin() != Vector2::Zero || rect.AnchorMax() != Vector2::One) rect.SetAnchors({0, 0}, {1, 1});
    if (rect.OffsetMin() != lowerLeft || rect.OffsetMax() != -upperRight) rect.SetOffsets(lowerLeft, -upperRight);
}

}  // namespace ui
