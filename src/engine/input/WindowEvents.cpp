/*
 * Empties SDL's event queue and passes mouse, touch, key and text events on to DeviceInput in the
 * engine's own terms: positions in pixels counted from the lower left, and keys as Key codes. The
 * wheel goes to WheelTouches, size changes to Screen and quitting to Engine. Pausing and resuming
 * bypass the queue through an event watch that Report registers. Both public functions do nothing
 * while SDL's video is not initialised.
 */
#include "engine/input/WindowEvents.h"

#include "engine/Engine.h"
#include "engine/input/Devices.h"
#include "engine/input/WheelTouches.h"
#include "engine/render/Screen.h"
#include "engine/render/Window.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <array>
#include <utility>

namespace engine {

namespace {

/// Windows count from the upper left, in units that may be larger than pixels.
Vector2 ToScreen(float x, float y, float width, float height) {
    // Dividing by the window's size and multiplying by the screen's also bridges window units and
    // pixels. With a window of 800 by 600 units on 1600 by 1200 pixels, (200, 150) becomes (400,
    // 1200 - 300) = (400, 900).
    const auto pixelsWide = static_cast<float>(Screen::Width()), pixelsHigh = static_cast<float>(Screen::Height());
    return {x / width * pixelsWide, pixelsHigh - y / height * pixelsHigh};
}

Vector2 FromMouse(Uint32 window, int x, int y) {
    // The size of 1 by 1 keeps the divisions in ToScreen defined when the id belongs to no window.
    int width = 1, height = 1;
    if (SDL_Window* found = SDL_GetWindowFromID(window)) SDL_GetWindowSize(found, &width, &height);
    return ToScreen(static_cast<float>(x), static_cast<float>(y), static_cast<float>(width),
                    static_cast<float>(height));
}

int KeyOf(SDL_Keycode code) {
    // These SDL codes are scancodes with a high bit set, not characters, so they need a table. The
    // back button of a phone counts as Escape.
    static constexpr std::array<std::pair<SDL_Keycode, int>, 23> others{{
        {SDLK_AC_BACK, Key::Escape},
        {SDLK_LEFT, Key::Left},
        {SDLK_RIGHT, Key::Right},
        {SDLK_UP, Key::Up},
        {SDLK_DOWN, Key::Down},
        {SDLK_HOME, Key::Home},
        {SDLK_END, Key::End},
        {SDLK_INSERT, Key::Insert},
        {SDLK_PAGEUP, Key::PageUp},
        {SDLK_PAGEDOWN, Key::PageDown},
        {SDLK_KP_0, Key::Keypad0},
        {SDLK_KP_PERIOD, Key::KeypadPeriod},
        {SDLK_KP_DIVIDE, Key::KeypadDivide},
        {SDLK_KP_MULTIPLY, Key::KeypadMultiply},
        {SDLK_KP_MINUS, Key::KeypadMinus},
        {SDLK_KP_PLUS, Key::KeypadPlus},
        {SDLK_KP_ENTER, Key::KeypadEnter},
        {SDLK_LSHIFT, Key::LeftShift},
        {SDLK_RSHIFT, Key::RightShift},
        {SDLK_LCTRL, Key::LeftCtrl},
        {SDLK_RCTRL, Key::RightCtrl},
        {SDLK_LALT, Key::LeftAlt},
        {SDLK_RALT, Key::RightAlt},
    }};
    for (const auto& [known, key] : others)
        if (known == code) return key;
    // SDL numbers F1 to F12 in a row, so the distance from F1 is enough: F5 gives Key::F1 + 4.
    if (code >= SDLK_F1 && code <= SDLK_F12) return Key::F1 + (code - SDLK_F1);
    // SDL puts the keypad's 0 after its 9, which is why 0 stands in the table and only 1 to 9 are
    // computed: 3 gives Keypad0 + 1 + 2.
    if (code >= SDLK_KP_1 && code <= SDLK_KP_9) return Key::Keypad0 + 1 + (code - SDLK_KP_1);
    // What is left are characters, which keep their code, as 'v' does. 0x110000 is one past the
    // last Unicode code point; anything from there on is an unlisted special key and becomes 0,
    // which ReportKey does not pass on.
    return code > 0 && code < 0x110000 ? code : 0;
}

void ReportFinger(const SDL_TouchFingerEvent& event) {
    // SDL gives touches as fractions of the window, hence the size of 1 by 1. On a screen of 1000
    // by 2000 pixels, (0.25, 0.25) becomes (250, 1500).
    const Vector2 position = ToScreen(event.x, event.y, 1, 1);
    const int finger = static_cast<int>(event.fingerId);
    if (event.type == SDL_FINGERDOWN)
        DeviceInput::BeginTouch(finger, position);
    else if (event.type == SDL_FINGERUP)
        DeviceInput::EndTouch(finger, position);
    else
        DeviceInput::MoveTouch(finger, position);
}

void ReportWheel(const SDL_MouseWheelEvent& event) {
    int x = 0, y = 0;
    // One call gives both the pointer's place and the held buttons. While the left button is down
    // the wheel is ignored, so that it adds no fingers to a drag.
    const bool isButtonDown = SDL_GetMouseState(&x, &y) & SDL_BUTTON_LMASK;
    if (!isButtonDown) WheelTouches::Turn(FromMouse(event.windowID, x, y), event.preciseY);
}

void ReportKey(const SDL_KeyboardEvent& event) {
    const int key = KeyOf(event.keysym.sym);
    const bool isDown = event.type == SDL_KEYDOWN;
    // The repeats of a held key edit text; the game sees one long press.
    static constexpr std::array editing{Key::Backspace, Key::Delete, Key::Left, Key::Right};
    // A release is sent ahead of the press below, so each repeat of these keys arrives as a new
    // press. Repeats of other keys arrive as a press without a release.
    if (event.repeat && std::ranges::find(editing, key) != editing.end()) DeviceInput::PressKey(key, false);
    if (key != 0) DeviceInput::PressKey(key, isDown);
    // Either Ctrl key will do. Repeats are not excluded here, so holding the keys pastes again and
    // again.
    if (isDown && key == 'v' && (event.keysym.mod & KMOD_CTRL)) {
        // SDL hands over a string of its own allocation, which must go back through SDL_free.
        char* pasted = SDL_GetClipboardText();
        DeviceInput::TypeText(pasted);
        SDL_free(pasted);
    }
}

/// A phone may suspend the process right after its pause event, so the event is handled in the watch callback.
int WatchEvent(void*, SDL_Event* event) {
    if (event->type == SDL_APP_WILLENTERBACKGROUND) Engine::Pause(true);
    if (event->type == SDL_APP_DIDENTERFOREGROUND) Engine::Pause(false);
    // SDL ignores what a watch returns. The event still reaches the queue, where Report drops it
    // as unhandled.
    return 0;
}

}  // namespace

void WindowEvents::Report() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    static int heardFor = 0;
    // The exchange stores the current context and yields the previous one, so the watch is added
    // when the number changes and not in every frame. Going from 0 to 1 adds it, staying at 1 does
    // not. Repeated registrations would each call Engine::Pause.
    if (std::exchange(heardFor, Window::Context()) != Window::Context()) SDL_AddEventWatch(&WatchEvent, nullptr);
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_QUIT: Engine::Quit(); break;
            case SDL_WINDOWEVENT:
                // This event comes whether the user or the program changed the size. The size is
                // asked for again in pixels, because the event's own numbers are in window units.
                if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
                    int width = 0, height = 0;
                    SDL_GetWindowSizeInPixels(SDL_GetWindowFromID(event.window.windowID), &width, &height);
                    Screen::SetSize(width, height);
                }
                break;
            case SDL_MOUSEMOTION:
                // SDL also makes mouse events out of touches. Those are skipped here and below,
                // since ReportFinger already reports the finger and it would count twice.
                if (event.motion.which == SDL_TOUCH_MOUSEID) break;
                DeviceInput::MoveMouse(FromMouse(event.motion.windowID, event.motion.x, event.motion.y));
                break;
            case SDL_MOUSEBUTTONDOWN:
            case SDL_MOUSEBUTTONUP:
                if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) break;
                // The order matters: the wheel's fingers are lifted first, then the mouse moves to
                // where the button changed, and only then is the press or release reported, so
                // that it applies at that place.
                WheelTouches::End();
                DeviceInput::MoveMouse(FromMouse(event.button.windowID, event.button.x, event.button.y));
                DeviceInput::PressMouse(event.type == SDL_MOUSEBUTTONDOWN);
                break;
            case SDL_MOUSEWHEEL: ReportWheel(event.wheel); break;
            case SDL_FINGERDOWN:
            case SDL_FINGERMOTION:
            case SDL_FINGERUP: ReportFinger(event.tfinger); break;
            case SDL_KEYDOWN:
            case SDL_KEYUP: ReportKey(event.key); break;
            case SDL_TEXTINPUT: DeviceInput::TypeText(event.text.text); break;
            default: break;
        }
    }
}

void WindowEvents::ShowKeyboard(bool show) {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    // SDL sends SDL_TEXTINPUT only while text input is on, so this switches the typed text that
    // Report receives as well as a phone's on-screen keyboard.
    if (show)
        SDL_StartTextInput();
    else
        SDL_StopTextInput();
}

}  // namespace engine
