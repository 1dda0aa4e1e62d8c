#pragma once

#include "engine/core/Geometry.h"

namespace framework {

// Sizes in whole cells of a grid. Halves go to the even number: 2.5 cells are 2.

inline float RoundToCellsSize(float value, float cellSize) { return engine::Round(value / cellSize) * cellSize; }
inline float CeilToCellsSize(float value, float cellSize) { return engine::Ceil(value / cellSize) * cellSize; }

/// The marked axes become whole cells, and at least one.
engine::Vector3 RoundSizeForGrid(engine::Vector3 size, float cellSize, bool x = true, bool y = true, bool z = true);
engine::Vector3 CeilSizeForGrid(engine::Vector3 size, float cellSize, bool x = true, bool y = true, bool z = true);
/// The same around the same centre.
inline engine::Bounds RoundBoundsForGrid(const engine::Bounds& bounds, float cellSize, bool x = true, bool y = true,
                                         bool z = true) {
    return {bounds.Center, RoundSizeForGrid(bounds.Size, cellSize, x, y, z)};
}

}  // namespace framework
