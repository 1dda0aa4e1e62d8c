/*
 * Drives a whole console from outside with simulated keys, touches and drags, then reads back what
 * is on screen, what was logged and which page is selected. Init takes a designer callback that
 * builds the pages, so settings in config must be in place before that call. Stored preferences
 * outlive a restart inside a test, which lets a second console be checked for what the first one
 * remembered.
 */
#include "devconsole/core/ConsoleStateData.h"
#include "devconsole/core/DevConsoleModule.h"
#include "devconsole/core/triggers/HotKeyTrigger.h"
#include "devconsole/core/triggers/LegacyInputHandlers.h"
#include "devconsole/pages/log/LogRecordsCache.h"
#include "engine/assets/PackContent.h"
#include "engine/data/Preferences.h"
#include "engine/render/Screen.h"
#include "support/ConsoleTest.h"

#include <filesystem>

namespace devconsole {
namespace {

using engine::Vector2;
using testing::ElementsAre;

class ConsoleCoreTest : public ConsoleTest {
protected:
    // Time scale 0 is set before opening, so pages must turn and settle while scaled time stands
    // still. The space of 4000 makes a page taller than the screen, which gives vertical drags
    // something to scroll. A first page past the end is allowed: count 2 with first 5 shows index
    // 1.
    void OpenPages(int count, int first = 0) {
        Init([=, this](IDevConsoleDesigner& designer) {
            for (int i = 0; i < count; ++i) AddPage(designer, "Page", true).AddWindow("Long").AddSpace(4000);
            console->MoveToPage(first);
        });
        engine::Time::SetScale(0);
        Open();
    }
    int SettledPage() const {
        Fingers::Wait(0.8f);
        return console->Dashboard()->SelectedPageIndex();
    }
    static ConsoleDashboardScroll& Scroll() { return *engine::FindFirst<ConsoleDashboardScroll>(); }
};

// Adds its caption to a shared string on opening, and the caption with a leading ~ on closing, so
// one string records the order across widgets. The string is held by reference and must outlive
// those calls.
class Reporter final : public CustomConsoleWindow, public IConsoleOpeningHandler, public IConsoleClosedHandler {
public:
    Reporter(std::string name, std::string& visits) : CustomConsoleWindow(std::move(name)), _visits(visits) {}
    void OnConsoleOpening() override { _visits += Caption() + " "; }
    void OnConsoleClosed() override { _visits += "~" + Caption() + " "; }

private:
    std::string& _visits;
};

TEST_F(ConsoleCoreTest, TheModuleAsksItsPredicateOnceAndCreatesNothingWhenRefused) {
    for (const bool enabled : {false, true}) {
        Start();
        int asked = 0;
        framework::AppHostBuilder builder;
        // The comma counts the question first and then yields the answer, so a predicate asked
        // twice would give 2.
        AddDevConsole<TestConsole>(builder, [&] { return ++asked, enabled; }).Run();
        engine::Engine::Steps(10);
        EXPECT_EQ(asked, 1);
        EXPECT_EQ(framework::AppHost::Services().ContainsAbstraction<IDevConsole>(), enabled);
        EXPECT_EQ(Fingers::Find("DevConsole") != nullptr, enabled);
        EXPECT_FALSE(LogRecordsCache::Current()) << "without a log page nothing keeps recording";
    }
    EXPECT_THAT(logged, testing::IsEmpty());
}

TEST_F(ConsoleCoreTest, OnlyADevelopmentPackCarriesTheConsolesContent) {
    for (const bool isDevelopment : {false, true}) {
        const engine::TempFolder pack;
        engine::PackContent(pack.Path, isDevelopment);
        int files = 0;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(pack.Path))
            files += entry.path().filename() == "Talvor.DevConsole" || entry.path().filename() == "Saves";
        EXPECT_EQ(files > 0, isDevelopment);
    }
}

TEST_F(ConsoleCoreTest, InitializeActionsThatNeverEndFailAfter512Passes) {
    int passes = 0;
    // The function captures itself by reference, so it must stay in scope until Init gives up. One
    // pass adds one new action, so the queue never runs empty and the limit of 512 passes is what
    // ends the loop.
    IDevConsoleDesigner::InitializeAction again = [&](IDevConsoleDesigner& designer) {
        ++passes;
        designer.AddInitializeAction(again);
    };
    EXPECT_THROW(Init([&](IDevConsoleDesigner& designer) { designer.AddInitializeAction(again); }),
                 engine::InvalidOperation);
    EXPECT_EQ(passes, 512);
    EXPECT_THROW(console->Open(), engine::InvalidOperation);
}

TEST_F(ConsoleCoreTest, WidgetsHearOfOpeningInOrderAndOfClosingInReverse) {
    std::string visits;
    Init([&](IDevConsoleDesigner& designer) {
        ConsolePage& first = AddPage(designer, "1", true);
        auto& a = first.AddNew<Reporter>("A", visits);
        a.AddNew<Reporter>("a1", visits);
        a.AddPropertyLayout("row").AddNew<Reporter>("a2", visits);
        first.AddNew<Reporter>("B", visits);
        AddPage(designer, "2", false).AddNew<Reporter>("C", visits);
    });
    // Closing a console that isn't open and opening one that is already open must add nothing, so
    // a caption appears once per direction. Parents come before their children, the layout around
    // a2 is walked through, and the second page hears too.
    console->Close();
    console->Open();
    console->Open();
    console->Close();
    EXPECT_EQ(visits, "A a1 a2 B C ~C ~B ~a2 ~a1 ~A ");
}

TEST_F(ConsoleCoreTest, StoredStateNeedsBothComponentsAndAPositiveFlag) {
    engine::Preferences::SetFloat("Talvor.DevConsole.Place.x", 3);
    EXPECT_FALSE(ConsoleStateData::GetVector2("Place"));
    ConsoleStateData::SetVector2("Place", std::nullopt);
    EXPECT_FALSE(engine::Preferences::Has("Talvor.DevConsole.Place.x"));
    // A stored -1 counts as false, and because it is stored it beats the default of true.
    engine::Preferences::SetInt("Talvor.DevConsole.Flag", -1);
    EXPECT_FALSE(ConsoleStateData::GetBool("Flag", true));
}

TEST_F(ConsoleCoreTest, TheDefaultTriggersAreCtrlDThreeFingersAndTheButton) {
    Init([](IDevConsoleDesigner&) {});
    PressKey('d');
    EXPECT_FALSE(console->IsOpen());
    PressKey('d', engine::Key::RightCtrl);
    EXPECT_TRUE(console->IsOpen());
    TapWithThreeFingers();
    EXPECT_FALSE(console->IsOpen());
    EXPECT_EQ(Fingers::PlaceOf(*Fingers::Find("OverlayButtonTriggerView")), (Vector2{980, 100}));
    Fingers::Tap(Vector2{980, 100});
    EXPECT_TRUE(console->IsOpen());
    EXPECT_FALSE(Fingers::Find("Bottom/Left")) << "no arrows without a second page";
    Fingers::Tap(*Fingers::Find("Top/Close"));
    EXPECT_FALSE(console->IsOpen());
    EXPECT_THAT(logged, testing::IsEmpty());
}

TEST_F(ConsoleCoreTest, GivenTriggersReplaceTheDefaultsAndAnUnusableKeyWarns) {
    // The list must be set before Init. No key is known for ';', so that trigger warns and stays
    // silent, while the F1 trigger beside it still works.
    config.ConsoleTriggers = {std::make_shared<HotKeyTrigger>(';', KeyModifiers::None),
                              std::make_shared<HotKeyTrigger>(engine::Key::F1, KeyModifiers::None)};
    Init([](IDevConsoleDesigner&) {});
    EXPECT_THAT(logged, ElementsAre("Failed to handle key ';'. Not implemented."));
    PressKey(';');
    TapWithThreeFingers();
    EXPECT_FALSE(console->IsOpen());
    // A hotkey with no modifiers still fires while Shift is held: None asks for no modifier but
    // doesn't forbid one.
    PressKey(engine::Key::F1, engine::Key::LeftShift);
    EXPECT_TRUE(console->IsOpen());

    engine::SceneObject& legacy = engine::SceneObject::New("Legacy");
    legacy.Add<ThreeFingersTapLegacyInputHandler>().Bind(*console);
    legacy.Add<HotKeyLegacyInputHandler>().Bind(*console, ';', KeyModifiers::Alt);
    TapWithThreeFingers();
    EXPECT_FALSE(console->IsOpen());
    PressKey(';', engine::Key::LeftAlt);
    EXPECT_TRUE(console->IsOpen());
}

TEST_F(ConsoleCoreTest, TheFloatingButtonStaysOnScreenAndRemembersPlaceAndVisibility) {
    // The new console starts with a default config, so a place or visibility that matches
    // afterwards can have come only from what was stored.
    const auto restart = [this] {
        engine::Engine::Pause(true);
        Start();
        config = {};
        Init([](IDevConsoleDesigner&) {});
    };
    Init([](IDevConsoleDesigner&) {});
    // The drag ends 200 beyond the left edge, yet the button stops about 50 inside it, and the
    // drag mustn't count as a tap.
    Fingers::Drag({980, 100}, {-200, 900});
    EXPECT_FALSE(console->IsOpen());
    const Vector2 place = Fingers::PlaceOf(*Fingers::Find("OverlayButtonTriggerView"));
    EXPECT_NEAR(place.x, 50, 5);
    restart();
    EXPECT_EQ(Fingers::PlaceOf(*Fingers::Find("OverlayButtonTriggerView")), place);
    Open();
    TapLabel("Button");
    restart();
    EXPECT_FALSE(Fingers::Find("OverlayButtonTriggerView"));
}

TEST_F(ConsoleCoreTest, ArrowsTurnPagesAndSpringBackAtTheEnds) {
    OpenPages(2, 5);
    EXPECT_EQ(SettledPage(), 1);
    Fingers::Tap(*Fingers::Find("Bottom/Left"));
    EXPECT_EQ(SettledPage(), 0);
    Fingers::Tap(*Fingers::Find("Bottom/Left"));
    // Read before the page settles: the content is still pulled more than 25 past the first page
    // and must return to exactly 0.
    EXPECT_GT(Scroll().ContentPosition().x, 25);
    EXPECT_EQ(SettledPage(), 0);
    EXPECT_EQ(Scroll().ContentPosition().x, 0);
}

TEST_F(ConsoleCoreTest, SidewaysSwipesTurnPagesAndVerticalOnesScroll) {
    OpenPages(3);
    Fingers::Drag({600, 600}, {620, 1400});
    EXPECT_GT(Fingers::Find("View/Content")->Get<engine::RectTransform>()->AnchoredPosition().y, 600);
    EXPECT_EQ(SettledPage(), 0);
    Fingers::Drag({900, 900}, {600, 900});
    EXPECT_EQ(SettledPage(), 0) << "less than half a page, released at rest";
    Fingers::Drag({900, 900}, {600, 900}, 0.05f, true);
    EXPECT_EQ(SettledPage(), 1) << "the same way as a flick";
    // The first swipe turns from page 1 to 2; the second finds no further page and falls back to
    // 2.
    for (int i = 0; i < 2; ++i) {
        Fingers::Drag({1000, 900}, {100, 900});
        EXPECT_EQ(SettledPage(), 2);
    }
    engine::Screen::SetSize(1533, 2048);
    EXPECT_EQ(SettledPage(), 2);

    const float position = Scroll().ContentPosition().x;
    // The finger stays down, with two frames per move, so that Close comes in the middle of a
    // drag. The touch then ends while the console is closed, and reopening has to restore the page
    // and its exact position.
    engine::DeviceInput::BeginTouch(0, {300, 900});
    engine::Engine::Steps(2);
    for (const float x : {400, 500, 600, 700}) {
        engine::DeviceInput::MoveTouch(0, {x, 900});
        engine::Engine::Steps(2);
    }
    EXPECT_NE(Scroll().ContentPosition().x, position);
    console->Close();
    engine::DeviceInput::EndTouch(0, {700, 900});
    engine::Engine::Steps(2);
    console->Open();
    EXPECT_EQ(SettledPage(), 2);
    EXPECT_EQ(Scroll().ContentPosition().x, position) << "it was closed between two pages";
    EXPECT_EQ(Scroll().GridDimensions().x, 3);
    EXPECT_THAT(logged, testing::IsEmpty());
}

}  // namespace
}  // namespace devconsole
