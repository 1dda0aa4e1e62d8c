/*
 * Checks what happens between finishing a level and starting the next: the pay, the counters that
 * move on and the steps towards gifts. Settings and save are shared objects, so Begin sets up both
 * anew and must come first in each case or table row. A row then changes what is special about it,
 * calls Progression and reads the results back from the save.
 */
#include "game/core/flow/Progression.h"

#include "engine/services/desktop/DesktopPublisher.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "game/level/stages/data/LevelData.h"
#include "support/ProgramTest.h"
#include "support/Waiting.h"

#include <tuple>

namespace game {
namespace {

using testing::ElementsAre;

/// Each case begins with a new player.
class ProgressionTest : public ProgramTest {
protected:
    void Begin() {
        Start();
        // The old save has to go before Open, which would otherwise bring back the progress of the
        // row before.
        std::filesystem::remove_all(folder);
        GameSaveData::Open();
        GameSettings& settings = Settings();
        settings.LevelsReward = {{10, 1}, {20, 2}, {30, 3}};
        settings.FirstLevelReward = {50, 5};
        settings.EnableFirstLevelReward = settings.EnableQualityStars = true;
        settings.DefaultLevelRewardMultiplier = 3;
        settings.VipGemsFactor = 2;
        settings.VipStarsFactor = 0;
        settings.GiftsUnlockingOrder = {GiftType::TempGift1, GiftType::TempGift2};
        settings.GiftsUnlockingProgression = {2, 3};
    }
    static GameSaveData& Save() { return *GameSaveData::Instance(); }
    static GameSettings& Settings() { return GameSettings::Instance(); }
    // The names are room-0, room-1 and so on, never plain "room", so the level paid for below
    // still counts as not completed.
    static void BeAt(int levelNumber) {
        Save().LevelNumber = levelNumber;
        for (int i = 0; i < levelNumber; ++i) Save().SaveCompletedLevel("room-" + std::to_string(i));
    }
    static void Subscribe() {
        // The publisher has to know of the subscription before the helper fetches it. The expiry
        // lies beyond the range of a signed 32-bit number of seconds.
        engine::DesktopPublisher::Current().SubscriptionExpirySeconds = 4'000'000'000;
        IapServiceHelper::FetchSubsciptions();
    }
};

TEST_F(ProgressionTest, ALevelPaysByItsSizeAndByWhatIsNewAboutIt) {
    const struct {
        const char* Name;
        std::function<void()> Given;
        int Size, QualityStars;
        LevelReward Reward;
        int Multiplier, RememberedStars;
    } cases[] = {
        {"the first level", [] { BeAt(1); }, 1, 3, {50, 5}, 3, 3},
        {"the first level as any other",
         [] {
             // Size 1 gives 10 gems and 1 star by the table, but the 3 quality stars take the
             // place of that one star.
             Settings().EnableFirstLevelReward = false;
             BeAt(1);
         },
         1,
         3,
         {10, 3},
         3,
         3},
        {"without quality stars", [] { BeAt(2); }, 3, -1, {30, 3}, 3, 0},
        {"better than last time",
         [] {
             BeAt(2);
             // Only the improvement is paid: 3 stars now, less the 1 from before, gives 2.
             Save().SaveLevelStars("room", 1);
         },
         1,
         3,
         {10, 2},
         3,
         3},
        {"worse than last time",
         [] {
             BeAt(2);
             // A worse result pays no stars, takes none back and leaves the remembered 3 alone.
             Save().SaveLevelStars("room", 3);
         },
         1,
         1,
         {10, 0},
         3,
         3},
        {"a replay",
         [] {
             BeAt(2);
             Save().LevelReplay = true;
             // A replay pays exactly this amount. The row for size 3, 30 gems and 3 stars, is not
             // used.
             Save().LevelAdditionalReward = {7, 1};
         },
         3,
         -1,
         {7, 1},
         3,
         0},
        {"a subscriber",
         [] {
             BeAt(2);
             // A subscriber gets the multiplied gems at once: 10 * 3 * 2 = 60. That leaves a
             // multiplier of 1 to offer. A star factor of 0 keeps the single star.
             Subscribe();
         },
         1,
         -1,
         {60, 1},
         1,
         0},
        {"a subscriber without extra gems",
         [] {
             BeAt(2);
             // A factor of 0 means no extra, not no gems: 10 * 3 = 30.
             Settings().VipGemsFactor = 0;
             Subscribe();
         },
         1,
         -1,
         {30, 1},
         1,
         0},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.Name);
        Begin();
        one.Given();
        const LevelPay pay = Progression::PayReward({.Id = "room", .Size = one.Size}, one.QualityStars);
        EXPECT_EQ(pay.Reward.Gems, one.Reward.Gems);
        EXPECT_EQ(pay.Reward.Stars, one.Reward.Stars);
        EXPECT_EQ(pay.GemsMultiplier, one.Multiplier);
        EXPECT_EQ(Save().GetLevelStars("room"), one.RememberedStars);
        // The second call even brings better quality, yet it must pay nothing and leave the
        // balances where the first call put them.
        EXPECT_EQ(Progression::PayReward({.Id = "room", .Size = one.Size}, 3).Reward, LevelReward{});
        EXPECT_EQ(Save().Get(Currency::Gems), one.Reward.Gems) << "the level pays once";
        EXPECT_EQ(Save().Get(Currency::Stars), one.Reward.Stars);
    }
}

TEST_F(ProgressionTest, EachKindOfLevelHasItsOwnCountAndItsOwnName) {
    const struct {
        LevelType Type;
        bool IsReplay;
        const char* TrackingName;
        int LevelNumber, SortingLevels, NextVipLevel;
    } cases[] = {
        {LevelType::Default, false, "room", 6, 0, 3},         {LevelType::Default, true, "room_replay", 5, 0, 3},
        {LevelType::Sorting, false, "room_sorting", 5, 1, 3}, {LevelType::SpecialEvent, false, "room_event", 5, 0, 3},
        {LevelType::Vip, false, "room_vip", 5, 0, 0},         {LevelType::Vip, true, "room_vip_replay", 5, 0, 0},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.TrackingName);
        Begin();
        const auto level = std::make_shared<LevelSettings>(LevelSettings{.Id = "room", .Type = one.Type});
        Settings().MainLevels = {level};
        // One record four times is enough, as only the length of the list matters for the wrap.
        Settings().VipLevels.assign(4, std::make_shared<LevelSettings>(LevelSettings{.Id = "order"}));
        // Must follow the filling of both lists, so that "room" can be looked up with its type.
        Settings().InitializeLevelDictionaries();
        Save().LevelNumber = 5;
        Save().LastVipLevelNumber = 3;
        Save().LevelName = "room";
        Save().LevelReplay = one.IsReplay;
        // Asked before moving on, which clears the replay flag that the name depends on.
        EXPECT_EQ(GameManager::GetLevelTrackingName(*level), one.TrackingName);

        Progression::MoveToNextLevel();
        EXPECT_EQ(Save().LevelNumber, one.LevelNumber);
        EXPECT_EQ(Save().SortingLevelNumber, one.SortingLevels);
        EXPECT_EQ(Save().LastVipLevelNumber, one.NextVipLevel);
        EXPECT_EQ(Save().LevelName, "");
        EXPECT_FALSE(Save().LevelReplay);
    }
}

TEST_F(ProgressionTest, TheNextLevelTakesTheRecordOfTheCompletedOneOnly) {
    Begin();
    // A record of some other level is left as it is; only the one whose name matches the completed
    // level is emptied.
    for (const auto& [completed, left] : {std::pair{"another", "room"}, {"room", ""}}) {
        Save().CurrentLevel()->LevelSceneName = "room";
        Save().LevelName = completed;
        Progression::MoveToNextLevel();
        EXPECT_EQ(Save().CurrentLevel()->LevelSceneName, left);
    }
}

TEST_F(ProgressionTest, AFullPhoneKeepsNobodyFromTheNextLevel) {
    Begin();
    Save().LevelName = "room";
    // A folder under the name of the temporary file makes every attempt to open that file for
    // writing fail.
    std::filesystem::create_directories(folder + "/gamesave.tmp.json");  // nothing can be written there
    Progression::MoveToNextLevel();
    EXPECT_EQ(Save().LevelName, "");
    // The failure is reported some steps later, while the move to the next level has already
    // succeeded in memory.
    ASSERT_TRUE(engine::StepUntil([&] { return !logged.empty(); }));
    EXPECT_EQ(logged.size(), 1u);
}

TEST_F(ProgressionTest, GiftsAreReachedOneAfterTheOther) {
    Begin();
    Progression::MakeGiftProgressionStep();
    // One step of the two needed: progress 0.5, all of it gained by this last step.
    const GiftProgressData half = Progression::CalculateGiftProgression().value();
    EXPECT_EQ(std::tuple(half.GiftType, half.Progress, half.ProgressDiff), std::tuple(GiftType::TempGift1, 0.5f, 0.5f));
    Progression::MakeGiftProgressionStep();
    EXPECT_THAT(Save().ReachedGifts(), ElementsAre(GiftType::TempGift1));
    EXPECT_EQ(Progression::CalculateGiftProgression().value().GiftType, GiftType::TempGift2);
    // Three of these four steps reach the second gift. The fourth finds no gift left and must not
    // be counted.
    for (int i = 0; i < 4; ++i) Progression::MakeGiftProgressionStep();
    EXPECT_THAT(Save().ReachedGifts(), ElementsAre(GiftType::TempGift1, GiftType::TempGift2));
    EXPECT_FALSE(Progression::CalculateGiftProgression()) << "there are no more";
    EXPECT_EQ(Save().GiftProgressionStep, 0);

    Begin();
    // A step with an empty table must do nothing, as there is not even a last entry to clamp to.
    Settings().GiftsUnlockingProgression.clear();
    Progression::MakeGiftProgressionStep();
    EXPECT_FALSE(Progression::CalculateGiftProgression()) << "there are none at all";
}

}  // namespace
}  // namespace game
