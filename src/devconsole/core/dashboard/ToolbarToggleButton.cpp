/*
 * Keeps the look of the toggle in step with its value and content. Each setter changes one thing
 * and then calls Draw, which refreshes all parts and returns the button for chaining.
 */
#include "devconsole/core/dashboard/ToolbarToggleButton.h"

#include "engine/data/Types.h"

#include <utility>

namespace devconsole {

void ToolbarToggleButton::Awake() {
    // The value is flipped before the event is raised, so listeners already read the new one from
    // the button they receive.
    _button->Clicked.Add(this, [this] { ValueChanged(SetValue(!_value)); });
    Draw();
}

ToolbarToggleButton& ToolbarToggleButton::SetValue(bool value) {
    _value = value;
    return Draw();
}

ToolbarToggleButton& ToolbarToggleButton::SetTopText(std::string text) {
    _topText->SetValue(std::move(text));
    return Draw();
}

ToolbarToggleButton& ToolbarToggleButton::SetBottomText(std::string text) {
    _bottomText->SetValue(std::move(text));
    return Draw();
}

ToolbarToggleButton& ToolbarToggleButton::SetIcon(engine::Sprite* icon) {
    _icon->SetSprite(icon);
    return Draw();
}

ToolbarToggleButton& ToolbarToggleButton::Draw() {
    _background->SetColor(_value ? _onColor : _offColor);
    // Visibility follows what the parts themselves hold, so no separate flags have to be kept in
    // step.
    _topText->Owner().SetActive(!TopText().empty());
    _bottomText->Owner().SetActive(!BottomText().empty());
    _icon->Owner().SetActive(Icon() != nullptr);
    return *this;
}

REGISTER_TYPE(ToolbarToggleButton)

}  // namespace devconsole
