/*
 * Takes special events through their life: unlocking, activation, levels that open by the clock,
 * rewards, the end, and the city that stays while the player is in it. The controller works on
 * three shared things, the game settings, the save and a wall clock that the tests set and move by
 * hand. Most tests prepare the settings and the save first and then call Initialize, which picks
 * up the saved event. Later changes come from completed levels or from passing time, and their
 * results are read from the controller and the save. The last tests cover loading of view content,
 * price lists and time texts.
 */
#include "meta/events/SpecialEventsController.h"

#include "engine/assets/Resources.h"
#include "engine/data/Files.h"
#include "engine/data/Records.h"
#include "engine/scene/SceneObject.h"
#include "engine/services/desktop/DesktopNotifications.h"
#include "engine/time/Clock.h"
#include "framework/device/LocalNotificationsService.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/splash/SplashTransition.h"
#include "game/core/splash/SplashTransitionBackground.h"
#include "game/core/start/LocalNotificationsHelper.h"
#include "meta/events/SpecialEventsViewLibrary.h"
#include "meta/events/data/SpecialEventSaveData.h"
#include "meta/home/HomeUtils.h"
#include "meta/home/data/HomeData.h"
#include "support/Described.h"
#include "support/ProgramTest.h"
#include "support/Waiting.h"
#include "ui/localization/LocalizationService.h"

#include <filesystem>

namespace events {
namespace {

using game::GameSaveData;
using game::GameSettings;
using testing::ElementsAre;

const engine::DateTime today(2026, 5, 1, 12, 0, 0, engine::DateTimeKind::Utc);

/// An event that began an hour ago and runs for a day.
class SpecialEventsControllerTest : public ProgramTest {
protected:
    // Leaves the controller uninitialized, so that a test can still change the save or the
    // settings it will read. The event started an hour before the set time and lasts 24 hours,
    // which leaves 23.
    SpecialEventsControllerTest() {
        GameSaveData::Open();
        engine::Clock::Set(today);
        settings->Id = "picnic";
        settings->Duration = 24 * 3600;
        settings->LocationSettings.LevelLockDurations = {60, 600};
        GameSettings::Instance().SpecialEventsSettings.EventsSettings = {settings};
        SetUpLevels(3, 0);
        engine::MergeRecord(SpecialEventsViewLibrary::Instance(), engine::ReadJson(R"({"_settings": [
            {"eventId": "picnic", "_content": "events/WinterCabin"}, {"eventId": "ball", "_content": "events/WinterCabin"}]})"));
        Save().SpecialEvent = std::make_shared<SpecialEventSaveData>(
            SpecialEventSaveData{.id = "picnic", .activationDateTime = today.AddHours(-1)});
    }
    // The clock is shared by the whole program, so it must not keep its set time for the tests
    // that follow.
    ~SpecialEventsControllerTest() override { engine::Clock::Reset(); }

    // Replaces both lists. Level ids count from 0, so three levels end with "level 2", and each
    // reward is named by its index so that a test can tell which one it got.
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
    /// Adds an event that is not running yet.
    static SpecialEventSettings& AddEvent(const std::string& id) {
        // Lasts a minute and has one empty level, which is enough to be offered after the
        // fixture's own event.
        auto event = std::make_shared<SpecialEventSettings>(SpecialEventSettings{.Id = id, .Duration = 60});
        event->LocationSettings.EventLevels.emplace_back();
        GameSettings::Instance().SpecialEventsSettings.EventsSettings.push_back(event);
        return *event;
    }
    // Moves the wall clock by any amount, backwards too, without waiting. The few frames
    // afterwards let the controller notice the new time.
    static void Pass(double seconds) {
        engine::Clock::Advance(engine::TimeSpan::FromSeconds(seconds));
        for (int frame = 0; frame < 3; ++frame) engine::Engine::Step(0.01f);
    }
    // Needs a running event: once it has ended there is no active event to take the location from.
    SpecialEventLocation& Location() { return controller.ActualActiveEvent()->SpecialEventLocation; }
    static GameSaveData& Save() { return *GameSaveData::Instance(); }

    std::shared_ptr<SpecialEventSettings> settings = std::make_shared<SpecialEventSettings>();
    SpecialEventsController& controller = engine::SceneObject::New("Events").Add<SpecialEventsController>();
};

TEST_F(SpecialEventsControllerTest, AnEventLastsUntilItsTimeIsUpOrItsLevelsAreDone) {
    controller.Initialize();
    EXPECT_TRUE(controller.IsSpecialEventLevel("level 2"));
    EXPECT_FALSE(controller.IsSpecialEventLevel("level 3"));
    controller.CompleteEventLocationLevel();
    // The first lock lasts 60 s, counted from the moment the level was completed.
    EXPECT_EQ(controller.ActiveEvent()->SpecialEventLocation.NextLevelUnlockDateTime(), today.AddSeconds(60));
    // The event has now lasted exactly 24 hours, which already counts as over. No frames run here,
    // so it is Initialize that closes the event and records it as completed.
    engine::Clock::Advance(engine::TimeSpan::FromHours(23));
    controller.Initialize();
    EXPECT_FALSE(controller.ActualActiveEvent());
    EXPECT_FALSE(Save().SpecialEvent);
    EXPECT_THAT(Save().CompletedEvents, ElementsAre("picnic"));
}

TEST_F(SpecialEventsControllerTest, ItsCityOutlivesItWhileThePlayerIsThere) {
    controller.Initialize();
    controller.LocationLoaded("EventCityScreen");
    // Completing the last of the three levels ends the event long before its time is up.
    for (int i = 0; i < 3; ++i) controller.CompleteEventLocationLevel();
    EXPECT_FALSE(controller.ActiveEvent());
    // The player is still in the event's city, so its location and levels have to be known until
    // the cached event is cleared.
    EXPECT_TRUE(controller.IsSpecialEventLocationActive() && controller.IsSpecialEventLevel("level 2"));
    controller.ClearCachedSpecialEventIfNeeded();
    EXPECT_FALSE(controller.IsSpecialEventLocationActive());
}

TEST_F(SpecialEventsControllerTest, WhoWaitsForTheNextLevelIsReminded) {
    // Both services must run before the reminder: one delivers it and the other supplies its text.
    framework::LocalNotificationsService::Instance().Run({});
    ui::LocalizationService::Instance().Run();
    controller.Initialize();
    const auto& sent = engine::DesktopNotifications::Current().Sent;
    game::LocalNotificationsHelper::OnEnterBackground();
    EXPECT_TRUE(sent.empty()) << "the first level is open";
    controller.CompleteEventLocationLevel();
    // Going to the background twice must leave one reminder, not two for the same level.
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
    // Copied before the second showing, as the same cover is painted again.
    const engine::Color usual = cover.BackgroundColor();
    controller.LocationLoaded("EventCityScreen");
    splash.Get<game::SplashTransition>()->Show({});
    EXPECT_NE(cover.BackgroundColor(), usual);
}

TEST_F(SpecialEventsControllerTest, AnEventThatTheSettingsHaveForgottenDoesNotRun) {
    // The save still names the event. Initialize has to remove it from there and log its id.
    GameSettings::Instance().SpecialEventsSettings.EventsSettings.clear();
    controller.Initialize();
    EXPECT_FALSE(controller.ActualActiveEvent() || controller.IsSpecialEventTransitionActive());
    EXPECT_FALSE(Save().SpecialEvent);
    EXPECT_THAT(logged, ElementsAre(testing::HasSubstr("picnic")));
}

TEST_F(SpecialEventsControllerTest, RewardsWaitEvenlyUpToTheLastLevel) {
    // The places fit (levels - 1) * k / rewards, rounded, with k from 1. For 12 levels and 5
    // rewards that is 2.2, 4.4, 6.6, 8.8 and 11, giving 2, 4, 7, 9 and 11; a half such as 2.5 goes
    // down to 2. With more rewards than levels some of them share a level.
    const struct {
        int Levels, Rewards;
        std::vector<int> Places;  ///< of the levels with a reward, the first reward's first
    } cases[] = {{10, 3, {3, 6, 9}}, {12, 5, {2, 4, 7, 9, 11}}, {6, 4, {1, 2, 4, 5}}, {3, 5, {0, 1, 2}}, {2, 0, {}},
                 {0, 2, {}}};
    for (const auto& one : cases) {
        SCOPED_TRACE(testing::Message() << one.Levels << " levels, " << one.Rewards << " rewards");
        SetUpLevels(one.Levels, one.Rewards);
        // Fresh progress for each case, so the levels completed in one don't count in the next.
        SpecialEventLocation location(settings, std::make_shared<SpecialEventLocationSaveData>());
        std::vector<int> places;
        for (int level = 0; level < one.Levels; ++level) {
            location.CompleteActiveLevel();
            if (location.GetCurrentReward()) places.push_back(level);
        }
        EXPECT_EQ(places, one.Places);
        // The last level always brings the last reward, even where several rewards fall on it.
        if (!places.empty()) EXPECT_EQ(location.GetCurrentReward()->RewardName, std::to_string(one.Rewards - 1));
    }
}

TEST_F(SpecialEventsControllerTest, TheClockEndsTheEventAndTheNextOneUnlocks) {
    AddEvent("ball");
    controller.Initialize();
    EXPECT_FALSE(controller.IsUnlockSpecialEventAvailable());
    // One second short of the 23 hours that are left, so the event must still run. The next second
    // ends it and makes room for the one that waits.
    Pass(23 * 3600 - 1);
    ASSERT_TRUE(controller.ActiveEvent());
    Pass(1);
    EXPECT_FALSE(controller.ActualActiveEvent());
    EXPECT_THAT(controller.UnlockedEvents(), ElementsAre("ball"));
}

TEST_F(SpecialEventsControllerTest, OnlyOneEventRunsUntilItsLocationIsLeft) {
    // Without a saved event nothing runs, and "picnic" has to be activated like any other.
    Save().SpecialEvent = nullptr;
    AddEvent("ball");
    controller.Initialize();
    controller.ActivateSpecialEvent("picnic", true, false);
    EXPECT_THAT(controller.UnlockedEvents(), ElementsAre("ball"));
    controller.ActivateSpecialEvent("ball", false, false);
    EXPECT_EQ(Save().SpecialEvent->id, "picnic");
    // It was activated just now, so its full day has to pass, unlike in the tests where an hour is
    // already gone.
    Pass(24 * 3600);
    controller.ActivateSpecialEvent("ball", false, false);
    EXPECT_FALSE(controller.ActiveEvent()) << "the ended event's location is still open";
    controller.ClearCachedSpecialEventIfNeeded();
    controller.ActivateSpecialEvent("ball", false, false);
    EXPECT_EQ(Save().SpecialEvent->id, "ball");
}

TEST_F(SpecialEventsControllerTest, AnEventUnlocksOnceItsObjectsHaveSkins) {
    Save().SpecialEvent = nullptr;
    // The event asks for a skin on one object in one home. The steps below supply the home, the
    // object and the skin in turn, and each missing piece must read as "not yet" without failing.
    settings->UnlockConditions = {{.HomeId = "home", .ObjectId = "sofa"}};
    // The conditions are judged when the controller is told to look for the next event, so the
    // lambda does that before it asks.
    const auto isUnlocked = [this] {
        controller.UnlockNextSpecialEventIfNeededAndPossible();
        return controller.IsUnlockSpecialEventAvailable();
    };
    EXPECT_FALSE(isUnlocked()) << "unknown home";
    const auto home = Save().GetHomeData("home", true);
    EXPECT_FALSE(isUnlocked()) << "unknown object";
    home::MapObjectData& sofa = *home->GetObjectData("sofa", true);
    EXPECT_FALSE(isUnlocked()) << "no skin";
    sofa.SelectedSkinId = "red";
    EXPECT_TRUE(isUnlocked());
    EXPECT_FALSE(controller.IsSpecialEventAvailable("picnic")) << "there is no view content to offer it with";
    Save().CompletedEvents.insert("picnic");
    // A completed event isn't unlocked again, though its conditions still hold.
    EXPECT_FALSE(isUnlocked());
}

TEST_F(SpecialEventsControllerTest, ALevelUnlocksByTheWallClockWhicheverWayItJumps) {
    controller.Initialize();
    int unlocks = 0;
    // Adds one only if the level is really open at the moment of the call, so a notice that came
    // too early would be missing from the count.
    Location().LevelUnlocked.Add([&](SpecialEventLocation& location) { unlocks += location.IsLevelUnlocked(); });
    controller.CompleteEventLocationLevel();
    Pass(59.9);
    EXPECT_FALSE(Location().IsLevelUnlocked());
    Pass(0.1);
    EXPECT_EQ(unlocks, 1);
    // The lock compares the unlock time with the current time, so a clock set back closes the
    // level again. Passing that time once more raises a second notice.
    Pass(-30);
    EXPECT_FALSE(Location().IsLevelUnlocked());
    Pass(31);
    EXPECT_EQ(unlocks, 2);

    // The second lock lasts 600 s. With 590 taken off only 10 remain, and 11 s are enough.
    controller.CompleteEventLocationLevel();
    Location().ChangeNextLevelUnlockDateTime(-590);
    Pass(11);
    EXPECT_EQ(unlocks, 3) << "a video took 590 of the 600 seconds off";
}

TEST_F(SpecialEventsControllerTest, APaidUnlockSurvivesARestartAndAClockSetBack) {
    controller.Initialize();
    controller.CompleteEventLocationLevel();
    Location().UnlockLevel();
    // Without the payment the level would now be closed for 90 s: the 60 of its lock and the 30 by
    // which the clock went back.
    Pass(-30);
    EXPECT_TRUE(Location().IsLevelUnlocked());
    // Stands for a restart. The controller reads the save again, so the payment must have been
    // stored there.
    controller.Deinit();
    controller.Initialize();
    EXPECT_TRUE(Location().IsLevelUnlocked());
}

TEST_F(SpecialEventsControllerTest, AnEarnedRewardStaysOwedUntilItIsGranted) {
    settings->Rewards = {{.RewardSkinId = "sledge"}};
    controller.Initialize();
    for (int i = 0; i < 3; ++i) controller.CompleteEventLocationLevel();
    ASSERT_FALSE(controller.ActualActiveEvent());

    const engine::DataValue file = engine::WriteRecord(Save());
    // Emptied before loading, so that a reward found afterwards can only come from the written
    // record.
    Save().OwedEventRewards = nullptr;
    engine::LoadRecord(Save(), file);
    // The debt has to carry all it needs by itself, as the event may be gone from the settings by
    // the time it is paid.
    GameSettings::Instance().SpecialEventsSettings.EventsSettings.clear();
    const auto reward = controller.NextOwedReward();
    ASSERT_TRUE(reward);
    controller.GrantRewardIfOwed(*reward);
    EXPECT_EQ(home::HomeUtils::GetCurrentHomeData()->GetObjectSkinData("sledge", true)->IsAvailable, true);
    // Granting settles the debt, so the same reward can't be claimed twice.
    EXPECT_FALSE(controller.NextOwedReward());
}

TEST_F(SpecialEventsControllerTest, NothingOfAnEventReachesTheSaveThatReplacesIt) {
    controller.Initialize();
    controller.LocationLoaded("EventCityScreen");
    // The time runs out while the player is in the event's city, so the ended event stays cached.
    Pass(24 * 3600);
    ASSERT_TRUE(controller.CachedActiveEvent());
    // The save is exchanged between Deinit and Initialize. The cached event belongs to the old
    // save and must be gone afterwards, and the new save, which has completed nothing, gets the
    // event offered afresh.
    controller.Deinit();
    Save().SpecialEvent = nullptr;
    Save().CompletedEvents.clear();
    controller.Initialize();
    EXPECT_FALSE(controller.IsSpecialEventLocationActive());
    EXPECT_THAT(controller.UnlockedEvents(), ElementsAre("picnic"));
}

using SpecialEventContentTest = ProgramTest;

TEST_F(SpecialEventContentTest, AnOfferWaitsForTheViewContentOfItsOwnEvent) {
    // The content is copied so that the test can write its own files into it. The path has to
    // change before the program starts.
    std::filesystem::copy(content, folder + "/content", std::filesystem::copy_options::recursive);
    content = folder + "/content";
    engine::Files::WriteText(
        content + "/settings/SpecialEventsViewLibrary.json",
        R"({"_settings": [{"eventId": "a", "_content": "A"}, {"eventId": "b", "_content": "B"}]})");
    // Each content carries its own name as a level id, which later shows whose content was loaded.
    for (const std::string name : {"A", "B"})
        engine::Files::WriteText(
            content + "/settings/" + name + ".json",
            R"({"type": "SpecialEventViewContent", "previews": [{"levelId": ")" + name + R"("}]})");
    Start();
    GameSaveData::Open();
    // The first event has no view settings at all. It must be passed over silently, so the first
    // one on offer is "a".
    engine::MergeRecord(GameSettings::Instance(), engine::ReadJson(R"({"_specialEventsSettings": {"_eventsSettings": [
            {"_id": "from a newer version"}, {"_id": "a"}, {"_id": "b"}]}})"));
    auto& controller = engine::SceneObject::New("Events").Add<SpecialEventsController>();
    // Content is loaded over several steps, so the first event on the list must not be ready at
    // once. An empty string means that it never arrived.
    const auto offered = [&] {
        const std::string first = controller.UnlockedEvents().front();
        EXPECT_FALSE(controller.IsSpecialEventAvailable(first));
        if (!engine::StepUntil([&] { return controller.IsSpecialEventAvailable(first); })) return std::string();
        return controller.ViewContentOf(first)->previews.at(0).levelId;
    };

    // The first event leaves the list while its content is in flight, and later comes back.
    controller.Initialize();
    GameSaveData::Instance()->CompletedEvents = {"a"};
    controller.UnlockNextSpecialEventIfNeededAndPossible();
    EXPECT_EQ(offered(), "B");
    GameSaveData::Instance()->CompletedEvents.clear();
    // "a" is first again and its content has to be loaded once more; what was loaded for "b" must
    // not be offered in its place.
    controller.UnlockNextSpecialEventIfNeededAndPossible();
    EXPECT_EQ(offered(), "A");

    // A host in a building offers the second.
    EXPECT_FALSE(controller.IsSpecialEventAvailable("b"));
    // Asked for by id, the content of a later event is loaded although another heads the list. It
    // takes the place of the content held for "a".
    controller.PrepareOffer("b");
    EXPECT_TRUE(engine::StepUntil([&] { return controller.IsSpecialEventAvailable("b"); }));
    EXPECT_FALSE(controller.ViewContentOf("a"));
    EXPECT_THAT(logged, testing::IsEmpty());
}

TEST(SpecialEventsSettingsTest, TheLastEntryOfAListServesAllLaterLevels) {
    // The price index is the number of completed levels less one, kept within the list: 0 and 1
    // completed give 10, 2 gives 20, and from 3 on it is 30. An empty list, as for the lock
    // durations here, gives 0.
    const SpecialEventLocationSettings location{.LevelUnlockPrices = {10, 20, 30}};
    for (const auto& [completed, price] : {std::pair{0, 10}, {1, 10}, {2, 20}, {3, 30}, {9, 30}})
        EXPECT_EQ(location.GetLevelUnlockPrice(completed), price) << completed;
    EXPECT_EQ(location.GetLevelLockDuration(2), 0);
}

TEST(SpecialEventsTimeTest, AnyPositiveSpanShowsTotalHours) {
    // 108245 s are 30 hours (108000), 4 minutes (240) and 5 seconds. The hours run past 24 and are
    // shown even when they are zero; only an empty span falls back to the short form.
    const std::pair<int, const char*> cases[] = {{108245, "30:04:05"}, {307, "00:05:07"}, {0, "00:00"}};
    for (const auto& [seconds, text] : cases)
        EXPECT_EQ(SpecialEventsController::GetFormattedTime(engine::TimeSpan::FromSeconds(seconds)), text);
}

}  // namespace
}  // namespace events
