#include "engine/render/Quality.h"

#include "engine/core/StaticState.h"

namespace engine {

namespace {
StaticState<RenderQuality> quality;
}  // namespace

RenderQuality& Quality() { return *quality; }

void Haste::Took(float seconds) {
    // A complete picture takes up to 2.6 times as long as a hurried one. The limits lie farther apart than that, or the
    // device would go to and fro between the two.
    const float quick = _tooLong / 3;
    constexpr int slowOnes = 6, quickOnes = 120;  // a stutter or a moment's rest says nothing yet
    _inARow = (_isNeeded ? seconds < quick : seconds > _tooLong) ? _inARow + 1 : 0;
    if (_inARow < (_isNeeded ? quickOnes : slowOnes)) return;
    _isNeeded = !_isNeeded;
    _inARow = 0;
}

}  // namespace engine
