#pragma once

#include "engine/maths/Vector.h"

#include <vector>

namespace engine {

/// The triangles of the navigation mesh, for a debug view.
struct NavTriangles {
    std::vector<Vector3> Vertices;
    std::vector<int> Indices;  ///< three for each triangle

    static NavTriangles Now();
};

}  // namespace engine
