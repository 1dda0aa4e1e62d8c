#pragma once

#include "engine/maths/Color.h"
#include "ui/controls/ComponentModule.h"
#include "ui/controls/buttons/ZephraButton.h"

#include <vector>

namespace engine {
class Graphic;
}

namespace ui {

struct ButtonSkin {
    engine::Color Stroke, Side, Top, Text, Icon;

    SETTINGS(ButtonSkin, Stroke, Side, Top, Text, Icon)
};

/// Colours a button as active or inactive, without changing whether it is interactable.
class ButtonStateModule : public ComponentModule<ZephraButton> {
public:
    bool IsButtonActive() const { return _isActive; }  ///< unused
    void SetButtonActive(bool active);                 ///< unused

private:
    void ApplySkin(const ButtonSkin& skin);

    // Any of them may be missing.
    engine::Ref<engine::Graphic> _stroke;
    engine::Ref<engine::Graphic> _side;
    engine::Ref<engine::Graphic> _top;
    std::vector<engine::Ref<engine::Graphic>> _texts;
    std::vector<engine::Ref<engine::Graphic>> _icons;
    ButtonSkin _activeState;
    ButtonSkin _inactiveState;
    bool _isActive = true;

    FIELDS(ButtonStateModule, _stroke, _side, _top, _texts, _icons, _activeState, _inactiveState, _isActive)
};

}  // namespace ui
