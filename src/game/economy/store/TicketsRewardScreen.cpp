/*
 * Shows the daily ticket amount and grants it when the popup begins to close.
 */
#include "game/economy/store/TicketsRewardScreen.h"

#include "engine/data/Types.h"
#include "engine/ui/Text.h"
#include "game/core/data/GameSettings.h"
#include "game/economy/store/Rewards.h"

namespace game {

REGISTER_TYPE(TicketsRewardScreen)

void TicketsRewardScreen::OnLoaded() {
    Enter(0.25f);
    ShowWindow();
    PopIn(BackButton(), 0.1f);
    _ticketsAmount->SetValue("x" + std::to_string(GameSettings::Instance().VipDailyTickets));
}

void TicketsRewardScreen::OnClosing() {
    // `Close` calls this once however often it is triggered, so the tickets can't be granted
    // twice. Both the label and the grant read the amount from the settings.
    GiveCurrency(Currency::Tickets, GameSettings::Instance().VipDailyTickets, BackButton().GetTransform(),
                 RewardPlacement);
}

}  // namespace game
