/*
 * Checks the plain arithmetic behind a stage's quality, stars, progress and order of hints.
 */
#include "game/level/stages/StageRules.h"

#include "game/core/data/GameSettings.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(StageRulesTest, QualityRoundsHalvesToEvenAndGivesStars) {
    const GameSettings settings;
    // 139 of 200 is 69.5 and becomes 70, but 197 of 200 is 98.5 and becomes 98. The second star
    // starts at 70 percent.
    const struct {
        int valid, total, percent, stars;
    } cases[] = {{8, 12, 67, 1},    {69, 100, 69, 1},   {7, 10, 70, 2}, {139, 200, 70, 2},
                 {197, 200, 98, 2}, {199, 200, 100, 3}, {0, 0, 0, 1}};
    for (const auto& [valid, total, percent, stars] : cases) {
        EXPECT_EQ(CalculateQualityPercent(valid, total), percent) << valid << " of " << total;
        EXPECT_EQ(CalculateStars(percent, settings), stars) << percent;
    }
}

TEST(StageRulesTest, AStageWithNothingToDoIsDone) {
    EXPECT_EQ(CalculateProgress(0, 0), 1);
    // The negative count is held at 0.
    EXPECT_EQ(CalculateProgress(-2, 4), 0) << "loose items can be wrong beyond the number in boxes";
}

TEST(StageRulesTest, TheItemPlacedLastIsHintedFirst) {
    EXPECT_TRUE(IsHintedBefore({12.5f, false}, {12, true}));
    EXPECT_FALSE(IsHintedBefore({12, true}, {12.5f, false}));
    // Times this close count as equal in both directions; then the flag decides.
    EXPECT_FALSE(IsHintedBefore({12.004f}, {12.001f}) || IsHintedBefore({12.001f}, {12.004f}));
    EXPECT_TRUE(IsHintedBefore({0, true}, {0, false})) << "never placed, and in sight";
}

}  // namespace
}  // namespace game
