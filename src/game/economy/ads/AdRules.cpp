/*
 * Combines the save, the premium state and the subscription into one answer; the save must be open
 * before it is asked.
 */
#include "game/economy/ads/AdRules.h"

#include "engine/services/Publisher.h"
#include "game/core/data/GameSaveData.h"
#include "game/economy/purchases/IapServiceHelper.h"

namespace game {

bool AreAdvertsAllowed() {
    return GameSaveData::Instance()->HasRateAppImpressions() && !engine::Publisher::Current().IsPremium() &&
           !IapServiceHelper::HasAnySubsciption();
}

}  // namespace game
