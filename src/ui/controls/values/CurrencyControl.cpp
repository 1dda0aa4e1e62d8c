#include "ui/controls/values/CurrencyControl.h"

#include "engine/data/Types.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "ui/controls/values/UINumberValue.h"

namespace ui {

REGISTER_TYPE(CurrencyDefinition)
REGISTER_TYPE(CurrencyControl)

engine::Image& CurrencyControl::Image() const { return *_icon; }
engine::RectTransform& CurrencyControl::Root() const { return *_root; }

void CurrencyControl::Init(const CurrencyDefinition& currency, int value) {
    _icon->SetSprite(currency.Icon.Get());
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
