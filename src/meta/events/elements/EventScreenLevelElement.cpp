/*
 * Forwards a click on the cell's button to ElementSelected, passing the cell itself.
 */
#include "meta/events/elements/EventScreenLevelElement.h"

#include "engine/data/Types.h"

namespace events {

void EventScreenLevelElement::Awake() {
    _button->Clicked.Add(this, [this] { ElementSelected(*this); });
}

REGISTER_TYPE(EventScreenLevelElement)

}  // namespace events
