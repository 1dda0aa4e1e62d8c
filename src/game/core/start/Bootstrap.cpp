#include "game/core/start/Bootstrap.h"

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/services/Analytics.h"
#include "engine/services/Publisher.h"
#include "framework/config/RemoteConfig.h"
#include "framework/device/LocalNotificationsService.h"
#include "framework/device/PlatformSignIn.h"
#include "framework/host/AppHostBuilder.h"
#include "framework/storage/StorageService.h"
#include "game/core/GameSaveData.h"
#include "game/core/GameSettings.h"
#include "game/core/LocalizationServiceHandler.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/content/AddressableHelper.h"
#include "game/core/flow/GameManager.h"
#include "game/core/splash/GameAppSplash.h"
#include "game/core/start/BootstrapLogger.h"
#include "game/core/start/DeferredComponent.h"
#include "game/core/start/LocalNotificationsHelper.h"
#include "game/core/start/VantorKitApp.h"
#include "ui/localization/LocalizationService.h"
#include "ui/localization/VantorKitLocalizationProvider.h"
#include "ui/screens/AppSplashController.h"
#include "ui/screens/ZephraTools.h"

namespace game {

static engine::Task<> StartGame(engine::Ref<GameManager> manager, engine::CancellationToken token) {
    BootstrapLogger::Note("Init addresssables.");
    co_await AddressableHelper::Initialize(token);
    co_await engine::Yield{token};
    BootstrapLogger::Note("Release what waited for the services.");
    DeferredComponent::InvokeDeferredEvents();
    BootstrapLogger::Note("GameManager Begin Init.");
    co_await manager->Init(token);
    BootstrapLogger::Note("GameManager Init Completed.");
    engine::Analytics::Current().ApplicationLoaded();
    AnalyticsHelper::TrackTutorialStep("finish_loading");
    if (BootstrapLogger::Current()) BootstrapLogger::Current()->Stop();
}

static void SetUpTexts(ui::LocalizationServiceConfig& config, GameManager& manager) {
    auto texts = std::make_shared<ui::VantorKitLocalizationProvider>();
    texts->Initialize();
    config.LocalizationProvider = std::move(texts);
    auto languages = std::make_shared<LocalizationServiceHandler>();
    languages->ModifyLocalizationServiceConfigIfNeeded(config);
    manager.AttachLocalizationServiceHandler(std::move(languages));
}

void Bootstrap::Awake() {
    BootstrapLogger::Note("The first scene is there");
    engine::Engine::SetTargetFrameRate(60);
    VantorKitApp::Init();

    framework::AppHostBuilder builder;
    if (BootstrapLogger::Current()) builder.SetBootstrapLogger(BootstrapLogger::Current());
    builder.SetApplicationSplash(std::make_shared<ui::AppSplashController>(ui::AppSplashConfig{.Splash = _splash}));
    framework::AddStorageService(builder, GameSaveData::Open);
    ui::AddLocalizationService(
        builder, _localizationServiceConfig,
        [manager = _gameManager](ui::LocalizationServiceConfig& config) { SetUpTexts(config, *manager); });
    framework::AddRemoteConfig(builder, [] { return engine::Publisher::Current().RemoteConfig(); });
    ui::AddZephraTools(builder);
    framework::AddLocalNotifications(builder, LocalNotificationsHelper::Configure);
    framework::AddPlatformSignIn(builder);
    builder.AddRunAction(
        "game", [manager = _gameManager](engine::CancellationToken token) { return StartGame(manager, token); });
    builder.Run();
    Destroy(&Owner());
}

REGISTER_TYPE(Bootstrap)

}  // namespace game
