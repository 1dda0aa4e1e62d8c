/*
 * Draws a gesture's state: a mark per finger, one on the focus point, and a text with the numbers.
 * LateUpdate polls the gesture, and PlaceMark turns its pixels into local positions.
 */
#include "ui/controls/scrolling/DragAndScaleGestureDebug.h"

#include "engine/data/Types.h"
#include "engine/text/Text.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/Text.h"
#include "ui/controls/scrolling/DragAndScaleGesture.h"

namespace ui {

REGISTER_TYPE(DragAndScaleGestureDebug)

void DragAndScaleGestureDebug::LateUpdate() {
    const auto& fingers = _gesture->Fingers();
    // Marks are kept and reused: the list grows to the highest finger count so far, and surplus
    // ones are hidden below.
    while (_touchImages.size() < fingers.size())
        _touchImages.emplace_back(&engine::Clone(*_touchImageTemplate, &Owner()));
    for (std::size_t i = 0; i < _touchImages.size(); ++i) {
        _touchImages[i]->Owner().SetActive(i < fingers.size());
        if (i < fingers.size()) PlaceMark(*_touchImages[i], fingers[i].Position);
    }
    _focusPointImage->Owner().SetActive(!fingers.empty());
    PlaceMark(*_focusPointImage, _gesture->FocusPoint());
    _info->SetValue("FocusPoint: " + _gesture->FocusPoint().ToString() +
                    "\nScale: " + std::to_string(_gesture->Scale()));
}

void DragAndScaleGestureDebug::PlaceMark(engine::Image& mark, engine::Vector2 screenPoint) const {
    const engine::RectTransform& area = engine::RectOf(*this);
    const engine::Canvas* canvas = engine::Canvas::Of(Owner());
    const auto point = engine::ScreenToLocal(area, screenPoint, canvas ? canvas->WorldCamera() : nullptr);
    // A pixel without a local point leaves the mark where it was.
    if (point) mark.GetTransform().SetLocalPosition({point->x, point->y, 0});
}

}  // namespace ui
