/*
 * Shows a lock and a countdown to the stored unlock time, which Update rewrites each time it runs.
 * The state does not override SetActive, so the base leaves its button tappable, unlike in the
 * locked state.
 */
#include "meta/events/elements/LevelElementLockedByTimeState.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "meta/events/EventViews.h"
#include "meta/events/elements/ElementTweens.h"

namespace events {

using engine::Ease;
using engine::Sequence;
namespace Tweens = engine::Tweens;

static constexpr float half = ElementTweens::Duration / 2;

void LevelElementLockedByTimeState::Initialize(const EventScreenLevelElementConfig& config) {
    LevelElementState::Initialize(config);
    // Writes the countdown for the new time at once instead of leaving the old text until the next
    // Update.
    Update();
}

void LevelElementLockedByTimeState::Update() { EventViews::ShowCountdown(*_timer, _config.nextLevelUnlockDateTime); }

Sequence LevelElementLockedByTimeState::TryShow() {
    // Lock and timer stay invisible for the first 0.15 s and are complete at 0.3 s, together with
    // the tooltip. The timer group needs both PopIn and FadeIn, because TryHide leaves its scale
    // and its alpha at 0.
    return Sequence::New()
        .Call(this, [this] { SetActive(true); })
        .Append(ElementTweens::PopIn(*_lockIcon, half, half))
        .Join(ElementTweens::PopIn(_timerGroup->GetTransform(), half, half))
        .Join(ElementTweens::FadeIn(*_timerGroup, half, half))
        .Join(ElementTweens::ShowTooltip(*_stateTooltip));
}

Sequence LevelElementLockedByTimeState::TryHide() {
    // Lock and timer are gone after 0.15 s, but the tooltip takes 0.3 s, and the state is switched
    // off only after the longest part.
    return ThenSwitchOff(Sequence::New()
                             .Append(ElementTweens::PopOut(*_lockIcon, half))
                             .Join(ElementTweens::PopOut(_timerGroup->GetTransform(), half))
                             .Join(Tweens::Fade(*_timerGroup, 0, half).SetEase(Ease::InSine))
                             .Join(ElementTweens::HideTooltip(*_stateTooltip)));
}

REGISTER_TYPE(LevelElementLockedByTimeState)

}  // namespace events
