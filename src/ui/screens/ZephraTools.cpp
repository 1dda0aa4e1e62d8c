/*
 * Hooks the common services into the program's start in two steps. The configure action registers
 * the defaults, and the run action starts texts and review prompts and applies the saved sound and
 * vibration settings. The run action uses services that the configure action sets up, so it has to
 * come second.
 */
#include "ui/screens/ZephraTools.h"

#include "framework/device/AdsService.h"
#include "framework/device/AppReviewService.h"
#include "framework/device/AudioService.h"
#include "framework/device/HapticService.h"
#include "framework/host/AppHostBuilder.h"
#include "framework/storage/ZephraGameSaveData.h"
#include "ui/localization/LocalizationService.h"
#include "ui/screens/AlertsService.h"
#include "ui/screens/UserInputService.h"

namespace ui {

namespace {

void Configure() {
    framework::ServiceContainer& services = framework::AppHost::Services();
    UserInputService::ConfigureDefault(services);
    AlertsService::ConfigureDefault(services);
    framework::AudioService::ConfigureDefault(services);
    framework::AdsService::ConfigureDefault(services);
    framework::HapticService::ConfigureDefault(services);
}

void Run() {
    LocalizationService::Instance().Run();
    framework::AppReviewService::Instance().Run();
    // Without save data the services keep the state they have.
    if (const auto* save = framework::ZephraGameSaveData::Instance()) {
        framework::AudioService::Instance().SetMuteMusic(save->MuteMusic);
        framework::AudioService::Instance().SetMuteSfx(save->MuteSfx);
        framework::HapticService::Instance().SetEnabled(save->IsHapticEnabled);
    }
}

}  // namespace

// Only enters the two actions in the builder; neither runs here.
void AddZephraTools(framework::AppHostBuilder& builder) {
    builder.AddConfigureAction("common services", Configure);
    builder.AddRunAction("common services", Run);
}

}  // namespace ui
