#include "meta/events/SpecialEventsController.h"

#include "engine/data/Types.h"
#include "game/core/data/GameSaveData.h"

namespace events {

using State = SpecialEventLocation::State;

void SpecialEventsController::Initialize() {
    _activeEvent = SpecialEvent::CreateSpecialEvent();
    ActiveEventChanged();
    CheckActiveEvent();
}

void SpecialEventsController::CheckActiveEvent() {
    if (!_activeEvent || !_activeEvent->IsOver()) return;
    game::GameSaveData& save = *game::GameSaveData::Instance();
    save.CompletedEvents.insert(_activeEvent->Id());
    save.SpecialEvent = nullptr;
    // Its city doesn't vanish around the player.
    if (IsSpecialEventLocationActive()) _cachedActiveEvent = _activeEvent;
    _activeEvent = nullptr;
    ActiveEventChanged();
}
void SpecialEventsController::ClearCachedSpecialEventIfNeeded() { _cachedActiveEvent = nullptr; }

bool SpecialEventsController::IsSpecialEventLevel(const std::string& levelId) const {
    const SpecialEvent* event = ActualActiveEvent();
    return event && event->SpecialEventLocation.IsContainsLevel(levelId);
}
void SpecialEventsController::CompleteEventLocationLevel() {
    if (SpecialEvent* event = ActualActiveEvent()) event->SpecialEventLocation.CompleteActiveLevel();
    CheckActiveEvent();
}

void SpecialEventsController::LocationLoaded(const std::string& screenName) {
    if (SpecialEvent* event = ActualActiveEvent())
        event->SpecialEventLocation.ActiveState = screenName == "CityScreen" ? State::Closed : State::Opened;
}
State SpecialEventsController::LocationState() const {
    const SpecialEvent* event = ActualActiveEvent();
    return event ? event->SpecialEventLocation.ActiveState : State::None;
}
bool SpecialEventsController::IsSpecialEventLocationActive() const {
    return LocationState() == State::Opened || LocationState() == State::Opening;
}
bool SpecialEventsController::IsSpecialEventTransitionActive() const {
    return IsSpecialEventLocationActive() || LocationState() == State::Closing;
}

REGISTER_TYPE(SpecialEventsController)

}  // namespace events
