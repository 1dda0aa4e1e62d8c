/*
 * Plays whole levels with simulated fingers and measures how their rooms are framed on the screen.
 * One suite plays a level to its end and expects three stars with nothing misplaced. The framing
 * tests go to each room, project its mesh vertices to fractions of the screen and hold the
 * resulting bounds against fixed limits, once after a fresh start at each screen size and once
 * while a running level is resized.
 */
#include "engine/render/MeshRenderer.h"
#include "play/stages/LevelPlayTest.h"

#include <optional>

namespace game {
namespace {

class LevelsTest : public LevelPlayTest, public testing::WithParamInterface<std::string> {
protected:
    LevelsTest() {
        // A badly built item then ends up in `logged`, which has to be empty at the end of the
        // test. The restart comes after the flag, so that the game begins with it.
        isDevelopmentBuild = true;  // it logs items that are put together wrongly
        Restart();
    }
};

TEST_P(LevelsTest, FingersEarnThreeStars) {
    ASSERT_NO_FATAL_FAILURE(StartLevel(GetParam()));
    LevelPlayer player{.Pictures = "levels/" + GetParam()};
    player.PlayLevel();
    // A fatal failure inside PlayLevel only returns from the function where it occurs, so it has
    // to be asked for here.
    if (HasFatalFailure()) return player.Picture("stuck");
    EXPECT_THAT(player.Misplaced, testing::IsEmpty());
    EXPECT_EQ(Stars(), 3);
}
// The level names become test names, so they may hold only letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(, LevelsTest,
                         testing::ValuesIn(LevelPlayTest::ShippedLevels({"DemoLevel", "DemoSorting", "DemoDate"})),
                         [](const auto& level) { return level.param; });

/// The room's outline in fractions of the screen, from the bottom left. A sorting line is meant to leave the screen.
engine::Bounds OutlineOf(const Room& room) {
    const engine::Camera& camera = *engine::Camera::Main();
    std::optional<engine::Bounds> outline;
    for (const engine::MeshFilter* filter : room.Owner().AllBelow<engine::MeshFilter>()) {
        if (!filter->SharedMesh || filter->Get<IShelf>() || filter->Owner().InParents<StuffLine>()) continue;
        for (const engine::Vector3& vertex : filter->SharedMesh->Vertices()) {
            // On a screen of 540 x 960 pixels, a vertex drawn at pixel (270, 240) becomes (0.5,
            // 0.25).
            const engine::Vector2 at =
                ItemCarrier::PixelOf(filter->GetTransform().PointToWorld(vertex)) / camera.PixelSize();
            // The bounds start as a point at the first vertex. Starting from empty bounds at the
            // origin would always include the screen's corner.
            if (!outline) outline = engine::Bounds{{at.x, at.y, 0}, {}};
            outline->Encapsulate(engine::Vector3{at.x, at.y, 0});
        }
    }
    // Throws when the room has no mesh that counts.
    return outline.value();
}

class FramingTest : public LevelPlayTest, public testing::WithParamInterface<std::string> {};

TEST_P(FramingTest, EveryRoomIsWholeAndLargeBetweenTheRowsOfTheHud) {
    const struct {
        std::string Name;
        int Width, Height;
        float Notch;
    } screens[] = {{"9x16", 540, 960, 0}, {"9x20", 540, 1200, 60}, {"3x4", 720, 960, 0}};
    for (const auto& [name, width, height, notch] : screens) {
        // Each size gets its own start of the game, so the level is framed for it from the
        // beginning.
        Restart();
        engine::Screen::SetSize(width, height, {0, 0, static_cast<float>(width), height - notch});
        ASSERT_NO_FATAL_FAILURE(StartLevel(GetParam()));
        Fingers::Wait(2);
        LevelPlayer::CloseScreens();
        for (const auto& room : Level::Current()->Rooms()) {
            SCOPED_TRACE(name + " " + room->Name());
            LevelPlayer::GoToRoomOf(*room);
            Fingers::Picture("framing/" + name + " " + GetParam() + " " + room->Name());
            const engine::Bounds outline = OutlineOf(*room);
            EXPECT_GT(outline.Min().x, 0.01f);
            EXPECT_LT(outline.Max().x, 0.99f);
            EXPECT_GT(outline.Min().y, 0.15f);
            EXPECT_LT(outline.Max().y, 0.845f);
            // The limits above leave at most 0.98 of the width and 0.695 of the height. A room
            // stops growing at whichever it reaches first, so one large side is enough.
            EXPECT_TRUE(outline.Size.x > 0.92f || outline.Size.y > 0.62f) << outline.Size.x << " x " << outline.Size.y;
        }
    }
}
INSTANTIATE_TEST_SUITE_P(, FramingTest, testing::ValuesIn(LevelPlayTest::ShippedLevels()),
                         [](const auto& level) { return level.param; });

using ResizingTest = LevelPlayTest;

TEST_F(ResizingTest, TheRoomStaysWholeAndItsButtonsInReach) {
    StartLevel("Bedroom");
    Fingers::Wait(2);
    LevelPlayer::CloseScreens();
    // The level keeps running through these changes between landscape and portrait.
    for (const auto& [width, height] : {std::pair(960, 540), {540, 960}, {1280, 540}, {768, 1024}, {540, 1200}}) {
        SCOPED_TRACE(width);
        engine::Screen::SetSize(width, height);
        Fingers::Wait(0.1f);
        for (const auto& room : Level::Current()->Rooms()) {
            LevelPlayer::GoToRoomOf(*room);
            Fingers::Picture("framing/resized " + std::to_string(width) + " " + room->Name());
            const engine::Bounds outline = OutlineOf(*room);
            EXPECT_GT(std::min(outline.Min().x, outline.Min().y), 0.01f);
            EXPECT_LT(std::max(outline.Max().x, outline.Max().y), 0.99f);
            EXPECT_GT(std::max(outline.Size.x, outline.Size.y), 0.62f);
        }
    }
}

}  // namespace
}  // namespace game
