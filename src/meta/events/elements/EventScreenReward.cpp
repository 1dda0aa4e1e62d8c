/*
 * Adds the sparkle to the received look of a reward marker; the plain scaling comes from the
 * base's simple tweens.
 */
#include "meta/events/elements/EventScreenReward.h"

#include "engine/data/Types.h"
#include "meta/events/elements/ElementTweens.h"

namespace events {

using engine::Sequence;

void EventScreenRewardReceivedState::SetActive(bool active) {
    DynamicElementStateBase::SetActive(active);
    _vfx->Owner().SetActive(false);
}

Sequence EventScreenRewardReceivedState::TryShow() {
    // SimpleShowTween's own callback at time 0 runs SetActive(true), which switches the effect
    // off, so the play callback is added after it.
    return SimpleShowTween().CallAt(0, this, [this] { ElementTweens::Play(*_vfx); });
}

REGISTER_TYPE(EventScreenReward)
REGISTER_TYPE(EventScreenRewardDefaultState)
REGISTER_TYPE(EventScreenRewardReceivedState)

}  // namespace events
