/*
 * Builds each pop animation from a fade and a scale tween that share the view as id, so a new
 * animation replaces both halves of the old one. Callers get the scale tween because the fade
 * never outlasts it.
 */
#include "meta/home/conversations/PopTweens.h"

#include "engine/scene/Transform.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"

namespace home {

using engine::Ease;
namespace Tweens = engine::Tweens;

engine::Tween PopIn(engine::Component& view, engine::CanvasGroup& group, float duration, float delay) {
    Tweens::Kill(&view);
    Tweens::Fade(group, 1, duration / 2).SetDelay(delay).SetUnscaled().SetId(&view);
    return Tweens::Scale(view.GetTransform(), 1, duration)
        .SetEase(Ease::OutBack)
        .SetDelay(delay)
        .SetUnscaled()
        .SetId(&view);
}

engine::Tween PopOut(engine::Component& view, engine::CanvasGroup& group, float duration, float delay) {
    Tweens::Kill(&view);
    // The added half makes both tweens end together: with duration 0.3 and delay 2, the scale runs
    // from 2 to 2.3 s and the fade from 2.15 to 2.3 s.
    Tweens::Fade(group, 0, duration / 2).SetDelay(delay + duration / 2).SetUnscaled().SetId(&view);
    return Tweens::Scale(view.GetTransform(), 0, duration)
        .SetEase(Ease::InBack)
        .SetDelay(delay)
        .SetUnscaled()
        .SetId(&view);
}

void Collapse(engine::Component& view, engine::CanvasGroup& group) {
    // A tween left running would overwrite the zeros set below.
    Tweens::Kill(&view);
    view.GetTransform().SetLocalScale(engine::Vector3::Zero);
    group.SetAlpha(0);
}

}  // namespace home
