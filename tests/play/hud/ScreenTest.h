/*
 * Starts the game in one plain level for tests of screens, and offers helpers that read texts,
 * take pictures and steer the subscription. Subscribe comes before StartInLevel, EndSubscription
 * after it. TearDown restores the clock and fails a test that has logged anything.
 */
#pragma once

#include "engine/services/desktop/DesktopAdverts.h"
#include "engine/time/Clock.h"
#include "engine/ui/Text.h"
#include "play/PlayTest.h"

namespace game {

/// Opens screens above a level that has nothing to teach and nothing to offer.
class ScreenTest : public PlayTest {
protected:
    // Both extras are pasted into JSON objects behind an existing member, so a non-empty one must
    // begin with a comma.
    void StartInLevel(const std::string& moreSettings = "", const std::string& moreSave = "") {
        StartGame(R"({ "_mainLevels": [{ "_id": "PracticeRoom" }])" + moreSettings + "}",
                  (R"({ "LevelName": "PracticeRoom")" + moreSave + "}").c_str());
        Save().Set(Currency::Tickets, 0, "test");
    }
    /// Call it before the game starts.
    static void Subscribe() { engine::DesktopPublisher::Current().SubscriptionExpirySeconds = 2'000'000'000; }
    // One second past the expiry that Subscribe sets.
    static void EndSubscription() { engine::Clock::Set(engine::DateTime::FromUnixSeconds(2'000'000'001)); }
    static std::string TextOf(std::string_view path) {
        const engine::SceneObject* object = engine::Fingers::Find(path);
        // An object that is found must carry a Text itself.
        return object ? object->Get<engine::Text>()->Value() : "(not shown)";
    }
    static void PictureAfter(float seconds, const std::string& name) {
        engine::Fingers::Wait(seconds);
        engine::Fingers::Picture("economy/" + name);
    }
    void TearDown() override {
        engine::Clock::Reset();
        EXPECT_THAT(logged, testing::IsEmpty());
    }
};

}  // namespace game
