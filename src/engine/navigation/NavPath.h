#pragma once

#include "engine/maths/Vector.h"

#include <vector>

namespace engine {

/// A complete path over the navigation mesh and its links.
struct NavPath {
    struct Corner {
        Vector3 Point;
        bool BeginsLink = false;  ///< the segment to the next corner is an off-mesh link
    };
    std::vector<Corner> Corners;

    /// The remaining length from a point before corner `next` to the end.
    float Length(const Vector3& from, std::size_t next = 0) const {
        float length = 0;
        Vector3 last = from;
        for (; next < Corners.size(); last = Corners[next++].Point) length += Distance(last, Corners[next].Point);
        return length;
    }
};

}  // namespace engine
