/*
 * Declares a label that keeps its full colour and its enabled flag beside the text component.
 * Enabling and canvas group changes draw it again from these two.
 */
#pragma once

#include "devconsole/widgets/BaseWidgetView.h"
#include "devconsole/widgets/FluentApi.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/maths/Color.h"
#include "engine/ui/Text.h"
#include "engine/ui/layout/Alignment.h"

#include <string>

namespace devconsole {

/// A label. It is dimmed while it is disabled or its container forbids interaction.
class ConsoleText final : public BaseWidgetView, public LayoutSizeApi<ConsoleText> {
public:
    static ConsoleText& Create();

    const std::string& Text() const { return _text->Value(); }
    ConsoleText& SetText(std::string text);
    engine::Alignment TextAlignment() const { return _text->Alignment(); }  ///< unused
    ConsoleText& SetTextAlignment(engine::Alignment alignment);
    /// The colour before dimming.
    engine::Color Color() const { return _color; }
    // A colour set while the label is dimmed is stored in full and shows once the dimming ends.
    ConsoleText& SetColor(engine::Color color);
    bool IsTextEnabled() const { return _isTextEnabled; }
    ConsoleText& SetTextEnabled(bool enabled);

protected:
    // Takes over the template's colour before the first Draw, which would otherwise replace it
    // with the initial value of _color.
    void Awake() override { _color = _text->Color(); }
    void OnEnable() override { Draw(); }
    void OnCanvasGroupChanged() override { Draw(); }

private:
    ConsoleText& Draw();

    engine::Ref<engine::Text> _text;
    // May differ from the colour of _text, which can be dimmed.
    engine::Color _color;
    bool _isTextEnabled = true;

    FIELDS(ConsoleText, _text)
};

}  // namespace devconsole
