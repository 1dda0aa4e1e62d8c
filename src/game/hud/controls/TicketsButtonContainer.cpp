#include "game/hud/controls/TicketsButtonContainer.h"

#include "engine/data/Types.h"
#include "game/core/data/GameSaveData.h"

namespace game {

constexpr int ticketsPriority = 10;

void TicketsButtonContainer::Awake() { _button->Clicked.Add(this, &TicketsButtonContainer::UseButton); }

void TicketsButtonContainer::OnEnable() {
    if (auto* save = GameSaveData::Instance())
        save->CurrencyChanged.Add(this, &TicketsButtonContainer::OnCurrencyChanged);
}

void TicketsButtonContainer::OnDisable() {
    if (auto* save = GameSaveData::Instance())
        save->CurrencyChanged.Remove(this, &TicketsButtonContainer::OnCurrencyChanged);
}

void TicketsButtonContainer::UpdatePriority(bool callback) {
    const auto* save = GameSaveData::Instance();
    SetPriority(save && save->Get(Currency::Tickets) >= 1 ? ticketsPriority : Unavailable, callback);
}

void TicketsButtonContainer::UseButton() {
    if (Priority() == Unavailable) return;  // shown only because the button has no other way of paying
    // The owner may initialize the button for its next bonus while it grants this one.
    const std::string placement = Config().ticketsPlacement;
    UseStarting(*this);
    UseCompleted(*this, true);
    GameSaveData::Instance()->Change(Currency::Tickets, -1, placement);
    GameSaveData::SaveInBackground("saving what a ticket has paid for");
    UpdatePriority(true);
}

REGISTER_TYPE(TicketsButtonContainer)

}  // namespace game
