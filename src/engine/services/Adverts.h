#pragma once

#include <functional>
#include <string>

namespace engine {

/// Advertising, by the names of its placements. None being ready is a normal state.
class Adverts {
public:
    static Adverts& Current();
    virtual ~Adverts() = default;

    virtual bool IsInterstitialReady(const std::string& placement) = 0;
    /// Whether the vendor opens a popup of its own with this placement.
    virtual bool HasOwnPopup(const std::string& placement) = 0;
    virtual void ShowInterstitial(const std::string& placement, std::function<void()> closed = {}) = 0;

    virtual bool IsRewardedReady(const std::string& placement) = 0;
    /// The answer comes in any case; true when the video was watched to its end.
    virtual void ShowRewarded(const std::string& placement, std::function<void(bool watched)> closed) = 0;

    virtual void ShowBanner() = 0;
    virtual void HideBanner() = 0;
    /// Seconds after the program's start before which no banner may be shown.
    virtual float BannerDelay() = 0;
};

}  // namespace engine
