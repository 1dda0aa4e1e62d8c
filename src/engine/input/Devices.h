#pragma once

#include "engine/maths/Vector.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
    int Id = 0;  ///< counts up from 1 with each touch
    TouchPhase Phase = TouchPhase::Began;
    Vector2 Position;  ///< in pixels
};

/// The fingers on the screen, whatever input actions are switched off. A touch stays listed until the end of the
/// frame's LateUpdate in which it ended.
namespace Touches {

const std::vector<Touch>& All();
const Touch* Find(int id);

}  // namespace Touches

/// The pressed keys, also while input actions are disabled. A key's code is that of its lower-case character: 100 is D.
class Keyboard {
public:
    /// None when there is no keyboard.
    static const Keyboard* Current();

    bool IsPressed(int key) const;
    bool WentDown(int key) const;  ///< in this frame
    // Left or right.
    bool IsShiftPressed() const;
    bool IsCtrlPressed() const;
    bool IsAltPressed() const;
    /// The text typed in this frame.
    const std::string& Typed() const;
};

class Touchscreen {
public:
    /// None when there is no touch screen.
    static const Touchscreen* Current();
};

/// Keys without a character of their own.
namespace Key {

constexpr int Backspace = 8, Tab = 9, Enter = 13, Escape = 27, Space = 32, Delete = 127;
constexpr int Left = 1001, Right = 1002, Up = 1003, Down = 1004, Home = 1005, End = 1006;
constexpr int Insert = 1007, PageUp = 1008, PageDown = 1009;
constexpr int LeftShift = 1010, RightShift = 1011, LeftCtrl = 1012, RightCtrl = 1013, LeftAlt = 1014, RightAlt = 1015;
constexpr int F1 = 1021, F12 = 1032;  ///< and those between
constexpr int Keypad0 = 1040, Keypad9 = 1049, KeypadPeriod = 1050, KeypadDivide = 1051, KeypadMultiply = 1052,
              KeypadMinus = 1053, KeypadPlus = 1054, KeypadEnter = 1055;

/// "escape", "space", "z", "1"; 0 for an unknown name.
int Find(std::string_view name);

}  // namespace Key

/// The keyboard that a phone shows while a text is written.
namespace ScreenKeyboard {

void Open();
void Close();
bool IsOpen();

}  // namespace ScreenKeyboard

/// The queue of device events, filled by the window or by a test. It is processed in order at the start of the next
/// frame.
namespace DeviceInput {

void MoveMouse(Vector2 position);
void PressMouse(bool down);
void PressKey(int key, bool down);
void TypeText(std::string text);
/// `finger` is any id that is unique while the finger is down.
void BeginTouch(int finger, Vector2 position);
void MoveTouch(int finger, Vector2 position);
void EndTouch(int finger, Vector2 position);
/// The phone took the touch away, for a call or a gesture of its own.
void CancelTouch(int finger);

/// Sets which devices are attached; by default all are.
void Attach(bool touchscreen, bool mouse, bool keyboard);

// Steps of the frame.
void TakeIn();
void ForgetEndedTouches();

}  // namespace DeviceInput
}  // namespace engine
