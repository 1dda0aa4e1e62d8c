#pragma once

#include "engine/maths/Vector.h"

namespace engine {
class Transform;
}

namespace game {

// How objects in a level react to a finger. Positions are pixels.

/// Reacts as soon as it is touched.
class ITappable {
public:
    virtual ~ITappable() = default;
    virtual void OnTap(engine::Vector2 screenPosition) = 0;
    virtual bool CanBeTapped() const = 0;
};

/// Reacts when the finger is lifted where it came down; until then the touch may still drag the view.
class IClickable {
public:
    virtual ~IClickable() = default;
    virtual void OnPointerDown(engine::Vector2 screenPosition) = 0;
    virtual void OnPointerUp(engine::Vector2 screenPosition) = 0;
    virtual void OnClick(engine::Vector2 screenPosition) = 0;
    virtual bool CanBeClicked() const = 0;
    virtual engine::Transform& ClickableTransform() const = 0;  ///< unused
};

/// A button that stands in the room and takes the press by itself.
class IRoomButton {
public:
    virtual ~IRoomButton() = default;
    virtual bool IsInteractable() const = 0;
};

}  // namespace game
