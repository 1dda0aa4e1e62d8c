#pragma once

#include "engine/animation/AnimationClip.h"

#include <string>
#include <vector>

namespace engine {

/// How far a clip has been played. The time runs on at its end, whether it loops or not.
class Playback {
public:
    void Start(float time = 0) {
        _time = time;
        _isFresh = true;
    }
    /// Adds the functions that the clip calls meanwhile: each once in every pass, also when a long frame jumps over it.
    void Advance(const AnimationClip& clip, float seconds, std::vector<std::string>& calls);

    float Time() const { return static_cast<float>(_time); }
    /// The moment of the clip that shows.
    float ClipTime(const AnimationClip& clip) const;
    /// 1 at the clip's end, 2 a whole length later.
    float Part(const AnimationClip& clip) const;
    bool HasEnded(const AnimationClip& clip) const { return !clip.Loops() && _time >= clip.Length(); }

private:
    double _time = 0;
    bool _isFresh = true;  ///< what lies at the very start is still to be called
};

}  // namespace engine
