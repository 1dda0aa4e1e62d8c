/*
 * Init stores and shows a price; a click then compares it with the balance in the save and raises
 * either NotEnough or SuccessPurchase. Clicks are heard only between OnEnable and OnDisable.
 */
#include "ui/controls/buttons/CurrencyButtonModule.h"

#include "engine/data/Fields.h"
#include "engine/data/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/storage/ZephraGameSaveData.h"
#include "ui/controls/values/CurrencyControl.h"
#include "ui/controls/values/UINumberValue.h"
#include "ui/screens/HudManager.h"

namespace ui {

REGISTER_TYPE(CurrencyButtonModule)

void CurrencyButtonModule::FieldRules(engine::FieldTable& fields) {
    fields["_costFormattedValue"].Former("_textValue");
}

void CurrencyButtonModule::Init(int currencyIndex, int cost) {
    _cost = cost;
    _boundCurrency = currencyIndex;
    // Calling Init again makes a one-time purchase available once more.
    _bought = false;
    // An icon that already has a sprite keeps it.
    if (_icon && !_icon->Sprite())
        _icon->SetSprite(HudManager::Instance()->GetCurrencyDefinition(currencyIndex).Icon.Get());
    if (_costFormattedValue)
        _costFormattedValue->SetValue(cost);
    else
        _costText->SetValue(std::to_string(cost));
}

void CurrencyButtonModule::OnEnable() {
    // Has to come first: it looks up the button that MainComponent returns.
    ComponentModule::OnEnable();
    if (auto* button = MainComponent()) button->Clicked.Add(this, &CurrencyButtonModule::OnButtonClick);
}
void CurrencyButtonModule::OnDisable() {
    if (auto* button = MainComponent()) button->Clicked.Remove(this, &CurrencyButtonModule::OnButtonClick);
}

void CurrencyButtonModule::OnButtonClick() {
    if (_isOneTimePurchase && _bought) return;
    auto* save = framework::ZephraGameSaveData::Instance();
    // Without a save the balance counts as 0, so any price above 0 ends in NotEnough.
    const int balance = save ? save->GetCurrency(_boundCurrency) : 0;
    // A balance of 30 against a price of 50 reports 20.
    if (balance < _cost) return NotEnough(_cost - balance);
    if (_isAutoCharge && save) save->SetCurrency(_boundCurrency, balance - _cost, _placement);
    // Set before the event, so that a handler may call Init for the next purchase without its
    // reset being overwritten.
    _bought = true;
    SuccessPurchase();
}

}  // namespace ui
