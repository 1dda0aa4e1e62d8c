#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "game/economy/purchases/PurchaseProductButtonModule.h"
#include "ui/animation/UIFlareFx.h"

#include <memory>
#include <string>

namespace game {

class IReward;

/// Base of the shops' offers: binds one product to a purchase button and, once it is paid, gives the cell's reward and
/// opens the product's content.
class StoreScreenCell : public engine::Component {
public:
    /// Reported with the reward's currency change.
    std::string RewardPlacement;

    PurchaseProductButtonModule& IapButton() const { return *_iapButton; }  ///< unused
    const std::string& ProductId() const { return _iapButton->ProductId(); }
    void SetProductId(const std::string& productId) { _iapButton->SetProductId(productId); }
    /// Does nothing for a cell without a reward.
    void GiveReward() const;
    /// Hides the button of an owned product.
    virtual void UpdatePurchaseState();  ///< unused

protected:
    /// Listens to the button, and restarts the flare after `flareDelay` seconds (negative: the flare's own delay).
    void Bind(std::shared_ptr<const IReward> reward, float flareDelay = -1);
    virtual void OnPaid(const std::string& productId);
    engine::Image& Icon() const { return *_icon; }

private:
    void OnPurchaseCompleted(PurchaseProductButtonModule& button, const PurchaseProductResult& result);

    engine::Ref<engine::Image> _icon;  ///< the reward flies from here
    engine::Ref<PurchaseProductButtonModule> _iapButton;
    engine::Ref<ui::UIFlareFx> _flareFx;  ///< optional

    std::shared_ptr<const IReward> _reward;

    FIELDS(StoreScreenCell, _icon, _iapButton, _flareFx)
};

}  // namespace game
