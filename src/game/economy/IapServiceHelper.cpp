/*
 * Keeps the end of the player's subscription in memory, with the save as a fallback. The queries
 * only compare or return the value of the last FetchSubsciptions, so they don't notice a renewal
 * until it is called again.
 */
#include "game/economy/IapServiceHelper.h"

#include "engine/core/Clock.h"
#include "engine/core/StaticState.h"
#include "engine/services/Publisher.h"
#include "game/core/GameSaveData.h"

#include <algorithm>
#include <limits>

namespace game {

static engine::StaticState<engine::DateTime> subscriptionEnd;

void IapServiceHelper::FetchSubsciptions() {
    std::int64_t seconds = engine::Publisher::Current().SubscriptionExpiry();
    // The publisher may answer before there is a save; the start of the game asks again.
    if (GameSaveData* save = GameSaveData::Instance()) {
        // Below 1 the publisher has no answer and the saved time is used. Otherwise the saved copy
        // is capped to fit an int: 3000000000 is saved as 2147483647, while the value in memory
        // stays uncapped.
        if (seconds < 1)
            seconds = save->SubscriptionTimestamp;
        else
            save->SubscriptionTimestamp =
                static_cast<int>(std::min<std::int64_t>(seconds, std::numeric_limits<int>::max()));
    }
    *subscriptionEnd = engine::DateTime::FromUnixSeconds(seconds);
}

const engine::DateTime& IapServiceHelper::SubscriptionExpirationTime() { return *subscriptionEnd; }
// The exact moment of expiry still counts as subscribed.
bool IapServiceHelper::HasAnySubsciption() { return *subscriptionEnd >= engine::Clock::UtcNow(); }

}  // namespace game
