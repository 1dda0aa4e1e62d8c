/*
 * Plays the first level with visible finger movements, and records it if a folder is given;
 * without one it is an ordinary test without graphics.
 */
#include "engine/core/ScopeExit.h"
#include "play/docs/ScreenRecorder.h"
#include "play/stages/LevelPlayTest.h"

#include <cstdlib>

namespace game {
namespace {

using AnimationTest = LevelPlayTest;

/// The README's animation. It is recorded only when DWELLORY_RECORD names a folder, as tools/pictures does.
TEST_F(AnimationTest, TheFirstLevelIsPlayedWithGlidingFingers) {
    const char* folder = std::getenv("DWELLORY_RECORD");
    if (folder)
        engine::Screen::SetSize(540, 960);
    else
        WithoutGraphics();
    ItemCarrier::IsWatched = true;
    // The flag is static, so it is reset even when an assertion leaves the test early.
    const engine::ScopeExit reset([] { ItemCarrier::IsWatched = false; });

    ASSERT_NO_FATAL_FAILURE(StartLevel("TeaCorner_001_tutorial"));
    Fingers::Wait(1);
    ScreenRecorder* recorder = folder ? &ScreenRecorder::RecordInto(folder) : nullptr;
    LevelPlayer player;
    ASSERT_NO_FATAL_FAILURE(player.PlayLevel());
    EXPECT_THAT(player.Misplaced, testing::IsEmpty());
    EXPECT_EQ(Stars(), 3);
    ASSERT_TRUE(Fingers::Sees("Result/Panel"));
    // The result stays on at 0.22 seconds a frame instead of 0.6, about 13 frames rather than 5.
    if (recorder) recorder->ShortensPauses = false;
    Fingers::Wait(3);
}

}  // namespace
}  // namespace game
