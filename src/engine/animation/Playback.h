#pragma once

#include "engine/animation/AnimationClip.h"

#include <string>
#include <vector>

namespace engine {

/// The playback time of a clip. It keeps growing past the end, whether or not the clip loops.
class Playback {
public:
    void Start(float time = 0) {
        _time = time;
        _isFresh = true;
    }
    /// Advances the time and collects the clip's events on the way: each once per pass, even when a long frame jumps
    /// over it.
    void Advance(const AnimationClip& clip, float seconds, std::vector<std::string>& calls);

    float Time() const { return static_cast<float>(_time); }
    /// The time within the clip that is sampled.
    float ClipTime(const AnimationClip& clip) const;
    /// Normalized time: 1 at the clip's end, 2 one length later.
    float Part(const AnimationClip& clip) const;
    bool HasEnded(const AnimationClip& clip) const { return !clip.Loops() && _time >= clip.Length(); }

private:
    double _time = 0;
    bool _isFresh = true;  ///< events at time 0 have not fired yet
};

}  // namespace engine
