/*
 * Ties an object to the pin below it: Awake finds the pin and routes its taps to the virtual
 * PinOnClicked, and the other methods show or hide it. Without a pin they do nothing.
 */
#include "game/level/stages/customization/AbstractCustomizableObject.h"

#include "engine/scene/Transform.h"
#include "game/hud/pins/Pin.h"

namespace game {

void AbstractCustomizableObject::Awake() {
    _pin = Owner().Below<game::Pin>(true);
    if (!_pin) return;
    // Kept so that each ShowPin links the pin at the same place.
    _pinPosition = _pin->GetTransform().Position();
    _pin->Clicked.Add(this, [this](game::Pin&) { PinOnClicked(); });
}

Pin* AbstractCustomizableObject::Pin() const { return _pin.Get(); }

void AbstractCustomizableObject::ShowPin(float delay) {
    if (!_pin) return;
    _pin->LinkToTransform(GetTransform(), _pinPosition);
    _pin->ShowPin(WasCustomized() ? Pin::PinType::Done : Pin::PinType::Brush, delay);
}

void AbstractCustomizableObject::HidePin() {
    if (_pin) _pin->HidePin();
}

void AbstractCustomizableObject::HidePinWithAnimation() {
    if (_pin) _pin->HidePinWithAnimation();
}

}  // namespace game
