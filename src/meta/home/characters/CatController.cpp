/*
 * Drives the cat's model from a small state machine. SetState is the entry for every change:
 * idling starts a chain in which each clip's end draws the next, and walking plays one clip at a
 * speed fitted to the movement. Pending callbacks carry the controller as their id, so a change of
 * state or disabling cancels them.
 */
#include "meta/home/characters/CatController.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/data/Types.h"
#include "engine/tween/Tween.h"
#include "meta/home/characters/CatAnimations.h"

namespace home {

void CatController::SetState(State state, float duration, std::function<void()> callback) {
    if (state == _activeState) {
        if (callback) callback();
        return;
    }
    engine::Tweens::Kill(this);
    _activeState = state;
    if (state == State::Idle) PlayIdleLoop();
    if (state != State::Walk) return;

    const CatAnimations& animations = _animator->GetOrAdd<CatAnimations>();
    // Running starts above half of RunSpeed, 4.5 units per second. At 6 the gallop plays at 6 / 9,
    // about 0.67 of its speed, after a cross-fade of 0.125 seconds.
    const bool runs = animations.Run() && WalkSpeed > CatAnimations::RunSpeed / 2;
    const CatAnimations::Clip& clip = runs ? animations.Run() : animations.Walk();
    if (!clip) return;
    _animator->GetOrAdd<engine::ClipPlayer>().Play(clip, runs ? TransitionTime / 4 : TransitionTime).Speed =
        runs ? WalkSpeed / CatAnimations::RunSpeed : WalkClipSpeed(_animator->GetTransform().Scale().z);
    if (callback)
        engine::DelayedCall(duration > 0 ? duration : clip->Length() - TransitionTime, this, std::move(callback))
            .SetId(this);
}

void CatController::PlayIdleLoop() {
    CatAnimations& animations = _animator->GetOrAdd<CatAnimations>();
    if (const CatAnimations::Clip clip = animations.GetRandomAnimation(animations.Idle(), false))
        _animator->GetOrAdd<engine::ClipPlayer>().Play(clip, TransitionTime).OnEnd(this, &CatController::PlayIdleLoop);
}

void CatController::OnEnable() {
    // SetState returns early for the active state, so without this reset a cat enabled again would
    // not restart its idle loop.
    _activeState = State::None;
    Stay();
}

void CatController::OnDisable() { engine::Tweens::Kill(this); }

REGISTER_TYPE(CatController)

}  // namespace home
