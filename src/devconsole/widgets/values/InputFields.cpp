/*
 * Converts between typed text and values for the input fields. A parser that returns no value
 * leaves the text as typed, which lets a number be entered in steps.
 */
#include "devconsole/widgets/values/InputFields.h"

#include "devconsole/core/InternalResources.h"
#include "engine/data/Types.h"
#include "engine/text/Culture.h"
#include "engine/text/Text.h"

#include <algorithm>

namespace devconsole {

InputFieldView& InputFieldView::Create() {
    return InternalResources::CreateFromResource<InputFieldView>("Controls/InputFieldView");
}

std::optional<int> IntInputField::Parse(const std::string& text) { return text.empty() ? 0 : engine::ParseInt(text); }
std::string IntInputField::Format(int value) { return engine::Culture::Current().Number(value); }

std::optional<float> FloatInputField::Parse(std::string text) {
    if (text.empty()) return 0.0f;
    std::ranges::replace(text, ',', '.');
    // "3," has become "3." here and gives no value; accepting it would reformat the text and could
    // drop the separator before the decimals are typed.
    return text.ends_with('.') ? std::nullopt : engine::ParseFloat(text);
}

std::string FloatInputField::Format(float value) { return engine::Culture::Current().Number(value); }

StringInputField& StringInputField::SetTextInputValidator(std::shared_ptr<const ITextInputValidator> validator) {
    // The input's filter reads this member for each character, so the change needs no new hookup;
    // null lets everything through.
    _validator = std::move(validator);
    return *this;
}

REGISTER_TYPE(InputFieldView)

}  // namespace devconsole
