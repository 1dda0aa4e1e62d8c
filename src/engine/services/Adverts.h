#pragma once

#include <functional>
#include <string>

namespace engine {

/// The advertising service, by placement name. It is normal for no advert to be ready.
class Adverts {
public:
    static Adverts& Current();
    virtual ~Adverts() = default;

    virtual bool IsInterstitialReady(const std::string& placement) = 0;
    /// Whether the vendor opens a popup of its own with this placement.
    virtual bool HasOwnPopup(const std::string& placement) = 0;
    virtual void ShowInterstitial(const std::string& placement, std::function<void()> closed = {}) = 0;

    virtual bool IsRewardedReady(const std::string& placement) = 0;
    /// The callback always comes; true when the video was watched to its end.
    virtual void ShowRewarded(const std::string& placement, std::function<void(bool watched)> closed) = 0;

    virtual void ShowBanner() = 0;
    virtual void HideBanner() = 0;
    /// Seconds after the program's start before which no banner may be shown.
    virtual float BannerDelay() = 0;
};

}  // namespace engine
