/*
 * Tests how meshes measure their bounds, drop triangles that do not fit their vertices, and join
 * several pieces into one.
 */
#include "engine/models/Mesh.h"

#include "engine/core/Log.h"
#include "support/ProgramTest.h"

namespace engine {
namespace {

using testing::ElementsAre;

class MeshTest : public ProgramTest {};

TEST_F(MeshTest, MeasuresWhatItsTrianglesCover) {
    Mesh& mesh = Mesh::New("Test");
    EXPECT_EQ(mesh.Bounds(), Bounds());
    // No triangle uses the last vertex, so it must not widen the bounds.
    mesh.SetVertices({{0, 0, 0}, {0, 2, 0}, {4, 0, 0}, {4, 2, 6}, {100, 100, 100}});
    mesh.SetTriangles({0, 1, 2});
    // Filling submesh 2 directly also creates an empty submesh 1, hence a count of 3.
    mesh.SetTriangles({1, 3, 2}, 2);
    EXPECT_EQ(mesh.SubmeshCount(), 3);
    EXPECT_EQ(mesh.Bounds(), (Bounds{{2, 1, 3}, {4, 2, 6}}));
    // Bounds set by hand take the place of the measured ones.
    mesh.SetBounds({{1, 1, 1}, {2, 2, 2}});
    EXPECT_EQ(mesh.Bounds(), (Bounds{{1, 1, 1}, {2, 2, 2}}));
}

TEST_F(MeshTest, LeavesOutTrianglesWithoutCorners) {
    Mesh& mesh = Mesh::New("Broken");
    mesh.SetVertices({{0, 0, 0}, {0, 1, 0}, {1, 1, 0}});
    // The first triangle asks for a fourth vertex that does not exist, and the last has only two
    // corners. Both are dropped and the one between stays.
    mesh.SetTriangles({0, 1, 3, 0, 1, 2, 0, 1});
    EXPECT_THAT(mesh.Triangles(), ElementsAre(0, 1, 2));
    // Taking vertices away later drops the triangles that used them.
    mesh.SetVertices({{0, 0, 0}});
    EXPECT_TRUE(mesh.Triangles().empty());
}

TEST_F(MeshTest, CombinesPiecesInTheirPlaces) {
    Mesh& mesh = Mesh::New("Piece");
    mesh.SetVertices({{0, 0, 0}, {0, 1, 0}, {1, 1, 0}, {5, 5, 5}});
    mesh.SetTriangles({0, 1, 2});
    const Mesh::Piece pieces[] = {
        {&mesh, 0, Matrix4x4::Place({10, 0, 0}, Quaternion::Identity)},
        {&mesh, 0, Matrix4x4::Place({0, 0, 0}, Quaternion::Identity, {-1, 1, 1})},
    };
    Mesh& sum = Mesh::New("Sum");
    sum.Combine(pieces);
    EXPECT_EQ(sum.VertexCount(), 6);  // what no triangle uses stays behind
    // The first piece covers x from 10 to 11 and the mirrored one from -1 to 0, so together -1 to
    // 11: centre 5, size 12.
    EXPECT_EQ(sum.Bounds(), (Bounds{{5, 0.5f, 0}, {12, 1, 0}}));
    EXPECT_THAT(sum.Triangles(), ElementsAre(0, 1, 2, 4, 3, 5));  // a mirrored one is turned to face the same side
    // Without merging, each piece keeps a submesh of its own.
    sum.Combine(pieces, false);
    EXPECT_EQ(sum.SubmeshCount(), 2);
}

}  // namespace
}  // namespace engine
