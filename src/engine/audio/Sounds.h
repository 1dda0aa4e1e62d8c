#pragma once

#include <string>
#include <vector>

namespace engine {

/// All playing sounds, advanced by the frame loop.
namespace Sounds {

/// Stops finished voices and updates the gain of the others; called by the frame loop.
void Step(float unscaledSeconds);
/// Suspends all sound while the program is paused.
void Pause(bool paused);
/// Plays into a device that nobody hears, so that a run without a window does all the work of making sound.
void UseSilentDevice();

struct Played {
    std::string Clip;
    std::string Group;
    bool IsOnce;  ///< a one-shot clip
};
/// For tests: the clips played since the last call. Recorded only without a window.
std::vector<Played> TakePlayed();

}  // namespace Sounds
}  // namespace engine
