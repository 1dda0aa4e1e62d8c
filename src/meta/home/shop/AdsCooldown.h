#pragma once

#include "meta/home/data/HomeSettings.h"

#include <algorithm>

namespace home {

/// When the skin shop may offer its next rewarded video. Times are real seconds since the start of the program.
class AdsCooldown {
public:
    /// The last video of a chain starts the inner cooldown.
    void OnVideoWatched(const HomeGeneralSettings& settings, double now) {
        _lastVideo = now;
        if (++_chainPosition < settings.AdsChain) return;
        _chainPosition = 0;
        _nextVideo = now + settings.AdsCooldownInner;
    }
    /// Starts a new chain after the global cooldown, which counts from the last video.
    void OnPurchase(const HomeGeneralSettings& settings) {
        _chainPosition = 0;
        _nextVideo = _lastVideo + settings.AdsCooldownGlobal;
    }
    float SecondsLeft(double now) const { return static_cast<float>(std::max(_nextVideo - now, 0.0)); }

private:
    int _chainPosition = 0;
    double _lastVideo = 0;
    double _nextVideo = 0;
};

}  // namespace home
