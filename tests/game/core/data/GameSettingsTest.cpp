/*
 * Checks that settings take their values from the asset, from defaults and from JSON laid over
 * them, and that lookups answer sensibly at and past the ends of their tables. All but the first
 * case work on the fixture's own record, so what they change never reaches the shared instance.
 * JSON only fills the lists: the cases that look up levels or buildings afterwards first call
 * InitializeLevelDictionaries or UpdateLevelQueues. The case about free sorting levels also needs
 * an open save.
 */
#include "game/core/data/GameSettings.h"

#include "engine/core/Errors.h"
#include "framework/config/RemoteConfig.h"
#include "game/core/data/GameSaveData.h"
#include "meta/city/data/BuildingSettings.h"
#include "support/ProgramTest.h"

#include <array>
#include <limits>

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class GameSettingsTest : public ProgramTest {
protected:
    // Writes onto the record as it stands, so a second call builds on what the first one left.
    void Apply(const std::string& json) { framework::ApplyRemoteConfig(engine::RecordAddress(settings), json); }
    GameSettings settings;
};

TEST_F(GameSettingsTest, TheAssetGoesOverTheDefaults) {
    GameSettings& shared = GameSettings::Instance();
    EXPECT_THAT(logged, IsEmpty()) << "the asset has a fault";
    // Addresses are compared, not values: both ways of asking must lead to one object, or a change
    // made through one would be missed through the other.
    EXPECT_EQ(&framework::ZephraGameSettings::Instance(), &shared);
    EXPECT_EQ(shared.EnergyConfig.purchaseConfigs.at(1).currency, EnergyPurchaseCurrency::Gems);
    EXPECT_EQ(shared.VipLevelsRecharge, 3);
    EXPECT_GT(shared.GetLevelReward(1).Gems, 0);
}

TEST_F(GameSettingsTest, RemoteConfigGoesOverWhatItNames) {
    // These three differ from both the defaults and the JSON, so that a value replaced can be told
    // from a value kept.
    settings.RemoveAdsProductIds = {"a", "b", "c"};
    settings.FirstLevelReward = {50, 3};
    settings.NoAdsScreenSettings.ImpressionsLimit = 7;
    Apply(R"({
        "_startingMoney": 500,
        "_removeAdsProductIds": ["d"],
        "_firstLevelReward": {"_gems": 5},
        "_noAdsScreenSettings": {"_duration": 1.5},
        "StuffLineDuration": 2,
        "_stuffBounceEasing": "OutBack",
        "_isDevelopmentBuild": true,
        "_predefinedZoneStuff": [{"zoneIdx": 1}],
        "_metaGameSettings": {"_pinsCount": [2, 3]},
        "_unknown": {"a": [1]}
    })");
    EXPECT_THAT(logged, IsEmpty());
    EXPECT_EQ(settings.StartingMoney, 500);
    EXPECT_THAT(settings.RemoveAdsProductIds, ElementsAre("d"));
    // The JSON names only the gems, and the stars fall to 0 instead of keeping their 3. The nested
    // screen settings below are merged field by field, which is why their limit of 7 survives.
    EXPECT_EQ(settings.FirstLevelReward, (LevelReward{5, 0})) << "a value record is given whole";
    EXPECT_EQ(settings.NoAdsScreenSettings.Duration, 1.5f);
    EXPECT_EQ(settings.NoAdsScreenSettings.ImpressionsLimit, 7);
    EXPECT_EQ(settings.StuffLineDuration, 2);
    EXPECT_EQ(settings.StuffBounceEasing, engine::Ease::OutBack);
    EXPECT_THAT(settings.CitySettings.PinsCount, ElementsAre(2, 3)) << "an older name";
    // The JSON names this flag and the zone list, yet neither changes and nothing is logged:
    // remote config has no say over them.
    EXPECT_FALSE(settings.IsDevelopmentBuild);
    EXPECT_THAT(settings.PredefinedZoneStuff, IsEmpty());
}

TEST_F(GameSettingsTest, ABrokenRemoteConfigEndsWhereItIsBroken) {
    // The middle three are valid JSON but no object; the last one nests arrays where a level
    // record belongs. Each must end in exactly one message and no exception.
    for (const char* broken : {"{", "[]", "5", "null", R"({"_vipLevels": [[[[1]]]]})"}) {
        logged.clear();
        Apply(broken);
        EXPECT_THAT(logged, ElementsAre(HasSubstr("Failed to apply remote config. See details below."))) << broken;
    }
    // Keys before the unreadable one have been applied and stay. The one after it is not reached,
    // so FreeSkipsCount is still 2 and not 9.
    Apply(R"({"_startingMoney": 1, "_startingStars": 2, "_freeHintsCount": "many", "_freeSkipsCount": 9})");
    EXPECT_EQ(settings.StartingMoney, 1);
    EXPECT_EQ(settings.StartingStars, 2);
    EXPECT_EQ(settings.FreeSkipsCount, 2);
}

TEST_F(GameSettingsTest, TablesEndWithTheirLastRow) {
    // An empty table has no last row to fall back on, so the lookup throws instead of clamping.
    EXPECT_THROW(settings.GetLevelReward(1), engine::OutOfRange);
    EXPECT_THROW(settings.GetGiftType(0), engine::OutOfRange);
    EXPECT_THROW(settings.GetRandomDatingConversation(), engine::OutOfRange);
    settings.LevelsReward = {{10, 1}, {20, 2}, {30, 3}};
    settings.GiftsUnlockingProgression = {4, 6};
    // Sizes count from 1: size 3 is the third row, and 4 stays there. The lowest int shows that
    // clamping must come before any subtraction, which would overflow. It is written as a
    // difference because 2147483648 does not fit an int before the minus is applied.
    for (auto [size, gems] : {std::array{-2147483647 - 1, 10}, {0, 10}, {1, 10}, {3, 30}, {4, 30}})
        EXPECT_EQ(settings.GetLevelReward(size).Gems, gems) << size;
    // Here the index counts from 0, unlike the sizes above: 1 already means the second entry, 6.
    for (auto [index, steps] : {std::array{-1, 4}, {0, 4}, {1, 6}, {2, 6}})
        EXPECT_EQ(settings.GetGiftsProgressionTotalSteps(index), steps) << index;
}

TEST_F(GameSettingsTest, RewardsStopWhereNumbersEnd) {
    constexpr int most = std::numeric_limits<int>::max();
    EXPECT_EQ((LevelReward{3, 1} + LevelReward{most, 2}), (LevelReward{most, 3}));
    // Gems would be 1073741823 * 3 = 3221225469 and stop at the highest int; stars would be -5
    // times that highest int and stop at the lowest. Each part has its own factor and its own
    // limit.
    EXPECT_EQ((LevelReward{most / 2, -5}.Times(3, most)), (LevelReward{most, -most - 1}));
    EXPECT_EQ((LevelReward{4, 3}.Times(2, 1)), (LevelReward{8, 3}));
}

TEST_F(GameSettingsTest, KnowsAllLevels) {
    Apply(R"({
        "_mainLevels": [{"_id": "m1"}, {"_id": "m2", "_type": 5}, null, {"_size": 2}],
        "_vipLevels": [{"_id": "v1"}],
        "_specialEventsSettings": {"_eventsSettings": [
            {"_id": "spring", "_locationSettings": {"_eventLevels": [{"_level": {"_id": "e1", "_type": 4}}]}}]}
    })");
    // Drops the null entry and the one without an id, leaving two of four, and makes levels
    // findable by id, including those nested inside events.
    settings.InitializeLevelDictionaries();
    EXPECT_EQ(settings.MainLevels.size(), 2u) << "nobody can play a level without a name";
    EXPECT_EQ(settings.GetLevelSettings("e1")->Type, LevelType::SpecialEvent);
    EXPECT_EQ(settings.GetLevelSettings(""), nullptr);
    EXPECT_TRUE(settings.IsVipLevel("v1"));
    EXPECT_FALSE(settings.IsVipLevel("m1"));
    EXPECT_THAT(settings.GetLevelIds(LevelType::Sorting), ElementsAre("m2"));

    const auto level = settings.GetLevelSettings("m1");
    Apply(R"({"_mainLevels": [{"_id": "m1"}, {"_id": "m3"}]})");
    // The list now holds freshly read records. For an id that was known before, the old record
    // must be put back, since others may hold a pointer to it.
    settings.UpdateLevelQueues();
    EXPECT_EQ(settings.GetLevelSettings("m1"), level) << "a level in play keeps its record";
    EXPECT_TRUE(settings.GetLevelSettings("m3")) << "the player can start it at once";
}

TEST_F(GameSettingsTest, Exclusions) {
    // An entry counts only with a single slash, so Level_1/a/b adds nothing. The level's name need
    // not match whole: Level_12/Sorting is found for Level_1 too.
    settings.ExcludedStages = {"Level_1/Packing", "Level_12/Sorting", "Level_1/a/b", "Other/Packing"};
    EXPECT_THAT(settings.GetLevelExcludedStages("Level_1"), ElementsAre("Packing", "Sorting"));
}

TEST_F(GameSettingsTest, OrdersOfVariants) {
    // An order must be the digits 1 to 3, each used once, and the first entry for an object wins.
    // The others fail by being too short, too long, not digits, repeated, out of range or without
    // a colon.
    settings.ReorderVariants = {"sofa:213", "sofa:321", "a:12", "b:0312", "c:abc", "d:122", "e:124", "f:410", "g"};
    EXPECT_EQ(settings.GetNewVariantsOrder("sofa"), (std::array{2, 1, 3}));
    for (const char* object : {"a", "b", "c", "d", "e", "f", "g", "sof", "lamp", ""})
        EXPECT_EQ(settings.GetNewVariantsOrder(object), std::nullopt) << object;
}

TEST_F(GameSettingsTest, BuildingsStandInTheOrderInWhichTheyOpen) {
    Apply(R"({"_buildingsSettings": [{"_id": "late", "_completedLevelsCountToUnlock": 9},
                                     {"_id": "early", "_specialEventId": "spring"}]})");
    // Sorts by the count of completed levels needed: "early" names none and so comes before the 9
    // of "late", though it was listed second.
    settings.UpdateLevelQueues();
    EXPECT_EQ(settings.BuildingsSettings.front()->Id, "early");
    EXPECT_EQ(settings.FindBuildingSettingsForEvent("spring")->Id, "early");
    EXPECT_EQ(settings.FindBuildingSettings("none"), nullptr);
    EXPECT_THROW(settings.GetHomeSettings("home-09"), engine::KeyNotFound);
}

TEST_F(GameSettingsTest, SortingLevelsAreFreeAtFirstAndAfterPaidOnes) {
    GameSaveData::Open();
    GameSaveData& save = *GameSaveData::Instance();
    EXPECT_FALSE(settings.IsSortingLevelFree());
    settings.PlayFreeSortingBeforeLevel = 2;
    // The limit is exclusive: with 2 set, number 1 is free and number 2 is not. After that, either
    // a free level in hand or the absence of ads is enough by itself.
    save.SortingLevelNumber = 1;
    EXPECT_TRUE(settings.IsSortingLevelFree());
    save.SortingLevelNumber = 2;
    EXPECT_FALSE(settings.IsSortingLevelFree());
    save.FreeSortingLevelsNumber = 1;
    EXPECT_TRUE(settings.IsSortingLevelFree());
    save.FreeSortingLevelsNumber = 0;
    settings.IsSortingLevelAvailableForADs = false;
    EXPECT_TRUE(settings.IsSortingLevelFree());
}

}  // namespace
}  // namespace game
