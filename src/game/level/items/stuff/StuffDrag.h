#pragma once

#include "engine/maths/Vector.h"
#include "game/level/items/stuff/Stuff.h"

namespace game {

/// The state of a drag, from its start.
struct Stuff::Drag {
    engine::Vector3 position;
    engine::Ref<engine::Transform> parent;
    StuffView::ViewState viewState = StuffView::ViewState::Normal;
    bool wasNotSnapped = false;
    engine::Vector3 visibleHalfSize;
    engine::Vector3 offsetToCenter;  ///< as the item is turned now
    engine::Vector2 screenOffset;    ///< from the finger to the item's centre, for an item held where it was grabbed
    engine::Vector2 lastFinger;
    engine::Vector3
        lastView;  ///< the camera's position at the last update; edge scrolling moves it under a still finger
    bool hasMoved = false;
};

}  // namespace game
