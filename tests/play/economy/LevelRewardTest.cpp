/*
 * Checks that the reward of a level is paid exactly once, wherever the game stops between the end
 * of the level and the gifts. A table of moments drives both tests: ReachMoment wins a level and
 * goes on to one of them, the game is then killed or restarted, and ExpectPaidOnce compares the
 * save with the amounts it started from.
 */
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "play/PlayTest.h"

#include <functional>
#include <ostream>

namespace game {
namespace {

using engine::Fingers;
using testing::SizeIs;

/// A moment between the end of a level and the next place.
struct Moment {
    const char* Name;
    std::function<void()> Reach;
    // 3 where the video for a multiplied reward is watched.
    int GemsFactor = 1;
};

// Lets a failed test print the name and not the bytes of the struct.
void PrintTo(const Moment& moment, std::ostream* stream) { *stream << moment.Name; }

const Moment moments[] = {
    {"AnAdvertPausesTheGameBeforeTheResultIsShown", [] { ASSERT_TRUE(Fingers::Sees("NoAdsScreen/Continue")); }},
    {"OnTheResultScreen", [] { ASSERT_TRUE(Fingers::Sees("Result/Panel")); }},
    {"TheRewardFlies", [] { TapWhenReady("Panel/Continue"); }},
    {"AMultipliedRewardFlies", [] { TapWhenReady("Multiply/Video"); }, 3},
    {"AtTheGifts",
     [] {
         TakeReward();
         ASSERT_TRUE(Fingers::Sees("Gifts/Stage"));
     }},
    {"AGiftBoxOpens",
     [] {
         TakeReward();
         TapWhenReady("Gifts/Open");
         Fingers::Wait(0.5f);
     }},
};

/// Each test ends the game at one of the moments.
class LevelRewardTest : public PlayTest, public testing::WithParamInterface<Moment> {
protected:
    void ReachMoment() {
        // The second room is the first one whose stars count, and adverts begin at level 3.
        StartGame("{}", R"({ "LevelName": "ChildRoom", "LevelNumber": 3, "_currencies": [100, 5, 0, 10],
                             "_completedLevels": ["TeaCorner_001_tutorial"] })");
        ASSERT_TRUE(Fingers::Sees("Level/Attic", 60));
        // Ends the level as won with three stars, without playing it.
        GameManager::Instance()->CompleteLevel(true, {}, 3, false);
        GetParam().Reach();
    }
    // The save began with 100 gems, 5 stars and level 3. A reward paid twice would show as 11
    // stars, a lost one as 5. The empty level name shows that no level is left to resume.
    static void ExpectPaidOnce() {
        EXPECT_EQ(Save().Get(Currency::Gems),
                  100 + GetParam().GemsFactor * GameSettings::Instance().GetLevelReward(1).Gems);
        EXPECT_EQ(Save().Get(Currency::Stars), 5 + 3);
        EXPECT_EQ(Save().GetLevelStars("ChildRoom"), 3);
        EXPECT_EQ(Save().LevelNumber, 4);
        EXPECT_EQ(Save().LevelName, "");
    }
};

TEST_P(LevelRewardTest, ComesOnceWhenThePhoneKillsTheGame) {
    ReachMoment();
    engine::Engine::Pause(true);
    Kill();
    Restart();
    StartGame();
    ExpectPaidOnce();
    // Where a box was already opened, its gift is in the save; otherwise it is still owed and
    // opens now. Either way one item results, and taking it must not pay the gems again.
    if (Save().CollectedStuff().empty()) OpenGifts();
    EXPECT_TRUE(SeesHome());
    EXPECT_THAT(Save().CollectedStuff(), SizeIs(1));
    ExpectPaidOnce();
}

TEST_P(LevelRewardTest, ComesOnceWhenThePlayerQuitsTwice) {
    ReachMoment();
    // The second round catches a payment that is repeated with each start.
    for (int start = 0; start < 2; ++start) {
        Restart();
        StartGame();
        ExpectPaidOnce();
    }
}

INSTANTIATE_TEST_SUITE_P(, LevelRewardTest, testing::ValuesIn(moments),
                         [](const auto& test) { return test.param.Name; });

}  // namespace
}  // namespace game
