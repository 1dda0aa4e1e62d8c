#include "game/core/analytics/AnalyticsHelper.h"

#include "engine/scene/SceneObject.h"
#include "engine/services/desktop/PhoneLog.h"
#include "game/core/data/Currency.h"
#include "game/level/items/stuff/Stuff.h"
#include "support/ProgramTest.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class AnalyticsHelperTest : public ProgramTest {
protected:
    static void Change(Currency currency, int total, int difference, const std::string& placement) {
        AnalyticsHelper::OnCurrencyChanged(static_cast<int>(currency), total, difference, placement);
    }
};

TEST_F(AnalyticsHelperTest, EachCallSaysWhatThePublisherExpects) {
    using namespace AnalyticsHelper;
    struct {
        void (*play)();
        std::vector<std::string> told;  ///< without "Analytics."
    } cases[] = {
        // Levels end before the next one begins.
        {[] { TrackLevelStarted(5, "tea"), TrackLevelCompleted(40, "tea"), TrackLevelCompleted(40, "tea"); },
         {R"(LevelStarted(5, "tea"))", R"(LevelCompleted(5, 40, "tea"))"}},
        {[] { TrackLevelStarted(5), TrackLevelFailed(9), TrackLevelStarted(5); },
         {"LevelStarted(5)", "LevelFailed(5, 9)", "LevelFailed(5, 0)", "LevelStarted(5)"}},
        {[] { TrackLevelStarted(5), TrackLevelStarted(4); },
         {"LevelStarted(5)", "LevelCompleted(5, 0)", "LevelStarted(4)"}},
        {[] { TrackLevelStarted(5), ResetLevelTracking(), TrackLevelFailed(9), TrackLevelStarted(6); },
         {"LevelStarted(5)", "LevelStarted(6)"}},

        // So do stages, which count from 1 unless they have numbers.
        {[] { TrackLevelStageStarted("boxes"), TrackLevelStageCompleted(); }, {}},
        {[] {
             TrackLevelStarted(5);
             for (const int stage : {-1, -1, 7, -1}) TrackLevelStageStarted("boxes", stage);
             TrackLevelCompleted(40);
         },
         {"LevelStarted(5)", R"(ChunkStarted("boxes", 1))", R"(ChunkStarted("boxes", 2))",
          R"(ChunkStarted("boxes", 7))", R"(ChunkStarted("boxes", 8))", "ChunkCompleted()", "LevelCompleted(5, 40)"}},
        {[] {
             TrackLevelStarted(5), TrackLevelStageStarted("boxes", 3), TrackLevelFailed(9),
                 TrackLevelStageStarted("boxes");
         },
         {"LevelStarted(5)", R"(ChunkStarted("boxes", 3))", "ChunkFailed()", "LevelFailed(5, 9)",
          R"(ChunkStarted("boxes", 1))"}},

        // Amounts come with what there was before, and only with a reason.
        {[] { Change(Currency::Gems, 70, -30, "shop"); }, {R"(SoftCurrencyOutcome(30, 100, "shop"))"}},
        {[] { Change(Currency::Stars, 7, 3, "level"); }, {R"(HardCurrencyIncome(3, 4, "level"))"}},
        {[] { Change(Currency::Tickets, 1, 1, "gift"); }, {R"(Event("tickets_income", 1, 0, "gift"))"}},
        {[] { Change(Currency::Energy, 4, -1, "level"); }, {R"(Event("energy_outcome", 1, 5, "level"))"}},
        {[] { Change(Currency::Gems, 70, 0, "shop"), Change(Currency::Gems, 70, -30, ""); }, {}},
        {[] { Change(Currency::Gems, -10, -2147483647 - 1, "thief"); },
         {R"(SoftCurrencyOutcome(2147483647, 2147483637, "thief"))"}},

        // What happens in a level is told as long as it is open.
        {[] { TrackLevelStarted(5), TrackRoomComplete("bath"), TrackLevelCompleted(1), TrackRoomComplete("bath"); },
         {"LevelStarted(5)", R"(Event("complete_room", 5, 0, "bath"))", "LevelCompleted(5, 1)"}},
        {[] { TrackCollectedItem("gift", "lamp", 2, ItemSource::Adverts), TrackCollectedItem("", "lamp", 1); },
         {R"(Item("gift_lamp", 2, 2))", R"(Item("lamp", 1, 0))"}},
        {[] { VantorKitAnalyticsHelper::TrackItem("gift", "lamp", 2, ItemSource::Free); },
         {R"(Event("item", 2, 1, "lamp", "gift"))"}},
    };
    for (auto& [play, told] : cases) {
        Start();
        play();
        for (std::string& line : told) line.insert(0, "Analytics.");
        EXPECT_EQ(engine::PhoneLog::Lines(), told);
    }
}

TEST_F(AnalyticsHelperTest, NamesWithQuotesLeaveTheRecordWhole) {
    auto& mug = engine::SceneObject::New("mug").Add<Stuff>();
    AnalyticsHelper::TrackLevelStarted(5);
    engine::PhoneLog::Clear();
    AnalyticsHelper::TrackSnap(mug, "the \"old\" kitchen", false);
    EXPECT_THAT(engine::PhoneLog::Lines(), ElementsAre(HasSubstr(R"(the \\\"old\\\" kitchen)")));
}

TEST_F(AnalyticsHelperTest, WhatHasNoNameIsLoggedInstead) {
    AnalyticsHelper::TrackLevelStarted(1);
    engine::PhoneLog::Clear();
    AnalyticsHelper::TrackLevelStageStarted("");
    AnalyticsHelper::TrackRewardedVideoOffer("");
    EXPECT_TRUE(engine::PhoneLog::Lines().empty());
    EXPECT_THAT(logged, ElementsAre(HasSubstr("Trying to log level chunk start without NAME!"),
                                    HasSubstr("AdsPlacement is null or empty.")));
}

TEST_F(AnalyticsHelperTest, ChangesOfAmountsCanBeReadInTheLog) {
    AnalyticsHelper::LogCurrencyOperation(static_cast<int>(Currency::Gems), 70, -30, "shop");
    AnalyticsHelper::LogCurrencyOperation(static_cast<int>(Currency::Stars), 7, 3, "level");
    EXPECT_THAT(told, ElementsAre("[Analytics] Currency track [Gems: 70(-30) :: shop]",
                                  "[Analytics] Currency track [Stars: 7(+3) :: level]"));
}

}  // namespace
}  // namespace game
