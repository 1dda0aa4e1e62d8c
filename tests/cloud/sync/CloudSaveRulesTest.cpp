/*
 * Pins down three pure decisions about cloud saves with fixed inputs: whether a save's version may
 * be loaded, whether the player must choose between two saves, and which save ranks higher. No
 * service or running app takes part, so a failure here points at the rule itself.
 */
#include "cloud/sync/CloudSaveRules.h"

#include "cloud/screens/SaveSelectionScreen.h"
#include "game/core/data/GameSaveData.h"

#include <gmock/gmock.h>

namespace cloud {
namespace {

engine::DateTime At(const std::string& time) { return engine::DateTime::Parse("2030-05-01T" + time + "Z"); }

TEST(CloudSaveRulesTest, ASaveFromANewerBuildDoesNotPass) {
    const engine::Version running{1, 2, 9, 0};
    for (const char* version : {"", "v1.2.9.7", "1.2", "v1.1.10.0", "v0.9.0.0"})
        EXPECT_TRUE(CloudSaveRules::CheckGameVersion(version, running)) << version;
    for (const char* version : {"v1.3.0.0", "v1.2.10.0", "2.0"})
        EXPECT_FALSE(CloudSaveRules::CheckGameVersion(version, running)) << version;
    EXPECT_THROW(CloudSaveRules::CheckGameVersion("latest", running), engine::FormatError);
}

// Times are compared by the minute. Against 10:00:05, 10:00:55 asks nothing but 10:01:00 does,
// unless a tolerance of 60 covers it. A negative tolerance makes the rule no stricter.
TEST(CloudSaveRulesTest, ThePlayerIsAskedAboutAnotherGameOrALaterMinute) {
    game::GameSaveData local;
    local.CloudSaveTime = At("10:00:05");
    const auto asks = [&](const std::string& instance, const char* time, int tolerance) {
        return CloudSaveRules::ShouldShowSaveSelectionScreen(
            local, {.CloudSaveInstanceId = instance, .CloudSaveTime = At(time)}, tolerance);
    };
    const std::string own = local.CloudSaveInstanceId();
    EXPECT_TRUE(asks("other", "09:00:00", 0));
    EXPECT_FALSE(asks(own, "10:00:55", 0));
    EXPECT_TRUE(asks(own, "10:01:00", 0));
    EXPECT_FALSE(asks(own, "10:01:00", 60));
    EXPECT_FALSE(asks(own, "10:00:55", -60));
}

TEST(CloudSaveRulesTest, SavesRankByLevelThenTimeGemsAndStars) {
    // Neighbouring rows differ so that one field must outrank the rest: 14 at 09:00 beats 12 at
    // 11:00, and the third number counts before the second.
    const SavePreview::Data ascending[] = {{12, 9, 9, At("11:00:00"), false},
                                           {14, 9, 9, At("09:00:00"), false},
                                           {14, 9, 1, At("10:00:00"), false},
                                           {14, 1, 2, At("10:00:00"), false},
                                           {14, 2, 2, At("10:00:00"), false}};
    for (int local = 0; local < 5; ++local)
        for (int cloud = 0; cloud < 5; ++cloud)
            EXPECT_EQ(SaveSelectionScreen::CompareSaves(ascending[local], ascending[cloud]),
                      (cloud > local) - (cloud < local));
}

}  // namespace
}  // namespace cloud
