#pragma once

#include "engine/data/EnumNames.h"

#include <cstdint>

namespace game {

/// How a surface faces, and how something placed on it lies. Of a place's grid: `Floor` or `Wall`, and to which side
/// items on it may be tipped. Of an item's rotation: the same two. Designers may say `Auto` and leave it to the shape
/// of the surface.
enum class ShelfOrientation : std::uint8_t { None = 0, Floor = 1, Wall_XY = 2, Wall_ZY = 3, Auto = 4, Wall = 5 };
ENUM_NAMES(ShelfOrientation, None, Floor, Wall_XY, Wall_ZY, Auto, Wall)

constexpr bool IsWallOrientation(ShelfOrientation orientation) {
    return orientation == ShelfOrientation::Wall_XY || orientation == ShelfOrientation::Wall_ZY ||
           orientation == ShelfOrientation::Wall;
}

/// Which of an item's two standing rotations a surface likes better when both fit.
enum class StuffOrientation : std::uint8_t { Rotation_0 = 0, Rotation_90 = 1, Auto = 2, Disable = 3 };
ENUM_NAMES(StuffOrientation, Rotation_0, Rotation_90, Auto, Disable)

}  // namespace game
