/*
 * Turns wheel notches into a two-finger pinch by feeding touches to DeviceInput. Turn begins the
 * pinch and sets the wanted spread, Step moves the fingers towards it, and End cancels both
 * touches. One shared state holds the single pinch, and Step has to run regularly, as it also ends
 * the pinch after a rest.
 */
#include "engine/input/WheelPinch.h"

#include "engine/core/StaticState.h"
#include "engine/core/Time.h"
#include "engine/input/Devices.h"
#include "engine/render/Screen.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

constexpr int leftFinger = -1, rightFinger = -2;  // no real finger has a negative id
constexpr float zoomPerNotch = 1.15f;
constexpr float startSpread = 0.15f;  // from the pointer to each finger, as a fraction of the screen's width
constexpr float followRate = 16;      // per second; smooths the wheel's steps
constexpr double lingerSeconds = 0.3;

struct Pinch {
    bool isActive = false;
    Vector2 center;
    float spread = 0, wantedSpread = 0;  ///< pixels
    double endTime = 0;
};
StaticState<Pinch> pinch;

}  // namespace

void WheelPinch::Turn(Vector2 pointer, float notches) {
    if (!pinch->isActive) {
        if (!Touches::All().empty()) return;
        const auto width = static_cast<float>(Screen::Width());
        const float spread = startSpread * width;
        // On a screen 1000 wide the spread is 150, so x is kept within 151 to 849.
        pointer.x = std::clamp(pointer.x, spread + 1, width - spread - 1);  // both fingers come down on the screen
        *pinch = {true, pointer, spread, spread};
        DeviceInput::BeginTouch(leftFinger, pointer - Vector2{spread, 0});
        DeviceInput::BeginTouch(rightFinger, pointer + Vector2{spread, 0});
    }
    // Multiplying makes opposite notches cancel out: 150 grows to 172.5 and shrinks back to 150.
    pinch->wantedSpread *= std::pow(zoomPerNotch, notches);
    pinch->endTime = Time::Real() + lingerSeconds;
}

void WheelPinch::End() {
    if (!std::exchange(pinch->isActive, false)) return;
    DeviceInput::CancelTouch(rightFinger);
    DeviceInput::CancelTouch(leftFinger);
}

bool WheelPinch::IsActive() { return pinch->isActive; }

void WheelPinch::Step() {
    if (!pinch->isActive) return;
    if (Time::Real() > pinch->endTime) return End();
    // At 60 frames per second each step covers about 27 % of the remaining way; the limit of 1
    // prevents overshooting in long frames.
    pinch->spread = std::lerp(pinch->spread, pinch->wantedSpread, std::min(Time::UnscaledDelta() * followRate, 1.0f));
    DeviceInput::MoveTouch(leftFinger, pinch->center - Vector2{pinch->spread, 0});
    DeviceInput::MoveTouch(rightFinger, pinch->center + Vector2{pinch->spread, 0});
}

}  // namespace engine
