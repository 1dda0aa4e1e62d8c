/*
 * Gives the goods for what the purchase service reports. Configure declares the catalogue,
 * supplies the ledger inside the game save and listens for results. Purchases made through this
 * helper are granted in the wrapped callback, payments without a seller in the event's listener,
 * and both meet in OpenProductContent. The transactions held by the configuration wait until
 * someone calls the service's ReleaseUnfinishedTransactions. The subscription's end lives in
 * memory and is mirrored in the save, so code that changes one must change the other.
 */
#include "game/economy/purchases/IapServiceHelper.h"

#include "cloud/sync/CloudSavesHelper.h"
#include "engine/core/Callback.h"
#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/services/Publisher.h"
#include "engine/time/Clock.h"
#include "framework/device/AdsService.h"
#include "game/core/analytics/AnalyticsHelper.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/economy/ads/AdRules.h"
#include "game/economy/purchases/IapProductIds.h"
#include "game/economy/purchases/IapService.h"
#include "game/economy/purchases/PurchaseRules.h"
#include "game/hud/GameHudManager.h"

#include <algorithm>
#include <limits>
#include <memory>

namespace game {

namespace {

// HasAnySubsciption reads this, not the save. It is set by a renewal, by KeepPurchases and by
// FetchSubsciptions.
engine::StaticState<engine::DateTime> subscriptionEnd;

// Ledger entries and goods live in the same save object, so one write stores both.
class SaveLedger final : public IPurchaseLedger {
    bool Contains(const std::string& transaction) const override {
        const GameSaveData* save = GameSaveData::Instance();
        return save && save->WasTransactionGranted(transaction);
    }
    void Add(const engine::Purchase& purchase) override {
        if (GameSaveData* save = GameSaveData::Instance())
            save->AddGrantedTransaction(purchase.Transaction, purchase.ProductId);
    }
    // A failed save becomes false here, which makes the service leave the transaction pending.
    bool Commit() override { return engine::Guarded("saving a purchase", &GameSaveData::Save); }
};

void HideBanner() {
    if (framework::IAdsService* ads = framework::AdsService::Instance()) ads->HideBanner();
}

void ForceAddCurrency(Currency currency, int amount, const std::string& placement) {
    // Lets callers pass a claim of zero tickets without a check of their own.
    if (amount <= 0) return;
    const int total = GameSaveData::Instance()->Change(currency, amount, placement);
    if (GameHudManager* hud = GameHudManager::Instance()) hud->SetCurrency(currency, total, 0);
}

const char* PlacementOf(IapOperationType operation) {
    switch (operation) {
        case IapOperationType::Restore: return "IAPStoreRestorePurchase";
        case IapOperationType::UncompletedTransaction: return "IAPStoreUncompleteTransaction";
        case IapOperationType::Purchase: break;
    }
    return "IAPStorePurchase";
}

/// Does nothing if the store has given them already.
void GrantNoAdsTickets(const std::string& placement) {
    const int tickets = PurchaseRules::ClaimNoAdsTickets(GameSettings::Instance(), *GameSaveData::Instance());
    ForceAddCurrency(Currency::Tickets, tickets, placement);
}

/// Does nothing for other products. A subscription comes with a few tickets.
void TryRenewSubscription(const std::string& productId) {
    const engine::DateTime now = engine::Clock::UtcNow();
    const auto expiry = PurchaseRules::RenewedExpiry(productId, *subscriptionEnd, now);
    // No expiry means that the product is no subscription, and nothing changes.
    if (!expiry) return;
    *subscriptionEnd = *expiry;
    GameSaveData& save = *GameSaveData::Instance();
    // Mind the units: the expiry is saved in Unix seconds, the gift time in ticks.
    save.SubscriptionTimestamp = expiry->ToUnixSeconds();
    save.LastDailyTicketsGiftTime = now.Ticks();
    ForceAddCurrency(Currency::Tickets, GameSettings::Instance().VipDailyTickets, "VipStoreScreen");
    HideBanner();
}

// All operations unlock premium and the no-ads tickets. A purchase or an unfinished transaction
// also renews a subscription. Pack currency is added only for an unfinished transaction, because
// otherwise the seller grants it in its own callback, and adding it here would give it twice.
void OpenProductContent(const std::string& productId, IapOperationType operation) {
    const GameSettings& settings = GameSettings::Instance();
    engine::Publisher& publisher = engine::Publisher::Current();
    // Skipped if the publisher is premium already. Otherwise the flag goes to the publisher and
    // into the save, from which KeepPurchases can set it again.
    if (!publisher.IsPremium() && settings.IsProductRemoveAds(productId)) {
        publisher.SetPremium(true);
        GameSaveData::Instance()->VantorKitIsPremium = true;
        HideBanner();
    }
    if (IapProductIds::IsNoAds(productId)) GrantNoAdsTickets(PlacementOf(operation));
    switch (operation) {
        case IapOperationType::Purchase:
            TryRenewSubscription(productId);
            cloud::CloudSavesHelper::UploadSave(cloud::CloudSaveTriggers::PurchaseIap,
                                                settings.CloudSaveSettings.PurchaseIapDelaySeconds);
            break;
        case IapOperationType::Restore: break;
        case IapOperationType::UncompletedTransaction:
            TryRenewSubscription(productId);
            if (const StoreReward* reward = PurchaseRules::FindPackReward(settings.IAPStoreSettings, productId))
                ForceAddCurrency(reward->CurrencyType, reward->Amount, PlacementOf(operation));
    }
    // The service has entered the transaction in the ledger by now, so this save already holds it
    // together with the goods granted here.
    GameSaveData::Save();
    engine::Log::Info("Content unlocked for product '" + productId + "'");
}

void OnCompleteUnfinishedTransaction(const PurchaseProductResult& result) {
    // The event is raised for ordinary and failed results too. Those with a living seller are
    // granted in its callback, so letting them through would grant twice.
    if (!result.IsUnfinishedTransaction || !result.IsPaid()) return;
    engine::Log::Info("[DEBUG] Process unfinished transaction. Product id = '" + result.ProductId + "'");
    IapServiceHelper::OpenProductContentSafety(result.ProductId, IapOperationType::UncompletedTransaction);
}

}  // namespace

void IapServiceHelper::Configure(EngineIapConfig& config) {
    using namespace IapProductIds;
    const auto add = [&config](const std::string& id, engine::ProductType type) {
        // Both stores use the same prefixed identifier, while the rest of the game uses the short
        // one.
        const std::string storeId = "com.dwellory.iap." + id;
        config.AddProduct(id, type).StoreIds = {{"GooglePlay", storeId}, {"AppleAppStore", storeId}};
    };
    for (const char* id : {NoAds, NoAds2}) add(id, engine::ProductType::NonConsumable);
    // Subscriptions are consumables: each period is bought anew, and the save holds the expiry.
    for (const char* id : {Tickets, Tickets1, Tickets2, Tickets3, Gems1, Gems2, Gems3, VipWeek, VipMonth, VipYear})
        add(id, engine::ProductType::Consumable);

    config.Ledger = std::make_shared<SaveLedger>();
    // During start-up, the starting amounts or a cloud save would overwrite the goods.
    config.HoldUnfinishedTransactions = true;

    // Listeners are added during configuration, before the service runs, so they don't miss an
    // early result.
    IapService& service = IapService::Instance();
    service.PurchaseProductComplete.Add(&OnCompleteUnfinishedTransaction);
    service.PurchaseProductIntended.Add(&AnalyticsHelper::TrackPurchaseProductIntention);
    service.PurchaseProductComplete.Add([](const PurchaseProductResult& result) {
        AnalyticsHelper::TrackPurchaseProductComplete(result.ProductId, engine::NameOf(result.ResultCode));
    });
}

void IapServiceHelper::PurchaseProduct(const std::string& productId, IapService::Callback callback) {
    IapService::Instance().PurchaseProduct(productId, [callback](const PurchaseProductResult& result) {
        // The content is opened before the caller's callback, which can therefore rely on the
        // updated save.
        if (result.IsPaid()) OpenProductContentSafety(result.ProductId, IapOperationType::Purchase);
        if (callback) callback(result);
    });
}

void IapServiceHelper::RestorePurchases(IapService::RestoreCallback callback) {
    IapService::Instance().RestorePurchases([callback](const RestorePurchasesResult& result) {
        if (result.IsSucceeded())
            for (const engine::Product* product : result.Products)
                OpenProductContentSafety(product->Id, IapOperationType::Restore);
        // Asked for after every outcome, also a refused or failed restore.
        engine::Publisher::Current().RequestRemoteConfig();
        if (callback) callback(result);
    });
}

void IapServiceHelper::OpenProductContentSafety(const std::string& productId, IapOperationType operation) {
    // A failure is logged and stops here, so a restore goes on to its next product.
    if (!engine::Guarded("in-app product", [&] { OpenProductContent(productId, operation); }))
        engine::Log::Warning("Failed to open content of in-app product with id '" + productId + "'");
}

// Carries purchases from another save into the current one, then brings the publisher, the
// subscription's end, the banner and the gem counter into line with it. If the rules report false,
// none of this happens and nothing is saved.
void IapServiceHelper::KeepPurchases(const GameSaveData& other) {
    GameSaveData& save = *GameSaveData::Instance();
    if (!PurchaseRules::KeepPurchases(GameSettings::Instance(), other, save)) return;
    // Premium is only switched on here; a save without it doesn't take it away.
    if (save.VantorKitIsPremium) engine::Publisher::Current().SetPremium(true);
    *subscriptionEnd = std::max(*subscriptionEnd, engine::DateTime::FromUnixSeconds(save.SubscriptionTimestamp));
    if (!AreAdvertsAllowed()) HideBanner();
    // The tickets' counter follows the save by itself.
    if (GameHudManager* hud = GameHudManager::Instance()) hud->SetCurrency(Currency::Gems, save.Get(Currency::Gems));
    GameSaveData::Save();
}

void IapServiceHelper::FetchSubsciptions() {
    std::int64_t seconds = engine::Publisher::Current().SubscriptionExpiry();
    // The publisher may answer before there is a save; the start of the game asks again.
    if (GameSaveData* save = GameSaveData::Instance()) {
        // Below 1, the publisher knows no expiry and the saved one is used. Otherwise the
        // publisher's value replaces the saved one, cut to what an int holds: 3000000000 is saved
        // as 2147483647, while the end in memory keeps the full value.
        if (seconds < 1)
            seconds = save->SubscriptionTimestamp;
        else
            save->SubscriptionTimestamp =
                static_cast<int>(std::min<std::int64_t>(seconds, std::numeric_limits<int>::max()));
    }
    *subscriptionEnd = engine::DateTime::FromUnixSeconds(seconds);
}

const engine::DateTime& IapServiceHelper::SubscriptionExpirationTime() { return *subscriptionEnd; }
// The end itself still counts: an expiry equal to the current time is active.
bool IapServiceHelper::HasAnySubsciption() { return *subscriptionEnd >= engine::Clock::UtcNow(); }

}  // namespace game
