/*
 * Checks which windows are asked when the back button is pressed, and how their answers pass the
 * press on or end it. A window registers with the input service when it is built, notes its name
 * when asked and answers through a function that the test can replace. Press returns the names
 * from one complete press in the order of asking.
 */
#include "engine/input/Devices.h"
#include "engine/input/InputActions.h"
#include "engine/scene/SceneObject.h"
#include "framework/host/AppHostBuilder.h"
#include "support/ProgramTest.h"
#include "ui/services/UserInputService.h"

namespace ui {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class BackButtonTest : public ProgramTest {
protected:
    // Window doesn't unregister itself when destroyed, so a test can check that the service leaves
    // out those that are gone.
    struct Window : engine::Object, IBackButtonHandler {
        using Code = std::function<void(BackButtonPressedEventArgs&)>;
        Window(BackButtonTest& test, std::string name, Code code) : Test(test), Answer(std::move(code)) {
            SetName(std::move(name));
            Test.input->AddBackButtonHandler(*this);
        }
        void OnBackButtonPressed(BackButtonPressedEventArgs& args) override {
            Test.asked.push_back(Name());
            Answer(args);
        }
        BackButtonTest& Test;
        Code Answer;
    };

    BackButtonTest() {
        // The host must run first, because the input service is configured from its services and
        // can only then be fetched.
        framework::AppHostBuilder().Run();
        UserInputService::ConfigureDefault(framework::AppHost::Services());
        input = UserInputService::Instance();
    }

    // Sends Escape down and up with a step after each, so that the next call counts as a new
    // press. Names from earlier presses are dropped first.
    std::vector<std::string> Press() {
        asked.clear();
        for (bool down : {true, false}) {
            engine::DeviceInput::PressKey(engine::Key::Escape, down);
            engine::Engine::Step(0);
        }
        return asked;
    }

    static constexpr auto hold = [](BackButtonPressedEventArgs& args) { args.Hold(); };
    static constexpr auto pass = [](BackButtonPressedEventArgs& args) { args.PassThrough(); };
    static constexpr auto suppress = [](BackButtonPressedEventArgs& args) { args.Suppress(); };
    static constexpr auto nothing = [](BackButtonPressedEventArgs&) {};

    IUserInputService* input;
    std::vector<std::string> asked;
};

TEST_F(BackButtonTest, TheNewestDecidesWhetherOlderOnesAreAsked) {
    Window a(*this, "A", suppress), b(*this, "B", nothing), c(*this, "C", pass);
    EXPECT_THAT(Press(), ElementsAre("C", "B", "A")) << "the press is still being passed on";
    // Holding ends the press at B. While B stays registered it isn't asked again, yet it still
    // shields A from later presses.
    b.Answer = hold;
    EXPECT_THAT(Press(), ElementsAre("C", "B"));
    EXPECT_THAT(Press(), ElementsAre("C")) << "B is closing";
    input->RemoveBackButtonHandler(b);
    EXPECT_THAT(Press(), ElementsAre("C", "A"));
    // Unlike Hold, Suppress leaves the window to be asked on every press, hence the repetition.
    EXPECT_THAT(Press(), ElementsAre("C", "A"));
}

TEST_F(BackButtonTest, WindowsCanOpenAndCloseDuringAPress) {
    Window a(*this, "A", suppress);
    std::unique_ptr<Window> late;
    // All this happens in the middle of a press: neither the re-added A nor the new window may
    // join the current round, and the exception must not leave the service. The next press then
    // starts with the newest window.
    Window b(*this, "B", [&](BackButtonPressedEventArgs&) {
        input->RemoveBackButtonHandler(b);
        input->RemoveBackButtonHandler(a);
        input->AddBackButtonHandler(a);
        late = std::make_unique<Window>(*this, "late", suppress);
        throw std::runtime_error("B fails");
    });
    EXPECT_THAT(Press(), ElementsAre("B"));
    EXPECT_THAT(Press(), ElementsAre("late"));
    late.reset();
    EXPECT_THAT(Press(), ElementsAre("A")) << "what is gone is not asked";
}

TEST_F(BackButtonTest, OneSwitchForEverything) {
    engine::InputAction jump("Jump", "<Keyboard>/space");
    jump.Enable();
    Window a(*this, "A", suppress);
    // The switch doesn't count its calls: two times off is undone by one time on. It also covers
    // input actions that have nothing to do with the back button.
    input->SetEnabled(false);
    input->SetEnabled(false);
    EXPECT_FALSE(jump.IsEnabled());
    EXPECT_THAT(Press(), IsEmpty());
    input->SetEnabled(true);
    EXPECT_TRUE(jump.IsEnabled());
    EXPECT_THAT(Press(), ElementsAre("A"));
}

}  // namespace
}  // namespace ui
