#pragma once

#include "engine/services/Adverts.h"

#include <set>

namespace engine {

/// The desktop's stand-in for the advertising service.
class DesktopAdverts : public Adverts {
public:
    static DesktopAdverts& Current();

    bool AreReady = true;
    bool AreWatched = true;  ///< to the end
    bool AreBroken = false;  ///< showing one throws
    float BannerDelaySeconds = 0;
    std::set<std::string> PlacementsWithOwnPopup{"ad_interstitial_level_finish"};
    bool IsBannerShown = false;

    bool IsInterstitialReady(const std::string&) override { return AreReady; }
    bool HasOwnPopup(const std::string& placement) override { return PlacementsWithOwnPopup.contains(placement); }
    void ShowInterstitial(const std::string& placement, std::function<void()> closed) override;
    bool IsRewardedReady(const std::string&) override { return AreReady; }
    void ShowRewarded(const std::string& placement, std::function<void(bool watched)> closed) override;
    void ShowBanner() override;
    void HideBanner() override;
    float BannerDelay() override { return BannerDelaySeconds; }
};

}  // namespace engine
