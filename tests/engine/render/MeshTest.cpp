/*
 * Checks that a mesh measures its bounds from its triangles and drops triangles whose corners
 * don't exist.
 */
#include "engine/render/Mesh.h"

#include "engine/Engine.h"
#include "engine/core/Log.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;

class MeshTest : public testing::Test {
protected:
    void SetUp() override { Engine::Start({}); }
    void TearDown() override { Engine::Stop(); }
};

TEST_F(MeshTest, MeasuresWhatItsTrianglesCover) {
    Mesh& mesh = Mesh::New("Test");
    EXPECT_EQ(mesh.Bounds(), Bounds());
    // No triangle uses the last corner, so it must not widen the bounds.
    mesh.SetVertices({{0, 0, 0}, {0, 2, 0}, {4, 0, 0}, {4, 2, 6}, {100, 100, 100}});
    mesh.SetTriangles({0, 1, 2});
    // Skipping submesh 1 still makes three; the empty one adds nothing to the bounds.
    mesh.SetTriangles({1, 3, 2}, 2);
    EXPECT_EQ(mesh.SubmeshCount(), 3);
    EXPECT_EQ(mesh.SubmeshBounds(0), (Bounds{{2, 1, 0}, {4, 2, 0}}));
    EXPECT_EQ(mesh.Bounds(), (Bounds{{2, 1, 3}, {4, 2, 6}}));
    mesh.SetBounds({{1, 1, 1}, {2, 2, 2}});
    EXPECT_EQ(mesh.Bounds(), (Bounds{{1, 1, 1}, {2, 2, 2}}));
}

TEST_F(MeshTest, LeavesOutTrianglesWithoutCorners) {
    Mesh& mesh = Mesh::New("Broken");
    mesh.SetVertices({{0, 0, 0}, {0, 1, 0}, {1, 1, 0}});
    // Corner 3 is beyond the three vertices, and the last two indices make no whole triangle.
    mesh.SetTriangles({0, 1, 3, 0, 1, 2, 0, 1});
    EXPECT_THAT(mesh.Triangles(), ElementsAre(0, 1, 2));
    // Fewer vertices take away triangles that were valid before.
    mesh.SetVertices({{0, 0, 0}});
    EXPECT_TRUE(mesh.Triangles().empty());
}

}  // namespace
}  // namespace engine
