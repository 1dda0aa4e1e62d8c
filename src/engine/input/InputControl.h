#pragma once

#include "engine/maths/Vector.h"

#include <string_view>

namespace engine {

/// A button, key or position that input actions can be bound to.
struct InputControl {
    enum class Kind { None, TouchPosition, TouchPress, TouchTap, MousePosition, MouseButton, Key, AnyPointer };

    enum Kind Kind = Kind::None;
    int Number = 0;  ///< of the touch, from 0, or the code of the key

    bool operator==(const InputControl&) const = default;

    /// "<Touchscreen>/touch0/press", "<Mouse>/position", "<Keyboard>/space"; of no kind for an unknown path.
    static InputControl Find(std::string_view path);

    /// Where it is now, in pixels: for a key or button, the place of the mouse.
    Vector2 Position() const;
    /// A sequence number of the control's last use, larger for later ones; 0 if never used.
    long LastUse() const;
};

/// Dispatches device events to the input actions, one at a time.
namespace InputDispatch {

void Moved(InputControl control);
void Pressed(InputControl control);
void Released(InputControl control);

}  // namespace InputDispatch

/// Dispatches pointer events to the event system.
namespace PointerInput {

constexpr int mouse = -1;

void Moved(int pointer, Vector2 position);
void Pressed(int pointer, Vector2 position);
void Released(int pointer, Vector2 position);
void Cancelled(int pointer);
/// Sends the drag events, after the frame's last device event.
void EndOfEvents();

}  // namespace PointerInput
}  // namespace engine
