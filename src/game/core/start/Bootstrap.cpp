/*
 * Assembles the app from the first scene and hands it over to the game manager. Awake starts the
 * publisher's kit, registers the services with a host builder, each with its settings or
 * callbacks, and runs the host with OnAppInitializeAsync as the "game" action. That coroutine
 * prepares content and cloud saves, lets the held-back DeferredComponent hooks run, and only then
 * initialises the GameManager. Many callbacks read the save and the settings when they are called,
 * not when they are registered, so they may be handed over before the save is open.
 */
#include "game/core/start/Bootstrap.h"

#include "cloud/backend/NakamaService.h"
#include "cloud/backend/NakamaServiceModule.h"
#include "cloud/sync/CloudSavesHelper.h"
#include "devconsole/core/DevConsoleModule.h"
#include "devconsole/core/triggers/HotKeyTrigger.h"
#include "devconsole/core/triggers/OverlayButtonTrigger.h"
#include "devconsole/game/AppDevConsole.h"
#include "devconsole/game/CompleteStageTrigger.h"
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
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/content/AddressableHelper.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/core/language/LocalizationServiceHandler.h"
#include "game/core/splash/GameAppSplash.h"
#include "game/core/start/BootstrapLogger.h"
#include "game/core/start/DeferredComponent.h"
#include "game/core/start/LocalNotificationsHelper.h"
#include "game/core/start/VantorKitApp.h"
#include "game/economy/ads/AdRules.h"
#include "game/economy/ads/NoAdsOffer.h"
#include "game/economy/ads/VantorKitModule.h"
#include "game/economy/purchases/IapService.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "ui/localization/LocalizationService.h"
#include "ui/services/ZephraTools.h"
#include "ui/splash/AppSplashController.h"

namespace game {

static ui::ZephraToolsConfig ConfigureZephraTools() {
    // The filters ask the ad rules on every call, so a purchase or a new subscription counts from
    // the next request without configuring the service again. Banners also need their own switch
    // in the settings.
    return {.AdsService = {.InterstitialFilter = [](const std::string&) { return AreAdvertsAllowed(); },
                           .BannerFilter = [] { return GameSettings::Instance().EnableBanner && AreAdvertsAllowed(); },
                           .InterstitialImpressionsHandler = NoAdsScreenImpressionsHandler}};
}

// Both flags must be set: the console's own switch has no effect outside a development build.
static bool IsDevConsoleEnabled() {
    const GameSettings& settings = GameSettings::Instance();
    return settings.IsDevelopmentBuild && settings.DevelopmentBuildSettings.EnableDevConsole;
}
static void ConfigureDevConsole(devconsole::DevConsoleConfig& config) {
    // At the left edge, below the HUD's column of buttons. The corners all belong to the game.
    const auto button = std::make_shared<devconsole::OverlayButtonTrigger>();
    button->SetDefaultPosition({70, 0}, {0, 0.5f});
    config.ConsoleTriggers = {std::make_shared<devconsole::HotKeyTrigger>('d', devconsole::KeyModifiers::Ctrl), button,
                              std::make_shared<devconsole::CompleteStageTrigger>()};
}

// The order of the steps matters: the manager's Init comes after the content, the cloud saves and
// the deferred hooks. The manager comes in as a Ref parameter, which the coroutine keeps across
// its suspensions.
static engine::Task<> OnAppInitializeAsync(engine::Ref<GameManager> manager, engine::CancellationToken token) {
    BootstrapLogger::Note("Init addresssables.");
    co_await AddressableHelper::Initialize(token);
    co_await engine::Yield{token};
    BootstrapLogger::Note("Init CloudSavesHelper.");
    cloud::CloudSavesHelper::Run(token);
    // Only ever raises the flag. Without a session the value from the save stays, so a player who
    // had cloud saves on before doesn't lose the setting here.
    if (cloud::NakamaService::Instance().HasSession()) GameSaveData::Instance()->IsCloudSaveActivated = true;
    BootstrapLogger::Note("Release what waited for the services.");
    // Must come before the manager's Init, so that components of the first scene have had their
    // DeferredAwake by the time the manager starts its work.
    DeferredComponent::InvokeDeferredEvents();
    BootstrapLogger::Note("GameManager Begin Init.");
    co_await manager->Init(token);
    BootstrapLogger::Note("GameManager Init Completed.");
    // Waits for the manager's Init to finish, so purchases left over from an earlier run aren't
    // released into a half-started game.
    IapService::Instance().ReleaseUnfinishedTransactions();
    engine::Analytics::Current().ApplicationLoaded();
    AnalyticsHelper::TrackTutorialStep("finish_loading");
    // There is no logger outside development builds. If the recording has already been stopped
    // elsewhere, this Stop does nothing.
    if (BootstrapLogger::Current()) BootstrapLogger::Current()->Stop();
}

static void ConfigureLocalizationService(ui::LocalizationServiceConfig& config, GameManager& manager) {
    auto languages = std::make_shared<LocalizationServiceHandler>();
    // Adjusts the config before the handler is moved to the manager; after the move the local
    // pointer is empty.
    languages->ModifyLocalizationServiceConfigIfNeeded(config);
    manager.AttachLocalizationServiceHandler(std::move(languages));
}

void Bootstrap::Awake() {
    BootstrapLogger::Note("The first scene is there");
    engine::Engine::SetTargetFrameRate(60);
    // Comes before the host is built because the callbacks registered below ask the publisher for
    // its remote config and its premium state.
    VantorKitApp::Init();

    framework::AppHostBuilder builder;
    if (BootstrapLogger::Current()) builder.SetBootstrapLogger(BootstrapLogger::Current());
    builder.SetApplicationSplash(std::make_shared<ui::AppSplashController>(ui::AppSplashConfig{.Splash = _splash}));
    framework::AddStorageService(builder, GameSaveData::Open);
    AddVantorKit(builder);
    ui::AddLocalizationService(builder, _localizationServiceConfig,
                               [manager = _gameManager](ui::LocalizationServiceConfig& config) {
                                   // Captures the manager's Ref by value and not this component,
                                   // which is destroyed at the end of Awake.
                                   ConfigureLocalizationService(config, *manager);
                               });
    framework::AddRemoteConfig(builder, [] { return engine::Publisher::Current().RemoteConfig(); });
    ui::AddZephraTools(builder, ConfigureZephraTools());
    framework::AddLocalNotifications(builder, LocalNotificationsHelper::Configure);
    AddEngineInAppPurchase(builder, IapServiceHelper::Configure);
    // The condition is a callback because the save's Open function has only been handed over
    // above; the save is looked up when sign-in asks. Either an active cloud save or the settings'
    // automatic login is enough.
    framework::AddPlatformSignIn(builder, [] {
        return GameSaveData::Instance()->IsCloudSaveActivated ||
               GameSettings::Instance().CloudSaveSettings.AutoLoginOnStart();
    });
    // Without a server the backend service isn't registered at all.
    if (cloud::CloudSavesHelper::HasServer()) cloud::AddNakamaService(builder, cloud::CloudSavesHelper::Configure);
    devconsole::AddDevConsole<devconsole::AppDevConsole>(builder, ConfigureDevConsole, IsDevConsoleEnabled);
    builder.AddRunAction("game", [manager = _gameManager](engine::CancellationToken token) {
        return OnAppInitializeAsync(manager, token);
    });
    builder.Run();
    // This component is only needed for the set-up. The run action owns its Ref to the manager and
    // uses nothing of this object, so the owner can go once Run returns, even if the start-up
    // coroutine is still suspended.
    Destroy(&Owner());
}

REGISTER_TYPE(Bootstrap)

}  // namespace game
