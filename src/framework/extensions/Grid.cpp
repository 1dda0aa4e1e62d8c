/*
 * Fits sizes to whole grid cells; both functions share one helper and differ only in the rounding
 * passed to it.
 */
#include "framework/extensions/Grid.h"

#include <algorithm>

namespace framework {

namespace {

template <class Fit>
engine::Vector3 FitSize(engine::Vector3 size, float cellSize, const bool (&axes)[3], Fit fit) {
    // With cells of 2, a size of 4.6 rounds to 4, while 0.5 rounds to 0 and is raised to 2.
    for (int axis = 0; axis < 3; ++axis)
        if (axes[axis]) size[axis] = std::max(cellSize, fit(size[axis], cellSize));
    return size;
}

}  // namespace

engine::Vector3 RoundSizeForGrid(engine::Vector3 size, float cellSize, bool x, bool y, bool z) {
    return FitSize(size, cellSize, {x, y, z}, RoundToCellsSize);
}
engine::Vector3 CeilSizeForGrid(engine::Vector3 size, float cellSize, bool x, bool y, bool z) {
    return FitSize(size, cellSize, {x, y, z}, CeilToCellsSize);
}

}  // namespace framework
