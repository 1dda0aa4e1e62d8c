#pragma once

#include "engine/data/FieldMacros.h"
#include "game/hud/controls/ButtonContainerBase.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace game {

/// Pays the bonus with one ticket. Success is reported first; the ticket is taken afterwards.
class TicketsButtonContainer final : public ButtonContainerBase {
public:
    void UpdatePriority(bool callback) override;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnCurrencyChanged(int, int, int, const std::string&) { UpdatePriority(true); }
    void UseButton();

    engine::Ref<ui::ZephraButton> _button;

    FIELDS(TicketsButtonContainer, _button)
};

}  // namespace game
