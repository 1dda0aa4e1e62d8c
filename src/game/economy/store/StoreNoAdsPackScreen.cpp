/*
 * Opens the popup, waits for the purchase button's result and closes once the product is paid.
 * Whether the pack looks like a sale depends solely on the regular price in the settings.
 */
#include "game/economy/store/StoreNoAdsPackScreen.h"

#include "engine/data/Types.h"
#include "engine/ui/Text.h"
#include "game/core/data/GameSettings.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "game/economy/purchases/PurchaseProductButtonModule.h"

namespace game {

REGISTER_TYPE(StoreNoAdsPackScreen)

void StoreNoAdsPackScreen::OnLoaded() {
    // The shade stays invisible, but its fade must still run: its end is what makes the window
    // interactive.
    Enter(0);
    ShowWindow();
    // The handler stays during the exit, so that a payment arriving then is still granted.
    _iapButton->PurchaseComplete.Add(this, [this](const PurchaseProductResult& result) {
        // An unpaid result leaves the popup open, so the player can try again.
        if (!result.IsPaid()) return;
        IapServiceHelper::OpenProductContentSafety(result.ProductId, IapOperationType::Purchase);
        Close();
    });

    const std::string& regularPrice = GameSettings::Instance().NoAdsNoSalePrice;
    // A price made only of blanks counts as none, so "  " hides both sale parts.
    const bool isSale = regularPrice.find_first_not_of(" \t\r\n") != std::string::npos;
    _noSalePrice->SetValue(regularPrice);
    _noSalePriceBase->SetActive(isSale);
    _saleBase->SetActive(isSale);
}

}  // namespace game
