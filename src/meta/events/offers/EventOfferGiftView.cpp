/*
 * Fills one reward cell and lets the success of that filling decide whether it is shown.
 */
#include "meta/events/offers/EventOfferGiftView.h"

#include "engine/data/Types.h"
#include "meta/events/EventViews.h"

namespace events {

void EventOfferGiftView::Initialize(const SpecialEventReward* reward) {
    Owner().SetActive(reward && EventViews::ShowRewardItem(*_giftItem, *reward));
}

REGISTER_TYPE(EventOfferGiftView)

}  // namespace events
