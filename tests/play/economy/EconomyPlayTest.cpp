/*
 * Plays the shops from the player's side: energy, gems, ticket packs, subscriptions, the no-ads
 * offers and the paid VIP level. Apart from the first-launch test, the tests enter through
 * StartInCity, which sets the clock and loads a save with known amounts; they then tap through
 * screens and compare the shown texts with the save. Later checks in a test build on the balances
 * left by earlier taps, so the order of steps matters. A parameterised suite at the end opens six
 * shops on three phone shapes and languages.
 */
#include "engine/assets/Resources.h"
#include "engine/render/Screen.h"
#include "engine/services/desktop/DesktopStore.h"
#include "engine/services/desktop/PhoneCard.h"
#include "engine/time/Clock.h"
#include "engine/ui/Text.h"
#include "engine/ui/layout/Layout.h"
#include "framework/device/AdsService.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/ads/NoAdsScreen.h"
#include "game/economy/energy/EnergyController.h"
#include "game/economy/store/StoreNoAdsPackScreen.h"
#include "game/economy/store/cells/StoreScreenBanner.h"
#include "game/economy/store/vip/VipLevelOfferScreen.h"
#include "game/hud/GameHudManager.h"
#include "meta/city/orders/Order.h"
#include "play/PlayTest.h"
#include "ui/localization/LocalizationService.h"
#include "ui/screens/UIScreenLayout.h"
#include "ui/services/UserInputService.h"

namespace game {
namespace {

using engine::Fingers;

class EconomyPlayTest : public PlayTest {
protected:
    // The clock is static and tests move it, so it is put back here even after a failed assertion.
    // Otherwise the next test would start in 2031.
    ~EconomyPlayTest() override { engine::Clock::Reset(); }

    /// In the city, past the rating prompt and the tutorials, with 150 gems and 4 stars.
    void StartInCity(const char* remoteConfig = "{}") {
        // Dates on screen derive from this start: a week bought now ends on 5 March, as February
        // 2031 has 28 days.
        engine::Clock::Set(engine::DateTime(2031, 2, 26, 12, 0, 0, engine::DateTimeKind::Utc));
        StartGame(
            remoteConfig,
            R"({"LevelNumber": 4, "_currencies": [150, 4, 0], "_homeData": [{"_id": "home-02", "OpenedOnLevel": 1}],
            "_tutorials": {"TapToPin": false, "TapToStart": false, "TapToHome": false, "TapToBuilding": false}})");
        // ASSERT_TRUE leaves with a plain return, which is why this helper has to be void.
        ASSERT_TRUE(SeesCity());
        Fingers::Wait(0.5f);
    }
    static EnergyController& Energy() { return GameManager::Instance()->EnergyController(); }
    static std::string TextOf(std::string_view path) {
        // A missing object yields a text instead of a null access, so a failed comparison says
        // that nothing was shown.
        const engine::SceneObject* object = Fingers::Find(path);
        return object ? object->Get<engine::Text>()->Value() : "(hidden)";
    }
    static std::string ShownEnergy() { return TextOf("EnergyCounter/Counter/Value"); }
    static void Picture(const std::string& name, float after = 2) {
        // Runs the game on in steps of 0.05 s before the picture: the default 2 becomes 40 steps,
        // 0.2 becomes 4. Tests rely on this time passing, for countdowns and particles as well as
        // for looks.
        engine::Engine::Steps(engine::RoundToInt(after * 20), 0.05f);
        Fingers::Picture("economy/" + name);
    }
};

// Energy goes 10 - 9 = 1, then + 3 + 1 + 3 + 3 = 11. The gem price climbs from 100 to 200 to 400,
// so the later purchases need the 1000 gems bought in between.
TEST_F(EconomyPlayTest, APlayerOutOfEnergyBuysMoreUntilTheGemsRunOut) {
    StartInCity(
        R"({ "_energyConfig": { "energyCapacity": 10, "energyStartAmount": 10, "energyRestoreTime": 600, "purchaseConfigs": [
        { "purchaseId": "energy_video", "energyAmount": 1, "currency": "Ads", "price": [1] },
        { "purchaseId": "energy_gems", "energyAmount": 3, "currency": "Gems", "price": [100, 200, 400] } ] } })");
    EXPECT_EQ(ShownEnergy(), "10/10");
    Energy().TryStartLevel(9, false);
    Picture("Energy spent", 0.2f);
    EXPECT_EQ(TextOf("Spent/Content/Value"), "-9");
    // One unit is left and two are asked for, so the start is refused and the screen with the
    // countdown and the purchases opens.
    Energy().TryStartLevel(2, false, [](bool mayStart) { EXPECT_FALSE(mayStart); });
    // Of the 600 s to the next unit 472.5 are over, leaving 127.5. The picture lets 2 s more pass,
    // and 125.5 s read 02:05. The half second keeps the check away from a change of digit.
    engine::Clock::Set(Save().EnergyRestoredTime().AddSeconds(472.5));
    Picture("Out of energy");
    EXPECT_EQ(TextOf("Countdown/Time"), "02:05");

    Tap("energy_gems/Gems");
    Picture("Energy flying", 0.5f);
    EXPECT_EQ(ShownEnergy(), "1/10") << "the number waits for the particles";
    // The next price shows at once, although the energy is still flying.
    EXPECT_EQ(TextOf("energy_gems/Gems/Top/Label"), "200");
    Tap("energy_video/Ads/Video");
    // 150 - 100 leaves 50 against a price of 200, so this tap opens the store and buys nothing.
    Tap("energy_gems/Gems");
    EXPECT_TRUE(Fingers::Sees("StoreScreen")) << "50 gems are too few";
    Tap("gems1/Buy");
    Picture("Gems flying", 0.5f);
    Tap("StoreScreen/Safe/Panel/Close");
    Tap("energy_gems/Gems");
    Tap("energy_gems/Gems");
    Picture("More energy", 3);
    // Above the capacity of 10 the counter drops the slash and the capacity.
    EXPECT_EQ(ShownEnergy(), "11");
    EXPECT_EQ(Save().Get(Currency::Gems), 150 - 100 + 1000 - 200 - 400);
    EXPECT_EQ(TextOf("Widgets/Gems/Value"), "450");
    EXPECT_FALSE(Fingers::Find("Countdown"));
    EXPECT_THAT(logged, testing::IsEmpty());
}

// Adds 200 to the initial 10 with an animated count and spends 205 in the middle of it. The
// counter has to settle on 210 - 205 = 5 and not on the total it was heading for.
TEST_F(EconomyPlayTest, SpendingOverridesTheCountUpAndARunningTimerLaysOutNothingElse) {
    StartInCity();
    auto& source = *Fingers::Find("Widgets/Gems")->Get<engine::RectTransform>();
    Energy().ChangeEnergy(200, {.dynamic = true, .source = &source});
    Fingers::Wait(1.1f);
    Energy().TryStartLevel(205, false);
    Fingers::Wait(3);
    EXPECT_EQ(ShownEnergy(), "5/10");

    // Read after the animation has settled, so that a placement from here on comes from the
    // running timer. At 59.6 s of 600 the remainder is 540.4 s, shown as 09:00.
    const auto placed = engine::Layout::PlaceCount();
    engine::Clock::Set(Save().EnergyRestoredTime().AddSeconds(59.5));
    Fingers::Wait(0.1f);
    EXPECT_EQ(TextOf("Counter/Timer/Time"), "09:00");
    EXPECT_EQ(engine::Layout::PlaceCount(), placed);
}

TEST_F(EconomyPlayTest, ASubscriberLosesOffersAndEnergyAndGetsThemBackWhenItEnds) {
    StartInCity();
    Picture("Offers on the HUD", 0.5f);
    Tap("Offers/Vip");
    Tap("Week/Buy");
    Tap("Offers/Subscriber");
    Picture("VIP indicator", 0.5f);
    EXPECT_EQ(TextOf("Popup/Date"), "05 March 2031");
    EXPECT_FALSE(Fingers::Find("Offers/Vip") || Fingers::Find("Offers/NoAds") ||
                 Fingers::Find("EnergyCounter/Counter"));
    Tap("Offers/Subscriber");
    GameManager::ShowStoreScreen();
    Picture("Store of a subscriber");
    EXPECT_FALSE(Fingers::Find("Subscriber/Popup"));

    // One day more than the week bought, passed while the store is open. The HUD has to show the
    // offers and the energy again once the store is closed.
    engine::Clock::Advance(engine::TimeSpan::FromDays(8));
    Tap("StoreScreen/Safe/Panel/Close");
    EXPECT_TRUE(Fingers::Find("Offers/Vip") && Fingers::Find("EnergyCounter/Counter"));
    EXPECT_FALSE(Fingers::Find("Offers/Subscriber"));
}

// The VIP store is opened over the energy screen. The purchase has to take the energy screen away
// too and leave the player in the city.
TEST_F(EconomyPlayTest, WhoSubscribesIsNotOfferedEnergyAnyMore) {
    StartInCity();
    EnergyController::ShowEnergyScreen();
    ASSERT_TRUE(Fingers::Sees("EnergyScreen"));
    GameManager::ShowVipStoreScreen();
    Tap("Week/Buy");
    EXPECT_TRUE(SeesNoMore("EnergyScreen"));
    EXPECT_TRUE(SeesCity());
}

// Hiding the resources takes away the gem widget but must not take the energy counter with it.
TEST_F(EconomyPlayTest, EnergyStaysInViewWhileTheCurrencyCountersAreHidden) {
    StartInCity();
    GameManager::Instance()->HudManager().SetResourcesVisible(false);
    EXPECT_FALSE(Fingers::Find("Widgets/Gems"));
    EXPECT_EQ(ShownEnergy(), "10/10");
}

TEST_F(EconomyPlayTest, ASingleTicketPackPaysOncePerPurchase) {
    StartInCity();
    auto& pack =
        engine::Clone(*engine::Resources::Load<StoreScreenTicketPack>("shop/TicketPack"), Fingers::Find("Hud/Overlay"));
    pack.Owner().SetLayerBelow(engine::Layer::UI);
    const auto& rows = GameSettings::Instance().IAPStoreSettings.Tickets;
    // The second Initialize has to replace the first. If anything of row 1 stayed in force, the
    // details would not read +30, or two purchases would not add up to 60.
    pack.Initialize(rows.at(1));
    pack.Initialize(rows.at(0));
    pack.Show(0.2f, 0);
    Tap("TicketPack/Buy");
    Picture("Ticket pack", 0.6f);
    EXPECT_EQ(TextOf("TicketPack/Details"), "+30") << "only the first row counts";
    Tap("TicketPack/Buy");
    Fingers::Wait(3);
    EXPECT_EQ(Save().Get(Currency::Tickets), 60);
    EXPECT_EQ(TextOf("Widgets/Tickets/Value"), "60");
    EXPECT_THAT(logged, testing::IsEmpty());
}

TEST_F(EconomyPlayTest, AnOpenPurchaseOnTheFirstLaunchComesOnTopOfTheStartingGems) {
    // The unfinished purchase has to lie in the file before the game starts, as the start pays it
    // out. Its 1000 gems are added to the starting money and must not replace it.
    engine::Files::WriteText("store.json", R"({"Unfinished": {"paid before a reinstall": "gems1"}})");
    StartGame();
    EXPECT_EQ(Save().Get(Currency::Gems), GameSettings::Instance().StartingMoney + 1000);
}

TEST_F(EconomyPlayTest, ADesktopShowsACardInPlaceOfThePhone) {
    StartInCity();
    engine::PhoneCard::ShowOffScreen();
    ASSERT_TRUE(ui::LocalizationService::Instance().SetCurrentCulture("ru-RU"));
    Tap("Offers/NoAds");
    Tap("gems1/Buy");
    EXPECT_EQ(TextOf("Subjects/gems") + " " + TextOf("Card/Price"), "Кристаллы $1.99");
    EXPECT_EQ(TextOf("Accept/Label"), "Купить");
    Picture("Desktop purchase", 0.2f);
    Tap("Card/Decline");
    Picture("Purchase failed", 0.5f);
    EXPECT_FALSE(Fingers::Find("PhoneCard"));
    EXPECT_EQ(Save().Get(Currency::Gems), 150);
    Fingers::Wait(2);

    for (const bool watches : {false, true}) {
        // Empty until the callback comes. An answer that never arrives therefore differs from
        // false, and the comparison below fails.
        std::optional<bool> isWatched;
        framework::AdsService::Instance()->ShowRewardedVideo("ad_rewarded_hint",
                                                             [&](const auto& result) { isWatched = result.IsWatched; });
        if (watches) {
            Picture("Desktop video", 0.2f);
            EXPECT_EQ(TextOf("Subjects/ad_rewarded_hint"), "Подсказка");
            Tap("Card/Accept");
        } else {
            engine::DeviceInput::Attach(true, true, false);  // as in a player's build
            Fingers::Back();
            Fingers::Wait(0.2f);
        }
        EXPECT_EQ(isWatched, watches);
    }
    Tap("NoAdsPack/Buy");
    // This purchase goes through the mouse device and not through Fingers: pointer over the
    // button, press, and release 0.1 s later, so that both are seen in frames of their own.
    engine::DeviceInput::MoveMouse(Fingers::PlaceOf(*Fingers::Find("Card/Accept")));
    for (const bool down : {true, false}) {
        engine::DeviceInput::PressMouse(down);
        Fingers::Wait(0.1f);
    }
    // The pack brings 30 tickets, and owning it removes both the pack and its offer. Input must be
    // enabled again once the card is gone.
    EXPECT_EQ(Save().Get(Currency::Tickets), 30);
    EXPECT_FALSE(Fingers::Find("NoAdsPack") || Fingers::Find("Offers/NoAds"));
    EXPECT_TRUE(ui::UserInputService::Instance()->IsEnabled());
}

TEST_F(EconomyPlayTest, AVipLevelOfferAnswersWhetherItWasPaidFor) {
    StartInCity();
    const auto order = std::make_shared<city::Order>(GameSettings::Instance().VipLevels.at(0), "rosa");
    // Collects the answers in order, which also shows that each screen reports exactly once: false
    // for the back key, true for the paid start.
    std::vector<bool> answers;
    for (const bool accepts : {false, true}) {
        VipLevelOfferScreen::Show({.Parameters = {order}, .Closed = [&](const auto& result) {
                                       answers.push_back(result.VipLevelOfferAccepted);
                                   }});
        Picture("VIP level offer");
        if (accepts)
            Tap("VipLevelOfferScreen/Card/PaidStart");
        else
            Fingers::Back();
        Fingers::Wait(1);
    }
    EXPECT_THAT(answers, testing::ElementsAre(false, true));
    EXPECT_THAT(logged, testing::IsEmpty());
}

struct Phone {
    const char* Language;
    int Width, Height;
    // Height taken off the safe area; the screen itself keeps its full size.
    float Notch;
};

class ShopPicturesTest : public EconomyPlayTest, public testing::WithParamInterface<Phone> {};

// The number of screens has to rise by one and fall back again, which catches a shop that does not
// open as well as one that stays behind.
TEST_P(ShopPicturesTest, EveryShopOpensAndIsLeftWithTheBackKey) {
    const auto [language, width, height, notch] = GetParam();
    // With 450 x 1000 and a notch of 40 the safe area is 450 x 960. It is set before the start, so
    // the screens are laid out for it from the beginning.
    engine::Screen::SetSize(width, height, {0, 0, static_cast<float>(width), static_cast<float>(height) - notch});
    StartInCity();
    ASSERT_TRUE(ui::LocalizationService::Instance().SetCurrentCulture(language));
    // Leaves 7 of 10, so the energy shop is pictured with something to refill.
    Energy().TryStartLevel(3, false);
    // Plain function pointers suffice, as the two lambdas capture nothing.
    const std::pair<const char*, void (*)()> shops[] = {
        {"Store", GameManager::ShowStoreScreen},
        {"VIP store", GameManager::ShowVipStoreScreen},
        {"Energy", EnergyController::ShowEnergyScreen},
        {"Tickets reward", GameManager::ShowTicketsRewardScreen},
        {"No-ads pack", [] { StoreNoAdsPackScreen::Show(); }},
        {"No-ads offer", [] { framework::AdsService::Instance()->ShowInterstitial("ad_interstitial_level_finish"); }}};
    const int screens = ui::UIScreenLayout::Count();
    for (const auto& [name, open] : shops) {
        open();
        Picture(name + (" " + std::string(language)));
        EXPECT_EQ(ui::UIScreenLayout::Count(), screens + 1) << name;
        Fingers::Back();
        engine::Engine::Steps(10, 0.1f);
        EXPECT_EQ(ui::UIScreenLayout::Count(), screens) << name;
    }
    EXPECT_THAT(logged, testing::IsEmpty());
}

// Test names take the first two letters, en, ru and ar: a hyphen is not allowed in them, and they
// must stay distinct.
INSTANTIATE_TEST_SUITE_P(, ShopPicturesTest,
                         testing::Values(Phone{"en-US", 540, 960, 0}, Phone{"ru-RU", 450, 1000, 40},
                                         Phone{"ar", 720, 960, 0}),
                         [](const auto& test) { return std::string(test.param.Language, 2); });

}  // namespace
}  // namespace game
