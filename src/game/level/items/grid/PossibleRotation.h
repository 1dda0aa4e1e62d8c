#pragma once

#include "engine/maths/Vector.h"
#include "game/level/items/grid/Orientation.h"

namespace game {

/// One way in which an item may stand, lie or hang.
struct PossibleRotation {
    ShelfOrientation orientation = ShelfOrientation::Floor;     ///< the surfaces that take it
    ShelfOrientation sideOrientation = ShelfOrientation::None;  ///< for an item tipped on its side: to which one
    engine::Vector3 angles;
    engine::Vector3 selfSize;  ///< rounded to whole cells, except for the exact height
    engine::Vector3 fullSize;  ///< including the items that it carries
    bool enabled = true;
    int index = 0;  ///< in the item's list; the save stores this number

    bool IsOnWall() const { return IsWallOrientation(orientation); }
    bool IsSideOriented() const { return sideOrientation != ShelfOrientation::None; }
    bool IsVertical() const { return IsOnWall() || IsSideOriented(); }
};

}  // namespace game
