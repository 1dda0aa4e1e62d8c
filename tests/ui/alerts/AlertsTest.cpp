/*
 * Checks how long alerts stay, and what closes them. The fixture sets up input, the host, then the
 * services for input, alerts and localization; tests open alerts through Alerts and keep the
 * returned handle, which turns false once its alert is gone. Waits leave time for fading, so most
 * handles are checked only after one.
 */
#include "engine/input/EventSystem.h"
#include "engine/scene/Scene.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "framework/host/AppHostBuilder.h"
#include "play/Fingers.h"
#include "support/ProgramTest.h"
#include "ui/alerts/AlertsService.h"
#include "ui/localization/InMemoryLocalizationProvider.h"
#include "ui/localization/LocalizationService.h"
#include "ui/services/UserInputService.h"

namespace ui {
namespace {

using engine::Fingers;
using testing::IsEmpty;

class AlertsTest : public ProgramTest {
protected:
    AlertsTest() {
        engine::SceneObject::New("Events").Add<engine::EventSystem>();
        framework::AppHostBuilder().Run();
        UserInputService::ConfigureDefault(framework::AppHost::Services());
        AlertsService::ConfigureDefault(framework::AppHost::Services());
        LocalizationService::Instance().Run();
    }

    static IAlertsService& Alerts() { return AlertsService::Instance(); }
    // Gives an empty string when no message is showing, so a test can compare without looking for
    // the element first.
    std::string Shown() const {
        const engine::SceneObject* message = Fingers::Find("Message");
        return message ? message->Get<engine::Text>()->Value() : "";
    }
};

TEST_F(AlertsTest, AMessageWithADurationClosesByItself) {
    // Game time stands still, so the alert can only close if it counts real time. Fading begins
    // between 3.25 and 3.45 seconds after the call, and the alert is gone by 3.85.
    engine::Time::SetScale(0);
    auto alert = Alerts().ShowMessage("Saved", {}, 3);
    EXPECT_EQ(Shown(), "Saved");
    Fingers::Wait(3.25f);
    EXPECT_EQ(Fingers::Find("Content")->Get<engine::CanvasGroup>()->Alpha(), 1);
    Fingers::Wait(0.2f);
    EXPECT_LT(Fingers::Find("Content")->Get<engine::CanvasGroup>()->Alpha(), 1);
    Fingers::Wait(0.4f);
    EXPECT_FALSE(alert);
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(AlertsTest, ATapOrTheBackButtonClosesAMessageButNotTheWaitingSign) {
    auto message = Alerts().ShowMessage("Hello");
    auto waiting = Alerts().ShowLoadingIndicator();
    Fingers::Wait(1);
    // The waiting sign was opened last and holds off both the tap and the back button, so the
    // message below it must stay open as well.
    Fingers::Tap({540, 960});
    Fingers::Back();
    Fingers::Wait(1);
    EXPECT_TRUE(message);
    ASSERT_TRUE(waiting);
    waiting->Close();
    Fingers::Wait(1);
    EXPECT_FALSE(waiting);

    Fingers::Tap({540, 300});
    Fingers::Tap({540, 300});
    Fingers::Wait(1);
    EXPECT_FALSE(message);
    message = Alerts().ShowMessage("Hello");
    Fingers::Back();
    Fingers::Wait(1);
    EXPECT_FALSE(message);
}

TEST_F(AlertsTest, TheOldestOfATagIsClosedFirst) {
    auto first = Alerts().ShowAlert({.Message = "1", .Tag = "net", .Duration = 0});
    auto second = Alerts().ShowAlert({.Message = "2", .Tag = "net", .Duration = 0});
    // A tag that fits nothing must close nothing. If it took the first alert, the next call would
    // take the second, and the check on it would fail.
    Alerts().CloseAlert("other");
    Alerts().CloseAlert("net");
    Fingers::Wait(0.5f);
    EXPECT_FALSE(first);
    EXPECT_TRUE(second);
    Alerts().CloseAlert("net");
    Fingers::Wait(0.5f);
    EXPECT_FALSE(second);
}

TEST_F(AlertsTest, OneThatGoesWithItsSceneLeavesNothingBehind) {
    auto alert = Alerts().ShowMessage("Hello", {}, 1);
    engine::Destroy(Fingers::Find("Alerts"));
    // Longer than the alert's duration of 1 second, so its end comes after its element was
    // destroyed. Back is then pressed with no alert left, and neither may log anything.
    Fingers::Wait(2);
    Fingers::Back();
    EXPECT_FALSE(alert);
    EXPECT_THAT(logged, IsEmpty());
    Alerts().ShowHint("Still here");
    EXPECT_EQ(Shown(), "Still here");
}

}  // namespace
}  // namespace ui
