#pragma once

#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"

#include <string>

namespace game {

/// Records the screen as numbered PNG files while a test plays, with a disc under each finger. The recording is a time
/// lapse: pauses between touches run faster than the touches themselves.
class ScreenRecorder final : public engine::Component {
public:
    /// Empties the folder, and records into it until the engine stops.
    static ScreenRecorder& RecordInto(const std::string& folder);

    bool ShortensPauses = true;

private:
    engine::Routine Record(std::string folder);
    /// Seconds of play from one recorded frame to the next.
    float FrameInterval(float secondsSinceTouch) const;
};

}  // namespace game
