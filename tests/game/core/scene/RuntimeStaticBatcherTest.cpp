/*
 * Checks how meshes are merged by material, first through the component in a small room and then
 * through its buffer alone. The fixture describes the room without meshes; a test makes them with
 * Triangles, hands them out with Show and then calls Batch. The merged mesh is read from the
 * batcher's own MeshFilter, and the renderers of the sources tell which of them it replaced. The
 * second test needs no room and looks at how CombineComplex divides the pieces it was given.
 */
#include "game/core/scene/RuntimeStaticBatcher.h"

#include "game/core/scene/RuntimeStaticBatcherBuffer.h"
#include "support/Described.h"
#include "support/ProgramTest.h"

namespace game {
namespace {

using engine::MeshRenderer;
using engine::Vector3;
using testing::ElementsAre;

class RuntimeStaticBatcherTest : public ProgramTest {
protected:
    /// As many separate triangles for each submesh as are asked for, all of them at (0, 0, 0) to (1, 1, 0).
    static engine::Mesh& Triangles(std::vector<int> counts) {
        // Corners are written anew for each triangle, even though they coincide, so a merged mesh
        // with fewer vertices proves that equal ones were joined.
        engine::Mesh& mesh = engine::Mesh::New("Triangles");
        std::vector<Vector3> vertices;
        std::vector<std::vector<std::uint32_t>> indices;
        for (int count : counts) {
            // The reference holds during the inner loops because indices doesn't grow again until
            // the next count.
            auto& own = indices.emplace_back();
            for (int i = 0; i < count; ++i)
                for (const Vector3& corner : {Vector3{0, 0, 0}, Vector3{0, 1, 0}, Vector3{1, 1, 0}}) {
                    // The index is the number of vertices so far, taken before the corner is
                    // added. The submeshes share one vertex list, so the second one goes on where
                    // the first ended.
                    own.push_back(static_cast<std::uint32_t>(vertices.size()));
                    vertices.push_back(corner);
                }
        }
        mesh.SetVertices(std::move(vertices));
        for (std::size_t i = 0; i < indices.size(); ++i) mesh.SetTriangles(indices[i], static_cast<int>(i));
        return mesh;
    }
    void Show(const char* name, engine::Mesh& mesh) {
        engine::Find<engine::MeshFilter>(*room, name).SharedMesh = &mesh;
    }
    bool IsShown(const char* name) const { return engine::Find<MeshRenderer>(*room, name).IsWorking(); }

    // Shelf and Bed share Wood, but in different material slots. Hidden is inactive and Shape has
    // no renderer, so neither may be merged. Batch is 5 above the room's origin, which shows
    // whether corners are converted to its own space.
    engine::SceneObject* room = &engine::MakeDescribed(R"({ "at": [100, 0, 0], "children": [
        { "name": "Batch", "at": [0, 5, 0], "RuntimeStaticBatcher": { "_sourcesRoot": "Room" } },
        { "name": "Room", "children": [
            { "name": "Shelf", "MeshFilter": {}, "MeshRenderer": { "Materials": ["Wood"] } },
            { "name": "Bed", "at": [2, 0, 0], "MeshFilter": {}, "MeshRenderer": { "Materials": ["Coral", "Wood"] } },
            { "name": "Hidden", "active": false, "MeshFilter": {}, "MeshRenderer": { "Materials": ["Sky"] } },
            { "name": "Locked", "MeshFilter": {}, "MeshRenderer": { "Materials": ["Sky"] } },
            { "name": "Shape", "MeshFilter": {} } ] } ] })");
};

TEST_F(RuntimeStaticBatcherTest, ManyThingsBecomeOneMeshWithAPartForEachMaterial) {
    constexpr int many = 22000;  // more corners than 16 bits can count
    Show("Room/Shelf", Triangles({many}));
    Show("Room/Bed", Triangles({1, 2}));
    for (const char* other : {"Room/Hidden", "Room/Locked", "Room/Shape"}) Show(other, Triangles({1}));
    // The batcher can't read this mesh, so it has to report it and leave the object showing.
    engine::Find<engine::MeshFilter>(*room, "Room/Locked").SharedMesh->SetReadable(false);

    auto& batcher = engine::Find<RuntimeStaticBatcher>(*room, "Batch");
    // The second round finds the sources already switched off by the first and must still give the
    // same mesh.
    for (int time = 0; time < 2; ++time) {
        batcher.Batch();
        const engine::Mesh& mesh = *batcher.Get<engine::MeshFilter>()->SharedMesh;
        std::vector<std::string> materials;
        for (const auto& material : batcher.Get<MeshRenderer>()->Materials) materials.push_back(material->Name());
        EXPECT_THAT(materials, ElementsAre("Wood", "Coral"));
        ASSERT_EQ(mesh.SubmeshCount(), 2);
        // Wood has the shelf's 22000 triangles and the 2 of the bed's second submesh: 3 * 22002 =
        // 66006 indices. Coral has the bed's single triangle.
        EXPECT_EQ(mesh.Triangles(0).size(), 3u * (many + 2));
        EXPECT_EQ(mesh.Triangles(1).size(), 3u);
        // Three corners at the shelf and three at the bed remain, the latter used by both
        // materials.
        EXPECT_EQ(mesh.VertexCount(), 6) << "corners that are alike are one";
        // Seen from Batch, y runs from 0 - 5 to 1 - 5, and x from the shelf's 0 to the bed's 2 +
        // 1. The room's own 100 cancels out.
        EXPECT_EQ(mesh.Bounds(), engine::Bounds::FromMinMax({0, -5, 0}, {3, -4, 0}));
    }
    EXPECT_FALSE(IsShown("Room/Shelf") || IsShown("Room/Bed"));
    EXPECT_TRUE(IsShown("Room/Locked") && IsShown("Batch"));
    // An inactive object is passed over, so its renderer isn't switched off and it will show when
    // it is activated.
    EXPECT_TRUE(engine::Find<MeshRenderer>(*room, "Room/Hidden").IsEnabled());
    EXPECT_THAT(logged, testing::Each("Not readable mesh: 'Triangles'"));

    batcher.DestroyMesh();
    batcher.Batch();
    // A Ref turns false when its object is destroyed, which a plain pointer couldn't tell. The
    // merged mesh must go with the room.
    const engine::Ref<engine::Mesh> mesh = batcher.Get<engine::MeshFilter>()->SharedMesh;
    engine::DestroyNow(room);
    EXPECT_FALSE(mesh);
}

TEST_F(RuntimeStaticBatcherTest, MeshesCanBeKeptSmall) {
    const engine::Mesh &large = Triangles({15000}), &small = Triangles({1});
    const engine::Asset<engine::Material> wood = &engine::Material::New("Lit"), sky = &engine::Material::New("Lit");
    RuntimeStaticBatcherBuffer buffer;
    for (const engine::Mesh* piece : {&small, &large, &large, &small}) buffer.AddSubMesh(wood, *piece, 0, {});
    buffer.AddSubMesh(sky, small, 0, {});
    engine::Mesh& mesh = engine::Mesh::New();
    buffer.CombineComplex(mesh);
    std::vector<std::size_t> corners;
    for (int i = 0; i < mesh.SubmeshCount(); ++i) corners.push_back(mesh.Triangles(i).size());
    // The wood pieces have 3, 45000, 45000 and 3 corners. The first two make 45003, and a third
    // would bring 90003, so a new part begins and takes the rest.
    EXPECT_THAT(corners, ElementsAre(45003, 45003, 3));
    // Wood is listed once although it fills two parts, so a part's number isn't an index into this
    // list.
    EXPECT_THAT(buffer.GetMaterials(), ElementsAre(wood, sky));
}

}  // namespace
}  // namespace game
