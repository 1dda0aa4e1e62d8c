/*
 * Builds forms with RoundedBox, Lathe, Extrude and Tube and checks that each is a closed skin
 * facing outward. VolumeOf and CountOpenEdges read nothing but the vertex and index lists, so they
 * judge a form without knowing how it was made. A hole shows as an open edge, a wrong winding as a
 * wrong or negative volume, and a normal that leans away from its triangle in the count of turned
 * corners.
 */
#include "engine/models/Shapes.h"

#include <gtest/gtest.h>

#include <map>
#include <tuple>

namespace engine {
namespace {

// Adds the signed volumes of the tetrahedra between the origin and the triangles. For a closed
// form the parts outside it cancel, wherever the origin lies. Triangles wound inward make the sum
// negative, so the sign must be kept.
float VolumeOf(const Form& shape) {
    float volume = 0;
    for (std::size_t i = 0; i < shape.Indices.size(); i += 3) {
        const Vector3 &a = shape.Vertices[shape.Indices[i]], &b = shape.Vertices[shape.Indices[i + 1]];
        volume += Dot(a, Cross(b, shape.Vertices[shape.Indices[i + 2]])) / 6;
    }
    return volume;
}

/// Edges that belong to one triangle only: holes.
int CountOpenEdges(const Form& shape) {
    auto place = [&shape](std::uint32_t index) {
        const Vector3& v = shape.Vertices[index];
        // Rounds to a grid of 0.0002, so that copies of a corner with different normals count as
        // one place and their edges can meet.
        return std::tuple(RoundToInt(v.x * 5000), RoundToInt(v.y * 5000), RoundToInt(v.z * 5000));
    };
    using Place = decltype(place(0));
    std::map<std::pair<Place, Place>, int> edges;
    for (std::size_t i = 0; i < shape.Indices.size(); i += 3)
        for (std::size_t k = 0; k < 3; ++k) {
            Place from = place(shape.Indices[i + k]), to = place(shape.Indices[i + (k + 1) % 3]);
            if (from == to) continue;
            // A neighbour runs along the shared edge the opposite way, so +1 and -1 cancel. A lone
            // triangle leaves +1 one way and -1 the other; counting the positive sums alone takes
            // each hole edge once.
            ++edges[{from, to}];
            --edges[{to, from}];
        }
    int open = 0;
    for (const auto& [edge, sum] : edges) open += sum > 0;
    return open;
}

TEST(ShapesTest, AreClosedAndFaceOutward) {
    const OutlinePoint cylinder[] = {{{0, 0}}, {{1, 0}}, {{1, 1}}, {{0, 1}}};
    const OutlinePoint mug[] = {{{0, 0}}, {{0.3f, 0}}, {{0.3f, 0.8f}}, {{0.25f, 0.8f}}, {{0.25f, 0.1f}}, {{0, 0.1f}}};
    const OutlinePoint corner[] = {{{0, 0}}, {{2, 0}}, {{2, 1}}, {{1, 1}}, {{1, 2}}, {{0, 2}}};
    const OutlinePoint otherWay[] = {{{0, 0}}, {{0, 2}}, {{2, 2}}, {{2, 0}}};
    const Vector3 capsule[] = {{0, 0, 0}, {0, 1, 0}};
    const Vector3 handle[] = {{0.3f, 0.7f, 0}, {0.6f, 0.6f, 0}, {0.6f, 0.25f, 0}, {0.3f, 0.2f, 0}};
    const float thick[] = {0.5f}, thin[] = {0.05f, 0.03f};
    struct {
        const char* name;
        Form shape;
        float volume, tolerance;
    } cases[] = {
        {"sharp box", RoundedBox({1, 2, 3}, 0), 6, 0.001f},
        {"box", RoundedBox({1, 2, 3}, 0.1f), 5.95f, 0.05f},
        {"ball", RoundedBox({1, 1, 1}, 0.5f), 0.52f, 0.05f},
        {"cushion", RoundedBox({3, 1, 3}, 0.2f, 0.1f), 9.5f, 0.3f},
        {"cylinder", Lathe(cylinder, 0), 3.14f, 0.1f},
        {"mug", Lathe(mug, 0.02f), 0.09f, 0.01f},
        {"board", Extrude(corner, 1, 0.05f), 2.97f, 0.05f},
        {"sharp board", Extrude(corner, 1, 0), 3, 0.001f},
        {"board drawn the other way", Extrude(otherWay, 0.5f, 0), 2, 0.001f},
        {"capsule", Tube(capsule, thick), 1.31f, 0.07f},
        {"handle", Tube(handle, thin), 0.0045f, 0.002f},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        EXPECT_NEAR(VolumeOf(c.shape), c.volume, c.tolerance);
        EXPECT_EQ(CountOpenEdges(c.shape), 0);
        int turned = 0;
        for (std::size_t i = 0; i < c.shape.Indices.size(); i += 3) {
            std::uint32_t a = c.shape.Indices[i], b = c.shape.Indices[i + 1], d = c.shape.Indices[i + 2];
            Vector3 face = Cross(c.shape.Vertices[b] - c.shape.Vertices[a], c.shape.Vertices[d] - c.shape.Vertices[a]);
            // Below 0.5 the normal leans more than 60 degrees from the face, further than rounding
            // may bend it.
            for (std::uint32_t corner : {a, b, d}) turned += Dot(face.Normalized(), c.shape.Normals[corner]) < 0.5f;
        }
        EXPECT_EQ(turned, 0) << "normals that don't belong to their triangles";
    }
}

}  // namespace
}  // namespace engine
