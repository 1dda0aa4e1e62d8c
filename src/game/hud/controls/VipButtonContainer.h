/*
 * Declares a way of paying whose priority follows the subscription state. It listens for changes
 * only while enabled, so one that happens in between shows up at a later UpdatePriority call.
 */
#pragma once

#include "engine/data/FieldMacros.h"
#include "game/hud/controls/ButtonContainerBase.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace game {

/// Gives subscribers the bonus for free.
class VipButtonContainer final : public ButtonContainerBase {
public:
    void UpdatePriority(bool callback) override;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnSubscriptionStateChanged(bool) { UpdatePriority(true); }
    void UseButton();

    engine::Ref<ui::ZephraButton> _button;

    FIELDS(VipButtonContainer, _button)
};

}  // namespace game
