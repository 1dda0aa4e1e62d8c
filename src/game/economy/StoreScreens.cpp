/*
 * Opens the shop screens, on request or as an offer at the start of a level. The level prompts
 * check the player's state and the settings, show the screen and then note the level in the save,
 * which must already be open.
 */
#include "game/economy/StoreScreens.h"

#include "engine/data/Types.h"
#include "engine/services/Publisher.h"
#include "game/core/GameSaveData.h"
#include "game/core/GameSettings.h"
#include "game/economy/IapServiceHelper.h"

namespace game {

template <class TScreen>
static void ShowOnce() {
    // Looks for an open screen of the same type first, so repeated calls don't stack copies.
    if (!ui::UIScreenLayout::FindScreen<TScreen>()) TScreen::Show();
}
void StorePrompts::ShowStoreScreen() { ShowOnce<StoreScreen>(); }
void StorePrompts::ShowVipStoreScreen() { ShowOnce<VipStoreScreen>(); }
void StorePrompts::ShowTicketsRewardScreen() { ShowOnce<TicketsRewardScreen>(); }

void StorePrompts::ShowNoAdsPackScreenAtLevel(int level) {
    engine::Publisher& publisher = engine::Publisher::Current();
    GameSaveData& save = *GameSaveData::Instance();
    if (publisher.IsPremium() || !publisher.ArePurchasesEnabled() || !save.HasRateAppImpressions()) return;
    // Suppose the settings want an offer at level 5: the first call there shows the store, and a
    // replay of level 5 stops here.
    if (!GameSettings::Instance().NeedShowNoAdsScreen(level) || save.NoAdsScreenWasShown(level)) return;
    ShowStoreScreen();
    // The level is noted even if the store was already open and nothing new appeared.
    save.AddNoAdsScreenLevel(level);
}

void StorePrompts::ShowVipStoreScreenAtLevel(int level) {
    const GameSettings& settings = GameSettings::Instance();
    GameSaveData& save = *GameSaveData::Instance();
    if (!engine::Publisher::Current().ArePurchasesEnabled() || !settings.IsVipAvailable) return;
    if (IapServiceHelper::HasAnySubsciption()) return;
    if (!settings.NeedShowVipStoreScreen(level) || save.VipStoreScreenWasShown(level)) return;
    ShowVipStoreScreen();
    save.AddVipStoreScreenLevel(level);
}

REGISTER_TYPE(StoreScreen)
REGISTER_TYPE(VipStoreScreen)
REGISTER_TYPE(TicketsRewardScreen)

}  // namespace game
