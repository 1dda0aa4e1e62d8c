#pragma once

#include "engine/tasks/Task.h"
#include "framework/device/AdsService.h"

#include <functional>
#include <string>

namespace ui {

enum class AdsImpressionHandlerResult { Show, Skip };

/// The filters can veto an ad. A missing one allows interstitials and rewarded videos, but forbids the banner.
struct AdsServiceConfig {
    std::function<bool(const std::string& placement)> InterstitialFilter;
    std::function<bool(const std::string& placement)> RewardedVideoFilter;
    std::function<bool()> BannerFilter;
    /// Runs before every interstitial. It may show a screen of the game first, and skip the interstitial.
    std::function<engine::Task<AdsImpressionHandlerResult>(std::string placement)> InterstitialImpressionsHandler;
};

/// The ads service over the publisher's SDK. It plays one ad at a time, with input off and the music muted.
namespace CommonAdsService {

/// Does nothing if the container already holds an ads service.
void ConfigureDefault(framework::ServiceContainer& services, AdsServiceConfig config = {});

}  // namespace CommonAdsService
}  // namespace ui
