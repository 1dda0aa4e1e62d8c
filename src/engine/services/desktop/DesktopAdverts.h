#pragma once

#include "engine/services/Adverts.h"

#include <set>

namespace engine {

/// The desktop's stand-in for the advertising service.
class DesktopAdverts : public Adverts {
public:
    static DesktopAdverts& Current();

    bool AreReady = true;
    bool AreWatched = true;           ///< to the end
    bool AreBroken = false;           ///< showing one throws
    double InterstitialInterval = 0;  ///< seconds from the start, and from one interstitial, until the next is ready
    float BannerDelaySeconds = 0;
    std::set<std::string> PlacementsWithOwnPopup{"ad_interstitial_level_finish"};
    bool IsBannerShown = false;

    bool IsInterstitialReady(const std::string&) override;
    bool HasOwnPopup(const std::string& placement) override { return PlacementsWithOwnPopup.contains(placement); }
    void ShowInterstitial(const std::string& placement, std::function<void()> closed) override;
    bool IsRewardedReady(const std::string&) override { return AreReady; }
    void ShowRewarded(const std::string& placement, std::function<void(bool watched)> closed) override;
    void ShowBanner() override;
    void HideBanner() override;
    float BannerDelay() override { return BannerDelaySeconds; }

private:
    double _lastInterstitialTime = 0;
};

}  // namespace engine
