/*
 * Shows a press by setting sizes and offsets at once, without tweens. SmartZephraButton measures
 * its parts in Start and shifts edges by the difference; ClickableZephraButton switches between
 * two heights.
 */
#include "ui/controls/buttons/SmartZephraButton.h"

#include "engine/data/Types.h"
#include "engine/ui/layout/RectTransform.h"

namespace ui {

REGISTER_TYPE(SmartZephraButton)
REGISTER_TYPE(ClickableZephraButton)

void SmartZephraButton::Start() {
    _offsetMin = _side->OffsetMin();
    _offsetMax = _side->OffsetMax();
    // A side with its lower offset at 0 and a top at 12 give 12: a press lowers the upper edges by
    // 12.
    _delta = _top->OffsetMin().y - _offsetMin.y;
}

void SmartZephraButton::ShowPressed(bool pressed) {
    const engine::Vector2 sunk{0, pressed ? -_delta : 0};
    const engine::Vector2 raised{0, pressed ? 0 : _delta};
    for (const auto& whole : {_background, _overlay})
        if (whole) whole->SetOffsetMax(sunk);
    _side->SetOffsetMax(_offsetMax + sunk);
    // Both edges move by _delta, so the top keeps its height. They derive from the side's offsets,
    // so the two must share their upper edge and horizontal offsets at rest.
    _top->SetOffsets(_offsetMin + raised, _offsetMax + sunk);
}

void ClickableZephraButton::Awake() {
    _initHeight = Rect().SizeDelta().y;
    // A resting height of 100 gives 85.
    if (_pressedHeight == 0) _pressedHeight = _initHeight - 15;
}

void ClickableZephraButton::ShowPressed(bool pressed) {
    Rect().SetSizeDelta({Rect().SizeDelta().x, pressed ? _pressedHeight : _initHeight});
}

}  // namespace ui
