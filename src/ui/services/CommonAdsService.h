#pragma once

#include "engine/core/Task.h"
#include "framework/device/AdsService.h"

#include <functional>
#include <string>

namespace ui {

enum class AdsImpressionHandlerResult { Show, Skip };

/// Which adverts the game lets through. Without a filter that is all of them, but no banner.
struct AdsServiceConfig {
    std::function<bool(const std::string& placement)> InterstitialFilter;
    std::function<bool(const std::string& placement)> RewardedVideoFilter;
    std::function<bool()> BannerFilter;
    /// Comes before every interstitial. It may show something of the game's own first, and then say that this was
    /// enough.
    std::function<engine::Task<AdsImpressionHandlerResult>(std::string placement)> InterstitialImpressionsHandler;
};

/// The adverts of the publisher, one at a time. While one plays, the game is quiet and takes no touches.
namespace CommonAdsService {

/// Does nothing when the game has brought its own.
void ConfigureDefault(framework::ServiceContainer& services, AdsServiceConfig config = {});

}  // namespace CommonAdsService
}  // namespace ui
