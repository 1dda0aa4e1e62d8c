#include "ui/services/CommonAdsService.h"

#include "engine/core/Callback.h"
#include "engine/services/Adverts.h"
#include "framework/config/ZephraGameSettings.h"
#include "framework/device/AudioService.h"
#include "ui/services/UserInputService.h"

#include <utility>

namespace ui {

namespace {

using framework::AdsImpressionResult;
using framework::AdsImpressionResultCode;

/// Testers needn't watch any.
bool AreSimulated() {
    const auto* settings = framework::ZephraGameSettings::NullableInstance();
    return settings && settings->IsDevelopmentBuild && settings->DevelopmentBuildSettings.SimulateAdsImpressions;
}

class Service final : public framework::IAdsService {
public:
    explicit Service(AdsServiceConfig config) : _config(std::move(config)) {}

    bool IsInterstitialAvailable(const std::string& placement) override {
        if (_config.InterstitialFilter && !_config.InterstitialFilter(placement)) return false;
        return _isSimulated || (!placement.empty() && Adverts().IsInterstitialReady(placement));
    }
    void ShowInterstitial(const std::string& placement, Callback closed) override {
        if (!Begin(IsInterstitialAvailable(placement), closed)) return;
        if (_config.InterstitialImpressionsHandler)
            (void)ShowUnlessReplaced(placement, std::move(closed));
        else
            PlayInterstitial(placement, std::move(closed));
    }

    bool IsRewardedVideoAvailable(const std::string& placement) override {
        if (_config.RewardedVideoFilter && !_config.RewardedVideoFilter(placement)) return false;
        return _isSimulated || (!placement.empty() && Adverts().IsRewardedReady(placement));
    }
    void ShowRewardedVideo(const std::string& placement, Callback closed) override {
        if (!Begin(IsRewardedVideoAvailable(placement), closed)) return;
        if (_isSimulated) return End(closed, {AdsImpressionResultCode::Ok, true});
        Adverts().ShowRewarded(placement, [this, closed = std::move(closed), resume = HoldGame()](bool watched) {
            resume();
            End(closed, {AdsImpressionResultCode::Ok, watched});
        });
    }

    void ShowBanner() override {
        if (!_isSimulated && _config.BannerFilter && _config.BannerFilter()) Adverts().ShowBanner();
    }
    void HideBanner() override { Adverts().HideBanner(); }

private:
    static engine::Adverts& Adverts() { return engine::Adverts::Current(); }

    bool Begin(bool isAvailable, const Callback& closed) {
        if (!_isPlaying && isAvailable) return _isPlaying = true;
        const auto code =
            _isPlaying ? AdsImpressionResultCode::ConcurentOperationDenied : AdsImpressionResultCode::AdsNotAvailable;
        if (closed) closed({code, false});
        return false;
    }
    /// What an advert pays is handed out in any case, even if whoever asked for it is gone.
    void End(const Callback& closed, const AdsImpressionResult& result) {
        _isPlaying = false;
        if (closed) engine::Guarded("Suppressed exception (not a crash).", [&] { closed(result); });
    }

    engine::Task<> ShowUnlessReplaced(std::string placement, Callback closed) {
        auto answer = AdsImpressionHandlerResult::Show;
        try {
            answer = co_await _config.InterstitialImpressionsHandler(placement);
        } catch (...) {
            engine::ReportException("what comes before an advert");
        }
        if (answer == AdsImpressionHandlerResult::Show)
            PlayInterstitial(placement, std::move(closed));
        else
            End(closed, {AdsImpressionResultCode::Aborted, false});
    }
    void PlayInterstitial(const std::string& placement, Callback closed) {
        if (_isSimulated) return End(closed, {AdsImpressionResultCode::Ok, true});
        Adverts().ShowInterstitial(placement, [this, closed = std::move(closed), resume = HoldGame()] {
            resume();
            End(closed, {AdsImpressionResultCode::Ok, true});
        });
    }

    /// The answer brings back what was switched on before.
    static std::function<void()> HoldGame() {
        IUserInputService* input = UserInputService::Instance();
        framework::IAudioService& audio = framework::AudioService::Instance();
        const bool hadInput = input && input->IsEnabled();
        const bool wasMuted = audio.MuteMusic();
        if (input) input->SetEnabled(false);
        audio.SetMuteMusic(true);
        return [input, &audio, hadInput, wasMuted] {
            if (input) input->SetEnabled(hadInput);
            audio.SetMuteMusic(wasMuted);
        };
    }

    AdsServiceConfig _config;
    const bool _isSimulated = AreSimulated();
    bool _isPlaying = false;
};

}  // namespace

void CommonAdsService::ConfigureDefault(framework::ServiceContainer& services, AdsServiceConfig config) {
    if (services.ContainsAbstraction<framework::IAdsService>()) return;
    services.CreateService(std::make_shared<Service>(std::move(config)))
        .ExclusivelyBindTo<framework::IAdsService>()
        .AsSingleton();
}

}  // namespace ui
