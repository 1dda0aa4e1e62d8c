/*
 * Fills a counter's icon and number, and passes later changes on to the number component, which
 * jumps or counts to them. Init installs a formatter that writes numbers below a million in full
 * and shortens the rest.
 */
#include "ui/controls/values/CurrencyControl.h"

#include "engine/data/Types.h"
#include "engine/text/Culture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "ui/controls/values/NumberFormatter.h"
#include "ui/controls/values/UINumberValue.h"

namespace ui {

REGISTER_TYPE(CurrencyDefinition)
REGISTER_TYPE(CurrencyControl)

namespace {

/// Abbreviates only the numbers that are too wide for a counter.
class CounterFormatter final : public NumberFormatter {
public:
    std::string FormatNumber(double value, int fractionalDigits) const override {
        // 999999 is written in full, and 1500000 with one digit as 1.5M. Negative numbers take
        // this branch whatever their size.
        if (value < 1'000'000) return engine::Culture::Current().Number(value);
        return AANotationNumberFormatter().FormatNumber(value, fractionalDigits);
    }
};

}  // namespace

engine::Image& CurrencyControl::Image() const { return *_icon; }
engine::RectTransform& CurrencyControl::Root() const { return *_root; }

void CurrencyControl::Init(const CurrencyDefinition& currency, int value) {
    _icon->SetSprite(currency.Icon.Get());
    // This already redraws the old number in the new format; SetValue then replaces it and ends a
    // count that is still running.
    _value->SetCustomFormatter(std::make_shared<CounterFormatter>());
    _value->SetValue(value);
}

void CurrencyControl::SetValueTo(int value, float duration) {
    if (duration > 0)
        _value->AnimateTo(value, duration);
    else
        _value->SetValue(value);
}

void CurrencyControl::SetOnTop(bool onTop) { _childCanvas->SetSortingOrder(onTop ? _onTopSorting : _defaultSorting); }

}  // namespace ui
