/*
 * Gathers the payment containers below it, forwards their events as its own and keeps the best one
 * active. A raised `PriorityChanged` or being enabled leads to a new choice in `UpdateButtons`.
 */
#include "game/hud/controls/ComplexButton.h"

#include "engine/data/Types.h"
#include "game/hud/controls/ButtonContainerBase.h"

namespace game {

void ComplexButton::Initialize(std::string adsPlacement, std::string ticketsPlacement) {
    // The placements may arrive before `Awake` has run, so the containers are gathered here too.
    PreInitializeButtons();
    const ComplexButtonConfig config{std::move(adsPlacement), std::move(ticketsPlacement)};
    for (const auto& button : _buttons) button->Initialize(config);
}

void ComplexButton::OnDisable() {
    for (const auto& button : _buttons)
        if (button) button->SetActive(false);
}

void ComplexButton::PreInitializeButtons() {
    // Both `Awake` and `Initialize` come here; a second pass would subscribe to each container
    // twice.
    if (!_buttons.empty()) return;
    for (ButtonContainerBase* button : Owner().AllBelow<ButtonContainerBase>(true)) {
        _buttons.emplace_back(button);
        button->UseStarting.Add(this, [this](ButtonContainerBase&) { UseStarting(*this); });
        button->UseCompleted.Add(
            this, [this](ButtonContainerBase& used, bool success) { UseCompleted(*this, used, success); });
        button->PriorityChanged.Add(this, [this](ButtonContainerBase&, int) { UpdateButtons(); });
    }
}

void ComplexButton::UpdateButtons() {
    if (!IsWorking()) return;
    ButtonContainerBase* best = nullptr;
    for (const auto& button : _buttons) {
        // With `true` the container would raise `PriorityChanged`, which calls this method again.
        button->UpdatePriority(false);
        // On a tie the later container wins, and one is chosen even if all are `Unavailable`.
        if (!best || button->Priority() >= best->Priority()) best = button.Get();
    }
    // The winner isn't switched off in between, so that a press on it survives a change of some other currency.
    for (const auto& button : _buttons)
        if (button != best) button->SetActive(false);
    if (best) best->SetActive(true);
}

REGISTER_TYPE(ComplexButton)

}  // namespace game
