/*
 * Hands out pins from a pool and clones the inactive template when none is free. _pool holds the
 * pins made here, and _usedPins marks those that are out.
 */
#include "game/hud/pins/PinManager.h"

#include "engine/data/Types.h"

#include <algorithm>

namespace game {

void PinManager::Awake() {
    _template->Owner().SetActive(false);
    MakePin();
}

Pin& PinManager::GetUnusedPin() {
    const auto unused =
        std::ranges::find_if(_pool, [this](const auto& pin) { return pin && !_usedPins.contains(pin); });
    // The reference is to the pin itself, not to the vector's element, so it stays valid when the
    // pool grows.
    Pin& pin = unused != _pool.end() ? **unused : MakePin();
    _usedPins.emplace(&pin);
    return pin;
}

void PinManager::FreePin(Pin& pin) {
    pin.Clean();
    _usedPins.erase(&pin);
}

void PinManager::FreeAllPins() {
    for (const auto& pin : _pool) {
        if (!pin) continue;
        pin->Clean();
        pin->HidePin();
    }
    _usedPins.clear();
}

Pin& PinManager::MakePin() { return *_pool.emplace_back(&engine::Clone(*_template, &Owner())); }

REGISTER_TYPE(PinManager)

}  // namespace game
