/*
 * Carries a paid purchase from the button to the player. `Bind` stores the reward and subscribes
 * to the button; a paid result then reaches `OnPaid`, which derived cells may replace.
 */
#include "game/economy/store/cells/StoreScreenCell.h"

#include "game/economy/purchases/IapService.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "game/economy/store/Rewards.h"

namespace game {

void StoreScreenCell::Bind(std::shared_ptr<const IReward> reward, float flareDelay) {
    _reward = std::move(reward);
    // Removing the handler first keeps a single subscription when a cell is bound again; two would
    // give the reward twice for one payment.
    _iapButton->PurchaseCompleted.Remove(this, &StoreScreenCell::OnPurchaseCompleted);
    _iapButton->PurchaseCompleted.Add(this, &StoreScreenCell::OnPurchaseCompleted);
    if (_flareFx) _flareFx->PlayFx(flareDelay);
}

void StoreScreenCell::GiveReward() const {
    // `RewardPlacement` is read only now, so it must be set before a payment completes.
    if (_reward) _reward->Give(_icon->GetTransform(), RewardPlacement);
}

void StoreScreenCell::UpdatePurchaseState() {
    if (IapService::Instance().IsProductPurchased(ProductId())) _iapButton->Owner().SetActive(false);
}

void StoreScreenCell::OnPurchaseCompleted(PurchaseProductButtonModule&, const PurchaseProductResult& result) {
    // Results that aren't paid end here and give nothing.
    if (result.IsPaid()) OnPaid(result.ProductId);
}

void StoreScreenCell::OnPaid(const std::string& productId) {
    GiveReward();
    IapServiceHelper::OpenProductContentSafety(productId, IapOperationType::Purchase);
}

}  // namespace game
