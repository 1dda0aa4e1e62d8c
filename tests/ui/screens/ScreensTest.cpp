/*
 * Opens screens from scenes held in memory and follows them through loading, stacking, closing and
 * failing. Show only starts the work: the scene loads while the engine steps, then Shown receives
 * the screen, and Closed follows after it has been closed and unloaded. The tests advance the
 * engine by hand and write what the callbacks report into one string, so that their order is
 * checked as well.
 */
#include "engine/Engine.h"
#include "engine/assets/MemoryContent.h"
#include "engine/data/Types.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "play/Fingers.h"
#include "ui/controls/ControlTest.h"
#include "ui/controls/images/UIShadow.h"
#include "ui/screens/HudManager.h"
#include "ui/screens/UICamera.h"
#include "ui/screens/UIScreen.h"
#include "ui/services/UserInputService.h"

namespace ui {

using engine::Fingers;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

/// Answers twice what it was asked.
struct DoublingScreen : UIScreen<DoublingScreen, int, int> {
    // A negative number makes loading fail, which the last test needs. Otherwise Result is what
    // Closed receives later, 42 for 21.
    void OnLoaded() override {
        if (Parameters < 0) throw std::runtime_error("nothing to show");
        Result = 2 * Parameters;
        UIScreen::OnLoaded();
    }
    FIELDS(DoublingScreen)
};
REGISTER_TYPE(DoublingScreen)

struct PlainScreen : UIScreen<PlainScreen> {
    FIELDS(PlainScreen)
};
REGISTER_TYPE(PlainScreen)

class ScreensTest : public ControlTest {
protected:
    ScreensTest() {
        UserInputService::ConfigureDefault(Senses::Services());
        // The scenes differ in one point each. In DoublingScreen the screen isn't the first root
        // object, and in Empty it sits on a child, where it isn't found.
        engine::MemoryContent::Add({
            {"scenes/DoublingScreen.json",
             R"([{"name": "Light"}, {"name": "Screen", "rect": {}, "DoublingScreen": {}}])"},
            {"scenes/PlainScreen.json", R"([{"name": "Screen", "rect": {}, "PlainScreen": {}}])"},
            {"scenes/Locked.json",
             R"([{"name": "Screen", "rect": {}, "Canvas": {"SortingOrder": 40}, "PlainScreen": {"_lockSortingOrder": true}}])"},
            {"scenes/Beside.json", R"([{"name": "Screen", "rect": {}, "PlainScreen": {"_excludeFromLayout": true}}])"},
            {"scenes/Button.json", R"([{"name": "Screen", "rect": {}, "PlainScreen": {},
                "children": [{"rect": {"size": [200, 200]}, "Image": {}, "Button": {}}]}])"},
            {"scenes/Empty.json", R"([{"name": "Screen", "children": [{"rect": {}, "PlainScreen": {}}]}])"},
        });
        engine::SceneObject::New("Camera").Add<engine::Camera>();
    }

    /// Opens a plain screen and waits for it.
    PlainScreen* Open(std::string scene) {
        PlainScreen* opened = nullptr;
        PlainScreen::Show({.Shown = [&](PlainScreen& screen) { opened = &screen; }, .SceneName = std::move(scene)});
        engine::Engine::Steps(3);
        return opened;
    }
    void Close(BaseUIScreen* screen) {
        screen->Close();
        engine::Engine::Steps(3);
    }
    // Hands out what was noted and clears it, so each check sees only what happened since the last
    // one.
    std::string Told() { return std::exchange(told, {}); }

    std::string told;
};

TEST_F(ScreensTest, AScreenIsAskedAndAnswersWhenItIsGone) {
    DoublingScreen* screen = nullptr;
    DoublingScreen::Show({.Parameters = 21,
                          .Closed =
                              [&](int answer) {
                                  told += "closed " + std::to_string(answer);
                                  // By the time the answer arrives, the scene must be unloaded and
                                  // the screen gone from the layout.
                                  EXPECT_EQ(engine::Scenes::Find("DoublingScreen"), nullptr);
                                  EXPECT_EQ(UIScreenLayout::Count(), 0);
                              },
                          .Shown = [&](DoublingScreen& shown) { screen = &shown; }});
    EXPECT_EQ(UIScreenLayout::Count(), 0) << "nothing is loaded inside the call";
    engine::Engine::Steps(3);
    ASSERT_TRUE(screen);
    EXPECT_TRUE(screen->IsInteractable());
    EXPECT_THAT(player.TakeFelt(), ElementsAre("other pulse"));

    screen->ScreenClosing.Add([&] { told += "closing, "; });
    // The second Close must change nothing: closing is announced once. The screen stops taking
    // input at once, while the answer waits for further steps.
    screen->Close();
    screen->Close();
    EXPECT_EQ(Told(), "closing, ");
    EXPECT_FALSE(screen->IsInteractable());
    engine::Engine::Steps(3);
    EXPECT_EQ(Told(), "closed 42");
}

TEST_F(ScreensTest, TheNewestLiesOnTop) {
    PlainScreen *first = Open("PlainScreen"), *second = Open("PlainScreen");
    EXPECT_EQ(first->Order(), 1);
    EXPECT_EQ(first->PlaneDistance(), 900);
    EXPECT_EQ(second->Order(), 2);
    EXPECT_EQ(second->PlaneDistance(), 890);
    Close(first);
    // Only the screen with order 2 is left, so a count would give 2 again and put both on the same
    // level.
    EXPECT_EQ(Open("PlainScreen")->Order(), 3) << "above the highest, however many there are";
    EXPECT_EQ(Open("Locked")->Order(), 40);
    // The locked screen keeps the 40 from its scene, so this one gets 41. The distance shrinks by
    // 10 per level from 900 at order 1: 900 - 40 * 10 = 500.
    EXPECT_EQ(Open("PlainScreen")->PlaneDistance(), 500);
    EXPECT_EQ(UIScreenLayout::Count(), 4);
    // A screen excluded from the layout gets no place in the order and isn't counted.
    PlainScreen* beside = Open("Beside");
    EXPECT_EQ(beside->Order(), 0);
    EXPECT_EQ(UIScreenLayout::Count(), 4);
    // Of several open screens of one class the earliest is found, not the newest.
    EXPECT_EQ(UIScreenLayout::FindScreen<PlainScreen>(), second);
    EXPECT_EQ(UIScreenLayout::FindScreen<DoublingScreen>(), nullptr);
}

TEST_F(ScreensTest, ReloadingEndsTheOldOneFirst) {
    auto open = [&](int number) {
        DoublingScreen::ReloadAndShow({.Parameters = number,
                                       .Closed = [&](int answer) { told += std::to_string(answer) + " "; },
                                       .Shown = [&](DoublingScreen&) { told += "shown "; }});
        // Twice the usual three steps, because the old screen has to go before the new one comes.
        engine::Engine::Steps(6);
    };
    open(1);
    EXPECT_EQ(Told(), "shown ");
    open(2);
    // Closed still runs for the screen that was replaced, but with 0 in place of its 2.
    EXPECT_EQ(Told(), "0 shown ") << "the old one has no answer";
    // This screen is already closing when the reload comes, so its own answer, 2 * 2 = 4, is kept
    // and delivered before the new one is shown.
    UIScreenLayout::Screens().front()->Close();
    open(3);
    EXPECT_EQ(Told(), "4 shown ") << "the old one was closing already";
    EXPECT_EQ(UIScreenLayout::Count(), 1);
    Close(UIScreenLayout::Screens().front());
    EXPECT_EQ(Told(), "6 ");
}

TEST_F(ScreensTest, AFingerThatWasTappingBeforeItOpenedPressesNothing) {
    engine::SceneObject::New("Events").Add<engine::EventSystem>();
    auto& button = *Open("Button")->Owner().Below<engine::Button>();
    button.Clicked.Add([&] { told += "clicked "; });
    const engine::Vector2 place = Fingers::PlaceOf(button.Owner());
    // Neither this tap right after opening nor the touch that begins close behind it may click,
    // although that touch is held for half a second. Only a tap begun after it counts.
    Fingers::Tap(place);
    engine::DeviceInput::BeginTouch(0, place);
    Fingers::Wait(0.5f);
    engine::DeviceInput::EndTouch(0, place);
    Fingers::Wait(0.1f);
    EXPECT_EQ(Told(), "");
    Fingers::Tap(place);
    EXPECT_EQ(Told(), "clicked ");
}

TEST_F(ScreensTest, WhoIsGoneIsNotCalled) {
    engine::SceneObject& caller = engine::SceneObject::New("Caller");
    PlainScreen::Show(
        {.Owner = &caller, .Closed = [&] { told = "closed"; }, .Shown = [&](PlainScreen&) { told = "shown"; }});
    // The owner goes before the scene is loaded. The screen opens all the same, but neither of the
    // callbacks may run, since they belong to the owner.
    DestroyNow(&caller);
    engine::Engine::Steps(3);
    Close(UIScreenLayout::Screens().at(0));
    EXPECT_EQ(Told(), "");
}

TEST_F(ScreensTest, StoppingTheEngineFreesAScreenThatIsStillLoading) {
    // The callback holds a copy of this pointer, so the use count tells whether the request still
    // exists: above 1 while loading, back to 1 once the engine has freed it.
    auto captured = std::make_shared<int>();
    PlainScreen::Show({.Closed = [captured] {}});
    ASSERT_GT(captured.use_count(), 1);
    engine::Engine::Stop();
    EXPECT_EQ(captured.use_count(), 1);
}

TEST_F(ScreensTest, AScreenThatFailsToOpenLeavesThePlayerWhereHeWas) {
    engine::SceneObject& hud =
        engine::MakeDescribed(R"({"name": "Hud", "rect": {}, "Canvas": {}, "HudManager": {"_shadow": "Shadow"},
        "children": [{"name": "Shadow", "rect": "fill", "Image": {"enabled": false}, "UIShadow": {"_shadow": "."}}]})");
    const auto& shadow = engine::Find<engine::Image>(hud, "Shadow");
    // Three ways to fail: no screen on a root object, no such scene, and an exception while the
    // screen loads.
    const struct {
        const char* scene;
        int number;
        const char* error;
    } cases[] = {
        {"Empty", 0, "Missing component derived from UIScreen on scene 'Empty'."},
        {"Nowhere", 0, "Nowhere"},
        {"DoublingScreen", -1, "nothing to show"},
    };
    for (const auto& failing : cases) {
        SCOPED_TRACE(failing.scene);
        // Errors from the case before would otherwise satisfy the check of the log.
        logged.clear();
        DoublingScreen::Show({.Parameters = failing.number,
                              .Closed = [&](int) { told += "closed"; },
                              .Shown = [&](DoublingScreen&) { told += "shown"; },
                              .ShowTransitShadow = true,
                              .TransitCallback = [&] { told += "dark"; },
                              .SceneName = failing.scene});
        // The shadow is on its way but not yet dark, so even a failure that is already known
        // hasn't triggered any callback.
        engine::Engine::Steps(41);
        EXPECT_TRUE(shadow.IsEnabled());
        EXPECT_EQ(told, "") << "it is still getting dark";
        engine::Engine::Steps(60);
        EXPECT_FALSE(shadow.IsEnabled());
        // TransitCallback runs despite the failure, while Shown and Closed stay silent. The shadow
        // is lifted again, and neither the scene nor a layout entry remains.
        EXPECT_EQ(Told(), "dark");
        EXPECT_THAT(logged, Contains(HasSubstr(failing.error)));
        EXPECT_EQ(engine::Scenes::Find(failing.scene), nullptr);
        EXPECT_EQ(UIScreenLayout::Count(), 0);
    }
}

}  // namespace ui
