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

/// Brings what every screen counts on into the start of the program: input, alerts, texts, sound, vibration, adverts.
/// What the game has brought itself stays. Sound and vibration are set as the player left them.
void AddZephraTools(framework::AppHostBuilder& builder, ZephraToolsConfig config = {});

}  // namespace ui
