/*
 * Plays levels by touch and checks how their items respond to it. A level is entered first with
 * StartLevel and then with the chosen furniture; each stage of play is followed by a walk through
 * the current level's rooms, in which one ItemSweep touches items under a label for that stage.
 * Drops are prepared in each room before the stage work starts, because the work's BeforePlacing
 * hook makes use of them. The sweep gathers its findings across all stages and judges them once at
 * the end.
 */
#include "play/stages/LevelPlayTest.h"
#include "play/sweep/ItemSweep.h"

#include <cstdlib>

namespace game {
namespace {

/// A level with the furniture of one cell, 1 to 3.
struct FurnishedLevel {
    std::string Name;
    int Cell;
};

// GoogleTest finds this overload by argument type and prints the parameter as readable text, not
// as raw bytes.
void PrintTo(const FurnishedLevel& level, std::ostream* out) { *out << level.Name << level.Cell; }

/// With DWELLORY_SWEEP=1, every level with each choice of furniture, else a small one.
std::vector<FurnishedLevel> LevelsToSweep() {
    // Only the presence of the variable counts: DWELLORY_SWEEP=0 also selects the full sweep.
    if (!std::getenv("DWELLORY_SWEEP")) return {{"TeaCorner_001_tutorial", 1}};
    std::vector<FurnishedLevel> levels;
    for (const std::string& name : LevelPlayTest::ShippedLevels())
        for (const int cell : {1, 2, 3}) levels.push_back({name, cell});
    return levels;
}

class ItemSweepTest : public LevelPlayTest, public testing::WithParamInterface<FurnishedLevel> {
protected:
    void EnterAgain() {
        // A fatal assertion returns only from this function, so the test wraps its call to
        // EnterAgain in the same macro to stop as well.
        ASSERT_NO_FATAL_FAILURE(Resume(WithoutPacking));
        Fingers::Wait(2);
        LevelPlayer::CloseScreens();
    }
    template <class Action>
    static void InEveryRoom(const Action& action) {
        for (const auto& room : Level::Current()->Rooms()) {
            LevelPlayer::GoToRoomOf(*room);
            Level::Current()->RoomCamera()->ZoomToFitRoomBounds(0.1f);
            Fingers::Wait(1);
            action(*room);
        }
    }
};

TEST_P(ItemSweepTest, ItemsReactWhereTheyAreSeenAndLandWhereTheyAreHeld) {
    const auto& [name, cell] = GetParam();
    ItemSweep sweep(name + " " + std::to_string(cell));
    WithoutGraphics();
    ASSERT_NO_FATAL_FAILURE(StartLevel(name));
    Fingers::Wait(2);
    LevelPlayer::CloseScreens();
    InEveryRoom([&](const Room&) { sweep.TouchItems("before packing"); });

    ASSERT_NO_FATAL_FAILURE(StartFurnishedLevel(name, cell));
    InEveryRoom([&](const Room& room) {
        sweep.TouchItems("at first");
        sweep.PrepareDrops(room.Owner());
    });
    LevelPlayer{.BeforePlacing = [&](Stuff& item) { sweep.DropAnywhere(item); }}.DoStageWork();
    InEveryRoom([&](const Room&) { sweep.TouchItems("when placed"); });
    ASSERT_NO_FATAL_FAILURE(EnterAgain());
    InEveryRoom([&](const Room&) {
        sweep.TouchItems("after a restart");
        sweep.HoldItems();
    });
    sweep.ExpectFewFaults();
}
// The name and cell are joined into the test's suffix, such as TeaCorner_001_tutorial1; GoogleTest
// needs suffixes to be unique and free of spaces.
INSTANTIATE_TEST_SUITE_P(, ItemSweepTest, testing::ValuesIn(LevelsToSweep()),
                         [](const auto& level) { return level.param.Name + std::to_string(level.param.Cell); });

}  // namespace
}  // namespace game
