#pragma once

#include "engine/data/EnumNames.h"
#include "engine/maths/Vector.h"

namespace engine {

/// The position of a child within a larger area.
enum class Alignment {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight
};

ENUM_NAMES(Alignment, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter,
           LowerRight)

/// 0, a half or 1, from the left and from the bottom.
constexpr Vector2 FractionOf(Alignment alignment) {
    const int place = static_cast<int>(alignment);
    return {static_cast<float>(place % 3) / 2, 1 - static_cast<float>(place / 3) / 2};
}

}  // namespace engine
