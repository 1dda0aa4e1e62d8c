#include "meta/city/map/MapButtonBase.h"

#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"

namespace city {

using engine::Ease;
using engine::Vector3;
namespace Tweens = engine::Tweens;

void MapButtonBase::Show(bool animate, float fxDelay) {
    Owner().SetActive(true);
    KillTweens();
    engine::Transform& button = _button->GetTransform();
    button.SetLocalScale(animate ? Vector3::Zero : Vector3::One);
    if (!animate) return StartPulse(fxDelay);
    Tweens::Scale(button, 1, 0.3f).SetEase(Ease::OutBack).SetUnscaled().SetId(this).OnComplete(this, [this, fxDelay] {
        StartPulse(fxDelay);
    });
}

void MapButtonBase::Hide(bool animate) {
    KillTweens();
    if (!animate) return Owner().SetActive(false);
    Tweens::Scale(_button->GetTransform(), 0, 0.1f)
        .SetEase(Ease::InQuad)
        .SetUnscaled()
        .SetId(this)
        .OnComplete(this, [this] { Owner().SetActive(false); });
}

void MapButtonBase::StartPulse(float delay) {
    if (delay > 0) {
        Tweens::Wait(delay).SetUnscaled().SetId(_animationRoot).OnComplete(this, [this] { StartPulse(0); });
        return;
    }
    engine::Sequence::New()
        .Wait(2)
        .Append(Tweens::Scale(*_animationRoot, 1.1f, 0.2f).SetEase(Ease::InQuad))
        .Append(Tweens::Scale(*_animationRoot, 1, 0.3f).SetEase(Ease::OutBack))
        .SetLoops(-1)
        .SetUnscaled()
        .SetId(_animationRoot);
}

void MapButtonBase::KillTweens() {
    Tweens::Kill(this);
    if (!_animationRoot) return;
    Tweens::Kill(_animationRoot);
    _animationRoot->SetLocalScale(Vector3::One);
}

void MapButtonBase::OnDestroy() { KillTweens(); }

}  // namespace city
