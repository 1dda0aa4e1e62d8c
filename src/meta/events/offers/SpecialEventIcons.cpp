/*
 * Shows the event sign only if it is wanted and an event is active at the moment of the call; a
 * later change needs another call.
 */
#include "meta/events/offers/SpecialEventIcons.h"

#include "engine/data/Types.h"
#include "meta/events/SpecialEventsController.h"

namespace events {

void SpecialEventIndicator::SetVisible(bool visible) {
    const SpecialEventsController* controller = SpecialEventsController::Instance();
    Owner().SetActive(visible && controller && controller->ActiveEvent());
}

REGISTER_TYPE(SpecialEventIndicator)
REGISTER_TYPE(SpecialEventProposal)

}  // namespace events
