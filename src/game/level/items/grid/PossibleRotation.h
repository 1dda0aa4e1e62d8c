#pragma once

#include "engine/core/Vector.h"
#include "game/level/items/grid/Orientation.h"

namespace game {

/// One way in which an item may stand, lie or hang.
struct PossibleRotation {
    ShelfOrientation orientation = ShelfOrientation::Floor;     ///< the surfaces that take it
    ShelfOrientation sideOrientation = ShelfOrientation::None;  ///< for an item tipped on its side: to which one
    engine::Vector3 angles;
    engine::Vector3 selfSize;  ///< in whole cells, but exactly as high as it is
    engine::Vector3 fullSize;  ///< the room that it takes, with what it holds
    bool enabled = true;
    int index = 0;  ///< in the item's list; the save stores this number

    bool IsOnWall() const { return IsWallOrientation(orientation); }
    bool IsSideOriented() const { return sideOrientation != ShelfOrientation::None; }
    bool IsVertical() const { return IsOnWall() || IsSideOriented(); }
};

}  // namespace game
