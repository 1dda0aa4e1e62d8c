#pragma once

#include "engine/maths/Vector.h"

#include <cstdint>
#include <span>
#include <vector>

namespace engine {

/// The triangles of one simple form, before it gets a colour and a place. Texture coordinates are lengths along the
/// surface.
struct Form {
    std::vector<Vector3> Vertices;
    std::vector<Vector3> Normals;
    std::vector<Vector2> UVs;
    std::vector<std::uint32_t> Indices;
};

/// A corner of an outline, with its own rounding radius or the common one.
struct OutlinePoint {
    Vector2 Position;
    float Radius = -1;
};

/// A box that stands on the origin, with soft edges. `puff` lets its sides swell, as those of a cushion do.
Form RoundedBox(const Vector3& size, float radius, float puff = 0);

/// A surface of revolution about the y axis. The outline is (distance from the axis, height), drawn from the bottom
/// around the outside. A large radius smooths the whole outline into one curve.
Form Lathe(std::span<const OutlinePoint> outline, float radius);

/// Extrudes a closed outline to the given depth, with rounded edges.
Form Extrude(std::span<const OutlinePoint> outline, float depth, float radius);

/// A smooth tube through the points, with round ends; one thickness for each point.
Form Tube(std::span<const Vector3> path, std::span<const float> radii);

}  // namespace engine
