/*
 * Builds the small scale and fade animations that the states combine into their show and hide, and
 * switches the star slots. SetStars and Play act at once; the other functions return an animation,
 * and those that need a start value set it in a callback inside the sequence, so building one
 * early does not disturb the screen. FillStars relies on SetStars having switched the earned star
 * objects on, because it animates only their scale.
 */
#include "meta/events/elements/ElementTweens.h"

#include "engine/scene/SceneObject.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"

#include <cstddef>

namespace events {

using engine::Ease;
using engine::Sequence;
namespace Tweens = engine::Tweens;

using engine::Vector3;

// With 0.15 for both times, the target has zero scale from time 0, starts to grow at 0.15 s and is
// full at 0.3 s.
Sequence ElementTweens::PopIn(engine::Transform& target, float seconds, float delay, float endScale) {
    return Sequence::New()
        .Call(&target, [&target] { target.SetLocalScale(Vector3::Zero); })
        .Insert(delay, Tweens::Scale(target, endScale, seconds).SetEase(Ease::OutBack));
}

// Starts from the current scale and leaves the target at 0, so a later show has to set the scale
// again, as PopIn does.
engine::Tween ElementTweens::PopOut(engine::Transform& target, float seconds) {
    return Tweens::Scale(target, 0, seconds).SetEase(Ease::InBack);
}

Sequence ElementTweens::FadeIn(engine::CanvasGroup& target, float seconds, float delay) {
    return Sequence::New()
        .Call(&target, [&target] { target.SetAlpha(0); })
        .Insert(delay, Tweens::Fade(target, 1, seconds).SetEase(Ease::OutSine));
}

Sequence ElementTweens::ShowTooltip(engine::Text& tooltip) {
    return Sequence::New()
        .Call(&tooltip, [&tooltip] { tooltip.SetAlpha(0); })
        .Append(PopIn(tooltip.GetTransform(), Duration))
        .Join(Tweens::Fade(tooltip, 1, Duration));
}

Sequence ElementTweens::HideTooltip(engine::Text& tooltip) {
    return Sequence::New().Append(PopOut(tooltip.GetTransform(), Duration)).Join(Tweens::Fade(tooltip, 0, Duration));
}

// Stars.

static float StarDelay(std::size_t slot) { return 0.15f + 0.1f * static_cast<float>(slot); }

static Sequence SpringIn(engine::Transform& star, std::size_t slot) {
    return Sequence::New()
        .Call(&star, [&star] { star.SetLocalScale(Vector3::Zero); })
        .Insert(StarDelay(slot), Tweens::Scale(star, 1, 1.5f).SetEase(Ease::OutElastic));
}

void ElementTweens::SetStars(const Stars& emptyStars, const Stars& stars, const Effects& effects, int earned) {
    for (std::size_t i = 0; i < stars.size(); ++i) {
        // Compares by value across signed and unsigned, so a negative count earns nothing instead
        // of wrapping to a huge number.
        const bool isEarned = std::cmp_less(i, earned);
        emptyStars[i]->Owner().SetActive(!isEarned);
        stars[i]->Owner().SetActive(isEarned);
        effects[i]->Owner().SetActive(false);
    }
}

Sequence ElementTweens::FillStars(const Stars& emptyStars, const Stars& stars, const Effects& effects, int earned) {
    Sequence fill = Sequence::New();
    for (std::size_t i = 0; i < stars.size() && std::cmp_less(i, earned); ++i) {
        engine::SceneObject& empty = emptyStars[i]->Owner();
        game::Vfx& effect = *effects[i];
        // SetStars has hidden this empty slot, so it is switched on again to stay visible until
        // the star has grown over it. Slot 2 starts at 0.35 s, loses its empty star at 0.65 s and
        // settles at 1.85 s.
        fill.CallAt(0, &empty, [&empty] { empty.SetActive(true); })
            .Insert(0, SpringIn(*stars[i], i))
            .CallAt(StarDelay(i), &effect, [&effect] { Play(effect); })
            .CallAt(StarDelay(i) + 0.3f, &empty, [&empty] { empty.SetActive(false); });
    }
    return fill;
}

Sequence ElementTweens::ShowEmptyStars(const Stars& emptyStars) {
    Sequence show = Sequence::New();
    for (std::size_t i = 0; i < emptyStars.size(); ++i) show.Insert(0, SpringIn(*emptyStars[i], i));
    return show;
}

void ElementTweens::Play(game::Vfx& effect) {
    effect.Owner().SetActive(true);
    effect.Play();
}

}  // namespace events
