/*
 * Paints a button's parts from one of two colour sets: SetButtonActive stores the state and hands
 * the matching ButtonSkin to ApplySkin, which skips parts that aren't set.
 */
#include "ui/controls/buttons/ButtonStateModule.h"

#include "engine/data/Types.h"
#include "engine/ui/Graphic.h"

namespace ui {

REGISTER_TYPE(ButtonSkin)
REGISTER_TYPE(ButtonStateModule)

void ButtonStateModule::SetButtonActive(bool active) {
    _isActive = active;
    // Applied even when the state is unchanged, so a repeated call repaints the parts.
    ApplySkin(active ? _activeState : _inactiveState);
}

void ButtonStateModule::ApplySkin(const ButtonSkin& skin) {
    auto paint = [](const engine::Ref<engine::Graphic>& part, const engine::Color& color) {
        if (part) part->SetColor(color);
    };
    paint(_stroke, skin.Stroke);
    paint(_side, skin.Side);
    paint(_top, skin.Top);
    for (const auto& text : _texts) paint(text, skin.Text);
    for (const auto& icon : _icons) paint(icon, skin.Icon);
}

}  // namespace ui
