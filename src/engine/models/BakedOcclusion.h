#pragma once

#include "engine/maths/Vector.h"

#include <cstdint>
#include <span>
#include <vector>

namespace engine {

/// Per-vertex ambient occlusion: the part of the ambient light, 0 to 1, that reaches each vertex. The inside of a mug
/// gets less. Rays are marched through a coarse voxel grid of the model, which keeps the result soft.
std::vector<float> BakeOcclusion(std::span<const Vector3> vertices, std::span<const Vector3> normals,
                                 std::span<const std::uint32_t> indices);

}  // namespace engine
