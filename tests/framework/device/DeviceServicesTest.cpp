/*
 * Drives vibration, local notifications and sign-in on the desktop, where the calls meant for a
 * phone are kept for the tests to read. A test asks a service for something, steps the engine by
 * frames of fixed length and compares what was recorded. PhoneLog gathers lines until it is
 * cleared, so the haptic tests clear it before the part they measure. Notifications and sign-in
 * join the start of the program through an AppHostBuilder and begin their work with its Run.
 */
#include "engine/core/Errors.h"
#include "engine/services/desktop/DesktopNotifications.h"
#include "engine/services/desktop/DesktopSignIn.h"
#include "engine/services/desktop/PhoneLog.h"
#include "engine/time/Clock.h"
#include "framework/device/HapticService.h"
#include "framework/device/LocalNotificationsService.h"
#include "framework/device/PlatformSignIn.h"
#include "framework/device/Vibration.h"
#include "framework/host/AppHostBuilder.h"
#include "support/ProgramTest.h"

#include <cmath>

namespace framework {
namespace {

namespace Engine = engine::Engine;
using engine::PhoneLog;
using testing::ElementsAre;
using testing::IsEmpty;

class HapticServiceTest : public ProgramTest {
protected:
    // Clearing comes last, so that nothing logged while the service is set up and switched on
    // counts in a test.
    HapticServiceTest() {
        HapticService::ConfigureDefault(services);
        haptics = services.GetRequiredService<IHapticService>();
        haptics->SetEnabled(true);
        PhoneLog::Clear();
    }
    /// How many pulses the next frames of 0.1 s bring.
    std::vector<std::size_t> Pulses(int frames) {
        // The log is cleared after each frame but not on entry, so a line logged just before the
        // call counts in the first frame.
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
    // Only the first entry names std::pair. The element type of the list is deduced from it, and
    // the braced entries after it are converted to that type.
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
    // The three pulses fall in frames 1, 2 and 4. The last two are two frames of 0.1 s apart, as
    // the interval of 0.2 s asks, and after the third it stays quiet.
    EXPECT_THAT(Pulses(7), ElementsAre(1, 1, 0, 1, 0, 0, 0));

    // A count of -1 repeats without end. The two names differ only in case and must stay two
    // repeats: after "engine" is stopped, "Engine" still brings one pulse in each frame.
    haptics->DoMultipleFeedback(HapticFeedbackType::LightImpact, -1, 0.1f, "engine");
    haptics->DoMultipleFeedback(HapticFeedbackType::LightImpact, -1, 0.1f, "Engine");
    Pulses(2);
    haptics->StopMultipleFeedback("engine");
    EXPECT_THAT(Pulses(2), ElementsAre(1, 1));
    // Switching off ends a running repeat for good, so switching on again must not bring it back.
    haptics->SetEnabled(false);
    haptics->SetEnabled(true);
    EXPECT_THAT(Pulses(2), ElementsAre(0, 0));

    // Endless pulses with no time between them could hang a frame. Such a request is expected to
    // bring no pulse, not even a first one.
    haptics->DoMultipleFeedback(HapticFeedbackType::LightImpact, -1, 0, "stuck");
    EXPECT_THAT(Pulses(1), ElementsAre(0));
}

/// A phone that can do more, and says what it is asked for.
struct FineMotor final : IHapticServiceEmphasisModule {
    bool IsEmphasisSupported() const override { return IsThere; }
    void DoCustomFeedback(const HapticEmphasisOptions& options) override { Note("pulse", options); }
    void StartContinuousFeedback(const HapticEmphasisOptions& options, float) override { Note("start", options); }
    void UpdateContinuousFeedback(const HapticEmphasisOptions& options) override { Note("update", options); }
    void StopContinuousFeedback() override { Asked.emplace_back("stop"); }
    // Keeps the amplitude in whole percent, so that 0.3f is noted as "start 30" and rounding
    // errors of floats do not show. The other option and the duration are not recorded.
    void Note(const std::string& what, const HapticEmphasisOptions& options) {
        Asked.push_back(what + " " + std::to_string(std::lround(options.Amplitude * 100)));
    }
    bool IsThere = true;
    std::vector<std::string> Asked;
};

TEST_F(HapticServiceTest, PulsesOfOnesOwnNeedAFineMotor) {
    // Without a fine motor a pulse of one's own falls back to the kind given with it, here that of
    // Success. Continuous feedback has no such kind to fall back on and leaves no line.
    haptics->DoCustomFeedback({0.5f, 0.2f}, HapticFeedbackType::Success);
    haptics->StartContinuousFeedback({1, 1}, 2);
    EXPECT_THAT(PhoneLog::Lines(), ElementsAre("Device.Vibrate(15, 20, true)"));

    auto motor = std::make_shared<FineMotor>();
    ServiceContainer finer;
    finer.CreateService(motor).BindTo<IHapticServiceEmphasisModule>().AsSingleton();
    HapticService::ConfigureDefault(finer);
    haptics = finer.GetRequiredService<IHapticService>();
    // This service has not been switched on yet, unlike the one of the fixture, so a "pulse 90"
    // must be missing from what the motor was asked.
    haptics->DoCustomFeedback({0.9f, 0}, HapticFeedbackType::None);
    haptics->SetEnabled(true);
    PhoneLog::Clear();
    haptics->DoFeedback(HapticFeedbackType::SoftLightImpact);
    // With a fine motor bound, the same kind lasts 15 instead of the 10 it has without one.
    EXPECT_THAT(PhoneLog::Lines(), ElementsAre("Device.Vibrate(15, 40, true)"));
    haptics->DoCustomFeedback({0.5f, 0.2f}, HapticFeedbackType::Success);
    haptics->StartContinuousFeedback({0.3f, 1}, 2);
    haptics->UpdateContinuousFeedback({0.6f, 1});
    haptics->SetEnabled(false);
    haptics->UpdateContinuousFeedback({0.7f, 1});
    // Switching off while the feedback runs stops it, which gives the "stop". The update to 0.7
    // comes after that and never reaches the motor.
    EXPECT_THAT(motor->Asked, ElementsAre("pulse 50", "start 30", "update 60", "stop"));
    // The one line is that of DoFeedback above: what the motor takes over is not sent to
    // Device.Vibrate as well.
    EXPECT_EQ(PhoneLog::Lines().size(), 1u);
}

using VibrationTest = ProgramTest;

TEST_F(VibrationTest, TheAlarmsAreLongerThanAnyTick) {
    using enum VibrationType;
    for (VibrationType type : {Standard, Alert, TryAgain}) PlayVibration(type);
    PlayVibration(Failed);
    PlayVibration(Cancel);
    EXPECT_THAT(PhoneLog::Lines(), ElementsAre("Device.Vibrate(150, 50, false)", "Device.Vibrate(150, 50, false)",
                                               "Device.Vibrate(150, 50, false)", "Device.Vibrate(150, 70, false)",
                                               "Device.Vibrate(50, 70, false)"));
    // The cast makes a value that PlayVibration has no case for. It is expected to report the
    // number in the log and not to throw.
    PlayVibration(static_cast<VibrationType>(3));
    EXPECT_THAT(logged, ElementsAre("Internal error. Vibration type '3' is not implemented."));
}

using LocalNotificationsTest = ProgramTest;

TEST_F(LocalNotificationsTest, AreSentOnceTheServiceRuns) {
    auto& phone = engine::DesktopNotifications::Current();
    auto& service = LocalNotificationsService::Instance();
    engine::Notification notification;
    notification.Title = "The spring festival goes on";
    // Until the host has run, the service takes nothing and gives no id back.
    EXPECT_EQ(service.AddNotification(notification), std::nullopt);
    EXPECT_EQ(service.Permission(), LocalNotificationsPermission::NotDetermined);
    // Goes to the phone past the service, so that there is something to remove when the service
    // starts.
    phone.Send(notification, "old");

    AppHostBuilder builder;
    AddLocalNotifications(builder, [](auto& config) { config.RemoveAllNotificationsOnStart = true; });
    builder.Run();
    EXPECT_EQ(service.Permission(), LocalNotificationsPermission::NotRequired);
    EXPECT_THAT(phone.Sent, IsEmpty());
    EXPECT_EQ(phone.Channels.at("default").Name, "Default Channel");

    // The zone is set before the local time is used. Tokyo is nine hours ahead of UTC, so 18:00
    // there reaches the phone as 9:00.
    engine::Clock::SetTimeZone("Asia/Tokyo");
    notification.FireTime = engine::DateTime(2026, 5, 1, 18, 0, 0, engine::DateTimeKind::Local);
    auto id = service.AddNotification(notification);
    EXPECT_EQ(phone.Sent.at(*id).Notification.FireTime.Hour(), 9) << "the phone counts in UTC";
    EXPECT_EQ(service.AddNotification(notification, 1000), 1000);
    // Sending again under a known id replaces the earlier notification: the phone holds 1000 and
    // the id given out before, two and not three.
    EXPECT_EQ(service.AddNotification(notification, 1000), 1000);
    EXPECT_EQ(phone.Sent.size(), 2u);
    service.RemoveNotification(*id);
    EXPECT_EQ(phone.Sent.begin()->first, 1000);
}

class PlatformSignInTest : public ProgramTest {
protected:
    /// The number of frames, of two seconds each, until the start has gone on.
    int FramesUntilStarted(std::optional<engine::SignInStatus> reply, std::function<bool()> isWanted = {}) {
        engine::DesktopSignIn::Current().Reply = reply;
        bool isStarted = false;
        AppHostBuilder builder;
        AddPlatformSignIn(builder, std::move(isWanted));
        // Added after the sign-in, so the flag shows when that step has let the start go on.
        builder.AddRunAction("next", [&isStarted] { isStarted = true; });
        builder.Run();
        // The comma expression below counts the frame and passes its length of 2 s. A result of 20
        // means that the start was still waiting after 40 s.
        int frames = 0;
        while (!isStarted && frames < 20) Engine::Step((++frames, 2.0f));
        return frames;
    }
};

TEST_F(PlatformSignInTest, TheStartWaitsForTheAnswerWhateverItIs) {
    for (auto reply :
         {engine::SignInStatus::Success, engine::SignInStatus::InternalError, engine::SignInStatus::Cancelled}) {
        Start();
        EXPECT_LT(FramesUntilStarted(reply), 6);
        auto user = engine::DesktopSignIn::Current().LocalUser();
        // There may be no user after a failed sign-in, so the pointer is tested first. No user and
        // one that is not authenticated count alike.
        EXPECT_EQ(user && user->IsAuthenticated, reply == engine::SignInStatus::Success);
    }
    Start();
    // With no reply the start is still held when the count runs out, so no time limit ends the
    // wait within these 40 s.
    EXPECT_EQ(FramesUntilStarted(std::nullopt), 20);
}

TEST_F(PlatformSignInTest, WithoutAServiceOfGamesTheGameDecides) {
    for (bool isWanted : {false, true}) {
        Start();
        engine::DesktopSignIn::Current().IsGameServiceThere = false;
        EXPECT_LT(FramesUntilStarted(engine::SignInStatus::Success, [isWanted] { return isWanted; }), 6);
        // The bool serves as the number of elements: true expects the line once, false expects an
        // empty list. The start goes on in both cases.
        EXPECT_EQ(PhoneLog::Lines(), std::vector<std::string>(isWanted, "SignIn.AuthenticateLocalUser()"));
    }
}

}  // namespace
}  // namespace framework
