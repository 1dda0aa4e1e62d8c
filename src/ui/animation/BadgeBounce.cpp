/*
 * Builds an endless sequence that holds a transform still, then scales it through four eased
 * steps.
 */
#include "ui/animation/BadgeBounce.h"

#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"

namespace ui {

engine::Sequence BadgeBounce(engine::Transform& target, BadgeBounceTimes times) {
    using engine::Ease;
    using engine::Tweens::Scale;
    // The wait leads each loop; with the default times a round lasts 2 + 0.65 = 2.65 seconds.
    return engine::Sequence::New()
        .Wait(2)
        .Append(Scale(target, 1.1f, times.Grow).SetEase(Ease::OutSine))
        .Append(Scale(target, 0.95f, times.Shrink).SetEase(Ease::InOutSine))
        .Append(Scale(target, 1.05f, times.Rebound).SetEase(Ease::InOutSine))
        .Append(Scale(target, 1, times.Settle).SetEase(Ease::InOutSine))
        .SetLoops(-1)
        .SetUnscaled()
        .LinkTo(&target);
}

}  // namespace ui
