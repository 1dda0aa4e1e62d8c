#pragma once

#include <string>
#include <vector>

namespace engine {

class SoundDevice;

/// All playing sounds, advanced by the frame loop.
namespace Sounds {

/// Stops finished voices and updates the gain of the others; called by the frame loop.
void Step(float unscaledSeconds);
/// Suspends all sound while the program is paused.
void Pause(bool paused);
/// Plays into a loopback device, so that a run without a window does all the work of making sound. Null if OpenAL has
/// none.
SoundDevice* UseSilentDevice();

struct Played {
    std::string Clip;
    std::string Group;
    bool IsOnce;  ///< a one-shot clip
};
/// For tests: the clips played since the last call. Recorded only without a window.
std::vector<Played> TakePlayed();

}  // namespace Sounds
}  // namespace engine
