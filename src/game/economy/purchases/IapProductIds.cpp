/*
 * Chooses between the two no-ads identifiers by a setting, on each call.
 */
#include "game/economy/purchases/IapProductIds.h"

#include "game/core/data/GameSettings.h"

namespace game {

const char* IapProductIds::CurrentNoAds() { return GameSettings::Instance().UseNoAds2 ? NoAds2 : NoAds; }

}  // namespace game
