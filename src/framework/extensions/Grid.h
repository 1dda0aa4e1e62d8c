#pragma once

#include "engine/maths/Geometry.h"

namespace framework {

// Rounding of sizes to whole grid cells. Halves round to even: 2.5 cells become 2.

inline float RoundToCellsSize(float value, float cellSize) { return engine::Round(value / cellSize) * cellSize; }
inline float CeilToCellsSize(float value, float cellSize) { return engine::Ceil(value / cellSize) * cellSize; }

/// The number of whole cells that fit into a length. The scale of a rotated object is 0.9999999 rather than 1, so a
/// hundredth of a cell may be missing.
inline int CountWholeCells(float length, float cellSize) { return engine::FloorToInt(length / cellSize + 0.01f); }

/// Rounds the selected axes to whole cells, at least one.
engine::Vector3 RoundSizeForGrid(engine::Vector3 size, float cellSize, bool x = true, bool y = true, bool z = true);
engine::Vector3 CeilSizeForGrid(engine::Vector3 size, float cellSize, bool x = true, bool y = true,
                                bool z = true);  ///< unused
/// Rounds the size of the bounds, and keeps their centre.
inline engine::Bounds RoundBoundsForGrid(const engine::Bounds& bounds, float cellSize, bool x = true, bool y = true,
                                         bool z = true) {  ///< unused
    return {bounds.Center, RoundSizeForGrid(bounds.Size, cellSize, x, y, z)};
}

}  // namespace framework
