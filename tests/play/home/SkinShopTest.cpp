/*
 * Tests the two panels that take gems at home: the shop for the looks of an object and the panel
 * for repairs. Both are opened directly with an object and a callback, which the fixture uses to
 * collect their answers, true for a deal and false for closing without one. The tests then tap the
 * cards and buttons and compare answers, balance, visible skin and save. Prices depend on the
 * current step of the story, so they are read from the settings and not written down here.
 */
#include "engine/services/desktop/DesktopAdverts.h"
#include "engine/services/desktop/PhoneLog.h"
#include "engine/ui/Text.h"
#include "meta/home/map/objects/RepairableMapObject.h"
#include "meta/home/map/objects/SkinnedMapObject.h"
#include "meta/home/shop/MapObjectModifier.h"
#include "meta/home/shop/PurchaseSkinItem.h"
#include "meta/home/shop/RepairObjectController.h"
#include "play/home/StoryPlayer.h"
#include "ui/localization/LocalizationService.h"

namespace home {

namespace {

using game::Currency;
using testing::ElementsAre;
using testing::IsEmpty;

class SkinShopTest : public StoryPlayer {
protected:
    // These helpers search anew at each call. A test that restarts the game would otherwise hold
    // on to objects of the old scene.
    static MapObjectModifier& Shop() { return *engine::FindFirst<MapObjectModifier>(); }
    static RepairObjectController& RepairPanel() { return *engine::FindFirst<RepairObjectController>(); }
    static SkinnedMapObject& Sofa() { return dynamic_cast<SkinnedMapObject&>(*Map().GetObject("h1-living/sofa")); }
    static RepairableMapObject& Lamp() {
        return dynamic_cast<RepairableMapObject&>(*Map().GetObject("h1-living/lamp"));
    }
    static int Gems() { return Save().Get(Currency::Gems); }
    // The first price is that of a repair, the third that of the last card in the shop. They
    // belong to the current step, so they have to be read before the story moves on.
    static std::array<int, 3> Prices() { return Map().Settings()->GetMapObjectPrices(Data().ProgressionStepIndex); }

    // The wait lets the cards come to rest and outlasts the time in which a newly opened panel
    // ignores taps.
    void OpenShop() {
        Map().HideAllButtons(false);
        Map().SnapTo(&Sofa(), false);
        Shop().Show(Sofa(), [this](bool purchased) { answers.push_back(purchased); });
        Wait(0.8f);
    }
    void OpenRepairPanel() {
        RepairPanel().Show(Lamp(), [this](bool repaired) { answers.push_back(repaired); });
        Wait(0.6f);
    }
    static void Tap(const char* path) {
        ASSERT_TRUE(Fingers::Find(path)) << path;
        Fingers::Tap(*Fingers::Find(path));
    }
    // Makes the fourth skin available and new, as winning the event would, without playing it.
    static void WinEventSofa() {
        Data().GetObjectSkinData("h1-living/sofa/4", true)->IsAvailable = true;
        Data().HighlightedSpecialEventSkins().insert("h1-living/sofa/4");
    }

    // One answer for each time a panel closed, in that order. A refused purchase adds none,
    // because the panel stays open.
    std::vector<bool> answers;
};

TEST_F(SkinShopTest, ASkinIsTriedInPlaceAndBoughtForItsTierPrice) {
    StartBefore("h1-living/lamp");
    OpenShop();
    ASSERT_EQ(Shop().Items().size(), 3u) << "neither the default skin nor an event skin that wasn't won";
    // A tap on the plate tries a skin on without buying it. The default skin has index 0 and no
    // card, so Item-1 shows Skins()[2].
    Tap("Item-1/Face/Plate");
    Wait(0.5f);
    Picture("shop/trying a sofa");
    EXPECT_TRUE(Sofa().Skins()[2]->IsVisible());
    Fingers::Tap({540, 1200});
    EXPECT_TRUE(Sofa().Skins()[1]->IsVisible()) << "a tap beside the cards closes, and the sofa wasn't bought";

    OpenShop();
    // One gem short of the third price, so the purchase is refused and the balance must stay as it
    // is.
    Save().Set(Currency::Gems, Prices()[2] - 1, "test");
    Tap("Item-2/Face/Buy");
    EXPECT_EQ(Gems(), Prices()[2] - 1);
    EXPECT_THAT(answers, ElementsAre(false)) << "the shop stays open";

    // Now the balance equals the price exactly, which is enough and leaves 0.
    Save().Change(Currency::Gems, 1, "test");
    Tap("Item-2/Face/Buy");
    EXPECT_EQ(Gems(), 0);
    EXPECT_THAT(answers, ElementsAre(false, true));
    EXPECT_EQ(Data().GetObjectData("h1-living/sofa")->SelectedSkinId, "h1-living/sofa/3");
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(SkinShopTest, ASkinStaysSelectedWhenTheGameIsKilledAfterThePurchase) {
    StartBefore("h1-living/sofa");
    // The first round buys the sofa that the story is asking for, the second replaces it with
    // another look. Both have to survive.
    for (const auto& [button, skin] :
         {std::pair{"Item-0/Face/Buy", "h1-living/sofa/1"}, {"Item-1/Face/Buy", "h1-living/sofa/2"}}) {
        OpenShop();
        Tap(button);
        // No time passes between the tap and the end of the game, so the purchase has to be in the
        // save without waiting for an animation.
        Kill();
        Restart();
        StartGame(Rich);
        ASSERT_TRUE(HomeScreen::Find());
        Wait(1);
        EXPECT_EQ(Sofa().SelectedSkin()->Id(), skin);
        // The stored points must agree with what the saved objects add up to; points granted twice
        // or lost at the kill would differ.
        EXPECT_EQ(Data().ExperiencePoints,
                  HomeUtils::CalculateExperiencePoints(&Data(), HomeUtils::GetCurrentHomeSettings().get()));
    }
}

TEST_F(SkinShopTest, AWonSkinIsShownAtOnceAndTakenForFree) {
    StartBefore("h1-living/lamp");
    WinEventSofa();
    Map().ShowAvailableButtons(true);
    Wait(1.2f);
    Picture("shop/event pin");
    const int gems = Gems();
    OpenShop();
    Picture("shop/event sofa");
    // Having been seen in the shop once, the skin no longer counts as new, even before it is
    // taken.
    EXPECT_FALSE(Sofa().HasHighlightedSkins());
    Tap("Item-3/Face/Take");
    EXPECT_THAT(answers, ElementsAre(true));
    EXPECT_EQ(Sofa().SelectedSkin()->Id(), "h1-living/sofa/4");
    EXPECT_EQ(Gems(), gems);

    // While the cards of the first opening are still leaving.
    OpenShop();
    EXPECT_TRUE(Fingers::Find("Item-3"));
    Fingers::Back();
    // The first press closes the shop. The second must neither add another answer nor leave the
    // home.
    Fingers::Back();
    Wait(1);
    EXPECT_THAT(answers, ElementsAre(true, false));
    EXPECT_FALSE(Fingers::Find("SkinShop/Root"));
    EXPECT_TRUE(HomeScreen::Find() && Fingers::Find("Home/Play")) << "the second press came while the shop was closing";
}

TEST_F(SkinShopTest, ThreeVideosInARowPayAndThenTheButtonWaits) {
    StartBefore("h1-living/lamp");
    OpenShop();
    const int gems = Gems();
    // The video that was broken off pays nothing and doesn't count: the button is still there for
    // the two after it, and three rewards come from four taps.
    for (const bool isWatched : {true, false, true, true}) {
        engine::DesktopAdverts::Current().AreWatched = isWatched;
        Tap("Gems/Video");
        Wait(2);
    }
    EXPECT_EQ(Gems(), gems + 3 * game::GameSettings::Instance().HomeGeneralSettings.AdsBaseReward);
    EXPECT_FALSE(Fingers::Find("Gems/Video"));
    Shop().Close();
    OpenShop();
    EXPECT_FALSE(Fingers::Find("Gems/Video")) << "reopening doesn't shorten the wait";
    // The button must be back within 61 seconds, counted from here.
    EXPECT_TRUE(WaitUntil([] { return Fingers::Find("Gems/Video") != nullptr; }, 61));
}

TEST_F(SkinShopTest, ARepairCostsTheBasePriceOfTheCurrentStep) {
    StartBefore("h1-living/lamp");
    // One gem too few: neither the button nor a tap on the heading may close the panel, so there
    // is still no answer. Back then closes it with false.
    Save().Set(Currency::Gems, Prices()[0] - 1, "test");
    OpenRepairPanel();
    Tap("RepairPanel/Safe/Window/Buy");
    Tap("RepairPanel/Safe/Window/Heading");
    EXPECT_THAT(answers, IsEmpty());
    Fingers::Back();
    EXPECT_THAT(answers, ElementsAre(false));
    EXPECT_FALSE(Lamp().IsRepaired());

    Save().Change(Currency::Gems, 1, "test");
    OpenRepairPanel();
    Tap("RepairPanel/Safe/Window/Buy");
    EXPECT_THAT(answers, ElementsAre(false, true));
    EXPECT_EQ(Gems(), 0);
    EXPECT_TRUE(Fingers::Find("Lamp/Repaired"));
    // The lamp on screen and the record in the save must both have changed, since the next visit
    // is built from the save.
    EXPECT_EQ(Data().GetObjectData("h1-living/lamp")->IsRepaired, true);
}

TEST_F(SkinShopTest, AFingerThatTapsWhileAPanelOpensBuysNothing) {
    StartBefore("h1-living/lamp");
    const int gems = Gems();
    // Opens the panel once at leisure to learn where its button will stand, closes it, and opens
    // it again to tap that very place before the panel has arrived. The taps must neither buy nor
    // close anything.
    const auto tapWhileOpening = [](const char* button, const std::function<void()>& open) {
        open();
        Wait(0.8f);
        const engine::Vector2 place = Fingers::PlaceOf(*Fingers::Find(button));
        Fingers::Back();
        Wait(1);
        open();
        for (int tap = 0; tap < 3; ++tap) Fingers::Tap(place);
        Wait(0.2f);
        Fingers::Tap({540, 1200});  // beside both panels
        Wait(1);
        EXPECT_TRUE(Fingers::Find(button)) << "the panel is still open";
    };
    tapWhileOpening("RepairPanel/Safe/Window/Buy", [] { RepairPanel().Show(Lamp(), {}); });
    // The panel was left open by the check before and would lie over the shop.
    RepairPanel().Close();
    tapWhileOpening("Item-1/Face/Buy", [] { Shop().Show(Sofa(), {}); });
    EXPECT_EQ(Gems(), gems);
}

TEST_F(SkinShopTest, BothPanelsFitOtherScreensAndLanguages) {
    StartBefore("h1-living/lamp");
    WinEventSofa();
    // Gives the shop a bought skin beside the won one and those with a price, so the cards are
    // seen with different labels.
    Data().GetObjectSkinData("h1-living/sofa/3", true)->IsPurchased = true;
    const struct {
        const char* Language;
        int Width, Height;
        float Notch;
    } phones[] = {{"ru-RU", 540, 1200, 50}, {"ar", 720, 960, 0}};
    for (const auto& [language, width, height, notch] : phones) {
        // The notch is taken off the height: 1200 - 50 leaves 1150 on the first phone, while the
        // second keeps its full 960.
        const engine::Rect safe{0, 0, static_cast<float>(width), static_cast<float>(height) - notch};
        engine::Screen::SetSize(width, height, safe);
        ASSERT_TRUE(ui::LocalizationService::Instance().SetCurrentCulture(language));
        // Opening the shop in the round before has used up the mark of a new skin, so it is set
        // again.
        WinEventSofa();
        Wait(0.3f);
        OpenShop();
        Picture(std::string("shop/cards ") + language);
        for (const char* path : {"Item-3/Face/Take", "SkinShop/Root/Safe/Close", "Gems/Video"})
            EXPECT_TRUE(safe.Contains(Fingers::PlaceOf(*Fingers::Find(path)))) << path;
        // The shop has to go before the repair panel opens, and that one before the next phone's
        // turn, or they would cover each other in the pictures.
        Shop().Close();
        OpenRepairPanel();
        Picture(std::string("shop/repair ") + language);
        RepairPanel().Close();
    }
}

}  // namespace

}  // namespace home
