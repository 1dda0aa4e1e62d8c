/*
 * Adds the shared services to the start-up in two steps. The configure action sets the screen
 * layout and registers the default services. The run action uses them: it logs the versions,
 * starts localization and app reviews, and applies the saved sound and haptic settings.
 */
#include "ui/services/ZephraTools.h"

#include "engine/core/Log.h"
#include "framework/config/VersionReporter.h"
#include "framework/device/AudioService.h"
#include "framework/device/HapticService.h"
#include "framework/host/AppHostBuilder.h"
#include "framework/storage/ZephraGameSaveData.h"
#include "ui/alerts/AlertsService.h"
#include "ui/localization/LocalizationService.h"
#include "ui/services/UserInputService.h"

namespace ui {

namespace {

void Configure(const ZephraToolsConfig& config) {
    UIScreenLayout::Config() = config.UiScreen;
    framework::ServiceContainer& services = framework::AppHost::Services();
    UserInputService::ConfigureDefault(services);
    AlertsService::ConfigureDefault(services);
    framework::AudioService::ConfigureDefault(services);
    CommonAdsService::ConfigureDefault(services, config.AdsService);
    framework::HapticService::ConfigureDefault(services);
    framework::AddVersionReporters(services);
}

void Run(const ZephraToolsConfig& config) {
    engine::Log::Info(framework::DescribeVersions(framework::AppHost::Services()));
    LocalizationService::Instance().Run();
    framework::AppReviewService::Instance().Run(config.AppReviewService);
    // Without a save the audio and haptic services keep the state they started with.
    if (const auto* save = framework::ZephraGameSaveData::Instance()) {
        framework::AudioService::Instance().SetMuteMusic(save->MuteMusic);
        framework::AudioService::Instance().SetMuteSfx(save->MuteSfx);
        framework::HapticService::Instance().SetEnabled(save->IsHapticEnabled);
    }
}

}  // namespace

void AddZephraTools(framework::AppHostBuilder& builder, ZephraToolsConfig config) {
    // This action has to copy the config, because the next one moves it away. In the opposite
    // order Configure would get a config that has been moved from.
    builder.AddConfigureAction("common services", [config] { Configure(config); });
    builder.AddRunAction("common services", [config = std::move(config)] { Run(config); });
}

}  // namespace ui
