#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "game/level/stages/customization/ICustomizable.h"

#include <functional>

namespace ui {
class ZephraButton;
}

namespace game {

/// The HUD's panel of three cells in which the player chooses a variant. Selecting a cell applies its variant at once;
/// closing keeps it. Template: `hud/CustomizePanel`.
class CustomizePanel final : public engine::Component {
public:
    bool IsOpen() const { return static_cast<bool>(_object); }
    /// Ignored while the panel is open. `onClosed` is dropped when the owner is destroyed.
    void ShowFor(ICustomizable& owner, std::function<void()> onClosed);
    void ClosePanel();
    /// Closes without telling the owner, whose scene is about to go.
    void ClearAndClose();
    /// Marks a cell, or none for an index outside the cells.
    void SelectVariant(int iconIndex);

protected:
    void Awake() override;

private:
    void OnVariantSelect(CustomizePanelItem& cell);

    ICustomizable::Cells _variants;
    engine::Ref<ui::ZephraButton> _closeButton;

    std::function<void()> _onClosed;
    engine::Ref<ICustomizable> _object;

    FIELDS(CustomizePanel, _variants, _closeButton)
};

}  // namespace game
