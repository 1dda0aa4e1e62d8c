/*
 * Decides whether the VIP button is offered and leads its click to the subscription screen.
 */
#include "game/economy/store/vip/VipButton.h"

#include "engine/data/Types.h"
#include "engine/ui/controls/Button.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/purchases/SubscriptionHandler.h"
#include "game/economy/store/StoreRules.h"

namespace game {

REGISTER_TYPE(VipButtonController)
REGISTER_TYPE(VipButtonPopup)

bool VipButtonController::IsVipButtonEnabled() {
    const SubscriptionHandler* subscription = SubscriptionHandler::Instance();
    // The button follows the store's own opening rule, so it too waits for the rating prompt.
    // Without a subscription handler it stays off, as the player's status is unknown.
    return CanOpenStore() && subscription && !subscription->HasAnySubscription() &&
           GameSettings::Instance().IsVipAvailable;
}

void VipButtonPopup::Awake() { _button->Clicked.Add(this, &ShowVipPopup); }
void VipButtonPopup::ShowVipPopup() { GameManager::ShowVipStoreScreen(); }

}  // namespace game
