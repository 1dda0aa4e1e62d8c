#pragma once

#include "game/economy/store/ShopPopup.h"

namespace game {

/// Hands a subscriber the daily tickets. Its "get" button is the popup's back button: every way of closing grants them.
class TicketsRewardScreen final : public ShopPopup<TicketsRewardScreen> {
public:
    static constexpr const char* RewardPlacement = "TicketsRewardScreen";

protected:
    void OnLoaded() override;
    void OnClosing() override;

private:
    engine::Ref<engine::Text> _ticketsAmount;

    FIELDS(TicketsRewardScreen, _ticketsAmount)
};

}  // namespace game
