#pragma once

#include "engine/core/Vector.h"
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

/// Ready-made movements of the user interface, in game time.
namespace TweenExtensions {

using engine::Ease;
using engine::Sequence;
using engine::Transform;
using engine::Tween;
using engine::Vector3;

// Showing and hiding. The element's current position and scale are taken as its shown state.

/// From a place that is shifted.
PresetTweens Show(const Fadeable& target, const Vector3& shift, float duration, Ease ease = Ease::Linear,
                  float delay = 0);
/// Away by the shift; hidden, it goes back to its place.
PresetTweens Hide(const Fadeable& target, const Vector3& shift, float duration, Ease ease = Ease::Linear,
                  float delay = 0);
/// Grows out of a local position.
PresetTweens ShowFrom(const Fadeable& target, const Vector3& position, float duration, Ease ease = Ease::Linear,
                      float delay = 0);
/// The same for a transform without alpha.
PresetTweens ShowFrom(Transform& target, const Vector3& position, float duration, Ease ease = Ease::Linear,
                      float delay = 0);
PresetTweens ShowBounce(const Fadeable& target, float duration, float maxScale = 1.1f, float delay = 0);
PresetTweens HideBounce(const Fadeable& target, float duration);
/// Falls onto the screen.
PresetTweens ShowDrop(const Fadeable& target, float duration, float scaleFrom = 1.2f, float delay = 0);
/// Grows and dissolves; hidden, it has its scale back.
PresetTweens Shade(const Fadeable& target, float duration, float scaleTo = 1.5f, float delay = 0);

Tween Fade(IZephraUi& control, float alpha, float duration);
/// In and out, for ever.
Sequence FadeInfinite(engine::Graphic& target, float speed);

// Pulses. A single number is a scale in all directions.

Sequence BounceSimple(Transform& target, const engine::TweenValue& maxScale, float duration, float delay = 0,
                      const Vector3& initialScale = Vector3::One);
/// From `minScale` to a multiple of the present scale, which takes the part `inPart` of the time, and back to it.
Sequence Bounce(Transform& target, float minScale, float maxScale, float duration, float inPart = 0.5f,
                float delay = 0);
/// Larger and smaller by `value`, `speed` seconds for each of the four steps.
Sequence BounceInfinite(Transform& target, float value, float speed);
/// To both sides by `value` degrees.
Sequence ShakeInfinite(Transform& target, float value, float speed);
/// The same for a while, growing from the part `startingLerp` of the value; the steps change from one speed to the
/// other.
Sequence BounceLoops(Transform& target, float value, float minSpeed, float maxSpeed, int loops, float startingLerp = 0);
Sequence ShakeLoops(Transform& target, float value, float minSpeed, float maxSpeed, int loops, float startingLerp = 0);

/// In an arc to a place in the world. The direction is -1 or 1 for its side; 0 leaves side or bend to chance.
Tween FlyTo(Transform& target, const Vector3& end, float duration, float arcDirection = 0, float arcFlexion = 0);

/// Ends the tween and lets go of it; false when there was none.
template <class Handle>
bool TryKill(Handle& tween) {
    if (!tween) return false;
    tween.Kill();
    tween = {};
    return true;
}

}  // namespace TweenExtensions
}  // namespace ui
