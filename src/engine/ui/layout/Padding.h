#pragma once

#include "engine/data/FieldMacros.h"

namespace engine {

/// Whole units that stay free inside an area, on each side.
struct Padding {
    int Left = 0, Right = 0, Top = 0, Bottom = 0;

    int Horizontal() const { return Left + Right; }
    int Vertical() const { return Top + Bottom; }
    bool operator==(const Padding&) const = default;

    FIELDS(Padding, Left, Right, Top, Bottom)
};

}  // namespace engine
