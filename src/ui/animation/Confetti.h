#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/render/ParticleSystem.h"

namespace ui {

/// One burst of confetti from both sides, which sweeps over the screen. It sweeps once: later bursts go on from there.
class Confetti : public engine::Component {
public:
    void Show();

protected:
    void OnDestroy() override;

private:
    void SweepSide(engine::ParticleSystem& side, float endAngle, float duration);

    engine::Ref<engine::ParticleSystem> _rootParticle;
    engine::Ref<engine::ParticleSystem> _leftParticle;
    engine::Ref<engine::ParticleSystem> _rightParticle;
    float _leftEndAngle = 0;
    float _rightEndAngle = 0;
    int _endVelocity = 0;

    FIELDS(Confetti, _rootParticle, _leftParticle, _rightParticle, _leftEndAngle, _rightEndAngle, _endVelocity)
};

}  // namespace ui
