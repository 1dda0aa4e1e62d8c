/*
 * Checks how a phone logs in, restores and renews its session, and loses it. The tests move the
 * clock, make chosen requests fail or change what the device and its platform sign-in report, then
 * look at the session, the announcements and the log. Phones of one test share the stored session:
 * StartPhone acts like a restart of the app and may find it, whereas SignIn removes it first.
 */
#include "cloud/CloudTest.h"
#include "engine/data/Preferences.h"
#include "engine/services/desktop/DesktopDevice.h"
#include "engine/services/desktop/DesktopSignIn.h"

namespace cloud {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

using SessionTest = CloudTest;

TEST_F(SessionTest, AStoredSessionConnectsByItselfOnceTheDeviceIsOnline) {
    const std::string user = SignIn(Config()).UserId();
    // Has to come before the phone starts, or the session left by SignIn could connect at once.
    engine::DesktopDevice::Current().Network = engine::Reachability::None;
    NakamaService& phone = StartPhone(Config());
    std::vector<AuthenticationMode> announced;
    phone.UserAuthenticated.Add([&](AuthenticationMode mode) { announced.push_back(mode); });
    engine::Engine::Steps(20, 1);
    EXPECT_TRUE(phone.HasSession() && !phone.SessionReady());

    engine::DesktopDevice::Current().Network = engine::Reachability::CarrierData;
    engine::Engine::Steps(20, 1);
    // The phone has connected by now, so this login must add no announcement of its own.
    Await(phone.LoginAsync());
    EXPECT_THAT(announced, ElementsAre(AuthenticationMode::RestoreSession));
    EXPECT_EQ(phone.UserId(), user);

    Await(phone.LogoutAsync());
    // Logging out must remove the stored session too, since a phone started afterwards would
    // otherwise pick it up.
    EXPECT_FALSE(StartPhone(Config()).HasSession());
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(SessionTest, ASessionIsRenewedOnceWhenItExpiresWithinTheOverlap) {
    StopClock();
    NakamaServiceConfig config = Config();
    config.TokenExpirationOverlap = engine::TimeSpan::FromSeconds(9);  // becomes 10; a token lives 60
    NakamaService& phone = SignIn(config);
    const auto token = [&] { return Await(phone.GetRequiredSession()).AccessToken(); };
    const std::string first = token();
    // With an overlap of 10 seconds and a life of 60, a token is due for renewal at the age of 50.
    // At 49 it is still the first one; the next step makes it 50.5, and a new one must come.
    Pass(49);
    EXPECT_EQ(token(), first);
    Pass(1.5);
    EXPECT_NE(token(), first);
    EXPECT_THAT(logged, ElementsAre("Token expiration time cannot be less than 10 seconds."));

    // Two hours outlast the means of renewal as well, so the phone has to authenticate from the
    // start and must reach the same user.
    Pass(7200);
    EXPECT_EQ(Await(phone.GetRequiredSession()).UserId(), phone.UserId()) << "authenticated anew";
    EXPECT_TRUE(phone.SessionReady());
}

TEST_F(SessionTest, ARenewalWithoutAnAnswerDoesNotEndTheSession) {
    StopClock();
    NakamaService& phone = SignIn(Config());
    for (const Fault fault : {Fault::Down, Fault::CutOff, Fault::Rubbish})
        for (const auto& [request, age] : {std::pair{"/refresh", 60}, {"/authenticate", 3600}}) {
            SCOPED_TRACE(testing::Message() << request << ", fault " << int(fault));
            // After 60 seconds only the token has expired and the phone sends a refresh; after
            // 3600 it has to authenticate anew. The fault is aimed at the request that belongs to
            // the age.
            Pass(age);
            Fail(request, fault);
            EXPECT_THROW(Await(phone.GetSession()), engine::WebError);
            Heal();
            // The same phone recovers without a login by the game, which shows that the error was
            // passed on but the session was kept.
            EXPECT_TRUE(Await(phone.GetSession()) && phone.SessionReady());
        }
}

TEST_F(SessionTest, AStartInTroubleConnectsLater) {
    SignIn(Config());
    for (const Fault fault : {Fault::Down, Fault::CutOff, Fault::Rubbish, Fault::Refused}) {
        SCOPED_TRACE(testing::Message() << "fault " << int(fault));
        // The stored session stays intact; only the account request fails while the phone starts.
        Fail("/account", fault);
        const NakamaService& phone = StartPhone(Config());
        engine::Engine::Steps(20, 1);
        EXPECT_FALSE(phone.SessionReady());
        Heal();
        // Nobody calls LoginAsync here. The phone has to try again by itself within these thirty
        // seconds.
        engine::Engine::Steps(30, 1);
        EXPECT_TRUE(phone.SessionReady());
    }
}

TEST_F(SessionTest, APlatformThatIsUnreachableAtTheStartIsAskedAgain) {
    StopClock();
    NakamaServiceConfig config = Config();
    config.Authenticators = {std::make_shared<EngineSocialAuthenticator>()};
    SignIn(config);
    Start();
    engine::DesktopSignIn::Current().Reply = engine::SignInStatus::InternalError;
    StopClock();
    // Makes the stored session too old to be renewed, so that connecting depends on the platform's
    // sign-in, which now replies with an error.
    Pass(7200);
    const NakamaService& phone = StartPhone(config);
    engine::Engine::Steps(20, 1);
    EXPECT_FALSE(phone.SessionReady());
    engine::DesktopSignIn::Current().Reply = engine::SignInStatus::Success;
    // The platform works again, and the phone must notice that without a call from the game.
    engine::Engine::Steps(30, 1);
    EXPECT_TRUE(phone.SessionReady());
}

TEST_F(SessionTest, ALoginWithoutAnAnswerIsRepeatedUnlessThePlayerLogsOut) {
    for (const Fault fault : {Fault::Down, Fault::CutOff, Fault::Unanswered, Fault::Rubbish})
        for (const bool logsOut : {false, true}) {
            SCOPED_TRACE(testing::Message() << "fault " << int(fault) << ", logs out " << logsOut);
            // An earlier round may have stored a session, and restoring that would hide whether
            // the login itself was repeated.
            NakamaServiceData::Remove();
            Fail("/authenticate", fault);
            NakamaService& phone = StartPhone(Config());
            // The caller gets the error at once, yet the phone goes on trying in the background. A
            // logout must end those attempts, so after sixty seconds only the phone that didn't
            // log out is connected.
            EXPECT_THROW(Await(phone.LoginAsync()), engine::WebError);
            if (logsOut) Await(phone.LogoutAsync());
            Heal();
            engine::Engine::Steps(60, 1);
            EXPECT_EQ(phone.SessionReady(), !logsOut);
        }
}

TEST_F(SessionTest, ALoginIsAnnouncedOnceWhileStoredSessionsAreConnected) {
    // Begins the login 0 to 5 seconds after the start, to meet the phone's background work at
    // different moments. No moment may add a second announcement or turn the login into a restored
    // session.
    for (int secondsBefore = 0; secondsBefore < 6; ++secondsBefore) {
        SCOPED_TRACE(secondsBefore);
        NakamaServiceData::Remove();
        NakamaService& phone = StartPhone(Config());
        std::vector<AuthenticationMode> announced;
        phone.UserAuthenticated.Add([&](AuthenticationMode mode) { announced.push_back(mode); });
        engine::Engine::Steps(secondsBefore, 1);
        // Not awaited here, so that the login and the background work run side by side in the
        // frames below.
        const auto login = phone.LoginAsync();
        engine::Engine::Steps(20, 1);
        EXPECT_THAT(announced, ElementsAre(AuthenticationMode::Login));
    }
}

TEST_F(SessionTest, ATokenThatTheServersClockCallsExpiredIsRenewed) {
    StopClock();
    // By the device's clock an expiry time set by this server seems five hours too late, so the
    // phone can't find out alone that a token has run out.
    engine::FolderCloud::Current().ClockLead = engine::TimeSpan::FromHours(5);
    NakamaService& phone = SignIn(Config());
    std::string id;
    // The first age needs a refresh, the second a new authentication.
    for (const int age : {60, 3600}) {
        Pass(age);
        id = Await(phone.UploadGameSave("{}", {}));
    }
    engine::FolderCloud::Current().FaultOf = [isLate = false](const engine::WebRequest& request) mutable {
        // Ages the token just once, at the first request that names block 0. The text is tested
        // first, so the request for the header doesn't use up the flag, and a repeated block
        // request gets through.
        if (request.Body.find("-block-0") != std::string::npos && !std::exchange(isLate, true)) Pass(60);
        return Fault::None;
    };
    EXPECT_EQ(Await(phone.DownloadGameSave(id)), "{}") << "expired between the header and its block";

    Pass(3600);
    const NakamaService& restarted = StartPhone(Config());
    EXPECT_TRUE(engine::StepUntil([&] { return restarted.SessionReady(); }));
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(SessionTest, AfterALostSessionTheNextLoginIsAnnounced) {
    NakamaService& phone = SignIn(Config());
    // The default fault is a refusal. Unlike a missing answer it does end the session.
    Fail("/account");
    EXPECT_THROW(Await(phone.GetRequiredSession()), InvalidSessionException);
    EXPECT_THAT(logged, Contains("No available session."));

    Heal();
    int announced = 0;
    // Added after the first login, so it counts only the one that follows the loss.
    phone.UserAuthenticated.Add([&](AuthenticationMode) { ++announced; });
    Await(phone.LoginAsync());
    EXPECT_EQ(announced, 1);
}

TEST_F(SessionTest, ARenewalDoesNotSlipIntoAnotherPlayersAccount) {
    StopClock();
    // Creates the account that belongs to the custom ID `player`; the second phone below gets
    // another one through the platform.
    SignIn(Config());
    NakamaServiceConfig config = Config();
    config.Authenticators = {std::make_shared<EngineSocialAuthenticator>()};
    engine::SignIn::Current().Authenticate([](engine::SignInStatus) {});
    NakamaService& phone = SignIn(config);

    // The platform now reports the ID of the first account, as if someone else had signed in on
    // the device. After two hours the phone must authenticate anew and would land in that account,
    // so the upload has to fail rather than write there.
    engine::DesktopSignIn::Current().UserId = player;
    Pass(7200);
    EXPECT_THROW(Await(phone.UploadGameSave("{}", {})), InvalidSessionException);
}

TEST_F(SessionTest, APhoneThatChangesHandsDoesNotLockTheOwnerOut) {
    const std::string owner = SignIn(Config()).UserId();
    NakamaServiceConfig config = Config();
    config.Authenticators = {std::make_shared<EngineSocialAuthenticator>("the-next-player")};
    // Connects with the owner's stored session, although its authenticator names somebody else.
    const NakamaService& restored = StartPhone(config);
    ASSERT_TRUE(engine::StepUntil([&] { return restored.SessionReady(); }));
    // SignIn drops the stored session, so only the owner's own ID can lead back to the account.
    // That ID must still belong to it.
    EXPECT_EQ(SignIn(Config()).UserId(), owner);
}

TEST_F(SessionTest, ALateAnswerDoesNotUndoALogout) {
    NakamaService& phone = SignIn(Config());
    // Left unfinished on purpose, so that the logout overtakes it. When its answer comes, it must
    // bring back neither the session in memory nor the stored record.
    const auto renewal = phone.GetSession();
    Await(phone.LogoutAsync());
    EXPECT_FALSE(Await(renewal) || phone.HasSession());
    EXPECT_FALSE(engine::Preferences::Has("NakamaServiceData"));
}

TEST_F(SessionTest, AFailingAuthenticatorIsSkippedAndNoWholeIdIsLogged) {
    engine::DesktopSignIn::Current().Reply = engine::SignInStatus::Cancelled;
    NakamaServiceConfig config = Config();
    // The order matters. The cancelled platform sign-in is skipped, the malformed ID fails, and
    // the player's ID logs in. The others are then linked to the account, where the malformed ID
    // fails a second time; hence the two lines expected in the log.
    config.Authenticators.insert(config.Authenticators.begin(), {std::make_shared<EngineSocialAuthenticator>(),
                                                                 std::make_shared<CustomIdAuthenticator>("bad id")});
    config.Authenticators.push_back(std::make_shared<DeviceIdAuthenticator>());
    NakamaService& phone = SignIn(config);
    EXPECT_THAT(told, Contains("Skip authentication. Missing EngineSocial user ID."));
    EXPECT_THAT(logged, ElementsAre(HasSubstr("Failed to authenticate.\n"), HasSubstr("Failed to link.\n")));

    const engine::CloudSession session = Await(phone.GetRequiredSession());
    const std::string deviceId = NakamaServiceData::LoadOrCreate().GetString("deviceId");
    // A line may hold part of such a value, but none in full.
    for (const std::string& secret :
         {player, deviceId, session.UserId(), session.AccessToken(), session.RefreshToken()})
        for (const auto& lines : {told, logged}) EXPECT_THAT(lines, testing::Not(Contains(HasSubstr(secret))));

    config.Authenticators = {std::make_shared<DeviceIdAuthenticator>()};
    // SignIn removes the stored data and the device ID with it. The device therefore has to report
    // the same ID, so that the authenticator finds the linked account.
    engine::DesktopDevice::Current().Known.UniqueId = deviceId;
    EXPECT_EQ(SignIn(config).UserId(), phone.UserId()) << "the device was linked";
}

TEST_F(SessionTest, ADamagedStoredSessionCountsAsNone) {
    // Unfinished JSON, an array instead of an object, and an object with a number under
    // `_customData`.
    for (const char* record : {R"({"AuthToken": "secret)", "[1]", R"({"AuthToken": "secret", "_customData": 5})"}) {
        engine::Preferences::SetText("NakamaServiceData", record);
        const NakamaService& phone = StartPhone(Config());
        EXPECT_TRUE(phone.IsEnabled() && !phone.HasSession()) << record;
    }
    // An error message that quotes the damaged record would carry its token into the log.
    EXPECT_THAT(logged, testing::Not(Contains(HasSubstr("secret"))));
}

TEST_F(SessionTest, WithoutAddressOrKeyEveryCallFailsAsAnError) {
    // No address, a scheme without a host, and no key. Starting such a phone must not throw; the
    // errors come from the calls, and their type depends on whether the call logs in or needs a
    // session.
    for (const auto& [url, key] : {std::pair{"", "key"}, {"https://", "key"}, {"example.org", ""}}) {
        NakamaService& phone = StartPhone({.ServerUrl = url, .ServerKey = key});
        EXPECT_FALSE(phone.IsEnabled());
        EXPECT_THROW(Await(phone.LoginAsync()), engine::InvalidOperation);
        EXPECT_THROW(Await(phone.PurgeGameSavesAsync()), InvalidSessionException);
    }
}

}  // namespace
}  // namespace cloud
