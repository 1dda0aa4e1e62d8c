/*
 * A toolbar button that holds one bool itself and leaves texts and icon to its child parts, from
 * which the getters read them. Its setters return the button, so several can be chained when it is
 * set up.
 */
#pragma once

#include "devconsole/core/IDevConsole.h"
#include "engine/core/Event.h"
#include "engine/core/Object.h"
#include "engine/data/FieldMacros.h"
#include "engine/images/Sprite.h"
#include "engine/maths/Color.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"

#include <string>

namespace devconsole {

/// A toggle with an icon and up to two lines of text. Each part shows only while it has content.
class ToolbarToggleButton final : public engine::Component, public IConsoleDashboardWidget {
public:
    /// Raised by a click, never by SetValue.
    engine::Event<ToolbarToggleButton&> ValueChanged;

    engine::RectTransform& RectTransform() const override { return engine::RectOf(*this); }

    bool Value() const { return _value; }
    // FloatingWidget calls this while handling ValueChanged, which ends there only because no
    // further event follows.
    ToolbarToggleButton& SetValue(bool value);
    const std::string& TopText() const { return _topText->Value(); }
    ToolbarToggleButton& SetTopText(std::string text);
    const std::string& BottomText() const { return _bottomText->Value(); }
    ToolbarToggleButton& SetBottomText(std::string text);
    engine::Sprite* Icon() const { return _icon->Sprite(); }
    // Null hides the image.
    ToolbarToggleButton& SetIcon(engine::Sprite* icon);

protected:
    void Awake() override;

private:
    // Has to follow every change of value, text or sprite, since nothing else here updates colour
    // and visibility.
    ToolbarToggleButton& Draw();

    // The setters use these parts without a check, so they must be assigned before the first call.
    engine::Ref<engine::Button> _button;
    engine::Ref<engine::Image> _background, _icon;
    engine::Ref<engine::Text> _topText, _bottomText;
    engine::Color _onColor, _offColor;
    // Not listed in FIELDS, so a toggle starts switched off until SetValue or a click.
    bool _value = false;

    FIELDS(ToolbarToggleButton, _button, _background, _icon, _topText, _bottomText, _onColor, _offColor)
};

}  // namespace devconsole
