#include "meta/events/SpecialEventsController.h"

#include "engine/assets/Resources.h"
#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/desktop/DesktopNotifications.h"
#include "framework/device/LocalNotificationsService.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/splash/SplashTransition.h"
#include "game/core/splash/SplashTransitionBackground.h"
#include "game/core/start/LocalNotificationsHelper.h"
#include "meta/events/data/SpecialEventSaveData.h"
#include "support/Described.h"
#include "support/ProgramTest.h"
#include "ui/localization/LocalizationService.h"

namespace events {
namespace {

using game::GameSaveData;
using game::GameSettings;
using testing::ElementsAre;

const engine::DateTime today(2026, 5, 1, 12, 0, 0, engine::DateTimeKind::Utc);

/// An event that began an hour ago and runs for a day.
class SpecialEventsControllerTest : public ProgramTest {
protected:
    SpecialEventsControllerTest() {
        GameSaveData::Open();
        engine::Clock::Set(today);
        settings->Id = "picnic";
        settings->Duration = 24 * 3600;
        settings->LocationSettings.LevelLockDurations = {60, 600};
        GameSettings::Instance().SpecialEventsSettings.EventsSettings = {settings};
        SetUpLevels(3, 0);
        Save().SpecialEvent = std::make_shared<SpecialEventSaveData>(
            SpecialEventSaveData{.id = "picnic", .activationDateTime = today.AddHours(-1)});
    }
    ~SpecialEventsControllerTest() override { engine::Clock::Reset(); }

    void SetUpLevels(int levels, int rewards) {
        settings->LocationSettings.EventLevels.assign(static_cast<std::size_t>(levels), {});
        for (int i = 0; i < levels; ++i) {
            auto level = std::make_shared<game::LevelSettings>();
            level->Id = "level " + std::to_string(i);
            settings->LocationSettings.EventLevels[static_cast<std::size_t>(i)].Level = level;
        }
        settings->Rewards.clear();
        for (int i = 0; i < rewards; ++i) settings->Rewards.push_back({.RewardName = std::to_string(i)});
    }
    static GameSaveData& Save() { return *GameSaveData::Instance(); }

    std::shared_ptr<SpecialEventSettings> settings = std::make_shared<SpecialEventSettings>();
    SpecialEventsController& controller = engine::SceneObject::New("Events").Add<SpecialEventsController>();
};

TEST_F(SpecialEventsControllerTest, AnEventLastsUntilItsTimeIsUpOrItsLevelsAreDone) {
    controller.Initialize();
    EXPECT_TRUE(controller.IsSpecialEventLevel("level 2"));
    EXPECT_FALSE(controller.IsSpecialEventLevel("level 3"));
    controller.CompleteEventLocationLevel();
    EXPECT_EQ(controller.ActiveEvent()->SpecialEventLocation.NextLevelUnlockDateTime(), today.AddSeconds(60));
    engine::Clock::Advance(engine::TimeSpan::FromHours(23));
    controller.Initialize();
    EXPECT_FALSE(controller.ActualActiveEvent());
    EXPECT_FALSE(Save().SpecialEvent);
    EXPECT_THAT(Save().CompletedEvents, ElementsAre("picnic"));
}

TEST_F(SpecialEventsControllerTest, ItsCityOutlivesItWhileThePlayerIsThere) {
    controller.Initialize();
    controller.LocationLoaded("EventCityScreen");
    for (int i = 0; i < 3; ++i) controller.CompleteEventLocationLevel();
    EXPECT_FALSE(controller.ActiveEvent());
    EXPECT_TRUE(controller.IsSpecialEventLocationActive() && controller.IsSpecialEventLevel("level 2"));
    controller.ClearCachedSpecialEventIfNeeded();
    EXPECT_FALSE(controller.IsSpecialEventLocationActive());
}

TEST_F(SpecialEventsControllerTest, WhoWaitsForTheNextLevelIsReminded) {
    framework::LocalNotificationsService::Instance().Run({});
    ui::LocalizationService::Instance().Run();
    controller.Initialize();
    const auto& sent = engine::DesktopNotifications::Current().Sent;
    game::LocalNotificationsHelper::OnEnterBackground();
    EXPECT_TRUE(sent.empty()) << "the first level is open";
    controller.CompleteEventLocationLevel();
    for (int pause = 0; pause < 2; ++pause) game::LocalNotificationsHelper::OnEnterBackground();
    ASSERT_EQ(sent.size(), 1);
    EXPECT_EQ(sent.begin()->first, 1000);
    EXPECT_EQ(sent.begin()->second.Notification.FireTime, today.AddSeconds(60));
    EXPECT_EQ(sent.begin()->second.Notification.Title, "event_notification_header_key");
}

TEST_F(SpecialEventsControllerTest, TheWayToItsCityLooksDifferent) {
    controller.Initialize();
    engine::SceneObject& splash = engine::Clone(*engine::Resources::Load<engine::SceneObject>("ui/LoadingSplash"));
    const auto& cover = engine::Find<game::SplashTransitionBackground>(splash, "Pattern");
    splash.Get<game::SplashTransition>()->Show({});
    const engine::Color usual = cover.BackgroundColor();
    controller.LocationLoaded("EventCityScreen");
    splash.Get<game::SplashTransition>()->Show({});
    EXPECT_NE(cover.BackgroundColor(), usual);
}

TEST_F(SpecialEventsControllerTest, AnEventThatTheSettingsHaveForgottenDoesNotRun) {
    GameSettings::Instance().SpecialEventsSettings.EventsSettings.clear();
    controller.Initialize();
    EXPECT_FALSE(controller.ActualActiveEvent() || controller.IsSpecialEventTransitionActive());
}

TEST_F(SpecialEventsControllerTest, RewardsWaitEvenlyUpToTheLastLevel) {
    const struct {
        int Levels, Rewards;
        std::vector<int> Places;  ///< of the levels with a reward, the first reward's first
    } cases[] = {{10, 3, {3, 6, 9}}, {12, 5, {2, 4, 7, 9, 11}}, {6, 4, {1, 2, 4, 5}}, {3, 5, {0, 1, 2}}, {2, 0, {}}};
    for (const auto& one : cases) {
        SCOPED_TRACE(testing::Message() << one.Levels << " levels, " << one.Rewards << " rewards");
        SetUpLevels(one.Levels, one.Rewards);
        auto data = std::make_shared<SpecialEventSaveData>();
        SpecialEventLocation location(settings, data);
        std::vector<int> places;
        for (int level = 0; level < one.Levels; ++level) {
            location.CompleteActiveLevel();
            if (location.GetCurrentReward()) places.push_back(level);
        }
        EXPECT_EQ(places, one.Places);
        if (one.Rewards > 0) EXPECT_EQ(location.GetCurrentReward()->RewardName, std::to_string(one.Rewards - 1));
    }
}

}  // namespace
}  // namespace events
