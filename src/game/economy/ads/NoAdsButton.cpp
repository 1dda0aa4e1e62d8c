/*
 * Controls when the no-ads button is offered and what follows a purchase. The controller listens
 * to the purchase service, grants products that remove ads and refreshes its view, whose
 * visibility rests on IsNoAdsButtonEnabled. The popup component only links a button to the store.
 */
#include "game/economy/ads/NoAdsButton.h"

#include "engine/data/Types.h"
#include "engine/services/Publisher.h"
#include "engine/ui/controls/Button.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/ads/AdRules.h"
#include "game/economy/purchases/IapService.h"
#include "game/economy/purchases/IapServiceHelper.h"

#include <algorithm>

namespace game {

REGISTER_TYPE(NoAdsButtonController)
REGISTER_TYPE(NoAdsButtonPopup)

bool NoAdsButtonController::IsNoAdsButtonEnabled() {
    return AreAdvertsAllowed() && engine::Publisher::Current().ArePurchasesEnabled() &&
           GameSettings::Instance().IsNoAdsAvailable;
}

// Both parts are needed: a paid result for some other product doesn't count.
bool NoAdsButtonController::IsNoAdsProductPurchased(const PurchaseProductResult& result) {
    return result.IsPaid() && GameSettings::Instance().IsProductRemoveAds(result.ProductId);
}

bool NoAdsButtonController::IsNoAdsProductRestored(const RestorePurchasesResult& result) {
    return result.IsSucceeded() && std::ranges::any_of(result.Products, [](const engine::Product* product) {
               return GameSettings::Instance().IsProductRemoveAds(product->Id);
           });
}

void NoAdsButtonController::OnReady() {
    IapService& purchases = IapService::Instance();
    purchases.PurchaseProductComplete.Add(this, [this](const PurchaseProductResult& result) {
        // Content isn't opened again for a player whom the publisher already reports as premium.
        if (IsNoAdsProductPurchased(result) && !engine::Publisher::Current().IsPremium())
            IapServiceHelper::OpenProductContentSafety(result.ProductId, IapOperationType::Purchase);
        // Runs after every result, since other purchases, such as a subscription, can also end the
        // ads.
        UpdateView();
    });
    purchases.RestorePurchasesComplete.Add(this, [this](const RestorePurchasesResult&) { UpdateView(); });
}

void NoAdsButtonPopup::Awake() { _button->Clicked.Add(this, &ShowNoAdsPopup); }
void NoAdsButtonPopup::ShowNoAdsPopup() { GameManager::ShowNoAdsPackScreen(); }

}  // namespace game
