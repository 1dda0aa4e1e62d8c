#include "engine/core/Errors.h"
#include "engine/services/desktop/DesktopNotifications.h"
#include "engine/services/desktop/DesktopSignIn.h"
#include "engine/services/desktop/PhoneLog.h"
#include "framework/device/HapticService.h"
#include "framework/device/LocalNotificationsService.h"
#include "framework/device/PlatformSignIn.h"
#include "framework/host/AppHostBuilder.h"
#include "support/ProgramTest.h"

namespace framework {
namespace {

namespace Engine = engine::Engine;
using engine::PhoneLog;
using testing::ElementsAre;
using testing::IsEmpty;

class HapticServiceTest : public ProgramTest {
protected:
    HapticServiceTest() {
        HapticService::ConfigureDefault(services);
        haptics = services.GetRequiredService<IHapticService>();
        haptics->SetEnabled(true);
        PhoneLog::Clear();
    }
    /// How many pulses the next frames of 0.1 s bring.
    std::vector<std::size_t> Pulses(int frames) {
        std::vector<std::size_t> counts;
        while (frames-- > 0) {
            Engine::Step(0.1f);
            counts.push_back(PhoneLog::Lines().size());
            PhoneLog::Clear();
        }
        return counts;
    }

    ServiceContainer services;
    std::shared_ptr<IHapticService> haptics;
};

TEST_F(HapticServiceTest, TurnsEachKindIntoAPulse) {
    using enum HapticFeedbackType;
    for (auto [type, pulse] : {std::pair{None, ""},
                               {SoftLightImpact, "10, 40, true"},
                               {LightImpact, "10, 40, true"},
                               {MediumImpact, "15, 100, false"},
                               {HeavyImpact, "35, 200, false"},
                               {RigidImpact, "15, 100, false"},
                               {Success, "15, 20, true"},
                               {Failure, "15, 20, true"},
                               {Warning, "10, 40, true"},
                               {Selection, "10, 20, true"},
                               {SoftNoneImpact, ""}}) {
        PhoneLog::Clear();
        haptics->DoFeedback(type);
        if (*pulse)
            EXPECT_THAT(PhoneLog::Lines(), ElementsAre("Device.Vibrate(" + std::string(pulse) + ")"));
        else
            EXPECT_THAT(PhoneLog::Lines(), IsEmpty());
    }
    haptics->SetEnabled(false);
    PhoneLog::Clear();
    haptics->DoFeedback();
    EXPECT_THAT(PhoneLog::Lines(), IsEmpty());
}

TEST_F(HapticServiceTest, RepeatsUntilToldToStop) {
    haptics->DoMultipleFeedback(HapticFeedbackType::LightImpact, 3, 0.2f, "alarm");
    EXPECT_THAT(Pulses(7), ElementsAre(1, 1, 0, 1, 0, 0, 0));

    haptics->DoMultipleFeedback(HapticFeedbackType::LightImpact, -1, 0.1f, "engine");
    haptics->DoMultipleFeedback(HapticFeedbackType::LightImpact, -1, 0.1f, "Engine");
    Pulses(2);
    haptics->StopMultipleFeedback("engine");
    EXPECT_THAT(Pulses(2), ElementsAre(1, 1));
    haptics->SetEnabled(false);
    haptics->SetEnabled(true);
    EXPECT_THAT(Pulses(2), ElementsAre(0, 0));

    haptics->DoMultipleFeedback(HapticFeedbackType::LightImpact, -1, 0, "stuck");
    EXPECT_THAT(Pulses(1), ElementsAre(0));
}

using LocalNotificationsTest = ProgramTest;

TEST_F(LocalNotificationsTest, AreSentOnceTheServiceRuns) {
    auto& phone = engine::DesktopNotifications::Current();
    auto& service = LocalNotificationsService::Instance();
    engine::Notification notification;
    notification.Title = "The spring festival goes on";
    EXPECT_EQ(service.AddNotification(notification), std::nullopt);
    phone.Send(notification, "old");

    AppHostBuilder builder;
    AddLocalNotifications(builder, [](auto& config) { config.RemoveAllNotificationsOnStart = true; });
    builder.Run();
    EXPECT_THAT(phone.Sent, IsEmpty());
    EXPECT_EQ(phone.Channels.at("default").Name, "Default Channel");

    auto id = service.AddNotification(notification);
    EXPECT_EQ(service.AddNotification(notification, 1000), 1000);
    EXPECT_EQ(service.AddNotification(notification, 1000), 1000);
    EXPECT_EQ(phone.Sent.size(), 2u);
    service.RemoveNotification(*id);
    EXPECT_EQ(phone.Sent.begin()->first, 1000);
}

class PlatformSignInTest : public ProgramTest {
protected:
    /// The number of frames until the start has gone on.
    int FramesUntilStarted(std::optional<engine::SignInStatus> reply) {
        engine::DesktopSignIn::Current().Reply = reply;
        bool isStarted = false;
        AppHostBuilder builder;
        AddPlatformSignIn(builder);
        builder.AddRunAction("next", [&isStarted] { isStarted = true; });
        builder.Run();
        int frames = 0;
        while (!isStarted && frames < 20) Engine::Step((++frames, 0.1f));
        return frames;
    }
};

TEST_F(PlatformSignInTest, TheStartWaitsForTheAnswerWhateverItIs) {
    for (auto reply :
         {engine::SignInStatus::Success, engine::SignInStatus::InternalError, engine::SignInStatus::Cancelled}) {
        Start();
        EXPECT_LT(FramesUntilStarted(reply), 6);
        auto user = engine::DesktopSignIn::Current().LocalUser();
        EXPECT_EQ(user && user->IsAuthenticated, reply == engine::SignInStatus::Success);
    }
    Start();
    EXPECT_EQ(FramesUntilStarted(std::nullopt), 20);
}

}  // namespace
}  // namespace framework
