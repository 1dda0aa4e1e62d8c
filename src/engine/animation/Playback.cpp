/*
 * Maps an ever-growing time to passes of a clip, to collect the events crossed and to find the
 * time to sample.
 */
#include "engine/animation/Playback.h"

#include <algorithm>
#include <cmath>

namespace engine {

void Playback::Advance(const AnimationClip& clip, float seconds, std::vector<std::string>& calls) {
    const double from = _time, length = clip.Length();
    _time += seconds;
    const bool repeats = clip.Loops() && length > 0;
    const double last = repeats ? std::floor(_time / length) : 0;
    for (double pass = repeats ? std::floor(from / length) : 0; pass <= last && !clip.Events().empty(); ++pass) {
        for (const AnimationClip::Event& event : clip.Events()) {
            // Events past the clip's end count as being at its end. With length 2 and an event at
            // 0.5, going from 1.9 to 4.6 tests 0.5, 2.5 and 4.5 and collects the last two.
            const double at = pass * length + std::min<double>(event.Time, length);
            if ((at > from || (at == from && _isFresh)) && at <= _time) calls.push_back(event.Function);
        }
    }
    _isFresh = false;
}

float Playback::ClipTime(const AnimationClip& clip) const {
    const double length = clip.Length();
    return static_cast<float>(clip.Loops() && length > 0 ? std::fmod(_time, length) : std::min(_time, length));
}

float Playback::Part(const AnimationClip& clip) const {
    // A clip without length counts as ended from the start.
    return static_cast<float>(clip.Length() > 0 ? _time / clip.Length() : 1 + _time);
}

}  // namespace engine
