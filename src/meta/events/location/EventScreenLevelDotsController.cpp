/*
 * Clones one dot per level and, whenever the strip has moved, lights the one for the nearest
 * level.
 */
#include "meta/events/location/EventScreenLevelDotsController.h"

#include "engine/data/Types.h"
#include "engine/maths/Numbers.h"

#include <utility>

namespace events {

void EventScreenLevelDotView::SetActive(bool active) {
    _selectedImage->SetActive(active);
    _defaultImage->SetActive(!active);
}

void EventScreenLevelDotsController::Initialize(ui::ScrollRectGridSnapping& scroll, int levelsCount) {
    _scroll = &scroll;
    for (int i = 0; i < levelsCount; ++i) _dots.emplace_back(&engine::Clone(*_dotViewTemplate, _dotsRoot.Get()));
}

void EventScreenLevelDotsController::Update() {
    if (!_scroll) return;
    const float offset = _scroll->ContentPosition().x;
    // The stored offset starts as NaN, which equals nothing, so the first Update with a scroll
    // always sets the dots.
    if (std::exchange(_scrollContentOffset, offset) == offset) return;
    // Content moves left, so x is negative: -620 with cells 300 wide gives 2.07, which selects dot
    // 2.
    const int selected = engine::RoundToInt(-offset / _scroll->CellSizeWithSpacing().x);
    int index = 0;
    for (const auto& dot : _dots) dot->SetActive(index++ == selected);
}

REGISTER_TYPE(EventScreenLevelDotView)
REGISTER_TYPE(EventScreenLevelDotsController)

}  // namespace events
