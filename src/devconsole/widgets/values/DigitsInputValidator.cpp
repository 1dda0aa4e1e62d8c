/*
 * Filters the characters typed into number fields, through two shared validators that are built on
 * first use and differ only in whether a separator may pass.
 */
#include "devconsole/widgets/values/DigitsInputValidator.h"

namespace devconsole {

std::shared_ptr<const DigitsInputValidator> DigitsInputValidator::IntegerValidator() {
    static const auto validator = std::make_shared<const DigitsInputValidator>(false);
    return validator;
}

std::shared_ptr<const DigitsInputValidator> DigitsInputValidator::FloatValidator() {
    static const auto validator = std::make_shared<const DigitsInputValidator>(true);
    return validator;
}

char32_t DigitsInputValidator::ValidateInput(const std::string& text, int, char32_t character) const {
    if (character >= '0' && character <= '9') return character;
    const bool isSeparator = character == '.' || character == ',';
    // With "1,5" in the text both '.' and ',' give 0.
    return AllowFloat && isSeparator && text.find_first_of(".,") == std::string::npos ? character : 0;
}

}  // namespace devconsole
