/*
 * Provides the default adverts service on top of engine::Adverts. Both Show methods pass through
 * Begin(), which either claims the _isPlaying flag or reports a refusal, and later through End(),
 * which releases the flag and reports the result. Interstitials and rewarded videos share that
 * flag, so one refuses the other, while banners ignore it.
 */
#include "framework/device/AdsService.h"

#include "engine/core/Callback.h"
#include "engine/services/Adverts.h"

namespace framework {

namespace {

/// One advert at a time. What it pays is handed out in any case, even if whoever asked for it is gone.
class CommonAdsService final : public IAdsService {
public:
    bool IsInterstitialAvailable(const std::string& placement) override {
        return engine::Adverts::Current().IsInterstitialReady(placement);
    }
    void ShowInterstitial(const std::string& placement, Callback closed) override {
        if (!Begin(IsInterstitialAvailable(placement), closed)) return;
        // An interstitial counts as watched whenever it closes. The lambda holds a plain this, so
        // the service must still exist by then.
        engine::Adverts::Current().ShowInterstitial(placement, [this, closed] { End(closed, true); });
    }
    bool IsRewardedVideoAvailable(const std::string& placement) override {
        return engine::Adverts::Current().IsRewardedReady(placement);
    }
    void ShowRewardedVideo(const std::string& placement, Callback closed) override {
        if (!Begin(IsRewardedVideoAvailable(placement), closed)) return;
        engine::Adverts::Current().ShowRewarded(placement, [this, closed](bool watched) { End(closed, watched); });
    }
    void ShowBanner() override { engine::Adverts::Current().ShowBanner(); }
    void HideBanner() override { engine::Adverts::Current().HideBanner(); }

private:
    bool Begin(bool isAvailable, const Callback& closed) {
        if (!_isPlaying && isAvailable) return _isPlaying = true;
        // If an advert is playing and the new one is also unavailable, the caller gets
        // ConcurentOperationDenied. The callback runs before the Show method returns.
        auto code =
            _isPlaying ? AdsImpressionResultCode::ConcurentOperationDenied : AdsImpressionResultCode::AdsNotAvailable;
        if (closed) closed({code, false});
        return false;
    }
    void End(const Callback& closed, bool watched) {
        // Cleared before the callback runs, so that the callback can itself show the next advert
        // without being refused.
        _isPlaying = false;
        if (closed) engine::Guarded("advert", [&] { closed({AdsImpressionResultCode::Ok, watched}); });
    }

    bool _isPlaying = false;
};

}  // namespace

void AdsService::ConfigureDefault(ServiceContainer& services) {
    if (!services.ContainsAbstraction<IAdsService>())
        services.CreateService<CommonAdsService>().ExclusivelyBindTo<IAdsService>().AsSingleton();
}

}  // namespace framework
