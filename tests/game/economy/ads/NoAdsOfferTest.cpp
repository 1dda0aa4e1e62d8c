/*
 * Tests the offer that may open before an interstitial and the answer that the waiting advert
 * gets: Show to play it, Skip to leave it out. The fixture marks one placement at the publisher
 * and switches the offer on. IsOffered then asks the handler, presses a button if the screen has
 * come, and checks the answer. Settings, save and publisher keep their state within a test, so the
 * calls in it build on each other.
 */
#include "game/economy/ads/NoAdsOffer.h"

#include "engine/services/desktop/DesktopAdverts.h"
#include "engine/ui/Image.h"
#include "game/economy/EconomyTest.h"
#include "game/economy/ads/NoAdsScreen.h"

namespace game {
namespace {

using enum ui::AdsImpressionHandlerResult;

class NoAdsOfferTest : public EconomyTest {
protected:
    NoAdsOfferTest() {
        engine::DesktopAdverts::Current().PlacementsWithOwnPopup = {"level"};
        Settings().NoAdsScreenSettings = {.Enabled = true};
        Settings().ShowRateAppAfterLevel = 0;  // adverts are allowed from level 1
    }
    static NoAdsScreen* Screen() { return ui::UIScreenLayout::FindScreen<NoAdsScreen>(); }
    /// Whether the offer opens before the interstitial; the player then presses `button`.
    static bool IsOffered(const std::string& placement, const char* button, ui::AdsImpressionHandlerResult expected) {
        // The answer comes later, as the player has to decide first. Without an offer it must be
        // there after the half second below.
        const auto answer = NoAdsScreenImpressionsHandler(placement);
        Wait(0.5f);
        const bool isOffered = Screen();
        if (isOffered) {
            EXPECT_FALSE(answer.IsOver());
            Press(button);
            // Gives a purchase and the closing of the screen time to finish, since the result is
            // read next.
            Wait(1.5f);
        }
        EXPECT_EQ(answer.Result(), expected);
        return isOffered;
    }
};

TEST_F(NoAdsOfferTest, AShopThatCantBeOpenedHoldsNothingUp) {
    content = folder;
    // The program starts anew with other content, so the save is opened and the fixture's choices
    // are made again. With the offer wanted and marked, the missing screen is what leads to Show.
    Start();
    GameSaveData::Open();
    Settings().NoAdsScreenSettings.Enabled = true;
    engine::DesktopAdverts::Current().PlacementsWithOwnPopup = {"level"};
    EXPECT_FALSE(IsOffered("level", "Continue", Show));
}

TEST_F(NoAdsOfferTest, ComesBeforeMarkedAdvertsAsOftenAsAllowed) {
    EXPECT_FALSE(IsOffered("hint", "Continue", Show)) << "the publisher hasn't marked it";
    EXPECT_TRUE(IsOffered("level", "Continue", Show));
    Settings().NoAdsScreenSettings.ImpressionsLimit = 2;
    // This is the second offer and reaches the limit of 2. Buying makes the player premium, so the
    // advert is skipped.
    EXPECT_TRUE(IsOffered("level", "Purchase", Skip));
    EXPECT_TRUE(engine::Publisher::Current().IsPremium());
    EXPECT_EQ(Save().Get(Currency::Tickets), Settings().NoAdsTickets) << "as in the store";
    EXPECT_FALSE(IsOffered("level", "Continue", Show));
    // The request for "hint" and the one just refused haven't been counted.
    EXPECT_EQ(Save().NoAdsOfferImpressions, 2);
    Settings().NoAdsScreenSettings = {};
    EXPECT_FALSE(IsOffered("level", "Continue", Show)) << "off, unless the settings want it";
}

TEST_F(NoAdsOfferTest, TheCountdownPausesDuringAPurchaseAndThenLetsTheAdvertPlay) {
    const auto answer = NoAdsScreenImpressionsHandler("level");
    Wait(1);
    const auto& bar = *engine::Fingers::Find("Timer/Fill")->Get<engine::Image>();
    // Must be set before the button is pressed, as it decides how the coming purchase ends.
    Store().Failure = engine::PurchaseFailure::UserCancelled;
    const float fill = bar.FillAmount();
    Press("Purchase");
    engine::Engine::Step(0.2f);
    // The purchase is still open during this step, so the bar may hardly move. Afterwards it must
    // run on from where it stood.
    EXPECT_NEAR(bar.FillAmount(), fill, 0.04f);
    Wait(1);
    EXPECT_TRUE(Screen()->IsInteractable()) << "a cancelled purchase leaves the offer open";
    EXPECT_LT(bar.FillAmount(), fill - 0.2f);
    Wait(2.5f);
    // No button was pressed to close the offer: the countdown ran out, and the advert plays.
    EXPECT_EQ(answer.Result(), Show);
}

TEST_F(NoAdsOfferTest, AnOfferThatIsUnloadedWithoutClosingStillAnswers) {
    const auto answer = NoAdsScreenImpressionsHandler("level");
    Wait(0.5f);
    // Takes the screen away without a button or the countdown. If no answer came, whoever waits to
    // show the advert would be stuck.
    engine::Scenes::Unload(*Screen()->Owner().Scene());
    Wait(0.5f);
    EXPECT_EQ(answer.Result(), Show);
}

}  // namespace
}  // namespace game
