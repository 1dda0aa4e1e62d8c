/*
 * Checks at which levels the two store offers, the one against adverts and the VIP one, open a
 * screen and when they stay away. The fixture sets both to level 7; the test then enters levels
 * through IsOffered, which closes what it finds. All attempts share one save, so their order
 * matters.
 */
#include "engine/services/desktop/DesktopPublisher.h"
#include "framework/host/AppHostBuilder.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/store/StoreScreen.h"
#include "game/economy/store/vip/VipStoreScreen.h"
#include "support/ProgramTest.h"
#include "ui/services/ZephraTools.h"

namespace game {
namespace {

class StorePromptsTest : public ProgramTest {
protected:
    StorePromptsTest() {
        Start();
        framework::AppHostBuilder builder;
        ui::AddZephraTools(builder);
        builder.Run();
        GameSaveData::Open();
        save().LevelNumber = settings().ShowRateAppAfterLevel + 1;  // nobody is offered anything before that
        settings().NoAdsScreenLevels = settings().VipStoreScreenLevels = {7};
        settings().IsVipAvailable = true;
    }
    static GameSaveData& save() { return *GameSaveData::Instance(); }
    static GameSettings& settings() { return GameSettings::Instance(); }

    /// Enters a level, and closes what has opened there.
    template <class TScreen>
    static bool IsOffered(void (*prompt)(int), int level) {
        prompt(level);
        // The screen is looked for after a few steps, not straight after the prompt.
        engine::Engine::Steps(5);
        TScreen* screen = ui::UIScreenLayout::FindScreen<TScreen>();
        if (!screen) return false;
        screen->Close();
        // One second in all for the screen to go, or the next call could find it and report an
        // offer that was not made.
        engine::Engine::Steps(10, 0.1f);
        return true;
    }
};

TEST_F(StorePromptsTest, EveryOfferComesOnceWhereTheSettingsWantIt) {
    const auto noAds = [](int level) { return IsOffered<StoreScreen>(GameManager::ShowNoAdsPackScreenAtLevel, level); };
    const auto vip = [](int level) { return IsOffered<VipStoreScreen>(GameManager::ShowVipStoreScreenAtLevel, level); };
    EXPECT_FALSE(noAds(6) || vip(6));
    engine::Publisher::Current().SetPremium(true);
    EXPECT_FALSE(noAds(7)) << "there are no adverts to get rid of";
    engine::Publisher::Current().SetPremium(false);
    settings().IsVipAvailable = false;
    EXPECT_FALSE(vip(7));
    settings().IsVipAvailable = true;
    // The refusals above have not used up the offers at level 7.
    EXPECT_TRUE(noAds(7) && vip(7));
    EXPECT_FALSE(noAds(7) || vip(7)) << "once is enough";
}

}  // namespace
}  // namespace game
