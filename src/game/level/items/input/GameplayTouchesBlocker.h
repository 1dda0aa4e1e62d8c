#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace game {

/// Keeps touches on a part of the HUD from reaching the room behind it. A button that can't be pressed lets them
/// through.
class GameplayTouchesBlocker final : public engine::Component {
public:
    bool BlockTouch(engine::Vector2 screenPosition) const;
    /// Whether any active blocker covers that point.
    static bool AnyBlocks(engine::Vector2 screenPosition);

    FIELDS(GameplayTouchesBlocker)
};

/// Raises an event when a finger comes down on its part of the screen.
class ScreenTapDetector final : public engine::Component, public engine::IPointerDown {
public:
    engine::Event<> Tap;

    void OnPointerDown(engine::PointerData&) override { Tap(); }

    FIELDS(ScreenTapDetector)
};

}  // namespace game
