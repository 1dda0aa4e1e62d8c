/*
 * Opens the game's screens in three languages and looks for layout faults at four screen sizes.
 * LayoutTest adds this to three different play fixtures, for a level, the city and the home. One
 * Check examines what is already showing and leaves it there; the other opens a screen, examines
 * it and unloads its scene again. The tests use the first to build up stacks of screens and the
 * second for what should vanish before the next check. The language is switched after the game has
 * started and before the first check.
 */
#include "cloud/screens/CloudSaveAlertScreen.h"
#include "cloud/screens/SaveSelectionScreen.h"
#include "framework/device/AdsService.h"
#include "game/core/splash/SplashTransition.h"
#include "game/economy/energy/EnergyController.h"
#include "game/economy/gifts/GiftsScreen.h"
#include "game/economy/gifts/OpenPremiumBoxScreen.h"
#include "game/economy/store/StoreNoAdsPackScreen.h"
#include "game/economy/store/vip/VipLevelOfferScreen.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/screens/FailScreen.h"
#include "game/hud/screens/NewHomePopupScreen.h"
#include "game/hud/screens/ResultScreen.h"
#include "game/hud/screens/SettingsScreen.h"
#include "game/hud/tutorials/SortingTutorialScreen.h"
#include "game/hud/tutorials/ZoomTutorialScreen.h"
#include "meta/city/orders/Order.h"
#include "meta/events/data/SpecialEventsSettings.h"
#include "meta/home/characters/ChooseCharacterScreen.h"
#include "meta/home/screen/StarsTutorialScreen.h"
#include "play/events/EventPlayTest.h"
#include "play/home/StoryPlayer.h"
#include "play/hud/ScreenTest.h"
#include "support/LayoutFaults.h"
#include "ui/localization/LocalizationService.h"

namespace game {
namespace {

using engine::Fingers;

/// Checks every screen in each language on each screen, and leaves one picture for each language.
template <class Base>
class LayoutTest : public Base, public testing::WithParamInterface<std::string> {
protected:
    // The parameter of the test is the culture name, such as "ru-RU".
    void SwitchLanguage() { ASSERT_TRUE(ui::LocalizationService::Instance().SetCurrentCulture(GetParam())); }

    /// Checks what is on the screen once it has come to rest.
    void Check(const std::string& name, float entranceSeconds = 2) {
        // A picture is taken only on the phone whose language equals the test's, so Russian is
        // pictured at 450 by 1000, Arabic at 720 by 960 and English at 540 by 960.
        static constexpr struct {
            const char *Name, *PictureLanguage;
            int Width, Height;
            engine::Rect SafeArea;
        } phones[] = {{"9:20 with a notch", "ru-RU", 450, 1000, {0, 20, 450, 935}},
                      {"3:4", "ar", 720, 960, {0, 0, 720, 960}},
                      {"a maximised window", "", 960, 540, {0, 0, 960, 540}},
                      {"9:16", "en-US", 540, 960, {0, 0, 540, 960}}};
        // Ten steps a second: the default of 2 seconds makes 20 steps, 4.5 seconds make 45. Too
        // short a time would measure a screen that is still moving in.
        engine::Engine::Steps(engine::RoundToInt(entranceSeconds * 10), 0.1f);
        // The last size stays set afterwards, so whatever is opened or tapped next happens at 540
        // by 960.
        for (const auto& phone : phones) {
            engine::Screen::SetSize(phone.Width, phone.Height, phone.SafeArea);
            // Gives the layout a few short frames to follow the new size before it is measured.
            engine::Engine::Steps(3, 0.02f);
            // The failures are not fatal, so one run reports the faults of all phones.
            for (const std::string& fault : FindLayoutFaults())
                ADD_FAILURE() << name << " at " << phone.Name << ": " << fault;
            if (GetParam() == phone.PictureLanguage) Fingers::Picture("screens/" + GetParam() + " " + name);
        }
    }
    /// Opens a screen, checks it, and removes it without an answer.
    void Check(const std::string& name, const std::function<void()>& open, float entranceSeconds = 2) {
        // The count before opening serves twice: a higher one shows that the screen has arrived,
        // and the same one that it has gone. The call in open must therefore add a screen and not
        // replace one.
        const int screens = ui::UIScreenLayout::Count();
        open();
        ASSERT_TRUE(Fingers::WaitUntil([&] { return ui::UIScreenLayout::Count() > screens; })) << name;
        Check(name, entranceSeconds);
        // Takes the scene at the end of the list for the one just opened, so open must not load
        // another scene after its screen.
        engine::Scenes::Unload(*engine::Scenes::AllWithPersistent()[engine::Scenes::Count() - 1]);
        ASSERT_TRUE(Fingers::WaitUntil([&] { return ui::UIScreenLayout::Count() == screens; })) << name;
    }
};

using LevelLayoutTest = LayoutTest<ScreenTest>;
using CityLayoutTest = LayoutTest<events::EventPlayTest>;
using HomeLayoutTest = LayoutTest<home::StoryPlayer>;

TEST_P(LevelLayoutTest, ScreensAboveALevel) {
    // The text begins with a comma because it continues a list of settings that already has
    // entries.
    StartInLevel(R"(, "_cloudSaveSettings": { "_isEnabled": true })");
    SwitchLanguage();
    Check("level", 5);
    Check("result", [] { ResultScreen::Show({.Parameters = {.Reward = 1250, .LevelSize = 2}}); }, 6);
    Check("gifts", [] { GiftsScreen::Show(); });
    Check("pause", [] { TapWhenReady("Corner/Pause"); });
    Check("fail", [] { FailScreen::Show({.Parameters = {true}}); });
    Check("sorting tutorial", [] { SortingTutorialScreen::Show(); }, 4.5f);
    Check("premium box", [] { OpenPremiumBoxScreen::Show(); }, 4.5f);
    Check("zoom tutorial", [] { ZoomTutorialScreen::Show(); });
    // An event's gift stands nearer to the camera than others.
    GiftsScreen::Show({.Parameters = {.ConcreteReward = std::make_shared<events::SpecialEventReward>()}});
    // The gift screen was shown without Check and so stays open beneath the store.
    ASSERT_TRUE(Fingers::Sees("Gifts/Open"));
    Check("store above a gift", GameManager::ShowStoreScreen);
}

TEST_P(LevelLayoutTest, CloudSaves) {
    StartInLevel();
    SwitchLanguage();
    Check("cloud alert", [] { cloud::CloudSaveAlertScreen::Show({.Parameters = {"1.3.0.0"}}); });
    const engine::DateTime now = engine::Clock::UtcNow();
    // Both saves are alike except for the last flag. The screen is checked without being removed,
    // since its button has to lead on to the warning.
    cloud::SaveSelectionScreen::Show({.Parameters = {{128, 340, 125'000, now, false}, {128, 340, 125'000, now, true}}});
    Check("cloud selection");
    TapWhenReady("Earlier/Keep");
    Check("cloud warning");
}

TEST_P(CityLayoutTest, Shops) {
    StartInCity("{}", R"({ "_currencies": [12500, 120, 30, 3] })");
    SwitchLanguage();
    Check("store", GameManager::ShowStoreScreen);
    Check("VIP store", GameManager::ShowVipStoreScreen);
    Check("energy", EnergyController::ShowEnergyScreen);
    Check("tickets", GameManager::ShowTicketsRewardScreen);
    Check("no-ads pack", [] { StoreNoAdsPackScreen::Show(); });
    Check("VIP level", [] {
        VipLevelOfferScreen::Show(
            {.Parameters = {std::make_shared<city::Order>(GameSettings::Instance().VipLevels.at(0), "rosa")}});
    });
    // The offer is not shown directly: asking for an interstitial has to bring it up.
    framework::AdsService::Instance()->ShowInterstitial("ad_interstitial_level_finish");
    Check("no-ads offer");
}

TEST_P(CityLayoutTest, City) {
    StartWithUnlockedEvent();
    SwitchLanguage();
    TapWhenReady("EventOffer/Card/Close");
    Check("city");
    Check("event offer", [] { TapWhenReady("Invitation/Icon/Button"); }, 3);
    Check("settings", [] { SettingsScreen::Show(); });
    // The order opened here remains as the ground for the checks that follow, until its close
    // button is tapped further down.
    TapWhenReady("Buttons/Play");
    Check("order");
    Check("cloud alert above an order", [] { cloud::CloudSaveAlertScreen::Show({.Parameters = {"1.3.0.0"}}); });
    Check("energy above an order", EnergyController::ShowEnergyScreen);
    // Opened without Check so that it stays under the VIP store.
    GameManager::ShowStoreScreen();
    Fingers::Wait(1);
    Check("VIP store above the store above an order", GameManager::ShowVipStoreScreen);
    // Check has already removed the VIP store, so the last screen is now the ordinary store, which
    // has to go before the order is checked under the cover.
    engine::Scenes::Unload(*ui::UIScreenLayout::Screens().back()->Owner().Scene());
    SplashTransition& cover = *GameHudManager::Instance()->LoadingSplash();
    cover.Show({});
    Check("order under the loading cover");
    cover.Hide({});
    Fingers::Wait(1);
    TapWhenReady("Default/Close");
    Tap("Buttons/Album");
    ASSERT_TRUE(Fingers::Sees("Gallery"));
    Check("gallery");
}

TEST_P(CityLayoutTest, Event) {
    StartInLocation(1, 0);
    SwitchLanguage();
    Check("event");
    TapWhenReady("Controls/Play");
    Check("event unlock");
}

TEST_P(HomeLayoutTest, Home) {
    StartBefore("h1-living/lamp");
    SwitchLanguage();
    Check("home");
    Check("new home", [] { NewHomePopupScreen::Show(); });
    Check("stars", [] { home::StarsTutorialScreen::Show(); }, 4);
    Check("partner", [] { home::ChooseCharacterScreen::Show(); });
    // Set only after the single screens are done. From here on the home is checked at each tap the
    // story player reports, except on pins, with 1 second of rest instead of 2.
    beforeTap = [this](const std::string& what) {
        if (what != "pin") Check("home " + what, 1);
    };
    // Playing from the lamp to the shelf is what triggers the checks in the hook.
    ASSERT_TRUE(PlayUntilStep("h1-living/shelf"));
}

const auto languages = testing::Values("en-US", "ru-RU", "ar");
// Test names may not contain a hyphen, so "en-US" becomes "en". Two cultures with the same first
// two letters would clash.
const auto languageName = [](const auto& test) { return test.param.substr(0, 2); };
INSTANTIATE_TEST_SUITE_P(, LevelLayoutTest, languages, languageName);
INSTANTIATE_TEST_SUITE_P(, CityLayoutTest, languages, languageName);
INSTANTIATE_TEST_SUITE_P(, HomeLayoutTest, languages, languageName);

}  // namespace
}  // namespace game
