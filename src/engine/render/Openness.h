#pragma once

#include "engine/core/Vector.h"

#include <cstdint>
#include <span>
#include <vector>

namespace engine {

/// How much of the surrounding light reaches each vertex of a model, 0 to 1: the inside of a mug and the corner below a
/// shelf get less. Judged on a coarse grid, which is soft by itself.
std::vector<float> MeasureOpenness(std::span<const Vector3> vertices, std::span<const Vector3> normals,
                                   std::span<const std::uint32_t> indices);

}  // namespace engine
