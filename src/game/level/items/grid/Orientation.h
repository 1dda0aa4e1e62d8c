#pragma once

#include "engine/data/EnumNames.h"

#include <cstdint>

namespace game {

/// The orientation of a grid, or of an item's rotation. Each has two values of this type: `Floor` or `Wall`, and the
/// side to which an item is tipped. With `Auto` a grid derives the value from its surface's shape.
enum class ShelfOrientation : std::uint8_t { None = 0, Floor = 1, Wall_XY = 2, Wall_ZY = 3, Auto = 4, Wall = 5 };
ENUM_NAMES(ShelfOrientation, None, Floor, Wall_XY, Wall_ZY, Auto, Wall)

constexpr bool IsWallOrientation(ShelfOrientation orientation) {
    return orientation == ShelfOrientation::Wall_XY || orientation == ShelfOrientation::Wall_ZY ||
           orientation == ShelfOrientation::Wall;
}

/// Which of an item's two upright rotations a surface prefers when both fit.
enum class StuffOrientation : std::uint8_t { Rotation_0 = 0, Rotation_90 = 1, Auto = 2, Disable = 3 };
ENUM_NAMES(StuffOrientation, Rotation_0, Rotation_90, Auto, Disable)

}  // namespace game
