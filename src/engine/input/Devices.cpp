/*
 * Collects device events as closures and plays them once per frame, in TakeIn. Each played event
 * updates the shared DeviceState, then tells InputDispatch about the control and, for mouse and
 * fingers, PointerInput about the pointer. The query functions read that same state, so within a
 * frame they show the events played so far. ForgetEndedTouches has to follow later in the frame,
 * after the readers have seen which touches ended.
 */
#include "engine/input/Devices.h"

#include "engine/core/StaticState.h"
#include "engine/input/InputControl.h"
#include "engine/input/WheelTouches.h"
#include "engine/input/WindowEvents.h"
#include "engine/text/Text.h"
#include "engine/time/Time.h"

#include <algorithm>
#include <array>
#include <functional>
#include <map>
#include <set>

namespace engine {

namespace {

constexpr double longestTap = 0.2;
// In pixels from where the finger came down; a tap must keep within both limits.
constexpr float farthestTap = 10;

// A finger has three numbers. The device may reuse its own once the finger is up, `number` picks
// the control and is reused as well, and `id` counts up and links to the entry in `touches`.
struct Finger {
    int finger = 0;  ///< the device's id for the finger
    int number = 0;  ///< the lowest index that was free at touch-down
    int id = 0;
    Vector2 begin;
    double beginTime = 0;
    bool hasMovedFar = false;
};

struct DeviceState {
    std::vector<std::function<void()>> waiting;
    bool hasTouchscreen = true, hasMouse = true, hasKeyboard = true;

    std::vector<Touch> touches;
    // Fingers that are down now. A lifted one leaves this list at once, while its entry in
    // `touches` stays until ForgetEndedTouches.
    std::vector<Finger> fingers;
    int lastTouchId = 0;
    std::map<int, Vector2> touchPositions;  ///< by the finger's number; the last one stays

    Vector2 mouse;
    bool isMousePressed = false;

    // A key pressed and released within one frame is gone from `keys` but still in `keysDown`, so
    // WentDown doesn't miss it.
    std::set<int> keys, keysDown;
    std::string typed;
    bool isScreenKeyboardOpen = false;

    // By kind and number of the control. The value is a running count, not a time, so two uses in
    // one frame still have an order; 0 means not used yet.
    std::map<std::pair<int, int>, long> lastUses;
    long uses = 0;
};
StaticState<DeviceState> devices;

void Report(std::function<void()> event) { devices->waiting.push_back(std::move(event)); }

void Use(InputControl control) {
    devices->lastUses[{static_cast<int>(control.Kind), control.Number}] = ++devices->uses;
}

using enum InputControl::Kind;

}  // namespace

// Pressed state.

const std::vector<Touch>& Touches::All() { return devices->touches; }

// Points into the list, so don't keep the result: a new touch or ForgetEndedTouches may move the
// entries.
const Touch* Touches::Find(int id) {
    auto found = std::find_if(All().begin(), All().end(), [id](const Touch& touch) { return touch.Id == id; });
    return found == All().end() ? nullptr : &*found;
}

const Keyboard* Keyboard::Current() {
    static const Keyboard keyboard;
    return devices->hasKeyboard ? &keyboard : nullptr;
}
bool Keyboard::IsPressed(int key) const { return devices->keys.contains(key); }
bool Keyboard::WentDown(int key) const { return devices->keysDown.contains(key); }
bool Keyboard::IsShiftPressed() const { return IsPressed(Key::LeftShift) || IsPressed(Key::RightShift); }
bool Keyboard::IsCtrlPressed() const { return IsPressed(Key::LeftCtrl) || IsPressed(Key::RightCtrl); }
bool Keyboard::IsAltPressed() const { return IsPressed(Key::LeftAlt) || IsPressed(Key::RightAlt); }
const std::string& Keyboard::Typed() const { return devices->typed; }

const Touchscreen* Touchscreen::Current() {
    static const Touchscreen touchscreen;
    return devices->hasTouchscreen ? &touchscreen : nullptr;
}

int Key::Find(std::string_view name) {
    static constexpr std::array<std::pair<std::string_view, int>, 19> names{{
        {"backspace", Backspace}, {"tab", Tab},
        {"enter", Enter},         {"escape", Escape},
        {"space", Space},         {"delete", Delete},
        {"leftArrow", Left},      {"rightArrow", Right},
        {"upArrow", Up},          {"downArrow", Down},
        {"home", Home},           {"end", End},
        {"leftShift", LeftShift}, {"rightShift", RightShift},
        {"leftCtrl", LeftCtrl},   {"rightCtrl", RightCtrl},
        {"leftAlt", LeftAlt},     {"rightAlt", RightAlt},
        {"minus", '-'},
    }};
    // A single character is its own code, in lower case: "Z" gives 122 and "1" gives 49. Longer
    // names go through the table.
    if (name.size() == 1) return static_cast<unsigned char>(ToLower(name)[0]);
    for (const auto& [known, key] : names)
        if (EqualsIgnoringCase(known, name)) return key;
    return 0;
}

void ScreenKeyboard::Open() {
    devices->isScreenKeyboardOpen = true;
    WindowEvents::ShowKeyboard(true);
}
void ScreenKeyboard::Close() {
    devices->isScreenKeyboardOpen = false;
    WindowEvents::ShowKeyboard(false);
}
// Tells what was last asked for through Open and Close.
bool ScreenKeyboard::IsOpen() { return devices->isScreenKeyboardOpen; }

// Controls that are not touches, keys included, report the mouse. A touch number that hasn't been
// used yet gives (0, 0); a lifted finger's last place remains, so release handlers can still read
// it.
Vector2 InputControl::Position() const {
    if (Kind != TouchPosition && Kind != TouchPress && Kind != TouchTap) return devices->mouse;
    auto position = devices->touchPositions.find(Number);
    return position == devices->touchPositions.end() ? Vector2() : position->second;
}

long InputControl::LastUse() const {
    auto use = devices->lastUses.find({static_cast<int>(Kind), Number});
    return use == devices->lastUses.end() ? 0 : use->second;
}

// Device events. Each one updates the position before the contact, since contact handlers read the position.

static void Move(InputControl control) {
    Use(control);
    InputDispatch::Moved(control);
}
static void Press(InputControl control, bool down) {
    Use(control);
    if (down)
        InputDispatch::Pressed(control);
    else
        InputDispatch::Released(control);
}

void DeviceInput::MoveMouse(Vector2 position) {
    Report([position] {
        // Tested when the event is played, not when it is reported, so a call to Attach in between
        // counts.
        if (!devices->hasMouse) return;
        devices->mouse = position;
        Move({MousePosition});
        PointerInput::Moved(PointerInput::mouse, position);
    });
}

void DeviceInput::PressMouse(bool down) {
    Report([down] {
        if (!devices->hasMouse || devices->isMousePressed == down) return;
        devices->isMousePressed = down;
        Press({MouseButton}, down);
        if (down)
            PointerInput::Pressed(PointerInput::mouse, devices->mouse);
        else
            PointerInput::Released(PointerInput::mouse, devices->mouse);
    });
}

void DeviceInput::PressKey(int key, bool down) {
    Report([key, down] {
        // Escape is the back button, which a phone has without a keyboard.
        if ((!devices->hasKeyboard && key != Key::Escape) || devices->keys.contains(key) == down) return;
        if (down) {
            devices->keys.insert(key);
            devices->keysDown.insert(key);
        } else {
            devices->keys.erase(key);
        }
        Press({InputControl::Kind::Key, key}, down);
    });
}

void DeviceInput::TypeText(std::string text) {
    Report([text = std::move(text)] { devices->typed += text; });
}

static Finger* FindFinger(int finger) {
    auto found = std::find_if(devices->fingers.begin(), devices->fingers.end(),
                              [finger](const Finger& known) { return known.finger == finger; });
    return found == devices->fingers.end() ? nullptr : &*found;
}

static void MoveFinger(Finger& finger, Vector2 position, TouchPhase phase) {
    for (Touch& touch : devices->touches)
        if (touch.Id == finger.id) {
            // A touch that began in this frame keeps the phase Began even if it moves at once.
            // Only a stationary one turns to Moved, while an end or a cancel replaces whatever
            // phase there was.
            if (touch.Position != position && touch.Phase == TouchPhase::Stationary) touch.Phase = TouchPhase::Moved;
            if (phase == TouchPhase::Ended || phase == TouchPhase::Canceled) touch.Phase = phase;
            touch.Position = position;
        }
    // Stays set: a finger that goes 12 pixels away and comes back is no tap.
    finger.hasMovedFar |= Distance(finger.begin, position) > farthestTap;
    devices->touchPositions[finger.number] = position;
    Move({TouchPosition, finger.number});
}

static void LiftFinger(int name, std::optional<Vector2> position) {
    Finger* found = FindFinger(name);
    if (!found) return;
    // A copy, since the entry is erased below but its numbers are still needed. MoveFinger updates
    // the copy's hasMovedFar, so the last stretch of the way counts for the tap.
    Finger finger = *found;
    MoveFinger(finger, position.value_or(devices->touchPositions[finger.number]),
               position ? TouchPhase::Ended : TouchPhase::Canceled);
    std::erase_if(devices->fingers, [name](const Finger& known) { return known.finger == name; });
    Press({TouchPress, finger.number}, false);
    // A cancelled touch releases its press control but makes neither a tap nor a pointer release.
    // Touch ids start at 1 and pointer ids at 0, hence the difference.
    if (!position) return PointerInput::Cancelled(finger.id - 1);
    if (!finger.hasMovedFar && Time::Real() - finger.beginTime <= longestTap) {
        Press({TouchTap, finger.number}, true);
        Press({TouchTap, finger.number}, false);
    }
    PointerInput::Released(finger.id - 1, *position);
}

void DeviceInput::BeginTouch(int name, Vector2 position) {
    Report([name, position] {
        if (!devices->hasTouchscreen || FindFinger(name)) return;
        Finger finger{name, 0, ++devices->lastTouchId, position, Time::Real()};
        // Finds the lowest free number: with 0 and 2 down, the new finger gets 1.
        auto isTaken = [&](const Finger& other) { return other.number == finger.number; };
        while (std::any_of(devices->fingers.begin(), devices->fingers.end(), isTaken)) ++finger.number;
        devices->fingers.push_back(finger);
        // Must be listed before MoveFinger, which finds the touch by its id. MoveFinger in turn
        // stores the position that handlers of the press will read.
        devices->touches.push_back({finger.id, TouchPhase::Began, position});
        MoveFinger(finger, position, TouchPhase::Began);
        Press({TouchPress, finger.number}, true);
        PointerInput::Pressed(finger.id - 1, position);
    });
}

void DeviceInput::MoveTouch(int name, Vector2 position) {
    Report([name, position] {
        Finger* finger = FindFinger(name);
        if (!finger) return;
        // Copied first, as handlers run inside MoveFinger and the pointer into the list isn't used
        // after them.
        const int id = finger->id;
        MoveFinger(*finger, position, TouchPhase::Moved);
        PointerInput::Moved(id - 1, position);
    });
}

void DeviceInput::EndTouch(int name, Vector2 position) {
    Report([name, position] { LiftFinger(name, position); });
}
void DeviceInput::CancelTouch(int name) {
    Report([name] { LiftFinger(name, std::nullopt); });
}

// Takes effect at once, unlike the queued events. Fingers already down can still move and lift,
// since those events don't ask for a touchscreen.
void DeviceInput::Attach(bool touchscreen, bool mouse, bool keyboard) {
    devices->hasTouchscreen = touchscreen;
    devices->hasMouse = mouse;
    devices->hasKeyboard = keyboard;
}

void DeviceInput::TakeIn() {
    WindowEvents::Report();
    WheelTouches::Step();
    // What holds for one frame is reset before the new events are played; afterwards it would wipe
    // out their results.
    devices->keysDown.clear();
    devices->typed.clear();
    for (Touch& touch : devices->touches)
        if (touch.Phase == TouchPhase::Began || touch.Phase == TouchPhase::Moved) touch.Phase = TouchPhase::Stationary;
    // The queue is emptied before it is played. An event reported by a handler therefore lands in
    // a fresh list and waits for the next frame, and the loop's own list doesn't change.
    for (const auto& event : std::exchange(devices->waiting, {})) event();
    PointerInput::EndOfEvents();
}

void DeviceInput::ForgetEndedTouches() {
    std::erase_if(devices->touches, [](const Touch& touch) {
        return touch.Phase == TouchPhase::Ended || touch.Phase == TouchPhase::Canceled;
    });
}

}  // namespace engine
