#pragma once

#include "ui/services/CommonAdsService.h"

#include <string>

namespace game {

/// Shows the no-ads offer before the interstitials that the publisher has marked for it, up to the settings' limit.
/// Buying skips the interstitial.
engine::Task<ui::AdsImpressionHandlerResult> NoAdsScreenImpressionsHandler(std::string placement);

}  // namespace game
