#include "engine/core/Errors.h"
#include "engine/services/desktop/DesktopAdverts.h"
#include "framework/config/ZephraGameSettings.h"
#include "framework/device/AudioService.h"
#include "framework/host/AppHostBuilder.h"
#include "support/ProgramTest.h"
#include "ui/services/UserInputService.h"
#include "ui/services/ZephraTools.h"

namespace ui {
namespace {

using enum framework::AdsImpressionResultCode;
using framework::AdsImpressionResultCode;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class AdsServiceTest : public ProgramTest {
protected:
    // Each call starts the program afresh, so a test that calls this twice must use the newly
    // returned service. The service is read from Instance() only after Run().
    framework::IAdsService& Begin(AdsServiceConfig config = {}) {
        Start();
        framework::AppHostBuilder builder;
        AddZephraTools(builder, {.AdsService = std::move(config)});
        builder.Run();
        // Lines logged during startup are dropped, so that a test can match the whole log exactly.
        logged.clear();
        return *framework::AdsService::Instance();
    }
    /// Writes down how an advert ended.
    framework::IAdsService::Callback Closed() {
        // The callback keeps a pointer to the fixture, so it must not run after the test has
        // ended.
        return [this](const auto& result) { ends.emplace_back(result.ResultCode, result.IsWatched); };
    }
    // True only when input is off and music is muted. A false result therefore proves just that
    // one of the two is free, which is why tests of the release check them separately.
    static bool IsGameHeld() {
        return !UserInputService::Instance()->IsEnabled() && framework::AudioService::Instance().MuteMusic();
    }
    // Advances 20 steps of 0.1 s, 2 s in all, enough for a desktop advert to play to its end.
    static void Watch() { engine::Engine::Steps(20, 0.1f); }

    using End = std::pair<AdsImpressionResultCode, bool>;
    // Kept in the order in which requests end, not the order in which they were made.
    std::vector<End> ends;
};

TEST_F(AdsServiceTest, PlaysOneAtATimeWhileTheGameHoldsStill) {
    framework::IAdsService& ads = Begin();
    ads.ShowInterstitial("level", Closed());
    EXPECT_TRUE(IsGameHeld());
    ads.ShowRewardedVideo("hint", Closed());
    // The second request is refused at once, before any step, so its entry comes ahead of that of
    // the advert still playing.
    EXPECT_THAT(ends, ElementsAre(End(ConcurentOperationDenied, false)));
    Watch();
    EXPECT_THAT(ends, ElementsAre(End(ConcurentOperationDenied, false), End(Ok, true)));
    EXPECT_FALSE(framework::AudioService::Instance().MuteMusic());

    // What was off before stays off.
    UserInputService::Instance()->SetEnabled(false);
    // An advert closed early still ends with Ok; only the second value tells that no reward is
    // due.
    engine::DesktopAdverts::Current().AreWatched = false;
    ends.clear();
    ads.ShowRewardedVideo("hint", Closed());
    Watch();
    EXPECT_THAT(ends, ElementsAre(End(Ok, false)));
    EXPECT_FALSE(UserInputService::Instance()->IsEnabled());
}

TEST_F(AdsServiceTest, ShowsOnlyWhatTheFiltersLetThrough) {
    const auto& adverts = engine::DesktopAdverts::Current();
    const auto isHint = [](const std::string& placement) { return placement == "hint"; };
    framework::IAdsService* ads = &Begin();
    EXPECT_TRUE(ads->IsInterstitialAvailable("level") && ads->IsRewardedVideoAvailable("level"));
    EXPECT_FALSE(ads->IsInterstitialAvailable("") || ads->IsRewardedVideoAvailable(""));
    ads->ShowBanner();
    EXPECT_FALSE(adverts.IsBannerShown) << "banners want to be allowed";

    // The filter captures this by reference, so a later change reaches the running service without
    // another Begin.
    bool isBannerAllowed = true;
    ads = &Begin(
        {.InterstitialFilter = isHint, .RewardedVideoFilter = isHint, .BannerFilter = [&] { return isBannerAllowed; }});
    EXPECT_TRUE(ads->IsInterstitialAvailable("hint") && ads->IsRewardedVideoAvailable("hint"));
    EXPECT_FALSE(ads->IsInterstitialAvailable("level") || ads->IsRewardedVideoAvailable("level"));
    ads->ShowInterstitial("level", Closed());
    // No Watch is needed here: a placement the filter rejects is reported within the call itself.
    EXPECT_THAT(ends, ElementsAre(End(AdsNotAvailable, false)));
    ads->ShowBanner();
    EXPECT_TRUE(adverts.IsBannerShown);
    // Permission is withdrawn while the banner is up, to show that hiding doesn't depend on the
    // filter.
    isBannerAllowed = false;
    ads->HideBanner();
    EXPECT_FALSE(adverts.IsBannerShown);
}

TEST_F(AdsServiceTest, TheGameMaySaySomethingBeforeAnInterstitial) {
    engine::TaskSource<AdsImpressionHandlerResult> answer;
    framework::IAdsService& ads =
        Begin({.InterstitialImpressionsHandler = [&](const std::string&) { return answer.Task(); }});
    // The handler's task is still pending, so the advert hasn't begun, yet the request already
    // counts as running and the next one is denied.
    ads.ShowInterstitial("level", Closed());
    EXPECT_FALSE(IsGameHeld()) << "the player has to answer";
    ads.ShowInterstitial("level", Closed());
    answer.SetResult(AdsImpressionHandlerResult::Skip);
    Watch();
    EXPECT_THAT(ends, ElementsAre(End(ConcurentOperationDenied, false), End(Aborted, false)));

    // A completed source can't be answered twice, so a new one takes its place. The handler refers
    // to the variable and picks up the new source.
    answer = {};
    answer.SetError(std::make_exception_ptr(engine::InvalidOperation("no such screen")));
    ends.clear();
    ads.ShowInterstitial("level", Closed());
    Watch();
    // A handler that fails doesn't cost the advert: the error is logged and the advert plays as if
    // there had been no objection.
    EXPECT_THAT(ends, ElementsAre(End(Ok, true)));
    EXPECT_THAT(logged, ElementsAre(HasSubstr("no such screen")));
}

TEST_F(AdsServiceTest, AFaultAfterAnAdvertStopsNoOther) {
    framework::IAdsService& ads = Begin();
    // The exception leaves the callback after the advert has ended. It must be logged and the
    // service must be free again, or the next request would be denied.
    ads.ShowInterstitial("level", [](const auto&) { throw engine::InvalidOperation("nobody is there"); });
    Watch();
    EXPECT_THAT(logged, ElementsAre(HasSubstr("Suppressed exception (not a crash).")));
    ads.ShowInterstitial("level", Closed());
    Watch();
    EXPECT_THAT(ends, ElementsAre(End(Ok, true)));
}

TEST_F(AdsServiceTest, ABackEndThatThrowsLeavesInputAndMusicOn) {
    framework::IAdsService& ads = Begin();
    engine::DesktopAdverts::Current().AreBroken = true;
    ads.ShowInterstitial("level", Closed());
    ads.ShowRewardedVideo("hint", Closed());
    // Both requests fail without a step. The second reports Failed and not
    // ConcurentOperationDenied, which shows that the first gave up its place despite the
    // exception.
    EXPECT_THAT(ends, ElementsAre(End(Failed, false), End(Failed, false)));
    EXPECT_TRUE(UserInputService::Instance()->IsEnabled());
    EXPECT_FALSE(framework::AudioService::Instance().MuteMusic());
}

TEST_F(AdsServiceTest, ABannerWaitsForItsLoadDelayUnlessItIsHiddenMeanwhile) {
    for (const bool isHidden : {false, true}) {
        framework::IAdsService& ads = Begin({.BannerFilter = [] { return true; }});
        auto& adverts = engine::DesktopAdverts::Current();
        // With a delay of 3 s, the first Watch stops at 2 s with no banner yet, and the second
        // reaches 4 s, past the moment it is due.
        adverts.BannerDelaySeconds = 3;
        ads.ShowBanner();
        Watch();
        EXPECT_FALSE(adverts.IsBannerShown);
        // Hiding at 2 s has to cancel the pending banner, or it would still appear a second later.
        if (isHidden) ads.HideBanner();
        Watch();
        EXPECT_EQ(adverts.IsBannerShown, !isHidden);
    }
}

TEST_F(AdsServiceTest, TestersNeedNotWatchAny) {
    Start();
    auto& settings = framework::ZephraGameSettings::Instance();
    settings.IsDevelopmentBuild = settings.DevelopmentBuildSettings.SimulateAdsImpressions = true;
    // The back end has nothing to show, so an Ok can only come from the simulated impression. No
    // step is taken either, so the callback has to run inside the call.
    engine::DesktopAdverts::Current().AreReady = false;
    framework::ServiceContainer services;
    CommonAdsService::ConfigureDefault(services);
    services.GetRequiredService<framework::IAdsService>()->ShowRewardedVideo("hint", Closed());
    EXPECT_THAT(ends, ElementsAre(End(Ok, true))) << "at once";
    EXPECT_EQ((framework::AdsImpressionResult{Ok, true}.ToString()),
              "AdsImpressionResult: ResultCode = Ok, IsWatched = True");
}

}  // namespace
}  // namespace ui
