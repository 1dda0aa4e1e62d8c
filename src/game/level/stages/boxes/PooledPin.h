#pragma once

#include "engine/core/Object.h"

#include <functional>

namespace game {

class Pin;

/// A pin of the game's pool, held by one object from the first `Take` until `Free`.
class PooledPin {
public:
    /// None while no pin is held.
    Pin* Get() const;
    /// The held pin, or a new one whose taps call `clicked` for as long as `owner` exists.
    Pin& Take(const engine::Object* owner, std::function<void()> clicked);
    /// Hides the pin and gives it back.
    void Free();

private:
    engine::Ref<Pin> _pin;
};

}  // namespace game
