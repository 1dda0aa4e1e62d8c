/*
 * Runs the tweens that open and close a question window together with its shade and canvas group.
 * Closing cancels an opening in progress through the shared id.
 */
#include "cloud/screens/QuestionMotion.h"

#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "game/hud/screens/ScreenMotion.h"

namespace cloud {

namespace Tweens = engine::Tweens;

static constexpr float duration = 0.3f;

void QuestionMotion::AnimateIn(const engine::Object* screen, engine::Image& shade, engine::CanvasGroup& group,
                               engine::Transform& window) {
    group.SetInteractable(false);
    // The target is the alpha that the shade has now, so it fades from 0 to the value set in its
    // layout.
    Tweens::Fade(shade, shade.Alpha(), duration).From(0.0f).SetUnscaled().SetId(screen);
    game::ScreenMotion::FadeIn(screen, group, duration);
    game::ScreenMotion::PopIn(screen, window, duration).OnComplete(&group, [&group] { group.SetInteractable(true); });
}

engine::Tween QuestionMotion::AnimateOut(const engine::Object* screen, engine::Image& shade, engine::CanvasGroup& group,
                                         engine::Transform& window) {
    // Comes first, because the new tweens use the same id and would be killed with the old ones.
    Tweens::Kill(screen);
    Tweens::Fade(shade, 0, duration).SetUnscaled().SetId(screen);
    Tweens::Fade(group, 0, duration).SetEase(engine::Ease::OutExpo).SetUnscaled().SetId(screen);
    return Tweens::Scale(window, 0, duration).SetUnscaled().SetId(screen);
}

}  // namespace cloud
