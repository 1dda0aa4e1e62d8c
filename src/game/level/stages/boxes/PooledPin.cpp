/*
 * Borrows a pin from the shared pool on first use and returns it on Free.
 */
#include "game/level/stages/boxes/PooledPin.h"

#include "game/core/flow/GameManager.h"
#include "game/hud/pins/PinManager.h"

namespace game {

Pin* PooledPin::Get() const { return _pin.Get(); }

Pin& PooledPin::Take(const engine::Object* owner, std::function<void()> clicked) {
    // While a pin is held, the new owner and callback are ignored.
    if (_pin) return *_pin;
    _pin = &GameManager::Instance()->PinManager().GetUnusedPin();
    _pin->Clicked.Add(owner, [clicked = std::move(clicked)](Pin&) { clicked(); });
    return *_pin;
}

void PooledPin::Free() {
    // Emptied first, so a repeated Free does nothing.
    const engine::Ref<Pin> pin = std::exchange(_pin, nullptr);
    if (!pin) return;
    pin->HidePin();
    if (auto* pool = pin->Owner().InParents<PinManager>()) pool->FreePin(*pin);
}

}  // namespace game
