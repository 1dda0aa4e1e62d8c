/*
 * Loads the game's main scene and checks when adverts are on offer and what they do to the
 * player's input. The first test leads a single running game through a table of changes and
 * questions both the adverts service and its desktop side after each. The second starts a purchase
 * and a rewarded video together and watches the input service.
 */
#include "engine/assets/Content.h"
#include "engine/services/desktop/DesktopAdverts.h"
#include "engine/services/desktop/DesktopPublisher.h"
#include "framework/device/AdsService.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "play/Fingers.h"
#include "play/GameStart.h"
#include "support/ProgramTest.h"
#include "ui/services/UserInputService.h"

namespace game {
namespace {

using AdvertsTest = ProgramTest;

TEST_F(AdvertsTest, ComeToThoseWhoKnowTheGameAndHaveNotPaid) {
    engine::Content::LoadScene("Main");
    // The manager may not exist in the first frames, so it is tested for null before it is asked;
    // frames run for at most ten seconds.
    ASSERT_TRUE(
        engine::Fingers::WaitUntil([] { return GameManager::Instance() && GameManager::Instance()->IsInited(); }));
    GameSaveData& save = *GameSaveData::Instance();
    engine::DesktopPublisher& publisher = engine::DesktopPublisher::Current();
    const auto subscribe = [&publisher](std::int64_t until) {
        publisher.SubscriptionExpirySeconds = until;
        IapServiceHelper::FetchSubsciptions();
    };
    // The order matters, as each step keeps what the earlier ones did. The level number from the
    // second row is why both adverts return once the subscription has run out. Premium comes last
    // because no step takes it back.
    const struct {
        const char* When;
        std::function<void()> Happen;
        bool HasInterstitial, HasBanner;
    } steps[] = {
        {"the game is new", [] {}, false, false},
        {"its levels are known", [&] { save.LevelNumber = GameSettings::Instance().ShowRateAppAfterLevel + 1; }, true,
         true},
        {"banners are switched off", [] { GameSettings::Instance().EnableBanner = false; }, true, false},
        {"banners are back", [] { GameSettings::Instance().EnableBanner = true; }, true, true},
        {"a subscription runs", [&] { subscribe(4'000'000'000); }, false, false},
        {"it has run out", [&] { subscribe(1); }, true, true},
        {"the player has paid for none", [&] { publisher.SetPremium(true); }, false, false},
    };
    framework::IAdsService& ads = *framework::AdsService::Instance();
    for (const auto& [when, happen, hasInterstitial, hasBanner] : steps) {
        SCOPED_TRACE(when);
        happen();
        EXPECT_EQ(ads.IsInterstitialAvailable("ad_interstitial_level_finish"), hasInterstitial);
        // A banner left from the step before would count as shown, so it is hidden first and has
        // to earn its place again.
        ads.HideBanner();
        ads.ShowBanner();
        EXPECT_EQ(engine::DesktopAdverts::Current().IsBannerShown, hasBanner);
    }
}

TEST_F(AdvertsTest, InputReturnsAfterAnAdvertThatOutlastsAPurchase) {
    engine::Content::LoadScene("Main");
    ASSERT_TRUE(WaitForStart());
    // No frame passes between the two calls, so the purchase and the advert overlap. Input must be
    // off at once and back after 0.2 seconds, about twelve frames.
    IapServiceHelper::PurchaseProduct("gems1", {});
    framework::AdsService::Instance()->ShowRewardedVideo("ad_rewarded_hint", {});
    EXPECT_FALSE(ui::UserInputService::Instance()->IsEnabled());
    engine::Fingers::Wait(0.2f);
    EXPECT_TRUE(ui::UserInputService::Instance()->IsEnabled());
}

}  // namespace
}  // namespace game
