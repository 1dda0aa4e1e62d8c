/*
 * Turns rolls of the dice into touches and describes each gesture as text. Touch and TapControl
 * empty the list of targets, the gesture asks a helper for its points, and a helper that aims at
 * an object appends its name or path, which ends the returned description. Two things outlast a
 * call: the held finger with its position, and the count of how often each control was chosen.
 * Other gestures may run while that finger is down.
 */
#pragma once

#include "engine/input/Pointer.h"
#include "engine/physics/Collider.h"
#include "game/level/items/stuff/Stuff.h"
#include "play/journey/HomePlayer.h"
#include "play/random/Dice.h"

#include <map>
#include <string>

namespace game {

/// Gestures without a purpose, aimed mostly at what can be touched. A finger may stay down during the next gestures.
class RandomFingers {
public:
    using Fingers = engine::Fingers;
    using Vector2 = engine::Vector2;

    explicit RandomFingers(Dice& dice) : _dice(dice) {}

    /// Makes one gesture, and returns its description.
    std::string Touch() {
        _targets.clear();
        if (_isHolding && _dice.OneIn(2)) return MoveOrLiftHeldFinger();
        // The limits add up, so each share is the distance from the limit before: 45% single taps,
        // 7% repeated taps, 5% with two fingers, 25% drags, 8% holds, 4% pinches and 6% back. A
        // roll of 60 fails the test for 57 and becomes a drag.
        const int roll = _dice.Below(100);
        if (roll < 45) return Tap(1);
        if (roll < 52) return Tap(2 + _dice.Below(3));
        if (roll < 57) return TapWithTwoFingers();
        if (roll < 82) return Drag();
        if (roll < 90) return Hold();
        if (roll < 94) return Pinch();
        Fingers::Back();
        return "back";
    }

    /// Taps a control, or failing that whatever else there is.
    std::string TapControl() {
        _targets.clear();
        Fingers::Tap(SomeControl());
        return "tap" + _targets;
    }

    // The exchange clears the flag, so a second call does nothing. The touch ends at the place it
    // last moved to.
    void LetGo() {
        if (!std::exchange(_isHolding, false)) return;
        engine::DeviceInput::EndTouch(heldFinger, _heldAt);
        Fingers::Wait(0.01f);
    }

private:
    static constexpr int secondFinger = 1, heldFinger = 2;

    std::string Tap(int times) {
        const Vector2 point = SomeTarget();
        for (int tap = 0; tap < times; ++tap) Fingers::Tap(point);
        return (times > 1 ? "tap repeatedly" : "tap") + _targets;
    }

    /// Both fingers come down in one frame, and are lifted in one frame.
    std::string TapWithTwoFingers() {
        const Vector2 first = SomeTarget(), second = SomeTarget();
        engine::DeviceInput::BeginTouch(0, first);
        engine::DeviceInput::BeginTouch(secondFinger, second);
        Fingers::Wait(0.05f);
        engine::DeviceInput::EndTouch(0, first);
        engine::DeviceInput::EndTouch(secondFinger, second);
        Fingers::Wait(0.01f);
        return "tap with two fingers" + _targets;
    }

    std::string Drag() {
        const Vector2 from = SomethingToDrag(), to = SomeTarget();
        Fingers::Drag(from, to, 0.06f, _dice.OneIn(2));
        return "drag" + _targets;
    }

    // Touch can come here with a finger already down, and held fingers share one number, so the
    // old one is lifted first.
    std::string Hold() {
        LetGo();
        _heldAt = _dice.OneIn(3) ? SomeControl() : SomethingToDrag();
        _isHolding = true;
        engine::DeviceInput::BeginTouch(heldFinger, _heldAt);
        Fingers::Wait(0.03f);
        return "hold" + _targets;
    }

    std::string MoveOrLiftHeldFinger() {
        if (_dice.OneIn(2)) {
            _heldAt = SomeTarget();
            engine::DeviceInput::MoveTouch(heldFinger, _heldAt);
            Fingers::Wait(0.03f);
            return "move the held finger" + _targets;
        }
        // LetGo follows a cancel too, since it clears the flag; otherwise the next Touch could
        // move a finger that is gone.
        const bool isCancelled = _dice.OneIn(4);
        if (isCancelled) engine::DeviceInput::CancelTouch(heldFinger);
        LetGo();
        return isCancelled ? "cancel the held finger" : "lift the held finger";
    }

    std::string Pinch() {
        const Vector2 center = Anywhere(), distances = Anywhere();
        Fingers::Pinch(center, distances.x, distances.y, 0.06f);
        return "pinch";
    }

    // Targets. Each adds its name to the description.

    Vector2 Anywhere() {
        return {static_cast<float>(_dice.Below(engine::Screen::Width())),
                static_cast<float>(_dice.Below(engine::Screen::Height()))};
    }

    /// A level has few controls, and they all lead out of it, so there the room is preferred.
    Vector2 SomeTarget() {
        // Before any fallback, a room without screens gets 10% anywhere, 9% controls and 81%
        // colliders; elsewhere it is 10%, 63% and 27%.
        if (_dice.OneIn(10)) return Anywhere();
        const bool isInRoom = Level::Current() && ui::UIScreenLayout::Count() == 0;
        return _dice.Below(10) < (isInRoom ? 1 : 7) ? SomeControl() : SomeCollider();
    }

    Vector2 SomethingToDrag() {
        const Stuff* stuff = _dice.OneIn(4) ? nullptr : _dice.Pick(engine::FindAll<Stuff>());
        return stuff ? PixelOf(stuff->Owner(), stuff->GetVisibleBounds().Center) : SomeTarget();
    }

    /// The less used of two, so that the controls which are always on the screen don't take most touches.
    Vector2 SomeControl() {
        std::vector<const engine::SceneObject*> found;
        for (const engine::IPointerClick* handler : _dice.Shuffled(engine::FindAll<engine::IPointerClick>())) {
            const engine::SceneObject& object = dynamic_cast<const engine::Component&>(*handler).Owner();
            if (CarefulFingers::CanTap(&object)) found.push_back(&object);
            if (found.size() == 2) break;
        }
        if (found.empty()) return Anywhere();
        // Reading a path in the map enters it with 0, so a new control beats one used before. On a
        // tie the first of the shuffled pair wins.
        const engine::SceneObject& control =
            *std::ranges::min(found, {}, [this](auto* one) { return _uses[one->Path()]; });
        ++_uses[control.Path()];
        _targets += " | " + control.Path();
        return Fingers::PlaceOf(control);
    }

    Vector2 SomeCollider() {
        const engine::Collider* collider = _dice.Pick(engine::FindAll<engine::Collider>());
        return collider ? PixelOf(collider->Owner(), collider->Bounds().Center) : Anywhere();
    }

    // The name is noted after a camera is found, so a fallback to a random pixel names no target.
    Vector2 PixelOf(const engine::SceneObject& object, const engine::Vector3& point) {
        const engine::Camera* camera = home::HomeScreen::Find() ? &*HomePlayer::Map().Camera() : engine::Camera::Main();
        if (!camera) return Anywhere();
        _targets += " | " + object.Name();
        return camera->WorldToScreen(point).XY();
    }

    // Held by reference, so it must outlive this object. An added roll anywhere in this class
    // shifts the ones after it and changes the run.
    Dice& _dice;
    std::map<std::string, int> _uses;  ///< of controls, by path
    std::string _targets;
    bool _isHolding = false;
    Vector2 _heldAt;
};

}  // namespace game
