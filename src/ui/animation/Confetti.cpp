/*
 * Plays a burst from a root and two side particle systems while tweens turn each side's emission
 * shape and change its start speed.
 */
#include "ui/animation/Confetti.h"

#include "engine/data/Types.h"
#include "engine/tween/Tween.h"

namespace ui {

namespace Tweens = engine::Tweens;

REGISTER_TYPE(Confetti)

void Confetti::Show() {
    SweepSide(*_leftParticle, _leftEndAngle, _rootParticle->Duration);
    SweepSide(*_rightParticle, _rightEndAngle, _rootParticle->Duration);
    _rootParticle->Play();
    _leftParticle->Emit(1);
    _rightParticle->Emit(1);
}
void Confetti::OnDestroy() { Tweens::Kill(*this); }

void Confetti::SweepSide(engine::ParticleSystem& side, float endAngle, float duration) {
    Tweens::To(
        &side, [&side] { return side.ShapeRotation; }, [&side](float angle) { side.ShapeRotation = angle; }, endAngle,
        duration)
        .SetEase(engine::Ease::OutSine)
        .SetId(this);
    // Both bounds of the speed range get the same value, so the range collapses to a single speed;
    // the tween starts from the old maximum.
    Tweens::To(
        &side, [&side] { return side.StartSpeed.Max; }, [&side](float speed) { side.StartSpeed = {speed, speed}; },
        static_cast<float>(_endVelocity), duration)
        .SetId(this);
}

}  // namespace ui
