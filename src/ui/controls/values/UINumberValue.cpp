/*
 * Keeps a number and rewrites its whole text whenever the number, the formatter or the digits are
 * set. SetValue and the steps of AnimateTo both go through ShowValue, so Value() follows a running
 * count. Built-in formatters are created on first use and kept until another is chosen.
 */
#include "ui/controls/values/UINumberValue.h"

#include "engine/core/Errors.h"
#include "engine/data/Types.h"
#include "engine/text/Culture.h"
#include "engine/ui/Text.h"
#include "ui/controls/values/NumberFormatter.h"

#include <algorithm>

namespace ui {

REGISTER_TYPE(UIIntTextValue)
REGISTER_ALIAS("UiIntTextValue", UIIntTextValue)
REGISTER_TYPE(UIFloatTextValue)

template <class T>
void UINumberValue<T>::SetValue(T value) {
    // A running count would overwrite the new value at its next step.
    _tween.Kill();
    ShowValue(value);
}

// The tween calls this instead of SetValue, which would kill the tween during its own step.
template <class T>
void UINumberValue<T>::ShowValue(T value) {
    _value = value;
    UpdateView();
}

template <class T>
void UINumberValue<T>::AnimateTo(T target, float duration) {
    _tween.Kill();
    _tween = engine::Tweens::To(
                 this, [this] { return _value; }, [this](T value) { ShowValue(value); }, target, duration)
                 .SetEase(engine::Ease::OutQuint)
                 .SetUnscaled();
}

template <class T>
const NumberFormatter* UINumberValue<T>::GetFormatter() const {
    // This also returns a custom formatter; the switch sees Custom only when that formatter is
    // null.
    if (_formatter) return _formatter.get();
    switch (_formatterType) {
        case NumberFormatterType::None:
        case NumberFormatterType::Custom: return nullptr;
        case NumberFormatterType::AANotation:
            _formatter = std::make_shared<AANotationNumberFormatter>();
            return _formatter.get();
        case NumberFormatterType::SI: _formatter = std::make_shared<SINumberFormatter>(); return _formatter.get();
    }
    throw engine::NotImplemented("NumberFormatterType");
}

template <class T>
void UINumberValue<T>::SetFormatter(NumberFormatterType type) {
    // Without this, GetFormatter would go on returning the formatter of the previous type.
    _formatter = nullptr;
    _formatterType = type;
    UpdateView();
}

template <class T>
void UINumberValue<T>::SetCustomFormatter(std::shared_ptr<const NumberFormatter> formatter) {
    _formatter = std::move(formatter);
    // Needed for a null formatter too: the old type would bring its built-in formatter back.
    _formatterType = NumberFormatterType::Custom;
    UpdateView();
}

template <class T>
void UINumberValue<T>::SetFractionalDigits(int digits) {
    // A negative number would select the formatter's default instead.
    _fractionalDigits = std::max(digits, 0);
    UpdateView();
}

template <class T>
void UINumberValue<T>::UpdateView() {
    const NumberFormatter* formatter = GetFormatter();
    std::string number =
        formatter ? formatter->FormatNumber(_value, _fractionalDigits) : engine::Culture::Current().Number(_value);
    _text->SetValue(_prefix + number + _postfix);
}

// The member templates are defined in this source file, so each number type in use must be
// instantiated here.
template class UINumberValue<int>;
template class UINumberValue<float>;

}  // namespace ui
