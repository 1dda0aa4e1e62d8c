#pragma once

#include "engine/input/EventSystem.h"
#include "engine/services/desktop/DesktopAdverts.h"
#include "engine/ui/controls/Control.h"
#include "play/Fingers.h"

#include <algorithm>
#include <string_view>
#include <utility>

namespace game {

/// Gestures of a player who looks first: he taps only what nothing covers, and drags a map to what he wants.
class CarefulFingers {
public:
    using Fingers = engine::Fingers;
    using Vector2 = engine::Vector2;

    /// Waits in long frames, which cost less than the 60 a second that gestures need.
    static void Watch(float seconds) {
        constexpr float frame = 0.1f;
        for (float passed = 0; passed < seconds; passed += frame) engine::Engine::Step(frame);
    }

    /// A finger on the middle of this UI object comes down on it, and it reacts.
    static bool CanTap(const engine::SceneObject* object) {
        if (!object || !object->IsActiveInHierarchy()) return false;
        const engine::SceneObject* hit = engine::EventSystem::HitAt(Fingers::PlaceOf(*object)).Object;
        if (!hit) return false;
        const auto* control = hit->InParents<engine::Control>();
        if (control && !control->IsInteractableInHierarchy()) return false;
        return hit == object || hit->GetTransform().IsBelow(object->GetTransform()) ||
               (control && control == object->InParents<engine::Control>());
    }

    /// Lets the object settle and taps it. False when it isn't there to be tapped.
    static bool TryTap(engine::Ref<engine::SceneObject> object) {
        if (!CanTap(object.Get())) return false;
        Watch(0.6f);
        if (!CanTap(object.Get())) return false;
        Fingers::Tap(*object);
        return true;
    }
    static bool TryTap(std::string_view path) { return TryTap(Fingers::Find(path)); }

    /// Taps a button that offers a rewarded video, and watches the video to its end.
    static bool WatchVideo(std::string_view button) {
        Watch(1);
        bool& areWatched = engine::DesktopAdverts::Current().AreWatched;
        const bool wereWatched = std::exchange(areWatched, true);
        const bool isTapped = TryTap(button);
        if (isTapped) Watch(1.5f);
        areWatched = wereWatched;
        return isTapped;
    }

    /// Drags a map until the point is near the middle of the screen, or the map's edge is reached.
    static void PanTo(const engine::Camera& camera, engine::Vector3 point) {
        const engine::Ref<engine::SceneObject> map = &camera.Owner();
        const Vector2 screen{static_cast<float>(engine::Screen::Width()), static_cast<float>(engine::Screen::Height())};
        for (int drags = 0; drags < 8; ++drags) {
            const Vector2 before = camera.WorldToScreen(point).XY();
            const Vector2 missing = Vector2{0.5f, 0.5f} - before / screen;
            if (std::abs(missing.x) < 0.15f && std::abs(missing.y) < 0.15f) return;
            const Vector2 way{std::clamp(missing.x, -0.4f, 0.4f), std::clamp(missing.y, -0.2f, 0.2f)};
            // Each drag begins elsewhere, in case a pin lies under the finger.
            const Vector2 from = Vector2{0.5f, drags % 2 ? 0.35f : 0.7f} - way / 2;
            Fingers::Drag(from * screen, (from + way) * screen, 0.1f);
            if (!map || (drags > 0 && Distance(camera.WorldToScreen(point).XY(), before) < 1)) return;
        }
    }
};

}  // namespace game
