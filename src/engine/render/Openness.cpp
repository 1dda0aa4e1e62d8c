/*
 * Estimates how much of the light around each vertex the model itself blocks. The triangles are
 * first marked in a coarse grid of cells; then short rays are walked from the vertices through
 * that grid. The sooner a ray meets a filled cell, the more light it takes away, and rays close to
 * the normal count most.
 */
#include "engine/render/Openness.h"

#include <algorithm>
#include <array>

namespace engine {

namespace {

/// Which cells of a box around the model hold a piece of its surface.
class FilledCells {
public:
    FilledCells(std::span<const Vector3> vertices, std::span<const std::uint32_t> indices) {
        Vector3 min = vertices.front(), max = min;
        for (const Vector3& vertex : vertices) {
            min = Min(min, vertex);
            max = Max(max, vertex);
        }
        Vector3 size = max - min;
        constexpr float finest = 32;
        // The longest side is cut into 32 cells. A size of 2 x 1 x 0.5 gives cells of 0.0625 and
        // counts of 33, 17 and 9; the extra one holds points on the far face. The 0.01 keeps the
        // cell above zero when all vertices coincide.
        _cell = std::max({size.x, size.y, size.z, 0.01f}) / finest;
        _origin = min;
        for (int axis = 0; axis < 3; ++axis) _counts[axis] = static_cast<int>(size[axis] / _cell) + 1;
        _isFilled.resize(static_cast<std::size_t>(_counts[0]) * static_cast<std::size_t>(_counts[1]) *
                         static_cast<std::size_t>(_counts[2]));
        for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
            Fill(vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]);
    }
    float Cell() const { return _cell; }
    bool IsFilled(const Vector3& point) const {
        std::size_t index = IndexOf(point);
        return index < _isFilled.size() && _isFilled[index];
    }

private:
    // A point outside the box gives the size of the array, which both callers test for before they
    // read or write. Inside, x runs fastest, then y, then z.
    std::size_t IndexOf(const Vector3& point) const {
        std::size_t index = 0;
        for (int axis = 2; axis >= 0; --axis) {
            int place = static_cast<int>(std::floor((point[axis] - _origin[axis]) / _cell));
            if (place < 0 || place >= _counts[axis]) return _isFilled.size();
            index = index * static_cast<std::size_t>(_counts[axis]) + static_cast<std::size_t>(place);
        }
        return index;
    }
    void Fill(const Vector3& a, const Vector3& b, const Vector3& c) {
        float longest = std::max({Distance(a, b), Distance(b, c), Distance(c, a)});
        // Keeps samples less than a cell apart along the edges, so that the surface gets no holes.
        // A longest edge of 4 cells gives 7 pieces.
        int pieces = static_cast<int>(longest / _cell * 1.5f) + 1;
        for (int i = 0; i <= pieces; ++i)
            for (int j = 0; j <= pieces - i; ++j) {
                float u = static_cast<float>(i) / static_cast<float>(pieces);
                float v = static_cast<float>(j) / static_cast<float>(pieces);
                std::size_t index = IndexOf(a + (b - a) * u + (c - a) * v);
                if (index < _isFilled.size()) _isFilled[index] = true;
            }
    }

    Vector3 _origin;
    float _cell;
    std::array<int, 3> _counts;
    std::vector<bool> _isFilled;
};

}  // namespace

std::vector<float> MeasureOpenness(std::span<const Vector3> vertices, std::span<const Vector3> normals,
                                   std::span<const std::uint32_t> indices) {
    std::vector<float> openness(vertices.size(), 1);
    if (indices.empty()) return openness;
    FilledCells cells(vertices, indices);

    std::vector<Vector3> directions;
    for (float x : {-1.0f, 0.0f, 1.0f})
        for (float y : {-1.0f, 0.0f, 1.0f})
            for (float z : {-1.0f, 0.0f, 1.0f})
                if (x != 0 || y != 0 || z != 0) directions.push_back(Vector3{x, y, z}.Normalized());
    constexpr int reach = 14;  // cells: what is farther away takes no light
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        // Starts off the surface, or the ray would at once hit cells that the vertex's own
        // triangles fill.
        Vector3 start = vertices[i] + normals[i] * (cells.Cell() * 1.6f);
        float all = 0, hidden = 0;
        for (const Vector3& direction : directions) {
            float share = Dot(direction, normals[i]);
            // Leaves out directions that point into the surface or run almost along it.
            if (share < 0.25f) continue;
            all += share;
            for (int step = 1; step <= reach; ++step)
                if (cells.IsFilled(start + direction * (cells.Cell() * static_cast<float>(step)))) {
                    // A hit at step 1 takes the whole share, at step 8 half of it, at step 14 only
                    // a fourteenth.
                    hidden += share * (1 - static_cast<float>(step - 1) / reach);
                    break;
                }
        }
        openness[i] = 1 - hidden / all;
    }
    return openness;
}

}  // namespace engine
