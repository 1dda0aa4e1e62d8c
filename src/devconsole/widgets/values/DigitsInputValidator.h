#pragma once

#include <memory>
#include <string>

namespace devconsole {

class ITextInputValidator {
public:
    virtual ~ITextInputValidator() = default;
    /// The character to insert for one that is typed at `charIndex`; 0 refuses it.
    virtual char32_t ValidateInput(const std::string& text, int charIndex, char32_t character) const = 0;
};

/// Accepts digits, and for floats one decimal separator of either kind.
class DigitsInputValidator final : public ITextInputValidator {
public:
    static std::shared_ptr<const DigitsInputValidator> IntegerValidator();
    static std::shared_ptr<const DigitsInputValidator> FloatValidator();

    explicit DigitsInputValidator(bool allowFloat) : AllowFloat(allowFloat) {}
    char32_t ValidateInput(const std::string& text, int charIndex, char32_t character) const override;

    const bool AllowFloat;
};

}  // namespace devconsole
