#pragma once

#include "engine/maths/Vector.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/Tween.h"

#include <functional>

namespace engine {
class CanvasGroup;
class Graphic;
class Transform;
}  // namespace engine

namespace ui {

class IZephraUi;

/// Anything that can be faded and moved as one: a graphic, a canvas group, a control. It is the id of its tweens.
struct Fadeable {
    Fadeable(engine::Graphic& graphic);
    Fadeable(engine::CanvasGroup& group);
    Fadeable(IZephraUi& control);

    engine::Transform& Place;
    std::function<engine::Tween(float alpha, float seconds)> FadeTo;
    engine::TweenId Id;
};

/// The tweens of one show or hide, all of the same length. A property that doesn't change has no tween.
struct PresetTweens {
    engine::Tween Move, Fade, Scale;

    PresetTweens& SetId(const engine::TweenId& id);
    PresetTweens& SetUnscaled();
};

/// Preset UI animations, in game time.
namespace TweenExtensions {

using engine::Ease;
using engine::Sequence;
using engine::Transform;
using engine::Tween;
using engine::Vector3;

// Showing and hiding. The element's current position and scale are taken as its shown state.

/// Shows the target, moving in from its position plus `shift`.
PresetTweens Show(const Fadeable& target, const Vector3& shift, float duration, Ease ease = Ease::Linear,
                  float delay = 0);
/// Hides the target while moving it by `shift`, then restores its position.
PresetTweens Hide(const Fadeable& target, const Vector3& shift, float duration, Ease ease = Ease::Linear,
                  float delay = 0);
/// Grows out of a local position.
PresetTweens ShowFrom(const Fadeable& target, const Vector3& position, float duration, Ease ease = Ease::Linear,
                      float delay = 0);  ///< unused
/// Overload for a transform without alpha.
PresetTweens ShowFrom(Transform& target, const Vector3& position, float duration, Ease ease = Ease::Linear,
                      float delay = 0);
PresetTweens ShowBounce(const Fadeable& target, float duration, float maxScale = 1.1f, float delay = 0);
PresetTweens HideBounce(const Fadeable& target, float duration);
/// Falls onto the screen.
PresetTweens ShowDrop(const Fadeable& target, float duration, float scaleFrom = 1.2f, float delay = 0);  ///< unused
/// Scales the target up while it fades out, then restores its scale.
PresetTweens Shade(const Fadeable& target, float duration, float scaleTo = 1.5f, float delay = 0);  ///< unused

Tween Fade(IZephraUi& control, float alpha, float duration);
/// Fades in and out in an endless loop.
Sequence FadeInfinite(engine::Graphic& target, float speed);  ///< unused

// Pulses. A single number is a uniform scale.

Sequence BounceSimple(Transform& target, const engine::TweenValue& maxScale, float duration, float delay = 0,
                      const Vector3& initialScale = Vector3::One);
/// Scales from `minScale` to `maxScale` times the current scale in the fraction `inPart` of the time, then back to the
/// current scale.
Sequence Bounce(Transform& target, float minScale, float maxScale, float duration, float inPart = 0.5f,
                float delay = 0);
/// Endless pulse of the scale by plus and minus `value`; `speed` is the seconds of each of its four steps.
Sequence BounceInfinite(Transform& target, float value, float speed);
/// Endless rotation by plus and minus `value` degrees.
Sequence ShakeInfinite(Transform& target, float value, float speed);  ///< unused
/// Finite versions. The amplitude grows from the fraction `startingLerp` of `value`, and the step time changes from one
/// speed to the other.
Sequence BounceLoops(Transform& target, float value, float minSpeed, float maxSpeed, int loops,
                     float startingLerp = 0);  ///< unused
Sequence ShakeLoops(Transform& target, float value, float minSpeed, float maxSpeed, int loops,
                    float startingLerp = 0);  ///< unused

/// Flies in an arc to a world position. A direction of -1 or 1 selects the arc's side; 0 makes the side or the bend
/// random.
Tween FlyTo(Transform& target, const Vector3& end, float duration, float arcDirection = 0, float arcFlexion = 0);

/// Kills the tween and resets the handle; false when there was none.
template <class Handle>
bool TryKill(Handle& tween) {  ///< unused
    if (!tween) return false;
    tween.Kill();
    tween = {};
    return true;
}

}  // namespace TweenExtensions
}  // namespace ui
