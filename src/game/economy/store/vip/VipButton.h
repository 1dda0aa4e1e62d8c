#pragma once

#include "game/economy/store/OfferButtonController.h"

namespace engine {
class Button;
}

namespace game {

/// Shows the VIP button to players without a subscription.
class VipButtonController final : public OfferButtonController {
public:
    static bool IsVipButtonEnabled();

private:
    bool IsOffered() const override { return IsVipButtonEnabled(); }
};

/// Makes a button open the subscription screen.
class VipButtonPopup final : public engine::Component {
public:
    static void ShowVipPopup();

protected:
    void Awake() override;

private:
    engine::Ref<engine::Button> _button;

    FIELDS(VipButtonPopup, _button)
};

}  // namespace game
