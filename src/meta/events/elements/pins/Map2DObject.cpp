/*
 * Passes taps on the pin's button on as `ObjectClicked`, naming the pin.
 */
#include "meta/events/elements/pins/Map2DObject.h"

#include "engine/data/Types.h"

namespace events {

void Map2DObject::Awake() {
    _button->Clicked.Add(this, [this] { ObjectClicked(*this); });
}

REGISTER_TYPE(Map2DObject)

}  // namespace events
