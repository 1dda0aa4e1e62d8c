/*
 * Drives the less common controls with simulated fingers in one scene and checks what the player
 * would see. The fixture starts the engine off screen, gathers log messages, registers the
 * recording services and builds the pages. A test then opens its page or an overlay, lets engine
 * time pass with waits, and reads values and takes pictures.
 */
#include "controls/ControlTest.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/render/Drawing.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Text.h"
#include "play/Fingers.h"
#include "ui/animation/UIElementActivityComponents.h"
#include "ui/controls/buttons/ButtonStateModule.h"
#include "ui/controls/buttons/CurrencyButtonModule.h"
#include "ui/controls/buttons/TabsControl.h"
#include "ui/controls/values/ProgressBar.h"
#include "ui/controls/values/UINumberValue.h"
#include "ui/splash/OverlayLoadingController.h"

#include <gmock/gmock.h>

namespace ui {
namespace {

namespace Engine = engine::Engine;
using engine::Fingers;

/// The controls that no screen shows all the time, on three pages behind tabs.
class ControlsTest : public testing::Test {
protected:
    ControlsTest() {
        Engine::Start({.Display = engine::Display::OffScreen, .Width = 540, .Height = 960});
        // Added before the scene is read, so that a complaint during loading counts as well. The
        // text is copied, because a view need not outlive the call.
        engine::Log::Message.Add([this](std::string_view text, std::string_view, engine::LogLevel level) {
            if (level != engine::LogLevel::Info) complaints.emplace_back(text);
        });
        engine::Drawing::DrawOnDemand();
        player.emplace();
        engine::Scenes::Add("UiKit", *engine::ReadScene("UiKitControls"));
        Fingers::Wait(0.1f);
        // Joins the choice of a tab to its look: the selected one becomes active, the one left
        // behind inactive. Neither lookup is checked, so each child of Tabs needs a TabButton and
        // a ButtonStateModule.
        for (engine::Transform* tab : Fingers::Find("Tabs")->GetTransform().Children()) {
            auto& button = *tab->Get<TabButton>();
            button.Selected.Add([](TabButton* selected) { selected->Get<ButtonStateModule>()->SetButtonActive(true); });
            button.Deselected.Add([](TabButton* last) { last->Get<ButtonStateModule>()->SetButtonActive(false); });
        }
    }
    ~ControlsTest() override {
        EXPECT_THAT(complaints, testing::IsEmpty());
        player.reset();
        Engine::Stop();
    }

    // Neither lookup is checked, and Find passes over hidden elements, so the name must belong to
    // one that is showing. Hidden ones are taken from their parent with FindChild.
    template <class T>
    static T& Get(const char* name) {
        return *Fingers::Find(name)->Get<T>();
    }
    // Leaves the finger down so that a test can look at the pressed state. Release has to follow
    // before finger 0 touches again.
    static void Press(const char* name) {
        engine::DeviceInput::BeginTouch(0, Fingers::PlaceOf(*Fingers::Find(name)));
        Fingers::Wait(0.15f);
    }
    static void Release(const char* name) {
        engine::DeviceInput::EndTouch(0, Fingers::PlaceOf(*Fingers::Find(name)));
        Fingers::Wait(0.15f);
    }

    std::vector<std::string> complaints;
    // Optional so that it can be built after Engine::Start. A plain member would exist before the
    // body of the constructor runs.
    std::optional<Senses> player;
};

TEST_F(ControlsTest, ButtonsAnswerTheFingerEachInItsWay) {
    Fingers::Tap(*Fingers::Find("Tabs/Buttons"));
    Get<CurrencyButtonModule>("Buy").Init(0, 250);
    Get<ButtonStateModule>("Ready").SetButtonActive(true);
    Fingers::Wait(0.1f);
    Fingers::Picture("Controls 1 buttons");

    const auto& model = Get<engine::Transform>("Teapot/Model");
    const engine::Vector3 scale = model.LocalScale();
    Press("Teapot");
    EXPECT_EQ(model.LocalScale(), engine::Vector3::One * 0.9f) << "in depth, too";
    Release("Teapot");
    EXPECT_EQ(model.LocalScale(), scale);

    // A reference, so Height gives the present value each time: 140 at rest, 125 while pressed.
    const engine::RectTransform& low = Get<ZephraButton>("Low").Rect();
    Get<ButtonStateModule>("Ready").SetButtonActive(false);
    Press("Low");
    EXPECT_EQ(low.Height(), 125);
    Fingers::Picture("Controls 2 pressed");
    Release("Low");
    EXPECT_EQ(low.Height(), 140);

    int missing = 0;
    Get<CurrencyButtonModule>("Buy").NotEnough.Add([&](int amount) { missing = amount; });
    Fingers::Tap(*Fingers::Find("Buy"));
    EXPECT_EQ(missing, 250);
}

TEST_F(ControlsTest, PicturesMoveAndCome) {
    Fingers::Tap(*Fingers::Find("Tabs/Pictures"));
    EXPECT_FALSE(Fingers::Find("Heart"));
    Get<ProgressBar>("Filling").SetValue(0.7f);
    Get<UIFloatTextValue>("Weight").AnimateTo(12.5f, 0.3f);
    const auto& pictures = Get<engine::Transform>("Pages/Pictures");
    auto& heart = *pictures.FindChild("Heart")->Get<UIGraphicActivityComponent>();
    auto& greeting = *pictures.FindChild("Greeting")->Get<UICanvasGroupActivityComponent>();
    heart.SetActive(true);
    greeting.SetActive(true);
    Fingers::Wait(0.6f);
    Fingers::Picture("Controls 3 pictures");
    EXPECT_EQ(Get<engine::Text>("Weight").Value(), "12.5 kg");
    EXPECT_TRUE(Fingers::Find("Heart") && Fingers::Find("Greeting"));
    heart.SetActive(false);
    // The second argument leaves out the animation: Greeting is gone without a wait, while Heart
    // gets 0.4 seconds to disappear.
    greeting.SetActive(false, false);
    EXPECT_FALSE(Fingers::Find("Greeting"));
    Fingers::Wait(0.4f);
    EXPECT_FALSE(Fingers::Find("Heart"));
}

TEST_F(ControlsTest, TestersSeeWhatAGestureFollows) {
    Fingers::Tap(*Fingers::Find("Tabs/Fingers"));
    engine::DeviceInput::BeginTouch(0, {170, 350});
    engine::DeviceInput::BeginTouch(1, {370, 450});
    Fingers::Wait(0.1f);
    // The fingers start 200 and 100 pixels apart, a distance of about 223.6, and end 250 and 210
    // apart, about 326.5. 326.5 / 223.6 is 1.46, hence the 1.4 below.
    engine::DeviceInput::MoveTouch(1, {420, 560});
    Fingers::Wait(0.1f);
    Fingers::Picture("Controls 4 fingers");
    EXPECT_THAT(Get<engine::Text>("Marks/Info").Value(), testing::HasSubstr("Scale: 1.4"));
}

TEST_F(ControlsTest, AnOverlaySaysThatOneHasToWait) {
    auto& screen = Get<engine::Transform>("Screen");
    auto& loading = *screen.FindChild("Loading")->Get<OverlayLoadingController>();
    loading.Activate();
    Fingers::Wait(0.2f);
    Fingers::Picture("Controls 5 loading");
    loading.Deactivate();
    // Comes right after Deactivate, while the overlay is still there to catch the touch. Waiting
    // first would let the tap reach the tab.
    Fingers::Tap(*Fingers::Find("Tabs/Fingers"));
    EXPECT_FALSE(Fingers::Find("Pages/Fingers")) << "it takes all touches";
    Fingers::Wait(0.5f);
    EXPECT_FALSE(Fingers::Find("Loading"));
}

}  // namespace
}  // namespace ui
