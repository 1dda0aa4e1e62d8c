#pragma once

#include "engine/input/InputActions.h"

namespace game {

/// The player's fingers in a level, also played by the mouse, and the testers' keys. Each instance works by itself.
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
