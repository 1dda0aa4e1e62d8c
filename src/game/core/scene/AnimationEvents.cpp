/*
 * Sends an animator state's event on entry, on exit or after a delay, and lets clips start
 * particles. OnEnter marks the event as due and ForceSend clears the mark, so later callbacks of
 * the same visit send nothing.
 */
#include "game/core/scene/AnimationEvents.h"

#include "engine/animation/AnimationCall.h"
#include "engine/data/Types.h"
#include "engine/render/ParticleSystem.h"
#include "engine/time/Time.h"

#include <algorithm>

namespace game {

void AnimationStateEventSender::OnEnter(engine::Animator&, float length) {
    if (_isDue) return;
    _isDue = true;
    // In a state of 2 seconds, a delay of -0.5 gives 1.5, and a delay of 3 is cut to 2.
    _time = _delay < 0 ? std::max(length + _delay, 0.0f) : std::min(_delay, length);
    if (_mode == StateEventMode::OnEnter || (_mode == StateEventMode::AfterDelay && _delay == 0)) ForceSend();
}

void AnimationStateEventSender::OnUpdate(engine::Animator&, float) {
    if (_mode != StateEventMode::AfterDelay || !_isDue) return;
    _time -= engine::Time::UnscaledDelta();
    if (_time <= 0) ForceSend();
}

void AnimationStateEventSender::OnExit(engine::Animator&, float) {
    if (_mode == StateEventMode::OnExit && _isDue && !_isInGroup) ForceSend();
}

void AnimationStateEventSender::OnGroupExit(engine::Animator& animator) {
    // Must come first, because OnExit sends nothing while the flag is set.
    _isInGroup = false;
    OnExit(animator, 0);
}

void AnimationStateEventSender::ForceSend() {
    _isDue = false;
    Send();
}

void AnimationVfxInvoker::VFX() {
    if (_vfx) _vfx->Play();
}

REGISTER_TYPE(AnimationVfxInvoker)
ANIMATION_CALL(AnimationVfxInvoker, VFX)

}  // namespace game
