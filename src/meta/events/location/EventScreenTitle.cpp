/*
 * Fills in the event's heading and rewrites the countdown from the current UTC time on each
 * Update.
 */
#include "meta/events/location/EventScreenTitle.h"

#include "engine/data/Types.h"
#include "engine/time/Clock.h"
#include "meta/events/SpecialEventsController.h"

namespace events {

void EventScreenTitle::Initialize(const std::string& eventNameKey, engine::Sprite* icon,
                                  engine::DateTime expirationDate, bool isTimerActive) {
    _eventName->SetKey(eventNameKey, true);
    _icon->SetSprite(icon);
    _expirationDate = expirationDate;
    SetTimerActive(isTimerActive);
    // Writes the remaining time at once, after the date and the timer's visibility are set, so no
    // old text shows until the next Update.
    Update();
}

void EventScreenTitle::Update() {
    if (_timerContainer->IsActive())
        _timer->SetValue(SpecialEventsController::GetFormattedTime(_expirationDate - engine::Clock::UtcNow()));
}

REGISTER_TYPE(EventScreenTitle)

}  // namespace events
