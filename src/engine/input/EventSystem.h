#pragma once

#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

#include <memory>

namespace engine {

class Camera;
class InputAction;
class PointerTracker;

/// Turns touches and the mouse into pointer events for the objects under them. The first working one is current.
class EventSystem : public Component {
public:
    EventSystem();
    ~EventSystem() override;

    static EventSystem* Current();

    /// The topmost touchable object at a screen point, if any.
    struct Hit {
        SceneObject* Object = nullptr;
        engine::Camera* Camera = nullptr;  ///< the camera that renders the object; null for overlays

        explicit operator bool() const { return Object != nullptr; }
    };
    static Hit HitAt(Vector2 screenPoint);

    /// Pointer events need this action. Disabling all input actions therefore also disables the user interface.
    InputAction& Pointing() { return *_pointing; }
    PointerTracker& Pointers() { return *_pointers; }

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::unique_ptr<PointerTracker> _pointers;
    std::unique_ptr<InputAction> _pointing;
};

/// Lets the canvases on and below its object be touched.
class CanvasRaycaster : public Component {
public:
    static constexpr bool OnePerObject = true;

    /// Touches that begin within the next `seconds` still hit the canvases, but none of their objects hears of them.
    void IgnoreTouchesFor(float seconds);
    /// Whether a touch that begins on the object now would be ignored.
    static bool IgnoresTouchesOn(const SceneObject& object);

private:
    float _ignoresUntil = 0;  ///< in unscaled time
};

}  // namespace engine
