/*
 * Runs the app host with its real services twice and checks that the second run finds what the
 * first one saved. PlayStart builds everything from the engine up, so it can be called again
 * within a test. Between the two runs the engine is paused, and the currency and the mute setting
 * must then come back from storage.
 */
#include "engine/assets/Resources.h"
#include "engine/services/desktop/DesktopPublisher.h"
#include "framework/config/RemoteConfig.h"
#include "framework/device/AudioService.h"
#include "framework/device/LocalNotificationsService.h"
#include "framework/device/PlatformSignIn.h"
#include "framework/host/AppHostBuilder.h"
#include "framework/storage/StorageService.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "play/Fingers.h"
#include "support/ProgramTest.h"
#include "ui/services/ZephraTools.h"
#include "ui/splash/AppSplashController.h"

namespace {

using engine::Fingers;
using testing::IsEmpty;

/// The whole start as the player has it, without the game's own part.
class StartTest : public ProgramTest {
protected:
    StartTest() { display = engine::Display::OffScreen; }

    void PlayStart() {
        Start();
        engine::Clone(*engine::Resources::Load<engine::SceneObject>("Sound"));
        // Must be in place before the host runs, because the remote configuration is read from the
        // publisher then. The 500 is what the test later finds in the game settings.
        engine::DesktopPublisher::Current().RemoteConfigText = R"({"_startingMoney": 500})";
        framework::AppHostBuilder builder;
        bool isDone = false;
        builder.SetApplicationSplash(std::make_shared<ui::AppSplashController>());
        framework::AddStorageService(builder, game::GameSaveData::Open);
        framework::AddRemoteConfig(builder, [] { return engine::Publisher::Current().RemoteConfig(); });
        ui::AddZephraTools(builder);
        framework::AddLocalNotifications(builder);
        framework::AddPlatformSignIn(builder);
        builder.AddRunAction("game", [&isDone] { isDone = true; });
        builder.Run();
        // The flag is a local variable held by reference, so the run action has to fire before
        // this method returns.
        EXPECT_TRUE(Fingers::WaitUntil([&isDone] { return isDone; }, 1));
    }
};

TEST_F(StartTest, ShowsASplashAndBringsBackWhatWasSaved) {
    PlayStart();
    Fingers::Picture("Start");
    EXPECT_EQ(game::GameSettings::Instance().StartingMoney, 500);
    EXPECT_TRUE(game::GameSaveData::Instance()->NeedsStartingAmounts());
    game::GameSaveData::Instance()->Set(game::Currency::Gems, 500, "start");
    game::GameSaveData::Instance()->MuteMusic = true;
    // Steps through 2.5 seconds, by which time the splash must have removed itself.
    engine::Engine::Steps(25, 0.1f);
    EXPECT_EQ(Fingers::Find("AppSplash"), nullptr);
    engine::Engine::Pause(true);

    PlayStart();
    EXPECT_EQ(game::GameSaveData::Instance()->Get(game::Currency::Gems), 500);
    // The save alone is not enough: the audio service must have taken over the setting during the
    // second start.
    EXPECT_TRUE(framework::AudioService::Instance().MuteMusic());
    EXPECT_THAT(logged, IsEmpty());
}

}  // namespace
