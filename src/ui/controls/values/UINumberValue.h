#pragma once

#include "engine/data/EnumNames.h"
#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"

#include <memory>
#include <string>

namespace engine {
class Text;
}

namespace ui {

class NumberFormatter;

enum class NumberFormatterType { None, Custom, AANotation, SI };
ENUM_NAMES(NumberFormatterType, None, Custom, AANotation, SI)

/// A number shown in a text, with an optional prefix and postfix. The authored text stays until the number is first
/// set.
template <class T>
class UINumberValue : public engine::Component {
public:
    engine::Text* Text() const { return _text.Get(); }
    T Value() const { return _value; }
    /// Ends a running count.
    void SetValue(T value);
    /// Counts to the target, from the value that is shown now.
    void AnimateTo(T target, float duration);

    /// Null shows the number unformatted.
    const NumberFormatter* GetFormatter() const;
    void SetFormatter(NumberFormatterType type);
    void SetCustomFormatter(std::shared_ptr<const NumberFormatter> formatter);
    int FractionalDigits() const { return _fractionalDigits; }
    void SetFractionalDigits(int digits);  ///< unused

private:
    void ShowValue(T value);
    void UpdateView();

    engine::Ref<engine::Text> _text;
    std::string _prefix;
    std::string _postfix;
    NumberFormatterType _formatterType = NumberFormatterType::None;
    int _fractionalDigits = 1;

    T _value = 0;
    mutable std::shared_ptr<const NumberFormatter> _formatter;
    engine::Tween _tween;

    FIELDS(UINumberValue, _text, _prefix, _postfix, _formatterType, _fractionalDigits)
};

class UIIntTextValue final : public UINumberValue<int> {};
class UIFloatTextValue final : public UINumberValue<float> {};  ///< unused

}  // namespace ui
