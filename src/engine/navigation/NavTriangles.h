#pragma once

#include "engine/core/Vector.h"

#include <vector>

namespace engine {

/// All walkable ground as it is now, for a picture of it.
struct NavTriangles {
    std::vector<Vector3> Vertices;
    std::vector<int> Indices;  ///< three for each triangle

    static NavTriangles Now();
};

}  // namespace engine
