#pragma once

#include "ui/services/CommonAdsService.h"

#include <string>

namespace game {

/// Offers to remove the adverts before one of those that the publisher has marked for it, as often as the settings
/// allow. Who accepts sees no advert.
engine::Task<ui::AdsImpressionHandlerResult> NoAdsScreenImpressionsHandler(std::string placement);

}  // namespace game
