#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace game {

/// Opens the store from a currency counter, once the player has seen the rating prompt.
class CounterButton final : public engine::Component {
protected:
    void Awake() override;
    void Update() override;

private:
    engine::Ref<ui::ZephraButton> _clickButton;
    engine::Ref<engine::SceneObject> _plusSign;  ///< optional; shown only while a tap opens the store

    FIELDS(CounterButton, _clickButton, _plusSign)
};

}  // namespace game
