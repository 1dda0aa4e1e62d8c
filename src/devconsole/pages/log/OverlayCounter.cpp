/*
 * Shows a count in a label for a moment, then slides the label away and hides it. Init must come
 * first, since it stores the position at which each slide starts. Show stops a running slide
 * before it starts another, so two never move the content at once.
 */
#include "devconsole/pages/log/OverlayCounter.h"

#include "engine/data/Types.h"
#include "engine/maths/Numbers.h"
#include "engine/time/Time.h"
#include "engine/ui/layout/Layout.h"

#include <cmath>
#include <string>

namespace devconsole {

void OverlayCounter::Init() {
    _expandedPosition = _content->AnchoredPosition();
    Clear();
}

void OverlayCounter::Clear() {
    StopShowRoutine();
    _counter->SetValue({});
    _content->SetAnchoredPosition(CollapsedPosition());
    _indicator->Owner().SetActive(false);
    _content->Owner().SetActive(false);
}

engine::Vector2 OverlayCounter::CollapsedPosition() const {
    // The width is read right after this and may depend on a text that was only just set.
    engine::Layout::Rebuild(*_content);
    return {-_content->Width(), _expandedPosition.y};
}

void OverlayCounter::Show(int count) {
    StopShowRoutine();
    if (Owner().IsActiveInHierarchy()) _showRoutine = engine::StartRoutine(this, Slide(count));
}

engine::Routine OverlayCounter::Slide(int count) {
    _indicator->Owner().SetActive(count > 0);
    _content->Owner().SetActive(true);
    _counter->SetValue(std::to_string(count));
    _content->SetAnchoredPosition(_expandedPosition);
    // Real seconds here and unscaled deltas below keep the timing independent of the game's time
    // scale.
    co_yield engine::RealSeconds{1};

    const engine::Vector2 collapsed = CollapsedPosition();
    for (float elapsed = engine::Time::UnscaledDelta();; elapsed += engine::Time::UnscaledDelta()) {
        // The exponential ease reaches 1 through rounding, after about 1.25 seconds.
        const float progress = engine::Clamp01(1 - std::exp2(-10 * elapsed / ShowDuration));
        // After 0.05 seconds progress is 1 - 2^-1 = 0.5, after 0.1 seconds 0.75.
        _content->SetAnchoredPosition(engine::Lerp(_expandedPosition, collapsed, progress));
        if (progress >= 1) break;
        co_yield engine::NextFrame{};
    }
    // The indicator is left as it is, so it stays on after a count above 0.
    _content->Owner().SetActive(false);
}

REGISTER_TYPE(OverlayCounter)

}  // namespace devconsole
