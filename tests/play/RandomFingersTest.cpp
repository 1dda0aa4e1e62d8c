/*
 * Plays the game headless with random taps, drags, pinches and back presses from several starting
 * points, and fails on a logged exception or a negative currency. Launch starts or restarts the
 * game; Touch picks one gesture, and Misbehave now and then disturbs time, network, adverts or
 * purchases, or kills the game. One generator, seeded once per test, feeds both the gestures and
 * the game's own seed, so the order of random calls decides the run. In the end the game is
 * launched a day later and has to lead into a level that can be finished.
 */
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/data/Records.h"
#include "engine/services/desktop/DesktopAdverts.h"
#include "engine/services/desktop/DesktopDevice.h"
#include "engine/services/desktop/DesktopStore.h"
#include "game/core/flow/GameManager.h"
#include "play/PlayTest.h"
#include "play/journey/HomePlayer.h"
#include "support/HomeSaves.h"

#include <cstdlib>
#include <random>

namespace game {
namespace {

using engine::Fingers;
using engine::Vector2;
using testing::IsEmpty;

/// A point of the game at which a run begins.
struct StartingPoint {
    const char* Name;
    // Levels done in the order of MainLevels. With 0, SaveAt builds no save and the other fields
    // have no effect.
    int CompletedLevels = 0;
    const char* HomeStep = "";  ///< the first one not done; empty: the home is finished
    const char* RunningLevel = "";
};

const StartingPoint startingPoints[] = {
    {"NewPlayer"},
    {"LivingRoom", 2, "h1-living/floor"},
    {"FinishedHome", 4},
    {"PackingAndDecorating", 1, "h1-living/floor", "ChildRoom"},
    {"Sorting", 4, "", "Fridge"},
    {"SeveralRooms", 4, "", "Bedroom"},
};

// GoogleTest finds this by argument-dependent lookup and prints the name in place of the raw bytes
// of the struct.
void PrintTo(const StartingPoint& point, std::ostream* stream) { *stream << point.Name; }

// atoi gives 0 for text that is no number, so such a value does not fall back to the default: as a
// touch count it skips the whole loop.
int FromEnvironment(const char* name, int otherwise) {
    const char* value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
}

/// Touches the game at random while the phone misbehaves. DWELLORY_RANDOM_SEED and DWELLORY_RANDOM_TOUCHES make other
/// and longer runs.
class RandomFingersTest : public PlayTest, public testing::WithParamInterface<StartingPoint> {
protected:
    RandomFingersTest() { display = engine::Display::Headless; }

    // Used for the first start, for a kill and for the next day. The exceptions list belongs to
    // the fixture, so it keeps what earlier launches within the same test reported.
    void Launch(engine::DateTime now, const std::string& save = "") {
        Restart();
        engine::Clock::Set(now);
        // The game's seed, 0 to 999999, comes from the test's own generator, so one environment
        // seed governs both.
        engine::Random::Seed(Below(1'000'000));
        engine::Log::Message.Add([this](std::string_view text, std::string_view, engine::LogLevel level) {
            if (level == engine::LogLevel::Exception) exceptions.emplace_back(text);
        });
        // StartGame expects a clean log, which a damaged save would not leave.
        logged.clear();
        StartGame("{}", save.empty() ? nullptr : save.c_str());
    }

    static std::string SaveAt(const StartingPoint& point) {
        if (point.CompletedLevels == 0) return "";
        std::string levels;
        // Joins quoted ids with commas: for two levels a and b it yields "a","b", ready to stand
        // between the brackets below.
        for (int i = 0; i < point.CompletedLevels; ++i)
            levels += (i > 0 ? ",\"" : "\"") + GameSettings::Instance().MainLevels.at(i)->Id + '"';
        GameSaveData save;
        engine::LoadRecord(save, engine::ReadJson(home::SaveBefore(point.HomeStep)));
        engine::MergeRecord(save, engine::ReadJson(R"({"_completedLevels": [)" + levels + "]}"));
        // The level after the completed ones: 4 done makes this 5. It is set after the load and
        // the merge, so neither can overwrite it.
        save.LevelNumber = point.CompletedLevels + 1;
        save.LevelName = point.RunningLevel;
        return engine::WriteJson(engine::WriteRecord(save));
    }

    // Each branch takes the share between its limit and the one before: 30% controls, 25%
    // colliders, 7% anywhere, 26% drags, and 4% each for pinch, second finger and back. A roll of
    // 57, for example, taps anywhere.
    void Touch() {
        const int roll = Below(100);
        if (roll < 30)
            Fingers::Tap(SomeControl());
        else if (roll < 55)
            Fingers::Tap(SomeCollider());
        else if (roll < 62)
            Fingers::Tap(Anywhere());
        else if (roll < 88)
            Drag();
        else if (roll < 92)
            Pinch();
        else if (roll < 96)
            TapWhileHolding();
        else
            Fingers::Back();
        // After the other two thirds the next touch follows at once, so it can land while
        // something still moves.
        if (OneIn(3)) CarefulFingers::Watch(0.5f);
    }

    // The seven cases are equally likely. What it does to adverts, network and store is not undone
    // here, so later touches meet combinations of them.
    void Misbehave() {
        auto& adverts = engine::DesktopAdverts::Current();
        switch (Below(7)) {
            case 0:
                engine::Engine::Pause(true);
                engine::Clock::Advance(engine::TimeSpan::FromSeconds(Below(3600)));
                return engine::Engine::Pause(false);
            // The time is read before Launch restarts anything, so the new run goes on from the
            // game's present moment and not from the first date.
            case 1: return Launch(engine::Clock::UtcNow());  // killed, with no chance to save
            // Gives -12 to 47 hours, so the clock can also run backwards: a draw of 5 sets it back
            // by 7 hours.
            case 2: return engine::Clock::Advance(engine::TimeSpan::FromHours(Below(60) - 12));
            case 3:
                engine::DesktopDevice::Current().Network =
                    OneIn(2) ? engine::Reachability::None : engine::Reachability::LocalNetwork;
                return;
            case 4: adverts.AreReady = !adverts.AreReady; return;
            case 5: adverts.AreWatched = !adverts.AreWatched; return;
            default: engine::DesktopStore::Current().Failure = static_cast<engine::PurchaseFailure>(Below(4));
        }
    }

    /// Takes the way forward wherever it is open, and tries other buttons where it is not.
    void GetIntoALevel() {
        // The stage is tested for null before its name is read, so the order of the conditions
        // matters. A running level whose stage is "special_events" does not count yet.
        const auto isInLevel = [] {
            return GameManager::Instance()->IsLevelRunning() && Level::Current()->CurrentStage() &&
                   Level::Current()->CurrentStage()->StageName() != "special_events";
        };
        // The order is a priority: the search below stops at the first path that could be tapped,
        // so "Default/Start" wins over "Level/Exit" when both are open.
        const char* const forward[] = {"Default/Start", "Sorting/Start", "EventOffer/Card/Close",
                                       "Controls/Back", "Buttons/Play",  "Home/Play",
                                       "Level/Exit"};
        for (int moves = 0; !isInLevel(); ++moves) {
            ASSERT_LT(moves, 600) << "no way leads into a level";
            CarefulFingers::Watch(0.5f);
            if (home::HomeScreen::Find() && HomePlayer::IsScenePlaying() && HomePlayer::FollowScene()) continue;
            // The predicate does the tapping itself. A random control is tried only after all of
            // the paths have failed.
            if (std::ranges::none_of(forward, [](const char* path) { return CarefulFingers::TryTap(path); }))
                Fingers::Tap(SomeControl());
        }
    }

    bool OneIn(int count) { return Below(count) == 0; }

    std::vector<std::string> exceptions;

private:
    // The limit must be above 0, because the remainder of a division by 0 is undefined. Each call
    // uses up one number, so an added call changes the rest of a run with the same seed.
    int Below(int limit) { return static_cast<int>(_random() % static_cast<unsigned>(limit)); }

    Vector2 Anywhere() {
        return {static_cast<float>(Below(engine::Screen::Width())),
                static_cast<float>(Below(engine::Screen::Height()))};
    }

    // Shuffling first and taking the first control that can be tapped gives each tappable one the
    // same chance. With none, a random point keeps the run going.
    Vector2 SomeControl() {
        std::vector<engine::Control*> controls = engine::FindAll<engine::Control>();
        std::ranges::shuffle(controls, _random);
        for (const engine::Control* control : controls)
            if (CarefulFingers::CanTap(&control->Owner())) return Fingers::PlaceOf(control->Owner());
        return Anywhere();
    }

    // Projects through the home map's camera while the home is open, otherwise through the main
    // camera. The point is not checked for lying on the screen.
    Vector2 SomeCollider() {
        const std::vector<engine::Collider*> colliders = engine::FindAll<engine::Collider>();
        const engine::Camera* camera = home::HomeScreen::Find() ? &*HomePlayer::Map().Camera() : engine::Camera::Main();
        if (colliders.empty() || !camera) return Anywhere();
        const engine::Collider& collider = *colliders[Below(static_cast<int>(colliders.size()))];
        return camera->WorldToScreen(collider.Bounds().Center).XY();
    }

    void Drag() {
        const Vector2 from = SomeCollider(), to = OneIn(4) ? Anywhere() : SomeCollider();
        Fingers::Drag(from, to, 0.08f, OneIn(3));
    }

    void Pinch() {
        // The second point merely supplies two numbers, the finger distances at the start and at
        // the end.
        const Vector2 center = Anywhere(), distances = Anywhere();
        Fingers::Pinch(center, distances.x, distances.y, 0.1f);
    }

    /// A second finger presses a button while the first one drags something.
    void TapWhileHolding() {
        const Vector2 from = SomeCollider(), to = Anywhere();
        engine::DeviceInput::BeginTouch(1, from);
        Fingers::Wait(0.05f);
        engine::DeviceInput::MoveTouch(1, to);
        Fingers::Wait(0.05f);
        Fingers::Tap(SomeControl());
        // Lifts the same finger number that was put down above; otherwise it would still be held
        // during the following touches.
        engine::DeviceInput::EndTouch(1, to);
    }

    // GoogleTest makes a new fixture for each test, so every starting point begins with the same
    // seed.
    std::mt19937 _random{static_cast<unsigned>(FromEnvironment("DWELLORY_RANDOM_SEED", 1))};
};

TEST_P(RandomFingersTest, NothingBreaksAndThePlayerCanGoOn) {
    // SaveAt runs before the body of Launch, so the game settings it reads must be available
    // before the game is started.
    ASSERT_NO_FATAL_FAILURE(Launch({2025, 1, 10, 12, 0, 0, engine::DateTimeKind::Utc}, SaveAt(GetParam())));
    const int touches = FromEnvironment("DWELLORY_RANDOM_TOUCHES", 250);
    for (int touch = 1; touch <= touches; ++touch) {
        SCOPED_TRACE("touch " + std::to_string(touch));
        Touch();
        // With 250 touches this happens about five times. The checks follow each touch, so the
        // trace names the one that did the harm.
        if (OneIn(50)) ASSERT_NO_FATAL_FAILURE(Misbehave());
        ASSERT_THAT(exceptions, IsEmpty());
        for (const Currency currency : {Currency::Gems, Currency::Stars, Currency::Tickets, Currency::Energy})
            ASSERT_GE(Save().Get(currency), 0);
    }

    // The next day, with full energy.
    engine::Engine::Pause(true);
    // The launch passes no save of its own. The pause before it gives the game the chance to save
    // that a kill in Misbehave denies.
    ASSERT_NO_FATAL_FAILURE(Launch(engine::Clock::UtcNow().AddSeconds(24 * 3600)));
    ASSERT_NO_FATAL_FAILURE(GetIntoALevel());
    ASSERT_NO_FATAL_FAILURE(FinishLevel());
    EXPECT_TRUE(Fingers::Sees("Result/Panel"));
    EXPECT_THAT(exceptions, IsEmpty());
}
// The names become part of the test names, so they must be unique and made of letters, digits or
// underscores.
INSTANTIATE_TEST_SUITE_P(, RandomFingersTest, testing::ValuesIn(startingPoints),
                         [](const auto& point) { return point.param.Name; });

}  // namespace
}  // namespace game
