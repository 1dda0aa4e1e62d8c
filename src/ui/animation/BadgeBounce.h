#pragma once

#include "engine/tween/Sequence.h"

namespace engine {
class Transform;
}

namespace ui {

/// Seconds of the four steps of a bounce: to 1.1, to 0.95, to 1.05 and back to 1.
struct BadgeBounceTimes {
    float Grow = 0.2f, Shrink = 0.2f, Rebound = 0.15f, Settle = 0.1f;
};

/// Draws the eye to a badge or icon: an endless loop of a 2 s rest and one bounce, in unscaled time. The caller gives
/// the loop its id and kills it.
engine::Sequence BadgeBounce(engine::Transform& target, BadgeBounceTimes times = {});

}  // namespace ui
