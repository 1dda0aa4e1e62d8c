/*
 * Links a floating widget with its toolbar toggle and its stored state. A click on the toggle and
 * the end of a drag save the new state, which InitFloating reads back. A null `_toolbarToggle`
 * marks the time before initialization, when the setters do not touch the scene.
 */
#include "devconsole/core/dashboard/FloatingWidget.h"

#include "devconsole/core/ConsoleStateData.h"
#include "devconsole/core/ConsoleUtils.h"
#include "engine/data/Types.h"

#include <utility>

namespace devconsole {

void FloatingWidget::InitFloating(IDevConsoleDesigner& designer, std::string toolbarText) {
    _toolbarToggle = &ConsoleUtils::CreateToolbarToggleButton(std::move(toolbarText), _toolbarIcon.Get());
    _toolbarToggle->ValueChanged.Add(this, [this](ToolbarToggleButton& toggle) { SetVisible(toggle.Value(), true); });
    designer.Dashboard().AddToolbarWidget(*_toolbarToggle);

    // Centres the anchors before a position is applied, since positions are counted from the
    // parent's centre.
    _movableObject->ResetTransformAnchors();
    _movableObject->EndDrag.Add(this,
                                [this](UiMovableObject&) { ConsoleStateData::SetVector2(_positionKey, Position()); });

    SetVisible(ConsoleStateData::GetBool(_visibleKey, _visible));
    if (const auto stored = ConsoleStateData::GetVector2(_positionKey))
        SetPosition(*stored);
    else
        SetPosition(_position, _anchor);
}

void FloatingWidget::SetVisible(bool visible, bool keep) {
    _visible = visible;
    if (keep) ConsoleStateData::SetBool(_visibleKey, visible);
    if (!_toolbarToggle) return;
    Owner().SetActive(visible);
    // Raises no ValueChanged, so a click that led here does not start a second round.
    _toolbarToggle->SetValue(visible);
}

void FloatingWidget::SetPosition(engine::Vector2 position, engine::Vector2 anchor, bool keep) {
    _position = position;
    _anchor = anchor;
    if (!_toolbarToggle) return;
    _movableObject->SetPosition(position, anchor);
    // Saves the position read back after clamping to the parent, not the argument, which may lie
    // outside or refer to another anchor.
    if (keep) ConsoleStateData::SetVector2(_positionKey, Position());
}

REGISTER_TYPE(FloatingWidget)

}  // namespace devconsole
