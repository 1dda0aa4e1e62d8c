#pragma once

#include "engine/maths/Vector.h"

/// Turns the mouse wheel into touches: a one-finger drag over a scroll view, and a two-finger pinch around the pointer
/// anywhere else. So whatever scrolls or zooms under fingers does the same on a desktop. The touches last while the
/// wheel turns, and end cancelled, so they never click.
namespace engine::WheelTouches {

/// Positive notches zoom in, or scroll towards the start. `pointer` is in pixels.
void Turn(Vector2 pointer, float notches);
/// Lifts the fingers at once, as when a mouse button is pressed.
void End();
/// Whether the touches on the screen are the wheel's. They must not press, tap or pick up anything.
bool IsActive();
/// Moves the fingers; once per frame, before the devices' events are taken in.
void Step();

}  // namespace engine::WheelTouches
