#pragma once

#include "framework/device/AppReviewService.h"
#include "ui/screens/UIScreenLayout.h"
#include "ui/services/CommonAdsService.h"

namespace framework {
class AppHostBuilder;
}

namespace ui {

struct ZephraToolsConfig {
    AdsServiceConfig AdsService;
    framework::AppReviewServiceConfig AppReviewService;
    UIScreenConfig UiScreen;
};

/// Adds the default input, alert, localization, audio, haptic and advertising services to start-up, except those that
/// the game has registered itself. Sound and haptics follow the player's saved settings.
void AddZephraTools(framework::AppHostBuilder& builder, ZephraToolsConfig config = {});

}  // namespace ui
