#pragma once

#include "engine/core/Event.h"

namespace engine {

/// Raised before and after all the work of each frame, for profiling. A restart of the engine drops the handlers.
struct FrameEvents {
    Event<> Beginning, Ended;

    static FrameEvents& Current();
};

}  // namespace engine
