#include "game/core/start/Bootstrap.h"

#include "cloud/CloudSavesHelper.h"
#include "cloud/NakamaService.h"
#include "devconsole/ConsoleTriggers.h"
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
#include "game/economy/IapService.h"
#include "game/economy/IapServiceHelper.h"
#include "game/economy/NoAdsOffer.h"
#include "game/economy/VantorKitModule.h"
#include "ui/localization/LocalizationService.h"
#include "ui/screens/AppSplashController.h"
#include "ui/screens/ZephraTools.h"

namespace game {

/// They begin when the player knows the game, and end when he pays for it.
static bool AreAdvertsAllowed() {
    return GameSaveData::Instance()->HasRateAppImpressions() && !engine::Publisher::Current().IsPremium() &&
           !IapServiceHelper::HasAnySubsciption();
}
static ui::ZephraToolsConfig ConfigureZephraTools() {
    return {.AdsService = {.InterstitialFilter = [](const std::string&) { return AreAdvertsAllowed(); },
                           .BannerFilter = [] { return GameSettings::Instance().EnableBanner && AreAdvertsAllowed(); },
                           .InterstitialImpressionsHandler = NoAdsScreenImpressionsHandler}};
}

static bool IsDevConsoleEnabled() {
    const GameSettings& settings = GameSettings::Instance();
    return settings.IsDevelopmentBuild && settings.DevelopmentBuildSettings.EnableDevConsole;
}
static void ConfigureDevConsole(devconsole::DevConsoleConfig& config) {
    config.ConsoleTriggers = {std::make_shared<devconsole::HotKeyTrigger>('d', devconsole::KeyModifiers::Ctrl),
                              std::make_shared<devconsole::OverlayButtonTrigger>(),
                              std::make_shared<devconsole::CompleteStageTrigger>()};
}

static engine::Task<> OnAppInitializeAsync(engine::Ref<GameManager> manager, engine::CancellationToken token) {
    BootstrapLogger::Note("Init addresssables.");
    co_await AddressableHelper::Initialize(token);
    co_await engine::Yield{token};
    BootstrapLogger::Note("Init CloudSavesHelper.");
    co_await cloud::CloudSavesHelper::RunAsync(token);
    if (cloud::NakamaService::Instance().HasSession()) GameSaveData::Instance()->IsCloudSaveActivated = true;
    BootstrapLogger::Note("Release what waited for the services.");
    DeferredComponent::InvokeDeferredEvents();
    BootstrapLogger::Note("GameManager Begin Init.");
    co_await manager->Init(token);
    BootstrapLogger::Note("GameManager Init Completed.");
    engine::Analytics::Current().ApplicationLoaded();
    AnalyticsHelper::TrackTutorialStep("finish_loading");
    if (BootstrapLogger::Current()) BootstrapLogger::Current()->Stop();
}

static void ConfigureLocalizationService(ui::LocalizationServiceConfig& config, GameManager& manager) {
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
    AddVantorKit(builder);
    ui::AddLocalizationService(builder, _localizationServiceConfig,
                               [manager = _gameManager](ui::LocalizationServiceConfig& config) {
                                   ConfigureLocalizationService(config, *manager);
                               });
    framework::AddRemoteConfig(builder, [] { return engine::Publisher::Current().RemoteConfig(); });
    ui::AddZephraTools(builder, ConfigureZephraTools());
    framework::AddLocalNotifications(builder, LocalNotificationsHelper::Configure);
    AddEngineInAppPurchase(builder, IapServiceHelper::Configure);
    framework::AddPlatformSignIn(builder, [] {
        return GameSaveData::Instance()->IsCloudSaveActivated ||
               GameSettings::Instance().CloudSaveSettings.AutoLoginOnStart();
    });
    cloud::AddNakamaService(builder, cloud::CloudSavesHelper::Configure);
    devconsole::AddDevConsole(builder, ConfigureDevConsole, IsDevConsoleEnabled);
    builder.AddRunAction("game", [manager = _gameManager](engine::CancellationToken token) {
        return OnAppInitializeAsync(manager, token);
    });
    builder.Run();
    Destroy(&Owner());
}

REGISTER_TYPE(Bootstrap)

}  // namespace game
