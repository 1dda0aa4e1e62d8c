/*
 * Sets up the wide ticket-giving cells and handles payment for the no-ads pack. Both kinds go
 * through `InitializeOnce`, which sets the product and binds a ticket reward to the button. The
 * no-ads pack replaces the base class's payment step, because its tickets depend on a claim in the
 * save.
 */
#include "game/economy/store/cells/StoreScreenBanner.h"

#include "engine/data/Types.h"
#include "engine/ui/Text.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/economy/purchases/IapProductIds.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "game/economy/purchases/PurchaseRules.h"
#include "game/economy/store/Rewards.h"
#include "game/hud/screens/ScreenMotion.h"

#include <algorithm>
#include <utility>

namespace game {

REGISTER_TYPE(StoreScreenTicketPack)
REGISTER_TYPE(StoreScreenNoAdsPack)

void StoreScreenBanner::Show(float duration, float delay) { ScreenMotion::PopIn(this, *this, duration, delay); }

void StoreScreenBanner::InitializeOnce(const std::string& productId, int tickets, bool showsPlus) {
    // Later calls are ignored, even with another product or amount.
    if (std::exchange(_isInitialized, true)) return;
    SetProductId(productId);
    // The label shows 30 as "+30" or "30", and a negative amount as 0.
    _amountText->SetValue((showsPlus ? "+" : "") + std::to_string(std::max(tickets, 0)));
    Bind(std::make_shared<TicketsReward>(nullptr, tickets));
}

void StoreScreenNoAdsPack::Initialize(bool isStore) {
    InitializeOnce(IapProductIds::CurrentNoAds(), GameSettings::Instance().NoAdsTickets, isStore);
}

void StoreScreenNoAdsPack::OnPaid(const std::string& productId) {
    // Without a claim the tickets are left out, but the product's content is still opened and the
    // event still raised.
    if (PurchaseRules::ClaimNoAdsTickets(GameSettings::Instance(), *GameSaveData::Instance()) > 0) GiveReward();
    IapServiceHelper::OpenProductContentSafety(productId, IapOperationType::Purchase);
    CompleteStoreNoAdsPack();
}

}  // namespace game
