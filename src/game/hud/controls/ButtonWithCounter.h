#pragma once

#include "engine/ui/Text.h"
#include "ui/controls/ComponentModule.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace game {

/// Shows a number on a button's badge. There is no badge at 0.
class ButtonWithCounter final : public ui::ComponentModule<ui::ZephraButton> {
public:
    int Value() const { return _value; }
    void SetCounter(int value);

private:
    engine::Ref<engine::Text> _counter;
    int _value = 0;

    FIELDS(ButtonWithCounter, _counter)
};

}  // namespace game
