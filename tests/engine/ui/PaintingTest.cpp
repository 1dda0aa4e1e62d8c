/*
 * Checks what canvases hand over for drawing: batches, vertices, colours and the order of
 * painting. Pictures are placed on the canvas of the fixture, then either the geometry of the
 * whole canvas or the mesh of one image is read back. Work counters show how little is made anew
 * after a change. Nothing here looks at pixels.
 */
#include "engine/images/Sprite.h"
#include "engine/render/CanvasPainter.h"
#include "engine/render/Screen.h"
#include "engine/ui/CanvasContent.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Mask.h"
#include "engine/ui/MeshEffects.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutGroup.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

class PaintingTest : public UiTest {
protected:
    void SetUp() override {
        UiTest::SetUp();
        // The reference to the pointer is what fills the array. Each sprite has a texture of its
        // own, so going from one to the other breaks a batch.
        for (Sprite*& sprite : sprites) sprite = &Sprite::New(Texture::New(10, 10));
    }
    // The sprite is an index into the two sprites of the fixture, so only 0 and 1 are allowed.
    Image& Picture(float x, float y, float width, float height, int sprite, RectTransform* parent = nullptr) {
        Image& image = Box("picture", x, y, width, height, parent).Owner().Add<Image>();
        image.SetSprite(sprites[sprite]);
        return image;
    }
    // Has to be called again after a change. The result follows setters without a step in between,
    // and at() throws if no canvas has geometry.
    const CanvasGeometry& Painted() const { return *CanvasGeometries(nullptr).at(0); }
    /// What a step makes the screen do anew.
    struct Work {
        std::int64_t placed, pictures, meshes;
        bool operator==(const Work&) const = default;
    };
    // The counters keep running, so the work of a step is the difference between two readings.
    // Both the engine step and the painting have to happen before the second reading, or part of
    // the work would be missed.
    Work WorkOf(const std::function<void()>& step) {
        const Work before{Layout::PlaceCount(), CanvasContent::WorkDone().Pictures, CanvasContent::WorkDone().Meshes};
        step();
        Engine::Step(0.02f);
        Painted();
        return {Layout::PlaceCount() - before.placed, CanvasContent::WorkDone().Pictures - before.pictures,
                CanvasContent::WorkDone().Meshes - before.meshes};
    }

    Sprite* sprites[2] = {};
};

TEST_F(PaintingTest, OneBatchForEachChangeOfTexture) {
    // The sprites change after every 100 pictures, 0 1 0 1 0, which makes five runs. Each picture
    // has two triangles, so 500 * 6 = 3000 indices.
    for (int i = 0; i < 500; ++i) Picture(0, 0, 10, 10, i / 100 % 2);
    EXPECT_EQ(Painted().Batches.size(), 5u);
    EXPECT_EQ(Painted().Indices.size(), 3000u);
}

TEST_F(PaintingTest, OnlyWhatHasChangedIsMadeAnew) {
    Font& font = Font::New("Test", {"Quicksand-Bold"});
    RectTransform& list = Box("list", 0, 0, 500, 500);
    list.Owner().Add<VerticalLayout>();
    std::vector<Text*> labels;
    for (int i = 0; i < 1000; ++i) {
        labels.push_back(&Box("row", 0, 0, 200, 50, &list).Owner().Add<Text>());
        labels.back()->SetFont(&font);
        labels.back()->SetValue("0123456789");
    }
    // Gets the first layout and painting of all rows out of the way, so that they are not counted
    // below.
    Engine::Step(0.02f);
    Painted();
    EXPECT_EQ(WorkOf([] {}), (Work{0, 0, 0}));
    // Moving the list neither places its rows again nor rebuilds their meshes.
    EXPECT_EQ(WorkOf([&] { list.SetAnchoredPosition({0, 100}); }), (Work{0, 1, 0}));
    // A colour is part of the mesh, but it does not touch the layout.
    EXPECT_EQ(WorkOf([&] { labels[5]->SetColor(Color::Red); }), (Work{0, 1, 1}));
    const Work oneLabel = WorkOf([&] { labels[5]->SetValue("9876543210"); });
    EXPECT_EQ(oneLabel.meshes, 1);
    EXPECT_LE(oneLabel.placed, 4);  // itself and its list, for width and height
}

TEST_F(PaintingTest, FadesClipsAndSkipsBeforeAnythingIsDrawn) {
    RectTransform& window = Box("window", 100, 100, 100, 100);
    window.Owner().Add<Mask>();
    auto& group = window.Owner().Add<CanvasGroup>();
    // The window reaches from 100 to 200 on both axes and this picture from (150, 50) to (250,
    // 150), so (150, 100) to (200, 150) is left of it.
    Image& image = Picture(50, -50, 100, 100, 0, &window);
    Picture(200, 0, 10, 10, 0, &window);  // outside
    group.SetAlpha(0.5f);
    image.SetAlpha(1.4f);  // an ease went too far

    // Begins with an empty box at the first vertex, so that no other point gets into the result.
    auto bounds = [this] {
        Bounds all;
        for (std::size_t i = 0; i < Painted().Vertices.size(); ++i)
            i == 0 ? void(all = {Painted().Vertices[i].Position, {}}) : all.Encapsulate(Painted().Vertices[i].Position);
        return all;
    };
    EXPECT_EQ(bounds().Min(), Vector3(150, 100, 0));
    EXPECT_EQ(bounds().Max(), Vector3(200, 150, 0));
    for (const CanvasVertex& vertex : Painted().Vertices) {
        // The alpha of 1.4 counts as 1, and 0.5 * 255 is rounded up to 128. Unlimited, it would
        // give 179.
        EXPECT_EQ(vertex.Color.a, 128);
        // Clipping must cut the texture too, not squeeze it: the cut edge at x = 200 gets (200 -
        // 150) / 100 = 0.5.
        EXPECT_NEAR(vertex.Uv.x, (vertex.Position.x - 150) / 100, 1e-4f);
        EXPECT_NEAR(vertex.Uv.y, (vertex.Position.y - 50) / 100, 1e-4f);
    }
    // What cannot be seen makes no batch at all, instead of a transparent one.
    group.SetAlpha(0);
    EXPECT_TRUE(Painted().Batches.empty());
    // Visible again, so that the missing sprite alone explains the empty result.
    group.SetAlpha(1);
    image.SetSprite(nullptr);
    EXPECT_TRUE(Painted().Batches.empty());
}

TEST_F(PaintingTest, PicturesFillFrameAndKeepTheirShape) {
    // Each case gets a new image. A quarter of 200 by 100 is 50 wide or 25 high, and a fill amount
    // that is not a number counts as nothing. The square sprite keeps its shape as 100 by 100 in
    // the middle, from 50 to 150. A border cuts the picture into 3 * 3 parts; it stays on the
    // sprite that all cases share, so that case comes last.
    struct {
        const char* what;
        std::function<void(Image&)> change;
        std::size_t quads;
        Vector2 min, max;
    } const cases[] = {
        {"whole", [](Image&) {}, 1, {0, 0}, {200, 100}},
        {"from the left",
         [](Image& i) { i.SetFillMode(Image::Fill::FromLeft), i.SetFillAmount(0.25f); },
         1,
         {0, 0},
         {50, 100}},
        {"from the bottom",
         [](Image& i) { i.SetFillMode(Image::Fill::FromBottom), i.SetFillAmount(0.25f); },
         1,
         {0, 0},
         {200, 25}},
        {"nothing", [](Image& i) { i.SetFillMode(Image::Fill::FromLeft), i.SetFillAmount(NAN); }, 0, {}, {}},
        {"its own shape", [](Image& i) { i.SetKeepsAspect(true); }, 1, {50, 0}, {150, 100}},
        {"a frame", [](Image& i) { i.Sprite()->SetBorder({4, 4, 4, 4}); }, 9, {0, 0}, {200, 100}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Image& image = Picture(0, 0, 200, 100, 0);
        c.change(image);
        const auto& vertices = image.PaintedMesh().Vertices;
        ASSERT_EQ(vertices.size(), c.quads * 4);
        // There is no first or last vertex to look at.
        if (c.quads == 0) continue;
        // Positions count from the middle of the image, so half its size moves the lower left
        // corner to zero. The first vertex is the lower left of the first quad, and the last but
        // one is the upper right of the last quad.
        EXPECT_EQ(vertices.front().Position.XY() + Vector2(100, 50), c.min);
        EXPECT_EQ(vertices[vertices.size() - 2].Position.XY() + Vector2(100, 50), c.max);
    }
}

TEST_F(PaintingTest, ShadowsFadeWithWhatThrowsThem) {
    Image& image = Picture(0, 0, 10, 10, 0);
    auto& shadow = image.Owner().Add<Shadow>();
    shadow.SetColor({0, 0, 0, 0.5f});
    shadow.SetDistance({3, -4});
    image.SetAlpha(0.5f);
    const auto& vertices = image.PaintedMesh().Vertices;
    ASSERT_EQ(vertices.size(), 8u);
    // The shadow comes first in the mesh, so that the image is painted over it.
    EXPECT_EQ(vertices[0].Position - vertices[4].Position, Vector3(3, -4, 0));
    // Both alphas multiply: 0.5 * 0.5 * 255 = 63.75, rounded to 64.
    EXPECT_EQ(vertices[0].Color, Color32(0, 0, 0, 64));
    shadow.SetEnabled(false);
    EXPECT_EQ(image.PaintedMesh().Vertices.size(), 4u);
}

TEST_F(PaintingTest, CanvasesFollowTheirOrderAndTheScreen) {
    auto add = [](const char* name, int order, SceneObject* parent = nullptr) -> Canvas& {
        SceneObject& object = parent ? RectTransform::New(name, *parent).Owner() : SceneObject::New(name);
        // A child made by RectTransform::New has one already; an object without a parent gets it
        // here.
        object.GetOrAdd<RectTransform>();
        auto& added = object.Add<Canvas>();
        added.SetMode(CanvasMode::Overlay);
        added.SetSortingOrder(order);
        return added;
    };
    Canvas& high = add("high", 5);
    add("low", -5);
    Canvas& part = add("part", 9, &high.Owner());
    auto names = [] {
        std::vector<std::string> names;
        for (Canvas* painted : Canvas::InPaintingOrder()) names.push_back(painted->Name());
        return names;
    };
    // The part has order 9 but is not listed, because without an order of its own it is painted
    // along with its parent.
    EXPECT_THAT(names(), testing::ElementsAre("low", "Canvas", "high"));
    part.SetHasOwnOrder(true);
    EXPECT_THAT(names(), testing::ElementsAre("low", "Canvas", "high", "part"));

    high.Owner().Add<CanvasScaler>();
    // The scale is the smaller of width / 1080 and height / 1920, so at least 1080 by 1920 units
    // always fit. For 1536 by 2048 the height decides: 2048 / 1920 is about 1.067, and 1536
    // divided by that is 1440.
    struct {
        int width, height;
        float scale;
        Vector2 size;
    } const screens[] = {{1080, 1920, 1, {1080, 1920}},
                         {1080, 2400, 1, {1080, 2400}},
                         {540, 960, 0.5f, {1080, 1920}},
                         {1536, 2048, 2048 / 1920.0f, {1440, 1920}}};
    for (const auto& screen : screens) {
        Screen::SetSize(screen.width, screen.height);
        Engine::Step(0.02f);
        EXPECT_EQ(high.ScaleFactor(), screen.scale);
        EXPECT_EQ(high.Rect().Size(), screen.size);
        // The corners of an overlay are in pixels, whatever its scale.
        EXPECT_EQ(high.Rect().WorldCorners()[2].XY(), Vector2(float(screen.width), float(screen.height)));
    }
}

}  // namespace
}  // namespace engine
