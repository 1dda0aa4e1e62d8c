/*
 * Uses the developer console as a tester would, in the whole game: opening it, changing settings
 * and currencies, and loading levels from a level, the pause screen, the home and the city. An
 * open console stops time and input, and closing it must bring back what was there before. Plays
 * is the common proof that a load has ended well, and an empty logged that nothing complained on
 * the way.
 */
#include "engine/assets/Resources.h"
#include "engine/render/Quality.h"
#include "engine/render/Screen.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/hud/GameHudManager.h"
#include "meta/city/screen/CityScreenBase.h"
#include "meta/events/SpecialEventsController.h"
#include "play/console/ConsolePlayTest.h"
#include "ui/localization/LocalizationService.h"
#include "ui/screens/UIScreenLayout.h"

#include <limits>

namespace devconsole {
namespace {

using engine::Key::LeftCtrl;
using game::Currency;
using game::GameManager;
using game::GameSettings;
using game::Level;

class DevConsoleTest : public ConsolePlayTest {
protected:
    void StartInLevel() {
        StartGame("{}", R"({"LevelName": "Bathroom", "_tutorials": {"SkipTrashButton": false}})");
        ASSERT_TRUE(Plays("Bathroom"));
    }
    // Call it before the game is started, because the fixture begins headless and changing the
    // display takes a restart.
    void WithGraphics() {
        display = engine::Display::OffScreen;
        Restart();
    }
    /// Waits until that level, and nothing else, is on the screen and takes input.
    [[nodiscard]] static bool Plays(const std::string& scene) {
        const auto plays = [&] {
            const Level* level = Level::Current();
            return level && level->LevelSceneName() == scene && level->CurrentStage() && level->IsUserInputEnable() &&
                   ui::UIScreenLayout::Count() == 0 && engine::Time::Scale() == 1;
        };
        if (!Fingers::WaitUntil(plays, 20)) return false;
        // The conditions must hold again 1.5 seconds later, so a level about to be replaced or
        // covered by a screen doesn't pass.
        Fingers::Wait(1.5f);
        return plays();
    }
};

TEST_F(DevConsoleTest, TestersOpenItInSeveralWaysWhileTheGameWaits) {
    StartInLevel();
    PressKey('d', LeftCtrl);
    EXPECT_TRUE(Console().IsOpen());
    EXPECT_EQ(engine::Time::Scale(), 0);
    EXPECT_FALSE(Level::Current()->IsUserInputEnable());
    PressKey('d', LeftCtrl);
    EXPECT_TRUE(Plays("Bathroom"));

    // Closing has to restore the earlier state and not simply switch input on, so input is turned
    // off before the console opens.
    Level::Current()->DisableUserInput();
    Fingers::Tap(*Fingers::Find("OverlayButtonTriggerView"));
    EXPECT_TRUE(Console().IsOpen());
    Fingers::Back();
    EXPECT_FALSE(Console().IsOpen());
    EXPECT_EQ(engine::Time::Scale(), 1);
    EXPECT_FALSE(Level::Current()->IsUserInputEnable()) << "it was off before";
}

TEST_F(DevConsoleTest, PlayersHaveNone) {
    isDevelopmentBuild = false;
    // The fixture's constructor has already started a development build, so the changed flag needs
    // a new start.
    Restart();
    StartInLevel();
    PressKey('d', LeftCtrl);
    EXPECT_EQ(Fingers::Find("DevConsole"), nullptr);
    EXPECT_EQ(Fingers::Find("HotKeyEngineInputHandler"), nullptr);
    EXPECT_EQ(engine::Time::Scale(), 1);
}

TEST_F(DevConsoleTest, ThreeFingersAndTheDebugControlsCompleteStages) {
    WithGraphics();
    StartInLevel();
    // A stage of several steps, such as packing and taping, takes one action for each.
    const auto endsStage = [](const std::function<void()>& act) {
        const game::AbstractStage* stage = Level::Current()->CurrentStage();
        for (int step = 0; step < 6; ++step) {
            act();
            Fingers::Wait(1.5f);
            if (Level::Current()->CurrentStage() != stage || Fingers::Find("Level/Complete")) return true;
        }
        return false;
    };
    EXPECT_TRUE(endsStage(TapWithThreeFingers));
    EXPECT_FALSE(Console().IsOpen());

    OpenAt(General);
    TapLabel("Show/Hide Debug Controls");
    EXPECT_FALSE(Console().IsOpen());
    Fingers::Wait(2);
    // Logged to give the overlay something to show in the picture.
    engine::Log::Error("An error");
    engine::Log::Warning("A warning");
    Fingers::Wait(0.1f);
    Fingers::Picture("console/overlay");
    // Otherwise endsStage would return true after its first tap without the debug control having
    // done anything.
    ASSERT_FALSE(Fingers::Find("Level/Complete"));
    EXPECT_TRUE(endsStage([] { Fingers::Tap(*Fingers::Find("DebugControls/Complete")); }));
}

TEST_F(DevConsoleTest, SwitchesChangeTheGameAndSurviveNonsense) {
    StartInLevel();
    OpenAt(General);
    const int gems = Save().Get(Currency::Gems);
    TapControl(Beside<ConsoleButton>("Money").Owner());
    // The untouched field adds 100,000, before nonsense is typed into it.
    EXPECT_EQ(Save().Get(Currency::Gems), gems + 100'000);
    for (const char* row : {"Money", "Stars", "Tickets", "Energy"}) {
        TapControl(Beside<InputFieldView>(row).Owner());
        // A minus, a letter and a number far above the int limit of 2,147,483,647. Three presses
        // must leave the gems at that limit, neither lowered nor wrapped round to a negative
        // number.
        Type("-x99999999999");
        for (int i = 0; i < 3; ++i) TapControl(Beside<ConsoleButton>(row).Owner());
    }
    EXPECT_EQ(Save().Get(Currency::Gems), std::numeric_limits<int>::max());
    EXPECT_GT(Save().Get(Currency::Energy), 0);

    TapControl(Beside<ConsoleToggle>("Music").Owner());
    EXPECT_TRUE(Save().MuteMusic);
    TapControl(Beside<ConsoleToggle>("OnlyUnpackingMode").Owner());
    EXPECT_TRUE(GameSettings::Instance().OnlyUnpackingMode);
    Pick("Localization", "Russian");
    EXPECT_EQ(ui::LocalizationService::Instance().CurrentCulture().Name(), "ru-RU");
    TapLabel("Unlock All");
    // The index stands one past the last gift when everything is unlocked.
    EXPECT_EQ(Save().GiftProgressionIndex, std::ssize(GameSettings::Instance().GiftsUnlockingOrder));
    GameManager::Instance()->SpecialEventsController().DebugUnlockedEvent = "forced";
    // No event has been picked in the row, so the button clears the forced one.
    TapLabel("Unlock");
    EXPECT_EQ(GameManager::Instance()->SpecialEventsController().DebugUnlockedEvent, "");
    // Has no check of its own; the empty logged at the end covers it.
    TapLabel("Send Local Notification (5 sec)");
    TapControl(Beside<ConsoleToggle>("UI").Owner());
    EXPECT_FALSE(GameManager::Instance()->UiVisible() || Console().IsOverlayVisible());

    OpenAt(Misc);
    Pick("Shadows", "Disabled");
    EXPECT_EQ(engine::Quality().Shadows, engine::ShadowKind::None);
    OpenAt(General);
    TapLabel("Enable Hand");
    // An open console holds the time scale at 0 and Plays asks for 1, so this tap must have closed
    // it.
    EXPECT_TRUE(Plays("Bathroom"));
    EXPECT_THAT(logged, testing::IsEmpty());
}

TEST_F(DevConsoleTest, ALevelLoadsFromAboveThePauseScreenAndDuringAnotherLoad) {
    StartInLevel();
    game::Tap("Corner/Pause");
    ASSERT_TRUE(Fingers::WaitUntil([] { return engine::Time::Scale() == 0; }));
    OpenAt(General);
    Fingers::Back();
    // Time stood still before the console opened, so closing it must not set the game going.
    EXPECT_EQ(engine::Time::Scale(), 0) << "the pause goes on";

    OpenAt(General);
    Pick("Load", "vip: Bakery");
    TapLabel("Load");
    // Plays allows no open screen, so the pause screen below the console must have gone with the
    // old level.
    ASSERT_TRUE(Plays("Bakery"));

    OpenAt(General);
    TapLabel("Apply All and Restart");
    // OpenAt waits just 0.05 seconds, so the next load is requested while the restart is still
    // under way.
    OpenAt(General);
    Pick("Load", "Bathroom");
    TapLabel("Load");
    EXPECT_TRUE(Plays("Bathroom"));
    EXPECT_THAT(logged, testing::IsEmpty());
}

TEST_F(DevConsoleTest, ALevelLoadsFromTheMiddleOfTheHomesStory) {
    StartGame();
    ASSERT_TRUE(game::SeesHome());
    Fingers::Wait(2);
    OpenAt(General);
    // Tapped with nothing picked first: the home must stay as it is.
    TapLabel("Load");
    Fingers::Wait(1);
    EXPECT_TRUE(Fingers::Find("Home/Play")) << "no level was chosen";
    OpenAt(General);
    Pick("Load", "Bathroom");
    TapLabel("Load");
    EXPECT_TRUE(Plays("Bathroom"));
    EXPECT_THAT(logged, testing::IsEmpty());
}

TEST_F(DevConsoleTest, ALevelLoadsFromTheCity) {
    // The temporary string lives until StartGame returns, which keeps the pointer valid during the
    // call.
    StartGame("{}", std::string(engine::Resources::Load<engine::TextFile>("Saves/InTheCity")->Text()).c_str());
    ASSERT_TRUE(Fingers::WaitUntil([] { return ui::UIScreenLayout::FindScreen<city::CityScreenBase>() != nullptr; }));
    Fingers::Wait(2);
    OpenAt(General);
    Pick("Load", "Bathroom");
    TapLabel("Load");
    EXPECT_TRUE(Plays("Bathroom"));
    // A third scene would mean that the city had stayed loaded beneath the level.
    EXPECT_EQ(engine::Scenes::Count(), 2) << "the main scene and the level";
    EXPECT_THAT(logged, testing::IsEmpty());
}

TEST_F(DevConsoleTest, EveryPageIsDrawn) {
    WithGraphics();
    StartGame("{}", R"({"LevelName": "Bathroom"})");
    // These two lines fill the log page and are the two that the count at the end allows; a third
    // would come from drawing a page.
    engine::Log::Warning("A texture is larger than the device allows.");
    engine::Log::Error("The order has no customer.\nIt is left out.");
    for (const auto& [page, name] :
         {std::pair{General, "general"}, {Misc, "misc"}, {SystemInfo, "system info"}, {Log, "log"}}) {
        OpenAt(page);
        if (page == Log) {
            TapLabel("Warnings");
            TapLabel("Info");
        }
        Fingers::Picture(std::string("console/") + name);
    }
    // Aims at a row of the log, 700 units away from the scroll view's own place, to show its
    // details.
    Fingers::Tap(Fingers::PlaceOf(*Fingers::Find("EngineLogConsolePage/Scroll")) - engine::Vector2{0, 700});
    Fingers::Picture("console/log details");

    OpenAt(General);
    TapControl(Beside<DropdownView>("Load").Owner());
    Fingers::Picture("console/levels");
    // A tap near the corner, outside the list, closes the drop-down before the next button is
    // used.
    Fingers::Tap(engine::Vector2{20, 20});
    TapLabel("Unlock All");
    // The same page on a 9:20 phone and then on a 3:4 tablet, with half a second for the layout to
    // follow.
    engine::Screen::SetSize(1080, 2400);
    Fingers::Wait(0.5f);
    Fingers::Picture("console/general tall");
    engine::Screen::SetSize(1536, 2048);
    Fingers::Wait(0.5f);
    Fingers::Picture("console/general tablet");
    EXPECT_EQ(logged.size(), 2u) << testing::PrintToString(logged);
}

}  // namespace
}  // namespace devconsole
