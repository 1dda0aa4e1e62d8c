/*
 * Opens the store screens and decides whether a level's start brings up an offer. Each offer first
 * checks that the player can use it, then that the settings name this level and that the save
 * hasn't recorded it as shown there.
 */
#include "engine/services/Publisher.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "game/economy/store/StoreRules.h"
#include "game/economy/store/StoreScreen.h"
#include "game/economy/store/TicketsRewardScreen.h"
#include "game/economy/store/vip/VipStoreScreen.h"

// GameManager's store screens and offers.

namespace game {

void GameManager::ShowStoreScreen() { StoreScreen::ShowOnce(); }
void GameManager::ShowVipStoreScreen() { VipStoreScreen::ShowOnce(); }
bool GameManager::IsStoreOpen() { return StoreScreen::IsOpen() || VipStoreScreen::IsOpen(); }
void GameManager::ShowTicketsRewardScreen() { TicketsRewardScreen::ShowOnce(); }

// A premium player gets no offer.
void GameManager::ShowNoAdsPackScreenAtLevel(int level) {
    if (engine::Publisher::Current().IsPremium() || !CanOpenStore()) return;
    GameSaveData& save = *GameSaveData::Instance();
    if (!GameSettings::Instance().NeedShowNoAdsScreen(level) || save.NoAdsScreenWasShown(level)) return;
    ShowStoreScreen();
    // The record is kept per level: an offer shown at level 5 stays away there, but may return at
    // level 8 if the settings name both.
    save.AddNoAdsScreenLevel(level);
}

void GameManager::ShowVipStoreScreenAtLevel(int level) {
    const GameSettings& settings = GameSettings::Instance();
    GameSaveData& save = *GameSaveData::Instance();
    if (!engine::Publisher::Current().ArePurchasesEnabled() || !settings.IsVipAvailable) return;
    // Subscribers are turned away before the level is recorded, so the offer remains open for that
    // level.
    if (IapServiceHelper::HasAnySubsciption()) return;
    if (!settings.NeedShowVipStoreScreen(level) || save.VipStoreScreenWasShown(level)) return;
    ShowVipStoreScreen();
    save.AddVipStoreScreenLevel(level);
}

}  // namespace game
