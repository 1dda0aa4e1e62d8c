#include "game/economy/purchases/IapServiceHelper.h"

#include "engine/core/Clock.h"
#include "engine/core/StaticState.h"
#include "engine/services/Publisher.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/data/GameSaveData.h"
#include "game/economy/purchases/IapService.h"

#include <algorithm>
#include <limits>

namespace game {

static engine::StaticState<engine::DateTime> subscriptionEnd;

void IapServiceHelper::Configure(EngineIapConfig& config) {
    const auto add = [&config](const std::string& id, engine::ProductType type) {
        const std::string storeId = "com.dwellory.iap." + id;
        config.Products.push_back(
            {.Id = id, .Type = type, .StoreIds = {{"GooglePlay", storeId}, {"AppleAppStore", storeId}}});
    };
    for (const char* id : {"noads", "noads2"}) add(id, engine::ProductType::NonConsumable);
    // Subscriptions, too, are bought anew each time.
    for (const char* id :
         {"tickets", "tickets1", "tickets2", "tickets3", "gems1", "gems2", "gems3", "vipweek", "vipmonth", "vipyear"})
        add(id, engine::ProductType::Consumable);

    IapService& service = IapService::Instance();
    service.PurchaseProductIntended.Add(&AnalyticsHelper::TrackPurchaseProductIntention);
    service.PurchaseProductComplete.Add([](const PurchaseProductResult& result) {
        AnalyticsHelper::TrackPurchaseProductComplete(result.ProductId, engine::NameOf(result.ResultCode));
    });
}

void IapServiceHelper::FetchSubsciptions() {
    std::int64_t seconds = engine::Publisher::Current().SubscriptionExpiry();
    // The publisher may answer before there is a save; the start of the game asks again.
    if (GameSaveData* save = GameSaveData::Instance()) {
        if (seconds < 1)
            seconds = save->SubscriptionTimestamp;
        else
            save->SubscriptionTimestamp =
                static_cast<int>(std::min<std::int64_t>(seconds, std::numeric_limits<int>::max()));
    }
    *subscriptionEnd = engine::DateTime::FromUnixSeconds(seconds);
}

const engine::DateTime& IapServiceHelper::SubscriptionExpirationTime() { return *subscriptionEnd; }
bool IapServiceHelper::HasAnySubsciption() { return *subscriptionEnd >= engine::Clock::UtcNow(); }

}  // namespace game
