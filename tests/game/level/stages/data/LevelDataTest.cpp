/*
 * Checks two rules of a saved level record: which level outline it still matches, and which placed
 * items survive when their parent links form a circle. The first test starts a record from an
 * outline, changes one thing and compares it with that outline as an ordinary level and as an
 * event level. The second fills only the parent links and looks at what is left.
 */
#include "game/level/stages/data/LevelData.h"

#include <gmock/gmock.h>

#include <functional>

namespace game {
namespace {

TEST(LevelDataTest, ARecordBelongsOnlyToTheLevelAndStagesItWasMadeFor) {
    // The outline has three stages, so index 2 is the last valid one and 3 is already outside.
    // Scene names are compared with case, while the order of the skipped stages doesn't matter.
    const struct {
        const char* change;
        std::function<void(LevelData&)> apply;
        bool fitsLevel, fitsEvent;
    } cases[] = {
        {"none", [](LevelData&) {}, true, true},
        {"cleared", [](LevelData& record) { record.Clear(); }, false, false},
        {"another scene", [](LevelData& record) { record.LevelSceneName = "kitchen"; }, false, false},
        {"last stage", [](LevelData& record) { record.ActiveStageIndex = 2; }, true, true},
        {"past the end", [](LevelData& record) { record.ActiveStageIndex = 3; }, false, false},
        {"negative index", [](LevelData& record) { record.ActiveStageIndex = -1; }, false, false},
        {"a stage less", [](LevelData& record) { record.LevelStages.pop_back(); }, false, true},
        {"skips reordered", [](LevelData& record) { record.SkipStages = {"furniture", "packing"}; }, true, true},
        {"another skip", [](LevelData& record) { record.SkipStages[0] = "sorting"; }, false, false},
        {"a skip more", [](LevelData& record) { record.SkipStages.emplace_back("sorting"); }, false, false},
    };
    for (const auto& [change, apply, fitsLevel, fitsEvent] : cases) {
        // Built anew for each case, because the case alters the record and the loop then marks the
        // outline as an event.
        LevelOutline level{"Kitchen", {"packing", "furniture", "unpacking"}, {"packing", "furniture"}};
        LevelData record;
        record.StartOver(level);
        apply(record);
        EXPECT_EQ(record.BelongsTo(level), fitsLevel) << change;
        // Only the flag changes between the two checks. An event tolerates a record with fewer
        // stages than the outline; an ordinary level doesn't.
        level.IsEvent = true;
        EXPECT_EQ(record.BelongsTo(level), fitsEvent) << change;
    }
}

TEST(LevelDataTest, ItemsThatRestOnACircleLoseTheirEntries) {
    LevelData record;
    // "a" and "b" rest on each other, "on a" hangs on that circle and "self" is its own parent, so
    // these four go. The chain from "cup" to "plate" ends at "table", which has no entry of its
    // own, and that is a proper end.
    for (const auto& [item, parent] :
         {std::pair("a", "b"), {"b", "a"}, {"on a", "a"}, {"self", "self"}, {"plate", "table"}, {"cup", "plate"}})
        record.Stuff[item].parentID = parent;
    record.RemoveCircularStacks();
    EXPECT_THAT(record.Stuff, testing::ElementsAre(testing::Key("cup"), testing::Key("plate")));
    // Depth grows with each item underneath, so the cup on the plate lies deeper than the plate.
    EXPECT_GT(record.StackDepth("cup"), record.StackDepth("plate"));
}

}  // namespace
}  // namespace game
