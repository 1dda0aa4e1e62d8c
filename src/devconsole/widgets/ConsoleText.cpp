/*
 * Builds a label and works out the colour it shows. Draw starts from the stored _color each time,
 * so repeated dimming does not add up.
 */
#include "devconsole/widgets/ConsoleText.h"

#include "devconsole/core/InternalResources.h"
#include "engine/data/Types.h"

#include <utility>

namespace devconsole {

constexpr float disabledTextAlpha = 0.3f;

ConsoleText& ConsoleText::Create() {
    return InternalResources::CreateFromResource<ConsoleText>("Controls/ConsoleText");
}

ConsoleText& ConsoleText::SetText(std::string text) {
    _text->SetValue(std::move(text));
    return *this;
}

ConsoleText& ConsoleText::SetTextAlignment(engine::Alignment alignment) {
    _text->SetAlignment(alignment);
    return *this;
}

ConsoleText& ConsoleText::SetColor(engine::Color color) {
    _color = color;
    return Draw();
}

ConsoleText& ConsoleText::SetTextEnabled(bool enabled) {
    // The exchange stores the new state and returns the old one; an unchanged state skips the
    // redraw.
    return std::exchange(_isTextEnabled, enabled) == enabled ? *this : Draw();
}

ConsoleText& ConsoleText::Draw() {
    // Dimming scales the colour's own alpha: 0.5 becomes 0.5 * 0.3 = 0.15.
    _text->SetColor(_isTextEnabled && GetParentsAllowInteractions() ? _color
                                                                    : _color.WithAlpha(_color.a * disabledTextAlpha));
    return *this;
}

REGISTER_TYPE(ConsoleText)

}  // namespace devconsole
