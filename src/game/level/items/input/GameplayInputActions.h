#pragma once

#include "engine/input/InputActions.h"

namespace game {

/// The input actions of a level: two fingers, which the mouse can emulate, and the testers' keys. Instances are
/// independent.
class GameplayInputActions {
public:
    GameplayInputActions();

    void Enable() { Set.Enable(); }
    void Disable() { Set.Disable(); }

    engine::InputActionSet Set;
    engine::InputActionMap& Touch;
    engine::InputAction &FirstFingerPos, &SecondFingerPos, &FirstFingerContact, &SecondFingerContact;
    engine::InputAction &SpacePressed, &Pressed1, &Pressed2, &Pressed3;
};

/// Switched on while a level runs. Its one map has no actions yet.
class GameInputActions {
public:
    GameInputActions();

    engine::InputActionSet Set;
    engine::InputActionMap& Player;
};

}  // namespace game
