/*
 * Shows the time left until a stored moment, worked out afresh from the clock on each update
 * instead of counted down.
 */
#include "meta/city/map/MapObjectLockIndicator.h"

#include "engine/data/Types.h"
#include "engine/text/Culture.h"
#include "engine/time/Clock.h"

#include <algorithm>

namespace city {

void MapObjectLockIndicator::Initialize(engine::DateTime lockTime) {
    _lockTime = lockTime;
    Update();
}

void MapObjectLockIndicator::Update() {
    const engine::TimeSpan left = std::max(_lockTime - engine::Clock::UtcNow(), engine::TimeSpan());
    const auto field = [](int value) { return engine::Culture::Invariant().Padded(value, 2); };
    // With 1 h 5 min 9 s left the text is 01:05:09, with 5 min 9 s it is 05:09.
    const std::string hours = left.Hours() < 1 ? "" : field(left.Hours()) + ":";
    _lockTimer->SetValue(hours + field(left.Minutes()) + ":" + field(left.Seconds()));
}

REGISTER_TYPE(MapObjectLockIndicator)

}  // namespace city
