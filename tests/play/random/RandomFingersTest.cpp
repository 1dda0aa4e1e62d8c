#include "engine/assets/ContentFiles.h"
#include "engine/data/Records.h"
#include "engine/maths/Random.h"
#include "engine/services/desktop/DesktopAdverts.h"
#include "engine/services/desktop/DesktopDevice.h"
#include "engine/services/desktop/DesktopStore.h"
#include "engine/services/desktop/PhoneCard.h"
#include "engine/time/Clock.h"
#include "play/PlayTest.h"
#include "play/random/Accounts.h"
#include "play/random/ForwardPlayer.h"
#include "play/random/RandomFingers.h"
#include "support/HomeSaves.h"

#include <cstdlib>
#include <iostream>

namespace game {
namespace {

using engine::Clock;
using engine::Fingers;
using engine::TimeSpan;
using testing::IsEmpty;

/// A point of the game at which a run begins: a played save from content/texts/Saves/, or one made to order.
struct StartingPoint {
    const char* Name;
    int CompletedLevels = 0;
    const char* HomeStep = "";      ///< the first one not done; empty: the home is finished
    const char* RunningLevel = "";  ///< a sorting or VIP level stands for any of its kind
    bool IsPlayedSave = false;
    bool HasCloud = false;
};

const StartingPoint startingPoints[] = {
    {"NewPlayer"},
    {"ChildRoom", 1, "h1-living/floor", "ChildRoom"},
    {.Name = "InTheCity", .IsPlayedSave = true},
    {"PartnerArrives", 3, "H02_PartnerPinProposal"},
    {"Sorting", 3, "h1-living/lamp", "Fridge"},
    {"Vip", 4, "h1-living/plants", "Bakery"},
    {"SeveralRooms", 4, "H02_CatPinProposal", "Bedroom"},
    {"Date", 5, "h1-kitchen/tiles", "RoofTerrace"},
    {"LastLevel", 7, "h1-bath/sink", "StudioFlat"},
    {.Name = "HomeFinished", .IsPlayedSave = true},
    {.Name = "EventRunning", .IsPlayedSave = true},
    {.Name = "CloudSaves", .CompletedLevels = 6, .HomeStep = "h1-kitchen/table", .HasCloud = true},
};

void PrintTo(const StartingPoint& point, std::ostream* stream) { *stream << point.Name; }

int FromEnvironment(const char* name, int otherwise) {
    const char* value = std::getenv(name);
    return value ? std::atoi(value) : otherwise;
}

/// What is wrong with the phone. It outlasts a restart of the game.
struct PhoneFaults {
    bool IsOffline = false;
    bool HasNoAdverts = false;
    bool SkipsAdverts = false;
    bool AdvertsThrow = false;
    bool HasNoStore = false;
    bool DefersPurchases = false;
    std::optional<engine::PurchaseFailure> PurchaseFailure;

    void Apply() const {
        engine::DesktopDevice::Current().Network =
            IsOffline ? engine::Reachability::None : engine::Reachability::LocalNetwork;
        auto& adverts = engine::DesktopAdverts::Current();
        adverts.AreReady = !HasNoAdverts;
        adverts.AreWatched = !SkipsAdverts;
        adverts.AreBroken = AdvertsThrow;
        auto& store = engine::DesktopStore::Current();
        store.CanStart = store.CanRestore = !HasNoStore;
        store.AreDeferred = DefersPurchases;
        store.Failure = PurchaseFailure;
    }
};

/// Touches the game at random while the phone misbehaves. Now and then a few moves lead on, so that the random ones
/// reach every stage. DWELLORY_RANDOM_SEED and DWELLORY_RANDOM_TOUCHES make other and longer runs, and
/// tools/random_fingers makes many. Every touch and mishap is printed between the lines of the game's log. With
/// DWELLORY_RANDOM_PICTURE, a failed run leaves its last screen in build/pictures/random/.
class RandomFingersTest : public PlayTest, public testing::WithParamInterface<StartingPoint> {
protected:
    RandomFingersTest() {
        if (!std::getenv("DWELLORY_RANDOM_PICTURE")) display = engine::Display::Headless;
        isDevelopmentBuild = GetParam().HasCloud;
    }

    void TearDown() override {
        if (HasFailure()) Fingers::Picture(std::string("random/") + GetParam().Name);
    }

    void Begin() {
        _now = {2025, 1, 10, 12, 0, 0, engine::DateTimeKind::Utc};
        if (GetParam().IsPlayedSave || GetParam().CompletedLevels > 0) StoreSave(GetParam());
        Launch();
    }

    void Touch(int number) {
        const std::string place = Place();
        std::cerr << "touch " << number << " in " << place << std::endl;
        // Each new place gets random touches first. The stores open at many of them, so they are left sooner.
        if (std::exchange(_place, place) != place)
            _forwardMoves = 0;
        else if (_forwardMoves == 0 && _dice.OneIn(place.ends_with("StoreScreen") ? 5 : 25))
            _forwardMoves = 1 + _dice.Below(Level::Current() ? 24 : 6);
        std::string move;
        if (_forwardMoves > 0) {
            --_forwardMoves;
            if (_dice.OneIn(3)) _fingers.LetGo();
            move = _player.Move();
        } else if (_avoidsLevels && _dice.OneIn(10) && ForwardPlayer::LeaveLevel()) {
            move = "leave the level";
        }
        std::cerr << "  " << (move.empty() ? _fingers.Touch() : move) << std::endl;
        if (!move.empty() || _dice.OneIn(3)) CarefulFingers::Watch(_dice.OneIn(20) ? 3 : 0.3f);
        if (_dice.OneIn(_touchesPerMishap)) Misbehave();
        if (IsDelicateMoment() && _dice.OneIn(8)) {
            std::cerr << "  closed at a delicate moment" << std::endl;
            CarefulFingers::Watch(static_cast<float>(_dice.Below(20)) * 0.1f);
            Close();
        }
    }

    void ExpectNothingBroken() {
        ASSERT_THAT(_faults, IsEmpty());
        if (!GetParam().HasCloud) _accounts.Check();
        ASSERT_THAT(_accounts.Faults, IsEmpty());
        for (const Currency currency : {Currency::Gems, Currency::Stars, Currency::Tickets, Currency::Energy})
            ASSERT_GE(Save().Get(currency), 0);
        ASSERT_NO_FATAL_FAILURE(ExpectScreensInOrder());
        ASSERT_NO_FATAL_FAILURE(ExpectFrontScreenWithinReach());
        told.clear();
    }

    /// On a sound phone, but without a restart, which would hide a game that no longer reacts.
    void FinishALevel() {
        _fingers.LetGo();
        _phone = {.PurchaseFailure = engine::PurchaseFailure::UserCancelled};
        _phone.Apply();
        Fingers::Wait(0.05f);
        for (const Stuff* stuff : engine::FindAll<Stuff>()) ASSERT_FALSE(stuff->IsDragged()) << stuff->Name();
        const auto isAtResult = [] { return Fingers::Find("Result/Panel") != nullptr; };
        bool hasPlayed = false;
        for (int moves = 0; !hasPlayed || !isAtResult(); ++moves) {
            ASSERT_LT(moves, 2500) << "the player is stuck in " << Place();
            hasPlayed |= GameManager::Instance()->IsLevelRunning();
            if (Save().Get(Currency::Energy) == 0) Clock::Set(std::max(_latest, Clock::UtcNow()).AddSeconds(3600));
            ASSERT_NO_FATAL_FAILURE(MoveForward());
        }
    }

    /// Often plays a part of the next level, whose later stages random touches alone would seldom reach.
    void PlayOnForAWhile() {
        if (_dice.OneIn(2)) ASSERT_NO_FATAL_FAILURE(Close());  // on the result screen
        if (_avoidsLevels || _dice.OneIn(4)) return;
        for (int moves = _dice.Below(250); moves > 0; --moves) ASSERT_NO_FATAL_FAILURE(MoveForward());
    }

    /// The phone ends the game in the background, and the next start finds the same progress.
    void Close() {
        engine::Engine::Pause(true);
        const int levels = Save().CompletedLevelsCount();
        const Balance balance = Balance::Of(Save());
        const auto gifts = Save().CollectedStuff();
        const bool mayGetMore = HasOpenPurchases();
        ASSERT_NO_FATAL_FAILURE(KillAndLaunch());
        if (GetParam().HasCloud) return;  // the cloud's save may have been taken
        EXPECT_EQ(Save().CompletedLevelsCount(), levels);
        EXPECT_THAT(Save().CollectedStuff(), testing::IsSupersetOf(gifts));
        if (!mayGetMore) EXPECT_EQ(Balance::Of(Save()), balance);
    }

private:
    /// A reward or the goods of a payment may still be on their way.
    bool IsDelicateMoment() { return _accounts.TakeHasPaid() || Fingers::Find("Result") || Fingers::Find("Gifts"); }

    /// Nothing is open twice, the home or the city is alone and below all other screens, and only a screen stops time.
    static void ExpectScreensInOrder() {
        std::set<std::string> scenes;
        for (int i = 0; i < engine::Scenes::Count(); ++i)
            ASSERT_TRUE(scenes.insert(engine::Scenes::At(i).Name()).second) << engine::Scenes::At(i).Name();
        const std::vector<ui::BaseUIScreen*> screens = ui::UIScreenLayout::Screens();
        if (screens.empty()) ASSERT_EQ(engine::Time::Scale(), 1);
        if (!GameManager::Instance()->IsSettled()) return;
        for (ui::BaseUIScreen* screen : screens)
            if (dynamic_cast<home::HomeScreen*>(screen) || dynamic_cast<city::CityScreenBase*>(screen))
                ASSERT_TRUE(screen == screens.front() && !Level::Current()) << screen->Name();
    }

    /// The camera sees the front screen, and a finger on one of its buttons soon reaches it, something else of the
    /// screen that reacts, or something above.
    static void ExpectFrontScreenWithinReach() {
        const auto isWithinReach = [] {
            const std::vector<ui::BaseUIScreen*> screens = ui::UIScreenLayout::Screens();
            if (screens.empty() || !screens.back()->IsInteractable()) return true;
            const ui::BaseUIScreen& front = *screens.back();
            if (front.PlaneDistance() <= front.Canvas().WorldCamera()->NearClip) return false;
            std::vector<engine::Button*> buttons = front.Owner().AllBelow<engine::Button>();
            std::erase_if(buttons, [](const engine::Button* button) { return !button->IsInteractableInHierarchy(); });
            return buttons.empty() || std::ranges::any_of(buttons, [&](const engine::Button* button) {
                       engine::SceneObject* hit = engine::EventSystem::HitAt(Fingers::PlaceOf(button->Owner())).Object;
                       const engine::Canvas* canvas = hit ? engine::Canvas::Of(*hit) : nullptr;
                       return canvas && (canvas->SortingOrder() > front.Order() ||
                                         (hit->Scene() == front.Owner().Scene() &&
                                          engine::Pointer::HandlerOf(hit, engine::Pointer::Kind::Click)));
                   });
        };
        ASSERT_TRUE(Fingers::WaitUntil(isWithinReach)) << Place();
    }

    void MoveForward() {
        std::cerr << "move in " << Place() << std::endl;
        const std::string move = _player.Move();
        std::cerr << "  " << (move.empty() && _dice.OneIn(4) ? _fingers.TapControl() : move) << std::endl;
        CarefulFingers::Watch(0.4f);
        ExpectNothingBroken();
    }

    void StoreSave(const StartingPoint& point) {
        GameSaveData save;
        if (point.IsPlayedSave) {
            const std::string path = std::string("texts/Saves/") + point.Name + ".json";
            engine::LoadRecord(save, engine::ReadJson(engine::ContentFiles::ReadText(path).value()));
            _now = save.EnergyRestoredTime();
        } else {
            engine::LoadRecord(save, engine::ReadJson(home::SaveBefore(point.HomeStep)));
            const GameSettings& settings = GameSettings::Instance();
            for (int i = 0; i < point.CompletedLevels; ++i) save.SaveCompletedLevel(settings.MainLevels.at(i)->Id);
            save.LevelNumber = point.CompletedLevels + 1;
            save.LevelName = point.RunningLevel;
            save.IsCloudSaveActivated = point.HasCloud;
            if (const auto level = settings.GetLevelSettings(save.LevelName)) save.LevelType = level->Type;
            if (save.LevelType == LevelType::Sorting) save.LevelName = _dice.Pick(settings.SortingLevels)->Id;
            if (save.LevelType == LevelType::Vip) save.LevelName = _dice.Pick(settings.VipLevels)->Id;
            save.Set(Currency::Gems, _dice.OneIn(2) ? 5000 : _dice.Below(200), "test");
            save.Set(Currency::Tickets, _dice.Below(4), "test");
            save.Set(Currency::Energy, _dice.Below(11), "test");
        }
        engine::Files::WriteAll(folder + "/gamesave.json", engine::WriteBinaryJson(engine::WriteRecord(save)));
    }

    void Launch() {
        Restart();
        Clock::Set(_now);
        engine::Random::Seed(_dice.Below(1'000'000));
        engine::Log::Message.Add([this](std::string_view text, std::string_view, engine::LogLevel level) {
            if (level != engine::LogLevel::Info && !IsExpected(text)) _faults.emplace_back(text);
        });
        GameSettings::Instance().DevelopmentBuildSettings.EnableDevConsole = false;
        // With the cards, an advert or a purchase lasts until a finger answers it.
        if (_dice.OneIn(3)) engine::PhoneCard::ShowOffScreen();
        _phone.Apply();
        engine::Content::LoadScene("Main");
        ASSERT_TRUE(WaitForStart());
        if (!GetParam().HasCloud) _accounts.Open();
    }

    /// What the game rightly logs about the phone's faults.
    static bool IsExpected(std::string_view text) {
        const auto parts = {"the advert can't be shown", "the store can't be reached",
                            "The cloud server can't be reached", "No available session", "No active session"};
        return std::ranges::any_of(parts, [text](const char* part) { return text.find(part) != text.npos; });
    }

    /// The next start delivers them.
    static bool HasOpenPurchases() {
        if (!engine::Files::Exists("store.json")) return false;
        const engine::DataValue store = engine::ReadJson(engine::Files::ReadText("store.json"));
        return !store.Find("Unfinished")->As<engine::DataValue::Object>()->empty();
    }

    void KillAndLaunch() {
        _now = Clock::UtcNow();
        Kill();
        Launch();
    }

    void Misbehave() {
        const int roll = _dice.Below(20);
        if (roll < 4) {
            std::cerr << "  paused" << std::endl;
            engine::Engine::Pause(true);
            Clock::Advance(TimeSpan::FromSeconds(_dice.Below(3600)));
            engine::Engine::Pause(false);
        } else if (roll < 6) {
            std::cerr << (roll == 4 ? "  killed" : "  closed") << std::endl;
            roll == 4 ? KillAndLaunch() : Close();
        } else if (roll < 9) {
            const int hours = _dice.OneIn(10) ? _dice.Below(200) - 50 : _dice.Below(8) - 2;
            std::cerr << "  the clock jumps by " << hours << " hours" << std::endl;
            _latest = std::max(_latest, Clock::UtcNow());
            Clock::Advance(TimeSpan::FromHours(hours));
        } else if (roll < 10) {
            std::cerr << "  deferred purchases arrive" << std::endl;
            engine::DesktopStore::Current().ReportUnfinished();
        } else if (roll < 13 && GetParam().HasCloud) {
            std::cerr << "  another phone" << std::endl;
            _now = Clock::UtcNow();
            Restart();
            StoreSave(GetParam());
            Launch();
        } else if (roll == 13) {
            std::cerr << "  the screen changes its size" << std::endl;
            engine::Screen::SetSize(1080, std::array{1440, 1920, 2400}[_dice.Below(3)]);
        } else {
            std::cerr << "  the phone has other faults" << std::endl;
            ChangeFaults();
        }
    }

    void ChangeFaults() {
        _phone = {.IsOffline = _dice.OneIn(4),
                  .HasNoAdverts = _dice.OneIn(5),
                  .SkipsAdverts = _dice.OneIn(4),
                  .AdvertsThrow = _dice.OneIn(8),
                  .HasNoStore = _dice.OneIn(8),
                  .DefersPurchases = _dice.OneIn(4)};
        if (!_canPay || _dice.OneIn(2)) _phone.PurchaseFailure = static_cast<engine::PurchaseFailure>(_dice.Below(4));
        _phone.Apply();
    }

    /// Differs from one starting point to the next.
    static unsigned Seed() {
        unsigned seed = FromEnvironment("DWELLORY_RANDOM_SEED", 1);
        for (const char letter : std::string_view(GetParam().Name)) seed = seed * 31 + letter;
        return seed;
    }

    /// The topmost screen or panel, or the level and its stage.
    static std::string Place() {
        if (const auto screens = ui::UIScreenLayout::Screens(); !screens.empty()) {
            const ui::BaseUIScreen& top = *screens.back();
            const std::string name = engine::SimpleTypeName(typeid(top));
            return name == "MainCityScreen" && Fingers::Find("Gallery") ? "Gallery" : name;
        }
        if (Fingers::Find("Premium/Popup")) return "PremiumBoxPopup";
        const Level* level = Level::Current();
        if (!level || !level->CurrentStage()) return "transition";
        return level->LevelSceneName() + "/" + std::string(level->CurrentStage()->StageName());
    }

    Dice _dice{Seed()};
    RandomFingers _fingers{_dice};
    ForwardPlayer _player{_dice};
    int _forwardMoves = 0;
    std::string _place;  ///< of the last touch
    /// A player who pays soon owns everything, and meets no more adverts and prices.
    const bool _canPay = _dice.OneIn(3);
    /// Levels are long. Some players leave them, and spend their touches in the home, the city and the event.
    const bool _avoidsLevels = _dice.OneIn(4);
    const int _touchesPerMishap = _dice.OneIn(4) ? 12 : 60;
    PhoneFaults _phone{.PurchaseFailure = engine::PurchaseFailure::UserCancelled};
    engine::DateTime _now;     ///< of the next start
    engine::DateTime _latest;  ///< before the clock was set back
    std::vector<std::string> _faults;
    Accounts _accounts;
};

TEST_P(RandomFingersTest, NothingBreaksAndThePlayerCanGoOn) {
    ASSERT_NO_FATAL_FAILURE(Begin());
    const int touches = FromEnvironment("DWELLORY_RANDOM_TOUCHES", 150);
    for (int touch = 1; touch <= touches; ++touch) {
        ASSERT_NO_FATAL_FAILURE(Touch(touch));
        ASSERT_NO_FATAL_FAILURE(ExpectNothingBroken());
        if (touch % 500 != 0 || touch == touches) continue;
        // Not only at the end: the next kill would free a player who is stuck.
        ASSERT_NO_FATAL_FAILURE(FinishALevel());
        ASSERT_NO_FATAL_FAILURE(PlayOnForAWhile());
    }
    ASSERT_NO_FATAL_FAILURE(FinishALevel());
    ASSERT_NO_FATAL_FAILURE(Close());
    ExpectNothingBroken();
}
INSTANTIATE_TEST_SUITE_P(, RandomFingersTest, testing::ValuesIn(startingPoints),
                         [](const auto& point) { return point.param.Name; });

}  // namespace
}  // namespace game
