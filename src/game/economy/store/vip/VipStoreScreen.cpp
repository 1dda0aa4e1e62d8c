/*
 * Sells subscriptions in a row of cells and closes once one is paid for. Loading ties the cell at
 * each index to the offer at the same index, so the cells must keep the table's order. The outcome
 * of a purchase comes through the service's event and not from the cell.
 */
#include "game/economy/store/vip/VipStoreScreen.h"

#include "engine/data/Types.h"
#include "game/core/data/GameSettings.h"
#include "game/economy/purchases/IapProductIds.h"
#include "game/economy/purchases/IapService.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "game/economy/store/Rewards.h"
#include "game/economy/store/cells/StoreScreenVipSubscribe.h"

#include <algorithm>
#include <iterator>

namespace game {

REGISTER_TYPE(VipStoreScreen)

static constexpr struct {
    const char* ProductId;
    const char* PeriodKey;
    // Grows by 0.3 from offer to offer, so the flares follow one another.
    float FlareDelay;
} offers[] = {{IapProductIds::VipWeek, "week_key", 0.2f},
              {IapProductIds::VipMonth, "month_key", 0.5f},
              {IapProductIds::VipYear, "year_key", 0.8f}};

void VipStoreScreen::OnLoaded() {
    Enter(0.8f);
    if (_subscriptions.empty()) return Close();
    ShowWindow();
    for (std::size_t i = 0; i < _subscriptions.size(); ++i) {
        StoreScreenVipSubscribe& cell = *_subscriptions[i];
        // The list's length isn't tied to the table's, so the index is checked.
        if (i < std::size(offers)) cell.Initialize(offers[i].ProductId, offers[i].PeriodKey, offers[i].FlareDelay);
        // The first three cells get 0.2, 0.3 and 0.4.
        PopIn(cell, 0.1f * static_cast<float>(i + 2));
    }
    _restorePurchasesButton->Clicked.Add(this, [] { IapServiceHelper::RestorePurchases(); });
    IapService::Instance().PurchaseProductComplete.Add(this, &VipStoreScreen::OnPurchaseProductComplete);
}

void VipStoreScreen::OnPurchaseProductComplete(const PurchaseProductResult& result) {
    // Unpaid results and other products leave the screen open.
    if (IsClosing() || !result.IsPaid() || !IapProductIds::IsSubscription(result.ProductId)) return;
    FlyCurrency(Currency::Tickets, GameSettings::Instance().VipDailyTickets, *_ticketsTransform);
    Close();
}

}  // namespace game
