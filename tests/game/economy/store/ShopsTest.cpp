/*
 * Opens the shop screens in a launched game, presses their controls and checks the save, the
 * visible parts and the number of open screens. Settings, store behaviour and saved progress are
 * prepared first, and a screen is opened anew to see a change in them. The waits after opening and
 * pressing give the screen, the store or the advert time to respond.
 */
#include "engine/data/Preferences.h"
#include "engine/services/desktop/DesktopAdverts.h"
#include "engine/time/Time.h"
#include "engine/ui/controls/ScrollView.h"
#include "game/economy/EconomyTest.h"
#include "game/economy/store/StoreNoAdsPackScreen.h"
#include "game/economy/store/StoreRules.h"
#include "game/economy/store/StoreScreen.h"
#include "game/economy/store/TicketsRewardScreen.h"
#include "game/economy/store/vip/VipStoreScreen.h"

namespace game {
namespace {

using engine::Fingers;

class ShopsTest : public EconomyTest {
protected:
    template <class TScreen>
    static void Open() {
        TScreen::Show();
        Wait(1);
    }
    static void Leave() {
        Fingers::Back();
        Wait(1);
    }
};

TEST_F(ShopsTest, TheStoreShowsWhatThePlayerCanUse) {
    // In these rows the no-adverts pack is hidden from premium players and subscribers, and the
    // VIP button from subscribers. Tickets follow one flag while VIP is on offer and the other
    // once it is active; without VIP they are shown with both flags off. Gems for an advert are
    // missing where VIP is available but not active.
    const struct {
        bool IsVipAvailable, TicketsWithVip, TicketsWhileVip, IsPremium, IsSubscriber;
        StoreSections Shown;
    } cases[] = {{false, false, false, false, false, {.NoAdsPack = true, .Tickets = true, .GemsForAd = true}},
                 {true, false, true, false, false, {.NoAdsPack = true, .VipButton = true}},
                 {true, true, false, true, false, {.Tickets = true, .VipButton = true}},
                 {true, true, false, false, true, {.GemsForAd = true}},
                 {true, false, true, false, true, {.Tickets = true, .GemsForAd = true}}};
    for (const auto& row : cases) {
        Settings().IsVipAvailable = row.IsVipAvailable;
        Settings().UseTicketsInStoreWithAvailableVip = row.TicketsWithVip;
        Settings().UseTicketsInStoreWhileVipActive = row.TicketsWhileVip;
        EXPECT_EQ(GetStoreSections(Settings(), Save(), row.IsPremium, row.IsSubscriber), row.Shown) << &row - cases;
    }
}

TEST_F(ShopsTest, FreeGemsComeOncePerCompletedLevelAndOnlyForAWholeVideo) {
    Settings().IsVipAvailable = false;
    Settings().HomeGeneralSettings = {};
    Save().SaveCompletedLevel("first");
    Open<StoreScreen>();
    EXPECT_EQ(TextOf("FreeGems/Details"), "+360");
    // The advert that is broken off pays nothing and leaves the offer open, so the same button can
    // be pressed again for the 360 gems.
    for (const bool isWatched : {false, true}) {
        engine::DesktopAdverts::Current().AreWatched = isWatched;
        Press("FreeGems/Watch");
        Wait(1);
        EXPECT_EQ(Save().Get(Currency::Gems), isWatched ? 360 : 0);
    }
    EXPECT_FALSE(Fingers::Find("FreeGems/Watch"));
    Leave();
    // A used offer is gone as a whole when the store opens again, and another completed level
    // brings it back.
    Open<StoreScreen>();
    EXPECT_FALSE(Fingers::Find("FreeGems"));
    Leave();
    Save().SaveCompletedLevel("second");
    Open<StoreScreen>();
    EXPECT_TRUE(Fingers::Find("FreeGems/Watch"));
}

TEST_F(ShopsTest, ButtonsFollowWhatTheStoreKnowsOfTheirProducts) {
    engine::Preferences::SetText("IapService", R"({"pp":["noads"]})");
    Launch([] { Store().NotForSale = {"gems3"}; });
    // This is gems2, which has to vanish, while gems3, which the store does not sell, stays
    // visible as loading.
    Settings().IAPStoreSettings.Gems.at(1).Reward.Amount = -5;
    Open<StoreScreen>();
    EXPECT_TRUE(Fingers::Find("NoAdsPack/Buy/Top/Owned"));
    EXPECT_FALSE(Fingers::Find("gems2")) << "a pack without goods is not sold";
    EXPECT_TRUE(Fingers::Find("gems3/Buy/Top/Loading"));
    for (int bought = 1; bought <= 2; ++bought) {
        EXPECT_EQ(TextOf("gems1/Buy/Top/Ready/Price"), "$1.99");
        Press("gems1/Buy");
        Wait(1);
        EXPECT_EQ(Save().Get(Currency::Gems), bought * 1000);
    }
}

TEST_F(ShopsTest, TheStoreScrollsOnlyWhenItsPacksDoNotFit) {
    const auto scrolls = [] {
        Open<StoreScreen>();
        const bool isVertical = engine::FindFirst<engine::ScrollView>()->IsVertical();
        Leave();
        return isVertical;
    };
    // The default packs fit, one more ticket pack is too much, and with no packs at all the screen
    // must stand still again.
    EXPECT_FALSE(scrolls());
    auto& packs = Settings().IAPStoreSettings;
    packs.Tickets.push_back({"tickets", "One more", {Currency::Tickets, "", 1}});
    EXPECT_TRUE(scrolls());
    packs = {};
    EXPECT_FALSE(scrolls());
}

TEST_F(ShopsTest, ASubscriptionBringsItsBonusOnceAndClosesTheScreen) {
    // With a factor of 1 a subscriber would gain no extra gems, so the row about them is not
    // shown.
    Settings().VipGemsFactor = 1;
    Open<StoreScreen>();
    Press("Goods/Vip");
    Wait(1);
    EXPECT_FALSE(Fingers::Find("Rows/Gems"));
    // A duplicate order grants no tickets and leaves the screen open, so the same button can be
    // pressed again below.
    Store().Failure = engine::PurchaseFailure::DuplicateTransaction;
    Press("Month/Buy");
    Wait(1);
    EXPECT_EQ(Save().Get(Currency::Tickets), 0);
    Store().Failure.reset();
    Press("Month/Buy");
    Wait(1);
    EXPECT_EQ(Save().Get(Currency::Tickets), 5);
    EXPECT_TRUE(IapServiceHelper::HasAnySubsciption());
    EXPECT_EQ(ui::UIScreenLayout::Count(), 0);
}

TEST_F(ShopsTest, TheNoAdsScreenSellsTheSameProductAsTheStore) {
    // A price of blanks counts as none and hides both the sale mark and the regular price.
    Settings().NoAdsNoSalePrice = " ";
    Open<StoreNoAdsPackScreen>();
    EXPECT_FALSE(Fingers::Find("Sale") || Fingers::Find("RegularPrice"));
    Press("Panel/Buy");
    Wait(1);
    EXPECT_TRUE(engine::Publisher::Current().IsPremium());
    EXPECT_EQ(Save().Get(Currency::Tickets), Settings().NoAdsTickets);
    EXPECT_EQ(ui::UIScreenLayout::Count(), 0);
}

TEST_F(ShopsTest, TheBackKeyAtAnyMomentClosesAPopupOnceEvenWhileTimeStandsStill) {
    engine::Time::SetScale(0);
    TicketsRewardScreen::Show();
    // The presses go on while the popup is closing, yet its tickets are granted once: 5, not 5 for
    // each press.
    for (int press = 0; press < 40; ++press) Fingers::Back();
    EXPECT_EQ(ui::UIScreenLayout::Count(), 0);
    EXPECT_EQ(Save().Get(Currency::Tickets), 5);

    Open<TicketsRewardScreen>();
    Press("TicketsRewardScreen/Shade");
    EXPECT_EQ(Save().Get(Currency::Tickets), 10) << "every way of closing grants them";
}

}  // namespace
}  // namespace game
