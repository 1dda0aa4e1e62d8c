/*
 * Charges an offer's price to the balance in the save. `Configure` must run before a click, since
 * it fixes the price, currency and offer id that `Buy` uses. `Buy` checks the balance, deducts the
 * price, updates the HUD and reports the result through `PurchaseCompleted`.
 */
#include "game/economy/energy/EnergyPurchaseCurrencyButton.h"

#include "engine/data/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/energy/EnergyScreen.h"
#include "game/hud/GameHudManager.h"
#include "ui/controls/values/CurrencyControl.h"

namespace game {

REGISTER_TYPE(EnergyPurchaseCurrencyButton)

static Currency CurrencyOf(EnergyPurchaseCurrency currency) {
    if (currency == EnergyPurchaseCurrency::Tickets) return Currency::Tickets;
    return currency == EnergyPurchaseCurrency::Stars ? Currency::Stars : Currency::Gems;
}

void EnergyPurchaseCurrencyButton::Awake() { _button->Clicked.Add(this, &EnergyPurchaseCurrencyButton::Buy); }

void EnergyPurchaseCurrencyButton::Configure(const EnergyPurchaseConfig& config) {
    _purchaseId = config.purchaseId;
    _currency = CurrencyOf(config.currency);
    // The price depends on earlier purchases of this offer: with prices 10 and 20, the first costs
    // 10 and later ones 20.
    _priceValue = config.GetPrice(GameSaveData::Instance()->GetEnergyPurchaseLevel(_purchaseId));
    _currencyIcon->SetSprite(GameHudManager::Instance()->GetCurrencyDefinition(static_cast<int>(_currency)).Icon.Get());
    _price->SetValue(std::to_string(_priceValue));
}

void EnergyPurchaseCurrencyButton::Buy() {
    GameSaveData& save = *GameSaveData::Instance();
    if (save.Get(_currency) < _priceValue) {
        GameManager::ShowStoreScreen();
        return PurchaseCompleted(false);
    }
    const int left = save.Change(_currency, -_priceValue, EnergyScreen::EnergyScreenPlacement);
    GameHudManager::Instance()->SetCurrency(_currency, left);
    // Must come before the event: `EnergyPurchaseItem` answers it by calling `Configure` again,
    // which reads this level for the next price.
    save.IncreaseEnergyPurchaseLevel(_purchaseId);
    PurchaseCompleted(true);
}

}  // namespace game
