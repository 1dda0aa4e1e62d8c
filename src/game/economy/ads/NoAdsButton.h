#pragma once

#include "game/economy/store/OfferButtonController.h"

namespace engine {
class Button;
}

namespace game {

struct PurchaseProductResult;
struct RestorePurchasesResult;

/// Shows the no-ads button to players who see ads.
class NoAdsButtonController final : public OfferButtonController {
public:
    static bool IsNoAdsButtonEnabled();
    // The result brought a product that removes the ads.
    static bool IsNoAdsProductPurchased(const PurchaseProductResult& result);
    static bool IsNoAdsProductRestored(const RestorePurchasesResult& result);  ///< unused

private:
    void OnReady() override;
    bool IsOffered() const override { return IsNoAdsButtonEnabled(); }
};

/// Makes a button open the store, where the no-ads pack is sold.
class NoAdsButtonPopup final : public engine::Component {
public:
    static void ShowNoAdsPopup();

protected:
    void Awake() override;

private:
    engine::Ref<engine::Button> _button;

    FIELDS(NoAdsButtonPopup, _button)
};

}  // namespace game
