#pragma once

#include <string>
#include <vector>

namespace engine {

/// Everything that plays, moved on with the frames.
namespace Sounds {

/// Ends what has reached its end, and tells the sound card how loud the rest is now; a step of the frame.
void Step(float unscaledSeconds);
/// While the program is paused, sound stands still.
void Pause(bool paused);

struct Played {
    std::string Clip;
    std::string Group;
    bool IsOnce;  ///< over whatever the source played
};
/// What was played since this was last asked, for tests. Only kept where no window is.
std::vector<Played> TakePlayed();

}  // namespace Sounds
}  // namespace engine
