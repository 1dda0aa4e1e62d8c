#pragma once

#include "engine/scene/Component.h"

namespace game {

/// Has the pins that float over things in a room and wait for a tap. No room has any yet.
class PinManager final : public engine::Component {
public:
    void FreeAllPins() {}
};

}  // namespace game
