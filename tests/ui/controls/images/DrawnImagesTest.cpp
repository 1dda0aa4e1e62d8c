/*
 * Examines the meshes and materials that the drawn images produce, without rendering a picture.
 * Coverage counts the triangles over a point, which reveals gaps (0), holes and overlaps (more
 * than 1) in the shapes. Points are given relative to the middle of the image, with y pointing up.
 * Touch areas are checked through EventSystem::HitAt instead, and the channel colours through the
 * painted material.
 */
#include "engine/input/EventSystem.h"
#include "engine/materials/Material.h"
#include "support/Described.h"
#include "support/ProgramTest.h"
#include "ui/controls/images/OverlayByChannelsImage.h"
#include "ui/controls/images/RaysImage.h"
#include "ui/controls/images/RectHoleImage.h"
#include "ui/controls/images/RoundedRectImage.h"

#include <cmath>

namespace ui {
namespace {

using engine::Find;
using engine::MakeDescribed;
using engine::Vector2;

class DrawnImagesTest : public ProgramTest {
protected:
    /// Whether a triangle of the picture covers the point; 1 if it is drawn once.
    static int Coverage(engine::Graphic& image, Vector2 point) {
        const engine::MeshBuilder& mesh = image.PaintedMesh();
        // The cross product of an edge with the way from its start to the point; its sign tells on
        // which side of the edge the point lies.
        auto side = [&](std::uint32_t a, std::uint32_t b) {
            const Vector2 from = PositionOf(mesh, a), to = PositionOf(mesh, b);
            return (to.x - from.x) * (point.y - from.y) - (to.y - from.y) * (point.x - from.x);
        };
        int count = 0;
        for (std::size_t i = 0; i < mesh.Indices.size(); i += 3) {
            const std::uint32_t a = mesh.Indices[i], b = mesh.Indices[i + 1], c = mesh.Indices[i + 2];
            const float sides[] = {side(a, b), side(b, c), side(c, a)};
            // A point is inside if it lies on the same side of all three edges, whichever way the
            // triangle is wound. A point exactly on an edge counts for neither neighbour, so test
            // points have to keep off the edges.
            count += std::ranges::all_of(sides, [](float s) { return s > 0; }) ||
                     std::ranges::all_of(sides, [](float s) { return s < 0; });
        }
        return count;
    }
    static Vector2 PositionOf(const engine::MeshBuilder& mesh, std::uint32_t vertex) {
        return {mesh.Vertices[vertex].Position.x, mesh.Vertices[vertex].Position.y};
    }
};

TEST_F(DrawnImagesTest, RoundCornersCoverTheWholeAreaOnce) {
    // In a rect of 100 x 60 the left bottom corner is at (-50, -30), and 30 further in both
    // directions gives the (-20, 0) expected of vertex 3.
    auto& image = Find<RoundedRectImage>(MakeDescribed(R"({"rect": {"size": [100, 60]}, "RoundedRectImage": {}})"));
    // The sprite's middle begins where a corner ends: 30, since 40 is more than half of the height.
    EXPECT_EQ(PositionOf(image.PaintedMesh(), 3), (Vector2{-20, 0}));
    image.SetRadius(RoundedRectImage::Corner::RightTop, -5);
    image.SetRadius(RoundedRectImage::Corner::LeftTop, 10);
    image.SetCornersLinked(false);
    // The negative radius was raised to 0, and the 10 given to LeftTop afterwards did not spread
    // to this corner.
    EXPECT_EQ(image.GetRadius(RoundedRectImage::Corner::RightTop), 0);
    // The odd steps keep the points off the seams. The outermost ones, such as (-48.7, -29), lie
    // beyond the arc of a corner and are still covered: the mesh fills the whole rect.
    for (float x = -48.7f; x < 50; x += 9.7f)
        for (float y = -29; y < 30; y += 7.3f) EXPECT_EQ(Coverage(image, {x, y}), 1) << x << ", " << y;
}

TEST_F(DrawnImagesTest, ARoundTouchAreaLeavesItsCornersToOthers) {
    MakeDescribed(R"({"rect": {}, "Canvas": {"Mode": "Overlay"}, "CanvasRaycaster": {}, "children": [
        {"rect": {"size": [200, 200]}, "RaycastTargetArea": {"IsRound": true}}]})");
    engine::Engine::Step(0);
    // For an area centred on (540, 960), the first point is 95 from the middle and inside the
    // radius of 100. The second is 80 away in both directions, about 113 in all, so it misses the
    // circle though it lies within the square.
    EXPECT_TRUE(engine::EventSystem::HitAt({635, 960}));
    EXPECT_FALSE(engine::EventSystem::HitAt({620, 1040}));
}

TEST_F(DrawnImagesTest, TheShadeHasAHoleWhereItShouldBeSeenThrough) {
    auto& shade = Find<RectHoleImage>(MakeDescribed(R"({"rect": {"size": [1000, 1000]}, "RectHoleImage": {}})"));
    shade.SetFocusedRect({100, 100, 200, 100});
    shade.SetMargin(50);
    // The hole spans x 100 to 300 and y 100 to 200. Points within the margin of 50 around it, such
    // as (70, 60), are drawn once like the rest, so the margin neither widens the hole nor doubles
    // the shade.
    for (auto [point, coverage] : {std::pair{Vector2{-300, 250}, 1},
                                   {Vector2{70, 60}, 1},
                                   {Vector2{340, 160}, 1},
                                   {Vector2{101, 101}, 0},
                                   {Vector2{299, 199}, 0}})
        EXPECT_EQ(Coverage(shade, point), coverage) << point.ToString();
    // Padding narrows the hole from every side: 20 leaves x 120 to 280 and y 120 to 180. With 500
    // the sides would cross, and the shade must then be whole rather than folded over itself.
    shade.SetPadding(20);
    EXPECT_EQ(Coverage(shade, {110, 115}), 1);
    EXPECT_EQ(Coverage(shade, {125, 125}), 0);
    shade.SetPadding(500);
    EXPECT_EQ(Coverage(shade, {135, 171}), 1) << "the hole is closed";

    shade.SetPadding(0);
    shade.DoLerpRect(0, 1).SetEase(engine::Ease::Linear);
    engine::Engine::Step(0.5f);
    // Halfway, the left and bottom edges have gone from 100 towards -500 and stand at -200, so
    // -150 is already in the hole.
    EXPECT_EQ(Coverage(shade, {-150, -150}), 0) << "halfway to the whole image";
    engine::Engine::Step(0.5f);
    EXPECT_EQ(Coverage(shade, {-490, 490}), 0);
}

TEST_F(DrawnImagesTest, RaysStandAroundTheCenter) {
    auto& rays = Find<RaysImage>(MakeDescribed(R"({"rect": {"size": [200, 300]}, "RaysImage": {}})"));
    auto alongRay = [](float turns, float distance) {
        const float angle = turns * 2 * engine::Pi;
        return Vector2{std::cos(angle), std::sin(angle)} * distance;
    };
    for (int i = 0; i < 6; ++i) {
        // The extra 0.002 of a turn moves the points off the middle line of a ray, where an edge
        // could run. A twelfth of a turn further lies the gap between two of the six rays.
        const float turns = static_cast<float>(i) / 6 + 0.002f;
        EXPECT_EQ(Coverage(rays, alongRay(turns, 97)), 1) << i;
        EXPECT_EQ(Coverage(rays, alongRay(turns + 1 / 12.0f, 50)), 0) << i;
    }
    rays.SetRaysCount(1);
    // The image is painted once before the corrected count and the single message are checked.
    rays.PaintedMesh();
    EXPECT_EQ(rays.RaysCount(), 2);
    EXPECT_THAT(logged, testing::ElementsAre(testing::HasSubstr("It must be greater or equal to 2.")));
}

TEST_F(DrawnImagesTest, ColoursForChannelsDontTouchTheSharedMaterial) {
    auto& image = Find<OverlayByChannelsImage>(MakeDescribed(R"({"rect": {}, "OverlayByChannelsImage": {}})"));
    auto& shared = engine::Material::New("ZephraTools/UI/OverlayByChannels");
    image.SetMaterial(&shared);
    image.SetOverlayRChannel(engine::Color::Blue);
    image.SetOverlayGChannel(engine::Color::Red);
    engine::Material* painted = image.PaintedMaterial();
    EXPECT_EQ(painted->GetColor("_OverlayRChannel"), engine::Color::Blue);
    EXPECT_EQ(painted->GetColor("_OverlayGChannel"), engine::Color::Red);
    // Blue on the painted material but not on the shared one means that the image paints with a
    // material of its own; otherwise other users of the shared one would change colour too.
    EXPECT_NE(shared.GetColor("_OverlayRChannel"), engine::Color::Blue);
}

}  // namespace
}  // namespace ui
