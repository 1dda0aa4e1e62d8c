/*
 * Gives the tests of a limited-time event a ready save, shortcuts through its screens and control
 * over the clock. StartWithUnlockedEvent composes the save, RunningEvent can add an event in
 * progress to it, and StartInLocation uses both and enters the event's own location. From there
 * tests start and win levels, let time pass and read the state of the rooms from the strip. Locked
 * rooms and the end of the event depend on the clock, which SetUp takes over and TearDown
 * releases.
 */
#pragma once

#include "engine/time/Clock.h"
#include "engine/ui/Text.h"
#include "meta/events/SpecialEventsController.h"
#include "meta/home/data/HomeData.h"
#include "play/city/CityPlayTest.h"

#include <string>

namespace events {

/// Plays the shipped event, starting in the city with the purchase that unlocks it.
class EventPlayTest : public city::CityPlayTest {
protected:
    // Three days, which the offer shows as 72:00:00.
    static constexpr double eventSeconds = 3 * 24 * 3600;

    void SetUp() override { engine::Clock::Set(engine::Clock::UtcNow()); }
    void TearDown() override {
        // A leftover log entry fails the test, so one that provokes errors has to clear the list
        // itself.
        EXPECT_THAT(logged, testing::IsEmpty());
        engine::Clock::Reset();
    }

    /// `members` are further members of the save, each followed by a comma.
    void StartWithUnlockedEvent(const std::string& members = "", const std::string& remoteConfig = "{}") {
        // The members are pasted in right after the opening brace, hence their trailing comma. The
        // selected plants skin is the purchase that unlocks the event.
        StartInCity(remoteConfig, "{" + members + R"( "_currencies": [500, 5, 3, 10], "_homeData": [{ "_id": "home-02",
            "OpenedOnLevel": -9, "_zonesData": { "h1-living": { "IsActive": true, "StoryProgressionValue": 1 } }, "_objectsData": { "h1-living/plants": { "SelectedSkinId": "h1-living/plants/1" } } }] })");
    }
    /// The event has just begun, and its levels so far were completed `secondsAgo`.
    static std::string RunningEvent(int completedLevels, double secondsAgo = 10'000) {
        // Taken once, so both times in the save share one origin. A wait of 1800 s is enough to
        // open the second room and 7200 s the third: the default of 10'000 s finds the next room
        // open, 0 finds it locked.
        const engine::DateTime now = engine::Clock::UtcNow();
        return R"("SpecialEvent": { "id": "winter_cabin", "activationDateTime": ")" + now.ToString() +
               R"(", "locationSaveData": { "completedLevelsCount": )" + std::to_string(completedLevels) +
               R"(, "lastCompletedLevelDateTime": ")" + now.AddSeconds(-secondsAgo).ToString() + R"(" } },)";
    }
    void StartInLocation(int completedLevels, double secondsAgo = 10'000, const std::string& remoteConfig = "{}") {
        StartWithUnlockedEvent(RunningEvent(completedLevels, secondsAgo), remoteConfig);
        Save().Tutorials().SpecialEventTapToStart = false;
        game::TapWhenReady("Event/Icon/Button");
        ASSERT_TRUE(SeesLocation());
    }
    void WithoutGraphics() {
        // The display is chosen before the restart. Call this ahead of a start, as a running game
        // ends here.
        display = engine::Display::Headless;
        Restart();
        SetUp();
    }

    [[nodiscard]] static bool SeesLocation() {
        if (!Fingers::Sees("Controls/Play")) return false;
        Fingers::Wait(0.6f);  // the transit shadow lifts
        return true;
    }
    static void StartActiveLevel() {
        game::TapWhenReady("Controls/Play");
        game::TapWhenReady("Default/Start");
        ASSERT_TRUE(IsLevelStarted());
    }
    /// Without playing it.
    static void WinLevel() {
        Fingers::Wait(1);
        game::GameManager::Instance()->CompleteLevel(true, {}, 2, false);
        game::TakeReward();
    }
    static void Pass(double seconds) {
        // The clock jumps first, then 0.1 s of play lets the game notice. Negative seconds set the
        // clock back.
        engine::Clock::Advance(engine::TimeSpan::FromSeconds(seconds));
        Fingers::Wait(0.1f);
    }

    static SpecialEventsController& Events() { return *SpecialEventsController::Instance(); }
    // Needs an active event: once it is over, ActualActiveEvent is null.
    static SpecialEventLocation& Location() { return Events().ActualActiveEvent()->SpecialEventLocation; }
    /// The names of the states that are switched on below an object, from left to right.
    static std::string ShownStates(std::string_view root = "Strip/Content") {
        std::string shown;
        // Looks at the direct children of each button and adds the names of the active ones. Three
        // rooms with the first one done read "Completed Unlocked Locked"; two states active on one
        // button would lengthen the list and fail the comparison.
        for (const auto* button : Fingers::Find(root)->AllBelow<ui::ZephraButton>())
            for (const engine::Transform* state : button->GetTransform().Children())
                for (const std::string name : {"Completed", "Unlocked", "Waiting", "Locked"})
                    if (state->Owner().Name() == name && state->Owner().IsActive())
                        shown += (shown.empty() ? "" : " ") + name;
        return shown;
    }
    static std::string TextOf(std::string_view path) { return Fingers::Find(path)->Get<engine::Text>()->Value(); }
    static bool HasSnowmanAndSofa() {
        // Both halves of the event's reward, the item and the sofa skin.
        return Save().CollectedStuff().contains(engine::Guid::Parse("77bc24fd-2a13-47e4-9908-9fd53a5cd1f3")) &&
               Save().GetHomeData("home-02")->GetObjectSkinData("h1-living/sofa/4", true)->IsAvailable;
    }
};

}  // namespace events
