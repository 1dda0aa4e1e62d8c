#include "game/economy/ads/NoAdsOffer.h"

#include "engine/services/desktop/DesktopAdverts.h"
#include "engine/services/desktop/DesktopPublisher.h"
#include "framework/host/AppHostBuilder.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/economy/store/StoreScreens.h"
#include "support/ProgramTest.h"
#include "ui/services/ZephraTools.h"

namespace game {
namespace {

using enum ui::AdsImpressionHandlerResult;

class NoAdsOfferTest : public ProgramTest {
protected:
    NoAdsOfferTest() {
        framework::AppHostBuilder builder;
        ui::AddZephraTools(builder);
        builder.Run();
        GameSaveData::Open();
        engine::DesktopAdverts::Current().PlacementsWithOwnPopup = {"level"};
        settings.Enabled = true;
    }
    /// Whether the shop opens before the advert, which comes unless the player pays there.
    static bool IsOffered(const std::string& placement, bool pays, ui::AdsImpressionHandlerResult expected) {
        const auto answer = NoAdsScreenImpressionsHandler(placement);
        engine::Engine::Steps(5);
        auto* shop = ui::UIScreenLayout::FindScreen<StoreScreen>();
        if (shop) {
            EXPECT_FALSE(answer.IsOver());
            engine::Publisher::Current().SetPremium(pays);
            shop->Close();
            engine::Engine::Steps(5);
        }
        EXPECT_EQ(answer.Result(), expected);
        return shop != nullptr;
    }

    NoAdsScreenSettings& settings = GameSettings::Instance().NoAdsScreenSettings;
};

TEST_F(NoAdsOfferTest, AShopThatCantBeOpenedHoldsNothingUp) {
    content = folder;
    Start();
    GameSaveData::Open();
    GameSettings::Instance().NoAdsScreenSettings.Enabled = true;
    engine::DesktopAdverts::Current().PlacementsWithOwnPopup = {"level"};
    EXPECT_FALSE(IsOffered("level", false, Show));
}

TEST_F(NoAdsOfferTest, ComesBeforeMarkedAdvertsAsOftenAsAllowed) {
    EXPECT_FALSE(IsOffered("hint", false, Show)) << "the publisher hasn't marked it";
    EXPECT_TRUE(IsOffered("level", false, Show));
    settings.ImpressionsLimit = 2;
    EXPECT_TRUE(IsOffered("level", true, Skip));
    EXPECT_FALSE(IsOffered("level", false, Show));
    EXPECT_EQ(GameSaveData::Instance()->NoAdsOfferImpressions, 2);
    settings = {};
    EXPECT_FALSE(IsOffered("level", false, Show)) << "off, unless the settings want it";
}

}  // namespace
}  // namespace game
