/*
 * Moves a flare across a target again and again while the target pulses. A routine starts each
 * round's tweens and waits for the next; stopping, disabling or restarting ends the routine, kills
 * the tweens and parks the flare. The running flag outlives disabling, so enabling picks the
 * effect up again without the first delay.
 */
#include "ui/animation/UIFlareFx.h"

#include "engine/data/Types.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/layout/RectTransform.h"

namespace ui {

using engine::Ease;
namespace Tweens = engine::Tweens;

REGISTER_TYPE(UIFlareFx)

void UIFlareFx::PlayFx(float preDelay) {
    ReleaseFx();
    _running = true;
    ResumeFx(preDelay < 0 ? _autoplayPredelay : preDelay);
}

void UIFlareFx::StopFx() {
    ReleaseFx();
    _running = false;
}

void UIFlareFx::OnEnable() {
    if (_running)
        ResumeFx(0);
    else if (_autoplayEnabled)
        PlayFx();
}

void UIFlareFx::ResumeFx(float preDelay) {
    if (_targetTransform && IsWorking()) _effectRoutine = StartRoutine(this, Sweep(preDelay));
}

void UIFlareFx::ReleaseFx() {
    StopRoutine(_effectRoutine);
    Tweens::Kill(*this);
    ResetFx();
}

void UIFlareFx::ResetFx() {
    if (!_targetTransform) return;
    _targetTransform->SetLocalScale(engine::Vector3::One);
    // Parks the flare just left of the target. With widths of 200 and 40 and a pivot of 0.5, x is
    // -100 - 20 = -120.
    const float outside = (1 - _flareTransform->Pivot().x) * _flareTransform->Width();
    const float left = -_targetTransform->Width() / 2;
    _flareTransform->SetAnchoredPosition({left - outside, _flareTransform->AnchoredPosition().y});
}

engine::Routine UIFlareFx::Sweep(float preDelay) {
    if (preDelay > 0) co_yield engine::Seconds{preDelay};
    while (true) {
        ResetFx();
        // The mirrored distance: the same widths end the sweep at 120.
        const float outside = _flareTransform->Pivot().x * _flareTransform->Width();
        const float right = _targetTransform->Width() / 2;
        Tweens::AnchoredPosition(*_flareTransform, engine::Coordinate::X, right + outside, _duration)
            .SetUnscaled()
            .SetId(this);
        engine::Sequence::New()
            .Append(Tweens::Scale(*_targetTransform, _maxScale, _duration / 2).SetEase(Ease::InQuad))
            .Append(Tweens::Scale(*_targetTransform, 1, _duration / 2).SetEase(Ease::OutBack))
            .SetUnscaled()
            .SetId(this);
        // Covers the sweep and the pause after it, 0.5 + 2 = 2.5 s by default, in real time like
        // the tweens.
        co_yield engine::RealSeconds{_duration + _delay};
    }
}

}  // namespace ui
