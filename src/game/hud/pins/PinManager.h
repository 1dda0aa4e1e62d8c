#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "game/hud/pins/Pin.h"

#include <unordered_set>
#include <vector>

namespace game {

/// The pool of pins. A pin is held from `GetUnusedPin` until it is freed; the pool only grows.
class PinManager final : public engine::Component {
public:
    /// A new pin stays inactive until `ShowPin`.
    Pin& GetUnusedPin();
    /// Clears the pin's link and handlers, but doesn't hide it.
    void FreePin(Pin& pin);
    /// Frees and hides every pin.
    void FreeAllPins();

protected:
    void Awake() override;

private:
    Pin& MakePin();

    engine::Ref<Pin> _template;
    std::vector<engine::Ref<Pin>> _pool;
    std::unordered_set<engine::Ref<Pin>> _usedPins;

    FIELDS(PinManager, _template)
};

}  // namespace game
