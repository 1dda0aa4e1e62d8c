/*
 * Plays the looks of a map pin. A state needs its config first, and is then switched at once
 * through `SetActive` or animated by the sequences of `TryShow` and `TryHide`. The bounce of the
 * unlocked state runs under the state itself as tween id, which is how it is found and stopped.
 */
#include "meta/events/elements/pins/Map2DObjectStates.h"

#include "engine/data/Types.h"
#include "engine/tween/Tween.h"
#include "meta/events/EventViews.h"
#include "ui/animation/BadgeBounce.h"

namespace events {

using engine::Sequence;
namespace Tweens = engine::Tweens;

using ElementTweens::Duration;
using ElementTweens::PopIn;
using ElementTweens::PopOut;

static constexpr float half = Duration / 2;

void Map2DObjectStateBase::SetActive(bool active) {
    Owner().SetActive(active);
    const bool isActiveLevel =
        StateType() == Map2DObjectStateType::Unlocked || StateType() == Map2DObjectStateType::LockedByTime;
    // Switching on gives true for the active level's states and false for the others; switching
    // off gives the reverse. The new state therefore has to be switched on last: if LockedByTime
    // went off after Unlocked came on, the button would end up dead.
    _button->SetInteractable(active == isActiveLevel);
}

// Completed.

void Map2DObjectCompletedState::SetActive(bool active) {
    Map2DObjectStateBase::SetActive(active);
    ElementTweens::SetStars(_emptyStars, _stars, _starsVfXs, _config.starsCount);
}

Sequence Map2DObjectCompletedState::TryShow() {
    return SimpleShowTween()
        .Join(PopIn(*_checkImage, half, half))
        .Join(ElementTweens::FillStars(_emptyStars, _stars, _starsVfXs, _config.starsCount));
}

// Unlocked.

void Map2DObjectUnlockedState::Initialize(const Map2DObject::Config& config) {
    _characterIcon->SetSprite(config.characterIcon.Get());
}

void Map2DObjectUnlockedState::SetActive(bool active) {
    Map2DObjectStateBase::SetActive(active);
    if (active)
        StartIconBouncing();
    else
        Tweens::Kill(this);
}

void Map2DObjectUnlockedState::StartIconBouncing() {
    // Both `SetActive` and the end of `TryShow` start the bounce, so an earlier one is ended
    // first.
    Tweens::Kill(this);
    ui::BadgeBounce(*_characterPin).SetId(this).LinkTo(this);
}

Sequence Map2DObjectUnlockedState::TryShow() {
    return SimpleShowTween()
        .Join(PopIn(*_characterPin, Duration, half))
        .Join(ElementTweens::ShowEmptyStars(_emptyStars))
        .Call(this, &Map2DObjectUnlockedState::StartIconBouncing);
}

Sequence Map2DObjectUnlockedState::TryHide() {
    // The bounce would otherwise go on moving the pin while it pops out.
    Tweens::Kill(this);
    return Sequence::New().Append(PopOut(*_characterPin, Duration)).Append(SimpleHideTween());
}

// Locked by time.

void Map2dObjectLockedByTimeState::Initialize(const Map2DObject::Config& config) {
    // Stores the config from which `Update` takes the unlock time. The direct call below fills the
    // text without waiting for the next update.
    Map2DObjectStateBase::Initialize(config);
    Update();
}

void Map2dObjectLockedByTimeState::Update() { EventViews::ShowCountdown(*_timer, _config.nextLevelUnlockDateTime); }

Sequence Map2dObjectLockedByTimeState::TryShow() {
    return SimpleShowTween()
        .Join(PopIn(_timer->GetTransform(), half, 0, 1.2f))
        .Join(PopIn(*_characterPin, Duration, half))
        .Join(PopIn(*_timerIcon, half, half));
}

Sequence Map2dObjectLockedByTimeState::TryHide() {
    return Sequence::New().Append(PopOut(_timer->GetTransform(), half)).Append(SimpleHideTween());
}

REGISTER_TYPE(Map2DObjectCompletedState)
REGISTER_TYPE(Map2DObjectLockedState)
REGISTER_TYPE(Map2DObjectUnlockedState)
REGISTER_TYPE(Map2dObjectLockedByTimeState)

}  // namespace events
