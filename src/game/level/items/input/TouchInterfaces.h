#pragma once

#include "engine/core/Vector.h"

namespace engine {
class Transform;
}

namespace game {

// What the things of a level do when a finger comes. Positions are pixels.

/// Reacts as soon as it is touched.
class ITappable {
public:
    virtual ~ITappable() = default;
    virtual void OnTap(engine::Vector2 screenPosition) = 0;
    virtual bool CanBeTapped() const = 0;
};

/// Reacts when the finger leaves it where it came. Until then the player may as well be dragging the view.
class IClickable {
public:
    virtual ~IClickable() = default;
    virtual void OnPointerDown(engine::Vector2 screenPosition) = 0;
    virtual void OnPointerUp(engine::Vector2 screenPosition) = 0;
    virtual void OnClick(engine::Vector2 screenPosition) = 0;
    virtual bool CanBeClicked() const = 0;
    virtual engine::Transform& ClickableTransform() const = 0;
};

/// A button that stands in the room and takes the press by itself.
class IRoomButton {
public:
    virtual ~IRoomButton() = default;
    virtual bool IsInteractable() const = 0;
};

}  // namespace game
