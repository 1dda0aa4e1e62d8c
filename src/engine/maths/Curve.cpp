/*
 * Evaluates a curve through keys that the constructor sorts by time, which the binary search in At
 * relies on.
 */
#include "engine/maths/Curve.h"

#include <algorithm>

namespace engine {

// Keys of equal time keep their given order, which makes a jump in value.
Curve::Curve(std::vector<Key> keys) : _keys(std::move(keys)) { std::ranges::stable_sort(_keys, {}, &Key::Time); }

Curve Curve::Linear(float fromTime, float fromValue, float toTime, float toValue) {
    float slope = toTime == fromTime ? 0 : (toValue - fromValue) / (toTime - fromTime);
    return Curve({{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}});
}

float Curve::At(float time) const {
    if (_keys.empty()) return 0;
    // Finds the first key strictly later than the time, so the span below is never zero.
    auto next = std::ranges::upper_bound(_keys, time, {}, &Key::Time);
    if (next == _keys.begin()) return next->Value;
    const Key& from = *(next - 1);
    if (next == _keys.end()) return from.Value;

    // Tangents are slopes per unit of time, hence the factor span. The default curve at 0.25 gives
    // 0.0625 * 2.5 = 0.15625.
    float span = next->Time - from.Time, t = (time - from.Time) / span, rest = 1 - t;
    return rest * rest * ((1 + 2 * t) * from.Value + t * span * from.Out) +
           t * t * ((1 + 2 * rest) * next->Value - rest * span * next->In);
}

}  // namespace engine
