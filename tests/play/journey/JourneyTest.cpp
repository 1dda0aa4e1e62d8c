#include "engine/services/Web.h"
#include "engine/services/desktop/DesktopAdverts.h"
#include "engine/text/Text.h"
#include "engine/time/Clock.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/energy/EnergyController.h"
#include "game/economy/gifts/HomePremiumBox.h"
#include "meta/city/map/MapObject.h"
#include "meta/city/screen/MainCityScreen.h"
#include "meta/events/SpecialEventsController.h"
#include "meta/home/HomeUtils.h"
#include "meta/home/data/HomeData.h"
#include "play/LevelPlayer.h"
#include "play/PlayTest.h"
#include "play/journey/FrameProfiler.h"
#include "play/journey/HomePlayer.h"
#include "support/ContentServer.h"
#include "support/ExportSave.h"

#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <optional>
#include <span>

namespace game {
namespace {

using engine::Fingers;
namespace HomeUtils = home::HomeUtils;
using testing::IsEmpty;

/// Plays the shipped game from a new save to its end, with touches only. The content is packed as for a player's build,
/// and its downloads come from a content server. The player takes each sorting and VIP order when it is offered, goes
/// home whenever he can afford something, and keeps the events for last.
///
/// He stands in for the player of the balance rules, who pays nothing and watches no video: until the last main level
/// is done, he takes no break, and what the other levels pay stays unspent. His only videos start VIP levels and
/// open premium boxes, which hold no currency.
///
/// The save after each level is left in build/saves/journey/. To look into a failure, DWELLORY_JOURNEY_FROM names one
/// to go on from, and DWELLORY_JOURNEY_HEADLESS saves the time of the pictures.
///
/// With DWELLORY_JOURNEY_FRAME_LIMIT, in milliseconds, the journey lists its slowest frames, and fails if one outside a
/// loading screen is above the limit. That is for the optimised build on an idle machine.
class JourneyTest : public PlayTest {
protected:
    JourneyTest() {
        content = server.ProgramFolder();
        if (const char* limit = std::getenv("DWELLORY_JOURNEY_FRAME_LIMIT")) _profiler.emplace(std::stod(limit));
        if (_profiler || std::getenv("DWELLORY_JOURNEY_HEADLESS")) display = engine::Display::Headless;
    }
    void TearDown() override {
        if (!_profiler) return;
        _profiler->Report(std::cout);
        EXPECT_EQ(_profiler->FramesAboveLimit(), 0);
    }

    static const GameSettings& Settings() { return GameSettings::Instance(); }
    static events::SpecialEventsController& Events() { return GameManager::Instance()->SpecialEventsController(); }

    void Launch(engine::DateTime now, const char* save = nullptr) {
        Restart();
        if (_profiler) _profiler->Attach();
        engine::Clock::Set(now);
        engine::DesktopAdverts::Current().AreWatched = false;
        engine::Web::TrustLoopback();
        engine::DesktopPublisher::Current().ContentAddressText = server.Address();
        StartGame("{}", save);
    }

    /// Makes moves until the goal is reached between two levels. Fails when a minute and a half brings no progress.
    void PlayUntil(const std::function<bool()>& isReached) {
        std::string progress;
        float deadline = 0;
        std::chrono::steady_clock::time_point realDeadline;  // a download takes real time, however fast the game runs
        while (GameManager::Instance()->IsLevelRunning() || !isReached()) {
            ASSERT_NO_FATAL_FAILURE(MakeMove());
            ASSERT_THAT(logged, IsEmpty()) << Progress();
            if (std::exchange(progress, Progress()) != Progress()) {
                deadline = engine::Time::Now() + 90;
                realDeadline = std::chrono::steady_clock::now() + std::chrono::seconds(20);
            }
            if (engine::Time::Now() < deadline || std::chrono::steady_clock::now() < realDeadline) continue;
            Fingers::Picture("journey/stuck");
            FAIL() << "stuck with " << progress;
        }
    }

    static void LetPass(engine::TimeSpan span) {
        engine::Clock::Advance(span);
        CarefulFingers::Watch(2);
    }

    static bool AreCompleted(const std::vector<std::shared_ptr<LevelSettings>>& levels) {
        return std::ranges::all_of(levels, [](const auto& level) { return Save().IsCompletedLevel(level->Id); });
    }
    static bool IsInCity() {
        return ui::UIScreenLayout::FindScreen<city::MainCityScreen>() &&
               CarefulFingers::CanTap(Fingers::Find("Buttons/Play"));
    }

    // The home's steps.

    static const std::vector<home::ProgressionStep>& Steps() {
        return HomeUtils::GetCurrentHomeSettings()->Progression;
    }
    static int StepIndex() {
        const auto data = HomeUtils::GetCurrentHomeData();
        return data ? data->ProgressionStepIndex : 0;
    }
    static bool IsHomeFinished() { return StepIndex() >= std::ssize(Steps()); }

    /// The cheapest look of the next object, and its pin.
    bool CanAffordNextObject() const {
        const auto next = std::find_if(Steps().begin() + StepIndex(), Steps().end(),
                                       [](const auto& step) { return !step.ObjectId.empty(); });
        if (next == Steps().end()) return false;
        const int index = static_cast<int>(next - Steps().begin());
        const home::HomeSettings& prices = *HomeUtils::GetCurrentHomeSettings();
        const home::MapObjectData* object = HomeUtils::GetCurrentHomeData()->GetObjectData(next->ObjectId);
        const bool hasFreePin = prices.IsManualRunningAction(next->ActionId) || (object && object->IsUnlocked);
        const LevelReward budget = Budget();
        return budget.Gems >= prices.GetMapObjectPrices(index)[0] &&
               (hasFreePin || budget.Stars >= prices.GetPinUnlockPrice(index));
    }

    /// Goes home from the city, and takes a gift and one of the partner's things out of their boxes.
    void PlaceGifts() {
        ASSERT_TRUE(CarefulFingers::TryTap("Buttons/GoHome"));
        ASSERT_TRUE(SeesHome());
        CarefulFingers::Watch(2);
        const std::size_t itemsBefore = HomeUtils::GetCurrentHomeData()->LevelContent.Stuff.size();
        ASSERT_TRUE(HomePlayer::Map().GetBoxToFocusOn());
        ASSERT_TRUE(HomePlayer::PlaceNextItem(*HomePlayer::Map().GetBoxToFocusOn(), {6, 0, 10}));
        ASSERT_TRUE(HomePlayer::PlaceNextItem(*engine::FindFirst<HomePremiumBox>(), {12, 0, 3}));
        Fingers::Picture("journey/home with gifts");
        ASSERT_NO_FATAL_FAILURE(Interrupt());
        EXPECT_EQ(HomeUtils::GetCurrentHomeData()->LevelContent.Stuff.size(), itemsBefore + 2);
        EXPECT_EQ(Save().HomePremiumStuff().size(), 1u);
    }

    engine::ContentServer server;
    bool spendsEverything = false;
    bool playsEvents = false;

private:
    static std::string Progress() {
        return engine::Fill("{0} levels done, home step {1}, {2} gems, {3} stars, {4} energy",
                            {Save().CompletedLevelsCount(), StepIndex(), Save().Get(Currency::Gems),
                             Save().Get(Currency::Stars), Save().Get(Currency::Energy)});
    }
    static std::string TwoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }

    LevelReward Budget() const {
        LevelReward budget{.Gems = Save().Get(Currency::Gems), .Stars = Save().Get(Currency::Stars)};
        if (spendsEverything) return budget;
        for (const auto* queue : {&Settings().SortingLevels, &Settings().VipLevels}) {
            for (const auto& level : *queue) {
                if (!Save().IsCompletedLevel(level->Id)) continue;
                budget.Gems -= Settings().GetLevelReward(level->Size).Gems;
                budget.Stars -= Save().GetLevelStars(level->Id);
            }
        }
        return budget;
    }

    /// The phone pauses the game and ends it, and the player starts it again.
    void Interrupt() {
        engine::Engine::Pause(true);
        const std::string before = Progress();
        ASSERT_NO_FATAL_FAILURE(Launch(engine::Clock::UtcNow()));
        EXPECT_EQ(Progress(), before);
    }

    void MakeMove() {
        CarefulFingers::Watch(0.2f);
        if (Fingers::Find("Gifts/Stage")) return OpenGifts();
        if (Fingers::Find("EventOffer")) {
            CarefulFingers::TryTap(playsEvents ? "EventOffer/Card/Accept" : "EventOffer/Card/Close");
        } else if (GameManager::Instance()->IsLevelRunning()) {
            IsAtMeeting() ? MoveAtMeeting() : PlayLevel();
        } else if (Fingers::Find("StartLevel")) {
            ConfirmOrder();
        } else if (Fingers::Find("EventCity")) {
            MoveInEvent();
        } else if (home::HomeScreen::Find()) {
            MoveAtHome();
        } else if (const auto* city = ui::UIScreenLayout::FindScreen<city::MainCityScreen>()) {
            MoveInCity(city->Map());
        }
    }

    // Levels.

    void PlayLevel() {
        const std::shared_ptr<LevelSettings> level = GameManager::Instance()->CurrentLevel();
        SCOPED_TRACE(level->Id);
        ASSERT_FALSE(Save().IsCompletedLevel(level->Id)) << "each level is played once";
        const int number = Save().CompletedLevelsCount() + 1;
        const std::string name = "journey/" + TwoDigits(number) + " " + level->Id;
        ASSERT_NO_FATAL_FAILURE(PlayStages(name, number % 4 == 2));

        ASSERT_TRUE(Fingers::Sees("Result/Panel"));
        for (const auto* stage : Level::Current()->Owner().AllBelow<AbstractRatedStage>(true))
            EXPECT_EQ(stage->QualityPercent(), 100);
        EXPECT_EQ(Save().GetLevelStars(level->Id), 3);
        ASSERT_NO_FATAL_FAILURE(CloseResult());
        ExportSave(name);
        std::cout << level->Id << ": " << Progress() << std::endl;

        const auto firstFive = std::span(Settings().MainLevels).first(5);
        if (std::ranges::count(firstFive, level->Id, &LevelSettings::Id) > 0)
            EXPECT_TRUE(CanAffordNextObject()) << "nothing to buy for the home with " << Progress();
        if (number % 4 == 0) Interrupt();
    }

    void PlayStages(const std::string& name, bool isInterrupted) {
        CarefulFingers::Watch(1.5f);
        LevelPlayer::CloseScreens();
        Fingers::Picture(name + " before");
        LevelPlayer player{.OpensPremiumBoxes = true};
        for (int stage = 0; Level::Current() && Level::Current()->IsUserInputEnable(); ++stage) {
            if (isInterrupted && stage == 1) ASSERT_NO_FATAL_FAILURE(Interrupt());
            if (dynamic_cast<AbstractRatedStage*>(Level::Current()->CurrentStage())) {
                player.DoStageWork();
                CarefulFingers::Watch(2);
                Fingers::Picture(name + " after");
            }
            if (!HasFatalFailure()) player.PlayStage();
            if (HasFatalFailure()) return Fingers::Picture("journey/stuck");
        }
        EXPECT_THAT(player.Misplaced, IsEmpty());
    }

    /// A completed level in which an event's host waits.
    static bool IsAtMeeting() {
        const AbstractStage* stage = Level::Current()->CurrentStage();  // none before an offer is closed
        return stage && stage->StageName() == "special_events";
    }

    static void MoveAtMeeting() {
        if (CarefulFingers::TryTap("Level/Exit")) return;
        if (Fingers::Find("Bubble/Fitter/Box/Words")) {
            CarefulFingers::TryTap("Conversations/Touch");
        } else if (const Pin* pin = engine::FindFirst<Pin>()) {
            Fingers::Tap(pin->Owner());
        }
    }

    // The home.

    void MoveAtHome() {
        if (HomePlayer::IsScenePlaying()) {
            // Some steps are only a scene. The others replace this picture once the map is idle.
            if (const int step = StepIndex(); std::exchange(_picturedScene, step) != step && step != _picturedStep)
                Fingers::Picture("journey/home " + TwoDigits(step));
            HomePlayer::FollowScene();
            return;
        }
        if (!HomePlayer::Map().Interactable() && !Fingers::Find("Tutorials/Shade")) return;
        if (const int step = StepIndex(); std::exchange(_picturedStep, step) != step) {
            CarefulFingers::Watch(1);
            Fingers::Picture("journey/home " + TwoDigits(step));
            if (step % 8 == 6) return Interrupt();
        }
        if (Fingers::Find("PartnerPin/Content"))
            HomePlayer::CallPartner();
        else if (CanAffordNextObject())
            HomePlayer::TapNextPin();
        else
            CarefulFingers::TryTap("Home/Play");
    }

    // The city.

    void MoveInCity(city::CityMap& map) {
        const TutorialsData& tutorials = Save().Tutorials();
        if (!tutorials.TapToPin && (tutorials.TapToHome || CanAffordNextObject())) {
            CarefulFingers::TryTap("Buttons/GoHome");
        } else if (const city::MapObject* place = NextOrder(map, tutorials.TapToPin)) {
            engine::SceneObject& pin = place->ButtonAnchor()->ButtonTransform()->Owner();
            if (!tutorials.TapToPin) CarefulFingers::PanTo(map.Camera(), place->GetTransform().Position());
            CarefulFingers::TryTap(&pin);
        } else if (playsEvents) {
            CarefulFingers::TryTap(Events().ActiveEvent() ? "Event/Icon/Button" : "Invitation/Icon/Button");
        }
    }

    /// The place of the order that comes first among those not yet played, or null.
    static const city::MapObject* NextOrder(city::CityMap& map, bool isMainOnly) {
        for (const auto* queue : {&Settings().SortingLevels, &Settings().VipLevels, &Settings().MainLevels}) {
            if (isMainOnly && queue != &Settings().MainLevels) continue;
            for (const auto& level : *queue)
                for (const city::MapObject* place : map.GetMapObjectsWithOrder())
                    if (place->Order()->Level()->Id == level->Id && !Save().IsCompletedLevel(level->Id)) return place;
        }
        return nullptr;
    }

    static void ConfirmOrder() {
        for (const char* start : {"Default/Start", "Sorting/Start"}) {
            if (!CarefulFingers::CanTap(Fingers::Find(start))) continue;
            ASSERT_GT(Save().Get(Currency::Energy), 0) << "stopped by energy with " << Progress();
            CarefulFingers::TryTap(start);
        }
        if (Fingers::Find("Vip/PaidStart")) CarefulFingers::WatchVideo("Vip/PaidStart");
    }

    // Events.

    static void MoveInEvent() {
        const events::SpecialEvent* event = Events().ActiveEvent();
        if (!event) return;
        if (event->SpecialEventLocation.IsLevelUnlocked() && Save().Get(Currency::Energy) > 0) {
            CarefulFingers::TryTap("Controls/Play");
            return;
        }
        // The player comes back later instead of paying.
        LetPass(engine::TimeSpan::FromHours(1));
    }

    int _picturedStep = -1, _picturedScene = -1;
    std::optional<FrameProfiler> _profiler;
};

TEST_F(JourneyTest, FromANewSaveToTheEnd) {
    const char* from = std::getenv("DWELLORY_JOURNEY_FROM");
    const std::string save = from ? engine::Files::ReadText(std::filesystem::absolute(from).string()) : "";
    ASSERT_NO_FATAL_FAILURE(Launch({2025, 1, 10, 12, 0, 0, engine::DateTimeKind::Utc}, from ? save.c_str() : nullptr));
    EXPECT_TRUE(GameManager::Instance()->EnergyController().IsEnergyAvailable());
    EXPECT_TRUE(Settings().EnableQualityStars);
    EXPECT_TRUE(Settings().IsVipAvailable);
    std::set<std::string> events;
    for (const auto& event : Settings().SpecialEventsSettings.EventsSettings) events.insert(event->Id);
    ASSERT_THAT(events, testing::Not(IsEmpty()));

    ASSERT_NO_FATAL_FAILURE(
        PlayUntil([this] { return AreCompleted(Settings().MainLevels) && !CanAffordNextObject() && IsInCity(); }));
    for (const home::MapZoneSettings& zone : HomeUtils::GetCurrentHomeSettings()->MainMapZones)
        EXPECT_TRUE(HomeUtils::GetCurrentHomeData()->GetZoneData(zone.ZoneId, true)->IsActive) << zone.ZoneId;
    EXPECT_EQ(Save().LevelNumber, 1 + Save().GetCompletedLevelsCount(LevelType::Default));
    EXPECT_NE(Save().PartnerID, "");
    EXPECT_TRUE(HomeUtils::GetCurrentHomeData()->GetObjectData("h1-living/cat", true)->CheckCompleted());
    EXPECT_THAT(Save().CollectedStuff(), testing::Not(IsEmpty())) << "gifts";
    EXPECT_TRUE(engine::DesktopAdverts::Current().IsBannerShown);
    EXPECT_EQ(Save().ProposedEvents, events);

    spendsEverything = true;
    ASSERT_NO_FATAL_FAILURE(PlayUntil([] {
        return AreCompleted(Settings().SortingLevels) && AreCompleted(Settings().VipLevels) && IsHomeFinished() &&
               IsInCity();
    }));
    ExportSave("HomeFinished");

    // Far ahead, so that the event in the exported save hasn't ended when somebody loads it.
    LetPass(engine::TimeSpan::FromDays(11 * 365));
    playsEvents = true;
    ASSERT_NO_FATAL_FAILURE(PlayUntil([] { return Events().ActiveEvent() != nullptr; }));
    ExportSave("EventRunning");
    ASSERT_NO_FATAL_FAILURE(PlayUntil([&] { return Save().CompletedEvents == events && IsInCity(); }));
    for (const auto& event : Settings().SpecialEventsSettings.EventsSettings) {
        for (const auto& reward : event->Rewards) EXPECT_TRUE(Save().CollectedStuff().contains(reward.RewardGuid()));
        for (int level = 0; level < event->LocationSettings.GetLevelsCount(); ++level)
            EXPECT_TRUE(Save().IsCompletedLevel(event->LocationSettings.FindLevelSettings(level)->Level->Id));
    }

    ASSERT_NO_FATAL_FAILURE(PlaceGifts());
    // Every bundle was needed, and none was downloaded again after a restart.
    if (!from)
        EXPECT_EQ(server.RequestCount(),
                  std::ranges::distance(std::filesystem::directory_iterator(server.DownloadsFolder())));
}

}  // namespace
}  // namespace game
