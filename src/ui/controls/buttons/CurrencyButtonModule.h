#pragma once

#include "engine/core/Event.h"
#include "ui/controls/ComponentModule.h"
#include "ui/controls/buttons/ZephraButton.h"

#include <string>

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace ui {

class UIIntTextValue;

/// Shows a price on a button, and charges it to the player's save on a click.
class CurrencyButtonModule : public ComponentModule<ZephraButton> {  ///< unused
public:
    static constexpr bool OnePerObject = true;

    engine::Event<> SuccessPurchase;
    /// Raised with the missing amount.
    engine::Event<int> NotEnough;

    void Init(int currencyIndex, int cost);

    static void FieldRules(engine::FieldTable& fields);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnButtonClick();

    bool _isAutoCharge = true;       ///< false: the purchase's handler charges the price
    bool _isOneTimePurchase = true;  ///< further clicks do nothing
    engine::Ref<engine::Image> _icon;
    engine::Ref<UIIntTextValue> _costFormattedValue;
    engine::Ref<engine::Text> _costText;  ///< used without _costFormattedValue
    std::string _placement;

    int _boundCurrency = 0;
    int _cost = 0;
    bool _bought = false;

    FIELDS(CurrencyButtonModule, _isAutoCharge, _isOneTimePurchase, _icon, _costFormattedValue, _costText, _placement)
};

}  // namespace ui
