/*
 * Shows an owner's variants in the cells and passes the player's choices back to it. ShowFor
 * prepares and fills the cells, selecting one applies its variant, and applying closes the panel.
 * _object doubles as the open flag.
 */
#include "game/level/stages/customization/CustomizePanel.h"

#include "engine/data/Types.h"
#include "game/level/stages/customization/CustomizePanelItem.h"
#include "ui/controls/buttons/ZephraButton.h"

#include <algorithm>

namespace game {

void CustomizePanel::Awake() {
    _closeButton->Clicked.Add(this, &CustomizePanel::ClosePanel);
    for (const auto& cell : _variants) {
        cell->OnSelect.Add(this, &CustomizePanel::OnVariantSelect);
        cell->OnApply.Add(this, [this](CustomizePanelItem&) { ClosePanel(); });
    }
}

void CustomizePanel::ShowFor(ICustomizable& owner, std::function<void()> onClosed) {
    constexpr float popTime = 0.4f, interval = 0.1f;
    if (IsOpen()) return;
    _object = &owner;
    _onClosed = std::move(onClosed);
    Owner().SetActive(true);
    // Must come before SelectVariant, whose choice of buttons depends on the reward state set
    // here.
    for (const auto& cell : _variants) cell->SetCustomizable(owner);
    owner.FillVariantsUI(_variants);
    SelectVariant(owner.GetSelectedIconIdx());
    float delay = 0;
    // The delay grows before use, so the cells start after 0.1, 0.2 and 0.3 seconds.
    for (const auto& cell : _variants) cell->Show(popTime, delay += interval);
}

void CustomizePanel::SelectVariant(int iconIndex) {
    for (int i = 0; i < std::ssize(_variants); ++i) i == iconIndex ? _variants[i]->Select() : _variants[i]->Deselect();
}

void CustomizePanel::OnVariantSelect(CustomizePanelItem& cell) {
    if (!_object) return;  // a video may end after the panel has closed
    const auto iconIndex = static_cast<int>(std::ranges::find(_variants, &cell, &engine::Ref<CustomizePanelItem>::Get) -
                                            _variants.begin());
    SelectVariant(iconIndex);
    _object->ApplyVariant(iconIndex, true);
}

void CustomizePanel::ClosePanel() {
    if (!_object) return ClearAndClose();
    // _object and _onClosed are emptied before the callback runs, so it runs once and may itself
    // open the panel again.
    std::exchange(_object, nullptr)->HideVariantsUI();
    Owner().SetActive(false);
    if (const auto onClosed = std::exchange(_onClosed, {})) onClosed();
}

void CustomizePanel::ClearAndClose() {
    _object = nullptr;
    _onClosed = {};
    // Icons shown in the cells have been moved out of their owner's hierarchy, so they are
    // destroyed here rather than handed back.
    for (const auto& cell : _variants) cell->Clear();
    Owner().SetActive(false);
}

REGISTER_TYPE(CustomizePanel)

}  // namespace game
