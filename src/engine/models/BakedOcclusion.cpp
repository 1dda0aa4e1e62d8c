#include "engine/models/BakedOcclusion.h"

#include <algorithm>
#include <array>

namespace engine {

namespace {

constexpr float voxelsAlongLongestSide = 32;
constexpr int reach = 14;           // voxels; surfaces farther away take no light
constexpr float startAbove = 1.6f;  // voxels along the normal, so that a surface doesn't shade itself

/// The voxels that hold a piece of the model's surface. Points are in voxel units.
class VoxelGrid {
public:
    VoxelGrid(std::span<const Vector3> vertices, std::span<const std::uint32_t> indices) {
        Vector3 min = vertices.front(), max = min;
        for (const Vector3& vertex : vertices) {
            min = Min(min, vertex);
            max = Max(max, vertex);
        }
        const Vector3 size = max - min;
        _origin = min;
        _perUnit = voxelsAlongLongestSide / std::max({size.x, size.y, size.z, 0.01f});
        for (int axis = 0; axis < 3; ++axis) _counts[axis] = static_cast<int>(size[axis] * _perUnit) + 1;
        _isFilled.resize(static_cast<std::size_t>(_counts[0] * _counts[1] * _counts[2]));
        for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
            Fill(ToVoxels(vertices[indices[i]]), ToVoxels(vertices[indices[i + 1]]),
                 ToVoxels(vertices[indices[i + 2]]));
    }

    Vector3 ToVoxels(const Vector3& point) const { return (point - _origin) * _perUnit; }

    /// The number of steps until the ray meets a surface, or 0 when it meets none within reach.
    int March(Vector3 point, const Vector3& direction) const {
        bool wasInside = false;
        for (int step = 1; step <= reach; ++step) {
            point += direction;
            const int index = IndexOf(point);
            if (index >= 0 && _isFilled[static_cast<std::size_t>(index)]) return step;
            if (index < 0 && wasInside) break;
            wasInside = index >= 0;
        }
        return 0;
    }

private:
    /// -1 outside the grid.
    int IndexOf(const Vector3& point) const {
        if (!(point.x >= 0 && point.y >= 0 && point.z >= 0)) return -1;
        const int x = static_cast<int>(point.x), y = static_cast<int>(point.y), z = static_cast<int>(point.z);
        return x < _counts[0] && y < _counts[1] && z < _counts[2] ? (z * _counts[1] + y) * _counts[0] + x : -1;
    }

    /// Samples the triangle along a fan of lines from its shortest side to the opposite corner, so that a sliver costs
    /// only its length.
    void Fill(Vector3 a, Vector3 b, Vector3 c) {
        // Make a-c the shortest side.
        if (DistanceSquared(a, b) < DistanceSquared(a, c)) std::swap(b, c);
        if (DistanceSquared(b, c) < DistanceSquared(a, c)) std::swap(a, b);
        const int rows = SamplesFor(Distance(a, c)), columns = SamplesFor(std::max(Distance(a, b), Distance(b, c)));
        for (int row = 0; row <= rows; ++row) {
            const Vector3 start = a + (c - a) * (static_cast<float>(row) / static_cast<float>(rows));
            const Vector3 step = (b - start) / static_cast<float>(columns);
            for (int column = 0; column <= columns; ++column)
                if (const int index = IndexOf(start + step * static_cast<float>(column)); index >= 0)
                    _isFilled[static_cast<std::size_t>(index)] = 1;
        }
    }
    static int SamplesFor(float length) { return static_cast<int>(length * 1.5f) + 1; }

    Vector3 _origin;
    float _perUnit;
    std::array<int, 3> _counts;
    std::vector<std::uint8_t> _isFilled;
};

/// Towards the 26 neighbours of a voxel.
std::vector<Vector3> RayDirections() {
    std::vector<Vector3> directions;
    for (const float x : {-1.0f, 0.0f, 1.0f})
        for (const float y : {-1.0f, 0.0f, 1.0f})
            for (const float z : {-1.0f, 0.0f, 1.0f})
                if (x != 0 || y != 0 || z != 0) directions.push_back(Vector3{x, y, z}.Normalized());
    return directions;
}

}  // namespace

std::vector<float> BakeOcclusion(std::span<const Vector3> vertices, std::span<const Vector3> normals,
                                 std::span<const std::uint32_t> indices) {
    std::vector<float> light(vertices.size(), 1);
    if (indices.empty()) return light;
    const VoxelGrid grid(vertices, indices);
    static const std::vector<Vector3> directions = RayDirections();

    for (std::size_t i = 0; i < vertices.size(); ++i) {
        const Vector3 start = grid.ToVoxels(vertices[i]) + normals[i] * startAbove;
        float all = 0, hidden = 0;
        for (const Vector3& direction : directions) {
            const float weight = Dot(direction, normals[i]);
            if (weight < 0.25f) continue;
            all += weight;
            if (const int steps = grid.March(start, direction))
                hidden += weight * (1 - static_cast<float>(steps - 1) / reach);
        }
        if (all > 0) light[i] = 1 - hidden / all;
    }
    return light;
}

}  // namespace engine
