/*
 * Checks the arithmetic behind prices, levels, progress and rewards of a home, the refund for
 * moving to the second home, and the lookup of skin icons. The first tests fill HomeSettings and
 * HomeData by hand and call the functions directly. The migration tests share a fixture that opens
 * a save, loads a played first home from JSON and puts two homes into the global settings. The
 * icon test writes its own content folder and must do so before it starts the program.
 */
#include "meta/home/HomeUtils.h"

#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Records.h"
#include "engine/images/Sprite.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "meta/home/data/HomeData.h"
#include "support/ProgramTest.h"

#include <filesystem>

namespace home {
namespace {

using game::Currency;
using game::GameSaveData;
using testing::ElementsAre;

// Up to the end of a list its prices are taken as they stand. Behind it the steps add up, and the
// last one repeats beyond its Count: 30 grows by 5 twice to 35 and 40, then by 100 to 140 and
// again to 240.
TEST(HomeSettingsTest, PricesGrowBehindTheirLists) {
    const HomeSettings home{.MapObjectPrices = {10, 30},
                            .MapObjectPriceSteps = {{.Count = 2, .PriceStep = 5}, {.Count = 1, .PriceStep = 100}},
                            .SecondTier = 1.5f,
                            .ThirdTier = 2.05f,
                            .PinUnlockPrices = {1, 2},
                            .PinUnlockPriceSteps = {{.PriceStep = 1, .Period = 2}, {.PriceStep = 3, .Period = 1}}};
    // Gems holds the prices of the three tiers for one index. A half goes to the even multiple: 10
    // * 1.5 = 15 is 7.5 steps of 2 and becomes 16, but 30 * 1.5 = 45 is 22.5 steps and becomes 44.
    const struct {
        int Index;
        std::array<int, 3> Gems;
        // The star price grows once per Period: index 2 adds 1 and gives 3, index 3 lies in the
        // same period and stays at 3, and from there the last step adds 3 per index, for 6 and 9.
        int Stars;
    } cases[] = {
        {0, {10, 16, 20}, 1},  // 15 and 20.5, in steps of 2
        {1, {30, 44, 62}, 2},    {2, {35, 52, 72}, 3},    {3, {40, 60, 82}, 3},
        {4, {140, 210, 288}, 6}, {5, {240, 360, 492}, 9},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Index);
        EXPECT_EQ(home.GetMapObjectPrices(one.Index), one.Gems);
        EXPECT_EQ(home.GetPinUnlockPrice(one.Index), one.Stars);
    }
}

// The part of an id before the slash is its zone, and an empty id makes a step without an object.
HomeSettings WithObjects(std::initializer_list<const char*> ids) {
    HomeSettings home;
    for (const char* id : ids) home.Progression.push_back({.ObjectId = id});
    return home;
}

// An object is worth 10 points. The empty step neither counts nor splits the first run, so a/1,
// a/2 and a/3 make 30. The later a/4 is a run of its own, although its zone has appeared before.
TEST(HomeSettingsTest, EachRunOfObjectsInAZoneIsALevel) {
    const HomeSettings home = WithObjects({"a/1", "a/2", "", "a/3", "b/1", "b/2", "a/4"});
    EXPECT_THAT(home.GetLevelScoreDelta(), ElementsAre(30, 20, 10));
    // Ranges include both ends. Behind the last run its size is repeated: level 3 ends at 59, so
    // level 4 covers 60 to 69 and level 5 covers 70 to 79.
    const struct {
        int Points, Level;
        std::pair<int, int> Range;
    } cases[] = {{0, 1, {0, 29}}, {30, 2, {30, 49}}, {59, 3, {50, 59}}, {60, 4, {60, 69}}, {75, 5, {70, 79}}};
    for (const auto& one : cases) {
        EXPECT_EQ(home.GetLevel(one.Points), one.Level) << one.Points;
        EXPECT_EQ(home.GetExperiencePointsRange(one.Level), one.Range) << one.Level;
    }
    // Without a single object there are no runs. The level then stays at 1 whatever the points,
    // and its range is empty, with the end below the start.
    EXPECT_EQ(WithObjects({""}).GetLevel(40), 1);
    EXPECT_EQ(WithObjects({""}).GetExperiencePointsRange(1), std::pair(0, -1));
}

// The order comes from the first appearance in the progression, not from MainMapZones. Zone x has
// no settings and "unused" has no step, so both drop out.
TEST(HomeSettingsTest, ZonesAndStepsAreFoundThroughTheProgression) {
    HomeSettings home = WithObjects({"b/1", "x/1", "a/1", "b/2", "b/2"});
    home.MainMapZones = {{.ZoneId = "a"}, {.ZoneId = "unused"}, {.ZoneId = "b"}};
    // The matcher compares addresses, so the result has to point into the settings themselves and
    // not at copies.
    EXPECT_THAT(home.GetMapZoneSettingsInOrder(), ElementsAre(&home.MainMapZones[2], &home.MainMapZones[0]));
    EXPECT_EQ(home.GetObjectProgressionStepIndex("a/1"), 2);
    EXPECT_EQ(home.GetObjectProgressionStepIndex("a/9"), -1);
    // A missing id is an ordinary answer, but one that stands in two steps has no single answer
    // and throws.
    EXPECT_THROW(home.GetObjectProgressionStep("b/2"), engine::DuplicateKey);
}

TEST(HomeUtilsTest, ProgressIsRecomputedOnceFromTheRecords) {
    HomeSettings home = WithObjects({"a/floor", "", "a/lamp", "a/sofa"});
    home.Progression[1].ActionId = "Arrival";
    HomeData data;
    // A negative index means that the progress hasn't been calculated yet; only then does
    // CalculateProgressionIfNeeded do its work.
    data.ProgressionStepIndex = -7;
    data.GetObjectData("a/floor", true)->SelectedSkinId = "a/floor/1";
    data.GetActionScriptDataRef("Arrival").Write().IsComplete = true;
    *data.GetObjectData("a/lamp", true) = {.SelectedSkinId = "a/lamp/1", .IsRepaired = false};
    data.GetObjectData("a/sofa", true)->SelectedSkinId = "a/sofa/2";
    HomeUtils::CalculateProgressionIfNeeded(data, home);
    EXPECT_EQ(data.ProgressionStepIndex, 2) << "a skin doesn't make up for the repair";
    // The floor and the sofa give 10 points apiece. The lamp is still open, and the action step
    // brings no points, though it has to be complete for the index to pass it.
    EXPECT_EQ(data.ExperiencePoints, 20) << "steps behind an open one count";

    // The index is no longer negative, so the repair doesn't move the stored value. The direct
    // calculation below does see it and returns 4, the number of steps, as nothing is left open.
    data.GetObjectData("a/lamp")->IsRepaired = true;
    HomeUtils::CalculateProgressionIfNeeded(data, home);
    EXPECT_EQ(data.ProgressionStepIndex, 2);
    EXPECT_EQ(HomeUtils::CalculateProgressionStepIndex(&data, &home), 4);
}

TEST(HomeUtilsTest, TheVideoRewardGrowsWithFurnishedObjects) {
    HomeData data;
    for (int i = 0; i < 25; ++i) data.GetObjectData(std::to_string(i), true)->SelectedSkinId = "skin";
    // An object that is unlocked but has no skin must not raise the reward.
    data.GetObjectData("only unlocked", true)->IsUnlocked = true;
    EXPECT_EQ(HomeUtils::CalculateAdsReward({}, &data), 382);
    // Missing home data counts as no furnished objects and leaves the base reward. A period of 0
    // switches the growth off in the same way instead of being divided by.
    EXPECT_EQ(HomeUtils::CalculateAdsReward({}, nullptr), 360);
    EXPECT_EQ(HomeUtils::CalculateAdsReward({.AdsRewardMax = 370}, &data), 370);
    EXPECT_EQ(HomeUtils::CalculateAdsReward({.AdsRewardMultiplierPeriod = 0}, &data), 360);
    // Halves go to the even multiple here as well: 36.5 tens become 36, and 37.5 become 38.
    EXPECT_EQ(HomeUtils::RoundTo(365, 10), 360);
    EXPECT_EQ(HomeUtils::RoundTo(375, 10), 380);
}

// Starts with a save in which only home-01 has data, while the settings know home-01 and home-02.
// That is the one state in which the migration pays.
class MigrationTest : public ProgramTest {
protected:
    MigrationTest() {
        GameSaveData::Open();
        Read(R"({ "_homeData": [{ "_id": "home-01", "_objectsData": {
                      "hall/lamp": { "IsUnlocked": true, "SelectedSkinId": "hall/lamp/1" },
                      "hall/rug": { "IsUnlocked": true, "SelectedSkinId": "hall/rug/3" },
                      "hall/door": { "IsUnlocked": true } } }] })");
        // The action step between the objects matters: star prices go by the index in the
        // progression, so the rug is at 2 and the door at 3.
        const HomeSettings first{
            .Id = "home-01",
            .MapObjectPrices = {10},
            .ThirdTier = 2,
            .PinUnlockPrices = {1, 2, 4},
            .Progression = {
                {.ObjectId = "hall/lamp"}, {.ActionId = "Cat"}, {.ObjectId = "hall/rug"}, {.ObjectId = "hall/door"}}};
        Homes() = {std::make_shared<HomeSettings>(first),
                   std::make_shared<HomeSettings>(HomeSettings{.Id = "home-02"})};
    }
    static void Read(const char* json) { engine::LoadRecord(Save(), engine::ReadJson(json), "test"); }
    static GameSaveData& Save() { return *GameSaveData::Instance(); }
    static std::vector<std::shared_ptr<HomeSettings>>& Homes() { return game::GameSettings::Instance().HomeSettings; }
};

TEST_F(MigrationTest, ThePlayerGetsBackOnceWhatTheFirstHomeHasCost) {
    HomeUtils::MigrateHome1ProgressToHome2IfNeeded();
    // The skin number selects the tier. lamp/1 costs 10, rug/3 costs 10 * ThirdTier = 20, and the
    // door has no skin to pay back.
    EXPECT_EQ(Save().Get(Currency::Gems), 10 + 2 * 10);
    // The lamp at index 0 costs 1 and the rug at index 2 costs 4. The door at index 3 is behind
    // the list, which has no steps, and so keeps the last price of 4.
    EXPECT_EQ(Save().Get(Currency::Stars), 1 + 4 + 4) << "a pin without a look counts, too";
    EXPECT_TRUE(Save().Tutorials().ShowNewHomePopup);
    // The second call must find the migration done and leave the gems at 30 instead of paying 60.
    HomeUtils::MigrateHome1ProgressToHome2IfNeeded();
    EXPECT_EQ(Save().Get(Currency::Gems), 30);
}

TEST_F(MigrationTest, WhoHasNoNewHomeOrIsThereAlreadyGetsNothing) {
    Homes().pop_back();
    HomeUtils::MigrateHome1ProgressToHome2IfNeeded();
    // The flag has to stay unset here, or the player would never be paid once home-02 is added.
    EXPECT_FALSE(Save().Home1WasMigratedToHome2) << "the new home may come later";
    Homes().push_back(std::make_shared<HomeSettings>(HomeSettings{.Id = "home-02"}));
    // Creating the record is enough to count as having arrived in the new home.
    Save().GetHomeData("home-02", true);
    HomeUtils::MigrateHome1ProgressToHome2IfNeeded();
    EXPECT_EQ(Save().Get(Currency::Stars), 0);
}

using SkinIconTest = ProgramTest;

TEST_F(SkinIconTest, NumberedObjectsShareIconsAndNoIdLeavesTheFolder) {
    content = folder + "/content";
    std::filesystem::create_directories(content + "/sprites/MetaGame/ObjectIcons/hall");
    std::filesystem::copy("content/palette.json", content);
    // The second icon lies beside ObjectIcons, where "../secret/1" would lead, so its rejection
    // below can't be due to a missing file.
    for (const char* name : {"ObjectIcons/hall/chair-1", "secret-1"})
        engine::Files::WriteText(content + "/sprites/MetaGame/" + name + ".json",
                                 R"({"forms": [{"line": [[-26, 0], [26, 0]], "width": 16}]})");
    Start();
    const auto icon = HomeUtils::LoadObjectSkinIcon("hall/chair/1");
    ASSERT_TRUE(icon);
    // The number at the end of an object's name is dropped, so chair2 finds the icon of chair.
    EXPECT_EQ(HomeUtils::LoadObjectSkinIcon("hall/chair2/1"), icon);
    // In turn: no such icon, no skin part, an empty object name, and a path out of the folder.
    for (const char* id : {"hall/chair/2", "hall/chair", "hall//1", "../secret/1"})
        EXPECT_FALSE(HomeUtils::LoadObjectSkinIcon(id)) << id;
}

}  // namespace
}  // namespace home
