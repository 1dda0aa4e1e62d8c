#pragma once

#include "engine/Engine.h"
#include "engine/input/Devices.h"
#include "engine/input/EventSystem.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/RectTransform.h"
#include "support/Pictures.h"

#include <functional>
#include <string>
#include <string_view>

namespace engine {

/// Plays as a person does: with fingers on the screen, a few frames for every gesture. Points are pixels.
class Fingers {
public:
    /// Frames at 60 in a second.
    static void Wait(float seconds) {
        for (float passed = 0; passed < seconds; passed += frame) Engine::Step(frame);
    }
    /// False when it did not come true in time.
    [[nodiscard]] static bool WaitUntil(const std::function<bool()>& isTrue, float seconds = 10) {
        for (float passed = 0; passed < seconds && !isTrue(); passed += frame) Engine::Step(frame);
        return isTrue();
    }

    /// Waits until an object, by the end of its path, is there to be touched.
    [[nodiscard]] static bool Sees(std::string_view path, float seconds = 20) {
        return WaitUntil([path] { return Find(path) != nullptr; }, seconds);
    }

    static void Tap(Vector2 point) {
        DeviceInput::BeginTouch(0, point);
        Wait(0.05f);
        DeviceInput::EndTouch(0, point);
        Wait(0.05f);
    }
    /// Waits until a screen that is opening takes touches.
    static void Tap(const SceneObject& object) {
        const Ref<const SceneObject> target = &object;
        while (target && CanvasRaycaster::IgnoresTouchesOn(*target)) Engine::Step(frame);
        if (target) Tap(PlaceOf(*target));
    }

    /// Ends at rest, unless it is a flick.
    static void Drag(Vector2 from, Vector2 to, float seconds = 0.3f, bool isFlick = false) {
        DeviceInput::BeginTouch(0, from);
        Engine::Step(frame);
        for (float passed = frame; passed < seconds; passed += frame) {
            DeviceInput::MoveTouch(0, Lerp(from, to, passed / seconds));
            Engine::Step(frame);
        }
        DeviceInput::MoveTouch(0, to);
        if (!isFlick) Wait(0.1f);
        DeviceInput::EndTouch(0, to);
        Engine::Step(frame);
    }

    /// Two fingers on a level line around a point.
    static void Pinch(Vector2 center, float fromDistance, float toDistance, float seconds = 0.3f) {
        auto place = [&](float passed) { return Vector2{Lerp(fromDistance, toDistance, passed / seconds) / 2, 0}; };
        DeviceInput::BeginTouch(0, center - place(0));
        DeviceInput::BeginTouch(1, center + place(0));
        for (float passed = frame; passed < seconds + frame; passed += frame) {
            Engine::Step(frame);
            DeviceInput::MoveTouch(0, center - place(passed));
            DeviceInput::MoveTouch(1, center + place(passed));
        }
        Engine::Step(frame);
        DeviceInput::EndTouch(0, center - place(seconds));
        DeviceInput::EndTouch(1, center + place(seconds));
        Engine::Step(frame);
    }

    /// The phone's back button.
    static void Back() {
        DeviceInput::PressKey(Key::Escape, true);
        Engine::Step(frame);
        DeviceInput::PressKey(Key::Escape, false);
        Engine::Step(frame);
    }

    /// What the screen shows, in build/pictures/. Without graphics there is nothing to keep.
    static void Picture(const std::string& name) {
        if (Engine::Options().Display != Display::Headless) TakePicture(name);
    }

    /// An active object by the end of its path, "Shop/Buy", or none.
    static SceneObject* Find(std::string_view path) {
        for (const Scene* scene : Scenes::AllWithPersistent())
            for (SceneObject* root : scene->Roots())
                if (SceneObject* found = FindBelow(*root, path)) return found;
        return nullptr;
    }

    /// Where a finger would touch it: the middle of its rectangle, or its place in the world.
    static Vector2 PlaceOf(const SceneObject& object) {
        auto* rect = dynamic_cast<const RectTransform*>(&object.GetTransform());
        const Vector3 place = rect ? rect->PointToWorld({rect->Rect().Center().x, rect->Rect().Center().y, 0})
                                   : object.GetTransform().Position();
        const Canvas* canvas = Canvas::Of(object);
        const Camera* camera = canvas ? canvas->WorldCamera() : Camera::Main();
        return camera ? camera->WorldToScreen(place).XY() : place.XY();
    }

private:
    static constexpr float frame = 1.0f / 60;

    static SceneObject* FindBelow(SceneObject& object, std::string_view path) {
        if (!object.IsActiveInHierarchy()) return nullptr;
        // The name is compared first: building every object's path would take most of a test's time.
        if (path.ends_with(object.Name()) && ("/" + object.Path()).ends_with("/" + std::string(path))) return &object;
        for (Transform* child : object.GetTransform().Children())
            if (SceneObject* found = FindBelow(child->Owner(), path)) return found;
        return nullptr;
    }
};

}  // namespace engine
