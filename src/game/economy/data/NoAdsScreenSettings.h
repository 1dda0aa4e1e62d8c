#pragma once

#include "engine/data/FieldMacros.h"

namespace game {

/// When the offer to remove adverts is shown in place of one.
struct NoAdsScreenSettings {
    bool Enabled = false;
    float Duration = 3;         ///< seconds until it closes by itself; not above 0: it stays
    int ImpressionsLimit = -1;  ///< per player; below 0: no limit
    bool ShowNoAds = true;

    SETTINGS(NoAdsScreenSettings, Enabled, Duration, ImpressionsLimit, ShowNoAds)
};

}  // namespace game
