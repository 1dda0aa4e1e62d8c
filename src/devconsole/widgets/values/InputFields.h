#pragma once

#include "devconsole/widgets/FluentApi.h"
#include "devconsole/widgets/values/ControlWidget.h"
#include "devconsole/widgets/values/DigitsInputValidator.h"
#include "engine/core/Event.h"
#include "engine/ui/controls/TextInput.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <utility>

namespace devconsole {

class InputFieldView final : public ControlView {
public:
    static InputFieldView& Create();

    engine::TextInput& Input() const { return ControlAs<engine::TextInput>(); }
    const std::string& Text() const { return Input().Value(); }
    bool IsFocused() const { return Input().IsFocused(); }  ///< unused
};

/// The value and the events of every input field.
template <class Self, class T>
class InputFieldBase : public ValueChangedApi<Self> {
public:
    /// Raised when editing ends, if the edit has produced a value.
    engine::Event<Self&> EndEdit;

    virtual ~InputFieldBase() = default;

    const T& Value() const { return _value; }
    Self& SetValue(T value) {
        _value = std::move(value);
        ShowValue();
        return This();
    }
    Self& AddEndEditHandler(std::function<void(Self&)> handler) {
        EndEdit.Add(std::move(handler));
        return This();
    }

protected:
    Self& This() { return static_cast<Self&>(*this); }
    virtual void ShowValue() = 0;

private:
    T _value{};
};

/// One text box. Typed text that converts is at once replaced by the canonical text of its value; other text stays as
/// typed and is ignored. `Self` supplies the static functions `Parse` and `Format`.
template <class Self, class T>
class SingleValueInputField : public InputFieldBase<Self, T>, public ControlWidget<Self, InputFieldView> {
protected:
    explicit SingleValueInputField(std::shared_ptr<const ITextInputValidator> validator = nullptr)
        : _validator(std::move(validator)) {
        engine::TextInput& input = this->View().Input();
        input.SetValue(Self::Format(T()));
        input.Filter = [this](const std::string& text, int index, char32_t character) {
            return _validator ? _validator->ValidateInput(text, index, character) : character;
        };
        input.Changed.Add(&this->View(), [this](const std::string& text) { OnTextChanged(text); });
        input.EditEnded.Add(&this->View(), [this](const std::string&) {
            if (std::exchange(_isValueModified, false)) this->EndEdit(this->This());
        });
    }

    void ShowValue() override {
        const auto writing = this->Writing();
        this->View().Input().SetValue(Self::Format(this->Value()));
    }

    std::shared_ptr<const ITextInputValidator> _validator;

private:
    void OnTextChanged(const std::string& text) {
        if (this->IsWriting()) return;
        if (std::optional<T> value = Self::Parse(text)) {
            _isValueModified = true;
            this->ValueChanged(this->SetValue(*std::move(value)));
        }
    }

    bool _isValueModified = false;
};

class IntInputField final : public SingleValueInputField<IntInputField, int> {
public:
    IntInputField() : SingleValueInputField(DigitsInputValidator::IntegerValidator()) {}

    /// An empty text is 0.
    static std::optional<int> Parse(const std::string& text);
    static std::string Format(int value);
};

class FloatInputField final : public SingleValueInputField<FloatInputField, float> {
public:
    FloatInputField() : SingleValueInputField(DigitsInputValidator::FloatValidator()) {}

    /// Takes a point or a comma, but not as the last character: that number is still being typed.
    static std::optional<float> Parse(std::string text);
    static std::string Format(float value);
};

class StringInputField final : public SingleValueInputField<StringInputField, std::string> {
public:
    const std::shared_ptr<const ITextInputValidator>& TextInputValidator() const { return _validator; }  ///< unused
    StringInputField& SetTextInputValidator(std::shared_ptr<const ITextInputValidator> validator);       ///< unused

    static std::optional<std::string> Parse(const std::string& text) { return text; }
    static std::string Format(const std::string& value) { return value; }
};

}  // namespace devconsole
