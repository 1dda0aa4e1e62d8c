#include "engine/input/WheelTouches.h"

#include "engine/core/StaticState.h"
#include "engine/input/Devices.h"
#include "engine/input/EventSystem.h"
#include "engine/render/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "engine/ui/controls/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

constexpr int firstWheelFinger = -1, secondWheelFinger = -2;  // no real finger has a negative id
constexpr float zoomPerNotch = 1.15f;
constexpr float scrollPerNotch = 0.08f;  // as a fraction of the screen's height
constexpr float startSpread = 0.15f;     // from the pointer to each finger, as a fraction of the screen's width
constexpr float followRate = 16;         // per second; smooths the wheel's steps
constexpr double lingerSeconds = 0.3;

/// The first finger is at `center + direction * distance`; a pinch mirrors it with a second one.
struct WheelGesture {
    bool isActive = false;
    bool isPinch = false;
    Vector2 center, direction;
    float distance = 0, wantedDistance = 0;  ///< pixels
    double endTime = 0;
};
StaticState<WheelGesture> gesture;

void BeginWheelGesture(Vector2 pointer) {
    const SceneObject* hit = EventSystem::HitAt(pointer).Object;
    if (const auto* view = hit ? hit->InParents<ScrollView>() : nullptr) {
        *gesture = {true, false, pointer, view->IsVertical() ? Vector2{0, -1} : Vector2{1, 0}};
        return DeviceInput::BeginTouch(firstWheelFinger, pointer);
    }
    const auto width = static_cast<float>(Screen::Width());
    const float spread = startSpread * width;
    pointer.x = std::clamp(pointer.x, spread + 1, width - spread - 1);  // both fingers come down on the screen
    *gesture = {true, true, pointer, {-1, 0}, spread, spread};
    DeviceInput::BeginTouch(firstWheelFinger, pointer - Vector2{spread, 0});
    DeviceInput::BeginTouch(secondWheelFinger, pointer + Vector2{spread, 0});
}

}  // namespace

void WheelTouches::Turn(Vector2 pointer, float notches) {
    if (!gesture->isActive) {
        if (!Touches::All().empty()) return;
        BeginWheelGesture(pointer);
    }
    if (gesture->isPinch)
        gesture->wantedDistance *= std::pow(zoomPerNotch, notches);
    else
        gesture->wantedDistance += notches * scrollPerNotch * static_cast<float>(Screen::Height());
    gesture->endTime = Time::Real() + lingerSeconds;
}

void WheelTouches::End() {
    if (!std::exchange(gesture->isActive, false)) return;
    if (gesture->isPinch) DeviceInput::CancelTouch(secondWheelFinger);
    DeviceInput::CancelTouch(firstWheelFinger);
}

bool WheelTouches::IsActive() { return gesture->isActive; }

void WheelTouches::Step() {
    if (!gesture->isActive) return;
    if (Time::Real() > gesture->endTime) return End();
    const float follow = std::min(Time::UnscaledDelta() * followRate, 1.0f);
    gesture->distance = std::lerp(gesture->distance, gesture->wantedDistance, follow);
    const Vector2 offset = gesture->direction * gesture->distance;
    DeviceInput::MoveTouch(firstWheelFinger, gesture->center + offset);
    if (gesture->isPinch) DeviceInput::MoveTouch(secondWheelFinger, gesture->center - offset);
}

}  // namespace engine
