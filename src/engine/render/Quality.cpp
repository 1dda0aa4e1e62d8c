#include "engine/render/Quality.h"

#include "engine/core/StaticState.h"

namespace engine {

namespace {
StaticState<RenderQuality> quality;
}  // namespace

RenderQuality& Quality() { return *quality; }

void AdaptiveQuality::Took(float seconds) {
    // Hysteresis: a full-quality frame takes up to 2.6 times as long as a reduced one, so the thresholds lie farther
    // apart than that.
    const float quick = _tooLong / 3;
    constexpr int slowOnes = 6, quickOnes = 120;  // frames in a row; a single stutter or pause decides nothing
    _inARow = (_isNeeded ? seconds < quick : seconds > _tooLong) ? _inARow + 1 : 0;
    if (_inARow < (_isNeeded ? quickOnes : slowOnes)) return;
    _isNeeded = !_isNeeded;
    _inARow = 0;
}

}  // namespace engine
