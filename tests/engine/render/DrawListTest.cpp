/*
 * Checks what a draw list takes in, how it sorts, and how many draw calls it needs. Most tests
 * place renderers with Add, build a list directly from the view that Ahead gives, and read its
 * opaque and transparent items, so no camera has to draw. The last two look at the renderer
 * itself: its bounds and whether it was seen.
 */
#include "engine/render/DrawList.h"

#include "engine/Engine.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Transform.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;

class DrawListTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Start({});
        // Items with this material land among the opaque ones, those with the next among the
        // transparent.
        opaque = &Material::New("Lit");
        clear = &Material::New("Canvas");
    }
    void TearDown() override { Engine::Stop(); }

    // Makes a new mesh on each call, so two results count as two kinds although their corners are
    // equal.
    static Mesh& Triangle() {
        Mesh& mesh = Mesh::New();
        mesh.SetVertices({{0, 0, 0}, {0, 1, 0}, {1, 1, 0}});
        mesh.SetTriangles({0, 1, 2});
        return mesh;
    }
    // Without a material the renderer's own list is left as it was.
    static MeshRenderer& Add(const std::string& name, const Vector3& place, Mesh& mesh, Material* material) {
        SceneObject& object = SceneObject::New(name);
        object.GetTransform().SetPosition(place);
        object.Add<MeshFilter>().SharedMesh = &mesh;
        MeshRenderer& renderer = object.Add<MeshRenderer>();
        if (material) renderer.Materials = {material};
        return renderer;
    }
    /// From z = -100 to z = 100, 10 units around the origin.
    static DrawList::View Ahead() {
        DrawList::View view;
        view.ToView = Matrix4x4::Orthographic(-10, 10, -10, 10, -100, 100);
        return view;
    }

    Material *opaque = nullptr, *clear = nullptr;
};

TEST_F(DrawListTest, CallsFollowTheKindsNotTheItems) {
    Mesh& mug = Triangle();
    Mesh& plate = Triangle();
    // The kinds alternate, so they only come together in long runs if the list sorts them: 25 mugs
    // and 25 plates.
    for (int i = 0; i < 50; ++i) Add("Item", {0, 0, static_cast<float>(i)}, i % 2 ? mug : plate, opaque);
    // Same mesh and material as the mugs, but a property of its own keeps it out of their call.
    Add("Faded", {0, 0, 0}, mug, opaque).Properties.SetFloat("_Fade", 1);
    DrawList list(Ahead(), {});
    ASSERT_EQ(list.Opaque().size(), 51u);
    std::vector<std::size_t> calls;
    // CountInstances tells how many items at the head of the span go into one call. The body
    // stores that number before the loop's step reads it with back() to cut those items off.
    for (std::span<const DrawItem> left = list.Opaque(); !left.empty(); left = left.subspan(calls.back()))
        calls.push_back(DrawList::CountInstances(left));
    EXPECT_THAT(calls, testing::UnorderedElementsAre(25, 1, 25));
}

// Within one sorting order and queue the far things come first: Far at 9, Canvas at 5, Near at 1.
// Late is farther than these but has a later queue, and Raised, the farthest of all, comes last
// for its sorting order.
TEST_F(DrawListTest, TransparentThingsGoByOrderThenQueueThenDistance) {
    Mesh& mesh = Triangle();
    Material* late = &clear->Copy();
    late->SetRenderQueue(3100);
    Add("Near", {0, 0, 1}, mesh, clear);
    Add("Raised", {0, 0, 50}, mesh, clear).SortingOrder = 1;
    Add("Far", {0, 0, 9}, mesh, clear);
    Add("Late", {0, 0, 20}, mesh, late);
    CanvasGeometry canvas;
    canvas.Distance = 5;
    const CanvasGeometry* canvases[] = {&canvas};
    DrawList list(Ahead(), canvases);
    std::vector<std::string> order;
    // The canvas's item has no renderer as its source, so it gets its name here.
    for (const DrawItem& item : list.Transparent()) order.push_back(item.Source ? item.Source->Name() : "Canvas");
    EXPECT_THAT(order, ElementsAre("Far", "Canvas", "Near", "Late", "Raised"));
}

// Each object but the first fails for one reason. Beside, for instance, stands at x = 20 while the
// view ends at 10.
TEST_F(DrawListTest, TakesInOnlyWhatCanBeSeen) {
    Mesh& mesh = Triangle();
    Add("Seen", {0, 0, 0}, mesh, opaque);
    Add("Beside", {20, 0, 0}, mesh, opaque);
    Add("Without material", {0, 0, 0}, mesh, nullptr);
    Add("Disabled", {0, 0, 0}, mesh, opaque).SetEnabled(false);
    Add("Inactive", {0, 0, 0}, mesh, opaque).Owner().SetActive(false);
    Add("Other layer", {0, 0, 0}, mesh, opaque).Owner().SetLayer(Layer::Stuff);
    SceneObject& stored = SceneObject::NewTemplate("Template");
    stored.Add<MeshRenderer>();
    auto view = Ahead();
    view.Layers = ~Layer::Mask(Layer::Stuff);
    DrawList list(view, {});
    ASSERT_EQ(list.Opaque().size(), 1u);
    EXPECT_EQ(list.Opaque()[0].Source->Name(), "Seen");
    DestroyNow(&stored);
}

TEST_F(DrawListTest, SubmeshesTakeTheLastMaterialWhenTheListEnds) {
    Mesh& mesh = Triangle();
    // The mesh already has submesh 0, so there are three for two materials, and the last two share
    // the second.
    for (int submesh : {1, 2}) mesh.SetTriangles({0, 1, 2}, submesh);
    Material* second = &opaque->Copy();
    Add("Item", {0, 0, 0}, mesh, opaque).Materials.push_back(second);
    DrawList list(Ahead(), {});
    std::map<int, const Material*> used;
    for (const DrawItem& item : list.Opaque()) used[item.Submesh] = item.Material;
    EXPECT_EQ(used, (std::map<int, const Material*>{{0, opaque}, {1, second}, {2, second}}));
}

TEST_F(DrawListTest, BoundsFollowTheObjectAtOnceAndWhileItIsHidden) {
    MeshRenderer& renderer = Add("Item", {1, 0, 0}, Triangle(), opaque);
    renderer.Owner().SetActive(false);
    renderer.GetTransform().SetLocalScale({2, 4, 1});
    // Scaled, the triangle covers 0 to 2 in x and 0 to 4 in y. The quarter turn makes that -4 to 0
    // and 0 to 2, and the position adds 1 to x: the middle is (-1, 1), the size 4 by 2.
    renderer.GetTransform().SetEulerAngles({0, 0, 90});
    Bounds bounds = renderer.Bounds();
    EXPECT_EQ(bounds.Center, (Vector3{-1, 1, 0}));
    EXPECT_EQ(bounds.Size, (Vector3{4, 2, 0}));
}

TEST_F(DrawListTest, VisibleIsWhatLayInTheLastFrame) {
    MeshRenderer& renderer = Add("Item", {0, 0, 5}, Triangle(), opaque);
    Camera& camera = SceneObject::New("Camera").Add<Camera>();
    camera.IsOrthographic = true;
    EXPECT_FALSE(renderer.IsVisible());
    Engine::Step(0.1f);
    EXPECT_TRUE(renderer.IsVisible());
    renderer.GetTransform().SetPosition({100, 0, 5});
    // Still true after the move, because the answer dates from the last frame drawn; only the next
    // step corrects it.
    EXPECT_TRUE(renderer.IsVisible());
    Engine::Step(0.1f);
    EXPECT_FALSE(renderer.IsVisible());
}

}  // namespace
}  // namespace engine
