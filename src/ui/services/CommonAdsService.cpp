/*
 * Provides the game's advert service on top of the engine's back end. A full-screen ad first
 * claims the service, then suspends input and music, plays, and restores both before its result is
 * reported. Banners don't take that claim; one asked for too early waits in a task until its delay
 * is over. Development builds get a variant that can simulate impressions instead.
 */
#include "ui/services/CommonAdsService.h"

#include "engine/core/Callback.h"
#include "engine/services/Adverts.h"
#include "engine/services/Publisher.h"
#include "engine/time/Time.h"
#include "framework/config/ZephraGameSettings.h"
#include "framework/device/AudioService.h"
#include "ui/services/UserInputService.h"

#include <memory>
#include <utility>

namespace ui {

namespace {

using framework::AdsImpressionResult;
using Code = framework::AdsImpressionResultCode;

engine::Adverts& Adverts() { return engine::Adverts::Current(); }

/// Turns input and music off. The returned function restores the state that was found.
std::function<void()> SuspendGame() {
    IUserInputService* input = UserInputService::Instance();
    framework::IAudioService& audio = framework::AudioService::Instance();
    // Remembered before muting, so that music the player had turned off stays off after the ad.
    const bool wasMuted = audio.MuteMusic();
    if (input) input->Suspend();
    audio.SetMuteMusic(true);
    return [input, &audio, wasMuted] {
        if (input) input->Resume();
        audio.SetMuteMusic(wasMuted);
    };
}

class RuntimeService : public framework::IAdsService {
public:
    explicit RuntimeService(AdsServiceConfig config) : _config(std::move(config)) {}

    bool IsInterstitialAvailable(const std::string& placement) override {
        // A filter, if set, can refuse a placement even when ads are simulated.
        if (_config.InterstitialFilter && !_config.InterstitialFilter(placement)) return false;
        return Simulation().SimulateInterstitialImpressions ||
               (!placement.empty() && Adverts().IsInterstitialReady(placement));
    }
    void ShowInterstitial(const std::string& placement, Callback closed) override {
        if (!Begin(IsInterstitialAvailable(placement), closed)) return;
        // The handler's answer may take a while. The claim from Begin is held meanwhile, so
        // another request is denied.
        if (_config.InterstitialImpressionsHandler)
            (void)ShowUnlessReplaced(placement, std::move(closed));
        else
            PlayInterstitial(placement, std::move(closed));
    }

    bool IsRewardedVideoAvailable(const std::string& placement) override {
        if (_config.RewardedVideoFilter && !_config.RewardedVideoFilter(placement)) return false;
        return Simulation().SimulateRewardedVideoImpressions ||
               (!placement.empty() && Adverts().IsRewardedReady(placement));
    }
    void ShowRewardedVideo(const std::string& placement, Callback closed) override {
        if (!Begin(IsRewardedVideoAvailable(placement), closed)) return;
        if (Simulation().SimulateRewardedVideoImpressions) return End(closed, {Code::Ok, true});
        Play(std::move(closed), [&](const Callback& finish) {
            // An ad that wasn't watched to its reward still reports Ok, but with false. The
            // callback holds its own copy of `finish`, as it may come after this method has
            // returned.
            Adverts().ShowRewarded(placement, [finish](bool watched) { finish({Code::Ok, watched}); });
        });
    }

    void ShowBanner() override {
        // Unlike the other ads, banners need a filter: without one none is shown.
        if (Simulation().SimulateBannerImpressions || !_config.BannerFilter || !_config.BannerFilter()) return;
        if (IsBannerReady()) return Adverts().ShowBanner();
        _isBannerWanted = true;
        // Repeated requests share one waiting task.
        if (!std::exchange(_isWaitingForBanner, true)) (void)ShowBannerWhenReady();
    }
    void HideBanner() override {
        Adverts().HideBanner();
        // Also lets a waiting task end without showing the banner.
        _isBannerWanted = false;
    }

protected:
    virtual const framework::IAdsServiceDevTools& Simulation() const {
        static const framework::IAdsServiceDevTools none;
        return none;
    }

private:
    /// Claims the service for one ad, or reports why not.
    bool Begin(bool isAvailable, const Callback& closed) {
        // The assignment is intended: it sets the claim and returns true.
        if (!_isPlayingAds && isAvailable) return _isPlayingAds = true;
        // A refusal leaves the flag alone, so an ad that is playing keeps its claim.
        if (closed) closed({_isPlayingAds ? Code::ConcurentOperationDenied : Code::AdsNotAvailable, false});
        return false;
    }
    void End(const Callback& closed, const AdsImpressionResult& result) {
        // Released before the callback, which may therefore ask for the next ad at once.
        _isPlayingAds = false;
        if (closed) engine::Guarded("Suppressed exception (not a crash).", [&] { closed(result); });
    }

    /// Suspends the game around the back end's `show`. Only its first answer counts; an exception counts as `Failed`.
    void Play(Callback closed, const std::function<void(const Callback& finish)>& show) {
        // The game is suspended here, while the captures are made, before `show` runs. The flag is
        // shared because copies of `finish` must agree on whether an answer has come.
        const Callback finish = [this, closed = std::move(closed), resume = SuspendGame(),
                                 isOver = std::make_shared<bool>(false)](const AdsImpressionResult& result) {
            if (std::exchange(*isOver, true)) return;
            // Comes before End, so that an ad started by the callback finds the restored music
            // setting and not the muted one.
            resume();
            End(closed, result);
        };
        // If `show` had already answered before it threw, the Failed result is ignored.
        if (!engine::Guarded("showing an ad", [&] { show(finish); })) finish({Code::Failed, false});
    }

    // Takes the placement by value, since the coroutine may outlive the caller's string.
    engine::Task<> ShowUnlessReplaced(std::string placement, Callback closed) {
        // Stays Show if the handler throws, so its failure doesn't cost the ad.
        auto answer = AdsImpressionHandlerResult::Show;
        try {
            answer = co_await _config.InterstitialImpressionsHandler(placement);
        } catch (...) {
            engine::ReportException("interstitial impressions handler");
        }
        if (answer == AdsImpressionHandlerResult::Show)
            PlayInterstitial(placement, std::move(closed));
        else
            End(closed, {Code::Aborted, false});
    }
    void PlayInterstitial(const std::string& placement, Callback closed) {
        if (Simulation().SimulateInterstitialImpressions) return End(closed, {Code::Ok, true});
        Play(std::move(closed), [&](const Callback& finish) {
            Adverts().ShowInterstitial(placement, [finish] { finish({Code::Ok, true}); });
        });
    }

    static bool IsBannerReady() {
        // Without timeouts a banner is ready at once. Otherwise the unscaled clock must reach the
        // delay: for 30, it is ready at 30 but not at 29.
        return !engine::Publisher::Current().Options().HasBannerTimeouts ||
               engine::Time::UnscaledNow() >= Adverts().BannerDelay();
    }
    engine::Task<> ShowBannerWhenReady() {
        // Hiding the banner ends the wait too. If it is asked for again before the next check, the
        // same wait goes on.
        co_await engine::WaitUntil([this] { return !_isBannerWanted || IsBannerReady(); },
                                   engine::CancellationSource::Global().Token());
        // Cleared before ShowBanner, so that this call could start a new wait. It also asks the
        // filter again, whose answer may have changed.
        _isWaitingForBanner = false;
        if (std::exchange(_isBannerWanted, false)) ShowBanner();
    }

    AdsServiceConfig _config;
    bool _isPlayingAds = false;
    bool _isBannerWanted = false;  ///< asked for before its load delay was over
    bool _isWaitingForBanner = false;
};

// Holds the simulation switches itself and hands them to the base, which reads them at each
// request. All three start with the same value.
class DevBuildService final : public RuntimeService, public framework::IAdsServiceDevTools {
public:
    DevBuildService(AdsServiceConfig config, bool simulate) : RuntimeService(std::move(config)) {
        SimulateInterstitialImpressions = SimulateRewardedVideoImpressions = SimulateBannerImpressions = simulate;
    }

private:
    const IAdsServiceDevTools& Simulation() const override { return *this; }
};

}  // namespace

void CommonAdsService::ConfigureDefault(framework::ServiceContainer& services, AdsServiceConfig config) {
    // A service that is already registered stays, and the config passed here is then dropped.
    if (services.ContainsAbstraction<framework::IAdsService>()) return;
    // May be null; the plain service is used then, as in builds not marked for development.
    const auto* settings = framework::ZephraGameSettings::NullableInstance();
    const std::shared_ptr<RuntimeService> service =
        settings && settings->IsDevelopmentBuild
            ? std::make_shared<DevBuildService>(std::move(config),
                                                settings->DevelopmentBuildSettings.SimulateAdsImpressions)
            : std::make_shared<RuntimeService>(std::move(config));
    services.CreateService(service).ExclusivelyBindTo<framework::IAdsService>().AsSingleton();
}

}  // namespace ui
