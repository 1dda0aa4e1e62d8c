/*
 * Picks the play button's look from the unlock time and animates the change between looks. The
 * scaling acts on `_content`, while the state's own object is only switched on before the show and
 * off after the hide.
 */
#include "meta/events/elements/EventScreenPlayButton.h"

#include "engine/data/Types.h"
#include "engine/text/Text.h"
#include "engine/time/Clock.h"
#include "meta/events/elements/ElementTweens.h"

namespace events {

using engine::Sequence;

EventScreenPlayButtonStateType EventScreenPlayButton::GetState(engine::DateTime unlockDateTime) {
    using enum EventScreenPlayButtonStateType;
    // The comparison is strict, so at the exact unlock time the button is still locked.
    return unlockDateTime < engine::Clock::UtcNow() ? Default : Locked;
}

Sequence EventScreenPlayButtonState::TryShow() {
    return Sequence::New()
        .Call(this, [this] { SetActive(true); })
        .Append(ElementTweens::PopIn(*_content, ElementTweens::Duration));
}

Sequence EventScreenPlayButtonState::TryHide() {
    return ThenSwitchOff(ElementTweens::PopOut(*_content, ElementTweens::Duration));
}

void EventScreenPlayButtonDefaultState::Initialize(const EventScreenPlayButtonConfig& config) {
    // The amount is written even at zero, where the panel that shows the price is off.
    _pricePanel->SetActive(config.priceAmount > 0);
    _amount->SetValue(engine::Fill("{0}", {config.priceAmount}));
}

REGISTER_TYPE(EventScreenPlayButton)
REGISTER_TYPE(EventScreenPlayButtonState)
REGISTER_TYPE(EventScreenPlayButtonDefaultState)

}  // namespace events
