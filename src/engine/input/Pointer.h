#pragma once

#include "engine/core/Object.h"
#include "engine/maths/Vector.h"

namespace engine {

class Camera;
class SceneObject;

/// What a finger or the mouse is doing. A copy stays valid.
struct PointerData {
    Vector2 Position;  ///< in pixels
    Vector2 Delta;     ///< since the last frame
    Vector2 PressPosition;
    int PointerId = -1;        ///< the mouse is -1, touches count up from 0
    int TouchId = 0;           ///< as the touch list names it; 0 for the mouse
    Ref<Camera> PressCamera;   ///< through which the pressed object was seen; none for overlays
    Ref<SceneObject> Pressed;  ///< the object under the press, which may differ from the handler
    bool Dragged = false;      ///< lets a handler ignore a click that ended a drag
    int ClickCount = 0;        ///< clicks in a row, at most 0.3 s apart
    bool Used = false;         ///< for handlers to tell each other; cleared before each frame's events
};

// The pointer interfaces of components. An event bubbles up from the hit object to the first one with a handler of its
// kind, and goes to all handlers on that object.

class IPointerDown {
public:
    virtual void OnPointerDown(PointerData& pointer) = 0;

protected:
    ~IPointerDown() = default;
};
/// Sent to the object that got the press, wherever the finger is by then.
class IPointerUp {
public:
    virtual void OnPointerUp(PointerData& pointer) = 0;

protected:
    ~IPointerUp() = default;
};
/// Pressed and released over the same object.
class IPointerClick {
public:
    virtual void OnPointerClick(PointerData& pointer) = 0;

protected:
    ~IPointerClick() = default;
};
/// A press that may become a drag; scroll views stop their inertia on it.
class IPotentialDrag {
public:
    virtual void OnPotentialDrag(PointerData& pointer) = 0;

protected:
    ~IPotentialDrag() = default;
};
class IBeginDrag {
public:
    virtual void OnBeginDrag(PointerData& pointer) = 0;

protected:
    ~IBeginDrag() = default;
};
class IDrag {
public:
    virtual void OnDrag(PointerData& pointer) = 0;

protected:
    ~IDrag() = default;
};
class IEndDrag {
public:
    virtual void OnEndDrag(PointerData& pointer) = 0;

protected:
    ~IEndDrag() = default;
};

namespace Pointer {

enum class Kind { Down, PotentialDrag, BeginDrag, Drag, Up, Click, EndDrag };

/// The nearest object, from this one upwards, with a handler of that kind, or none.
SceneObject* HandlerOf(SceneObject* object, Kind kind);
/// Calls the handlers of that object directly: nested scroll views hand drags upwards with it. False when it has none.
bool Send(SceneObject& object, Kind kind, PointerData& pointer);

}  // namespace Pointer
}  // namespace engine
