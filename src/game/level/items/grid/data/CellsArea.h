#pragma once

#include "engine/data/FieldMacros.h"

#include <cstddef>
#include <functional>

namespace game {

/// A cell of a place's grid: its column and its row.
struct CellAddress {
    int wi = 0;
    int hi = 0;

    friend constexpr bool operator==(const CellAddress&, const CellAddress&) = default;
    FIELDS(CellAddress, wi, hi)
};

/// A rectangle of cells, given by two corners that both belong to it.
struct CellsArea {
    CellAddress bl;  ///< bottom left
    CellAddress tr;  ///< top right

    friend constexpr bool operator==(const CellsArea&, const CellsArea&) = default;
    FIELDS(CellsArea, bl, tr)
};

}  // namespace game

template <>
struct std::hash<game::CellsArea> {
    std::size_t operator()(const game::CellsArea& area) const noexcept {
        return static_cast<std::size_t>(area.bl.wi) * 31 + static_cast<std::size_t>(area.bl.hi);
    }
};
