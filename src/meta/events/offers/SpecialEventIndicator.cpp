/*
 * Keeps the HUD icon in step with the running event and toggles the event's location on a tap.
 * Start subscribes to the controller's changes; these and SetVisible lead to Refresh, which sets
 * the picture and visibility, while Update renews the remaining time.
 */
#include "meta/events/offers/SpecialEventIndicator.h"

#include "engine/data/Types.h"
#include "engine/time/DateTime.h"
#include "meta/events/EventViews.h"
#include "meta/events/SpecialEvent.h"
#include "meta/events/SpecialEventsController.h"
#include "meta/events/data/SpecialEventViewContent.h"
#include "meta/events/location/SpecialEventLocation.h"

#include <utility>

namespace events {

static SpecialEvent* RunningEvent() {
    const SpecialEventsController* controller = SpecialEventsController::Instance();
    return controller ? controller->ActiveEvent() : nullptr;
}

static void ToggleLocation() {
    using State = SpecialEventLocation::State;
    // The state is read once before both tests, so a tap that starts the opening is not taken as a
    // closing as well. During Opening and Closing, and without an event, a tap does nothing.
    const SpecialEvent* event = RunningEvent();
    const State state = event ? event->SpecialEventLocation.ActiveState : State::None;
    if (state == State::Closed) SpecialEventsController::Instance()->SetEventLocationState(State::Opening);
    if (state == State::Opened) SpecialEventsController::Instance()->SetEventLocationState(State::Closing);
}

void SpecialEventIndicator::Start() {
    _button->Clicked.Add(this, ToggleLocation);
    if (auto* controller = SpecialEventsController::Instance()) {
        controller->ActiveEventChanged.Add(this, [this](auto*) { Refresh(); });
        controller->EventContentStateChanged.Add(this, [this](auto*) { Refresh(); });
    }
    Refresh();
}

void SpecialEventIndicator::SetVisible(bool visible) {
    if (std::exchange(_isVisible, visible) != visible) Refresh();
}

void SpecialEventIndicator::Refresh() {
    const SpecialEvent* event = RunningEvent();
    // An event is found only through a controller, so Instance() needs no check of its own here.
    const SpecialEventViewContent* content =
        event ? SpecialEventsController::Instance()->ViewContentOf(event->Id()) : nullptr;
    _container->SetActive(_isVisible && content);
    if (content) EventViews::ShowAtNativeSize(*_icon, content->icon.Get());
    // Comes after the container is switched, as Update writes the time only while it is active.
    Update();
}

void SpecialEventIndicator::Update() {
    const SpecialEvent* event = RunningEvent();
    if (event && _container->IsActive())
        _timer->SetValue(
            SpecialEventsController::GetFormattedTime(engine::TimeSpan::FromSeconds(event->RemainingTime())));
}

REGISTER_TYPE(SpecialEventIndicator)

}  // namespace events
