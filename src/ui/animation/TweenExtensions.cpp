/*
 * Builds tweens that show, hide, pulse, shake and fly UI elements. A Fadeable wraps different
 * kinds of element behind one transform, one fade function and one id, so the show and hide
 * presets need no case for each kind. The presets return their tweens in a PresetTweens under that
 * id, while the pulses and shakes return a sequence whose id is the transform. Several functions
 * read the element's current position or scale when called and use it as the resting state, so
 * call them while the element is at rest.
 */
#include "ui/animation/TweenExtensions.h"

#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "framework/extensions/Chance.h"
#include "ui/controls/IZephraUi.h"

#include <array>

namespace ui {

namespace Tweens = engine::Tweens;

// The fade function holds a reference to the graphic, so the graphic must outlive every copy of
// it. The same goes for the other two constructors.
Fadeable::Fadeable(engine::Graphic& graphic)
    : Place(graphic.GetTransform()),
      FadeTo([&graphic](float alpha, float seconds) { return Tweens::Fade(graphic, alpha, seconds); }),
      Id(graphic) {}
Fadeable::Fadeable(engine::CanvasGroup& group)
    : Place(group.GetTransform()),
      FadeTo([&group](float alpha, float seconds) { return Tweens::Fade(group, alpha, seconds); }),
      Id(group) {}
Fadeable::Fadeable(IZephraUi& control)
    : Place(control.GetTransform()),
      FadeTo([&control](float alpha, float seconds) { return TweenExtensions::Fade(control, alpha, seconds); }),
      Id(control) {}

// The loop also reaches the members a preset left out, so it relies on an empty tween accepting
// these calls.
PresetTweens& PresetTweens::SetId(const engine::TweenId& id) {
    for (engine::Tween* tween : {&Move, &Fade, &Scale}) tween->SetId(id);
    return *this;
}
PresetTweens& PresetTweens::SetUnscaled() {
    for (engine::Tween* tween : {&Move, &Fade, &Scale}) tween->SetUnscaled();
    return *this;
}

namespace TweenExtensions {
namespace {

constexpr float Smallest = 0.1f;  // the start scale of something that grows from nothing

/// Makes one step of an oscillation: a scale or a rotation by `offset`.
using Swing = Tween (*)(Transform& target, float offset, float seconds);
// Swings around a scale of 1, not around the target's current scale: an offset of 0.1 gives 1.1,
// and -0.1 gives 0.9.
Tween Pulse(Transform& target, float offset, float seconds) { return Tweens::Scale(target, 1 + offset, seconds); }
Tween Shake(Transform& target, float offset, float seconds) {
    // The angles are absolute, so a shake also brings the x and y rotation to 0.
    return Tweens::EulerAngles(target, {0, 0, offset}, seconds);
}

// Appends one full swing: out to the offset, back to the centre, out to the opposite side and
// back. OutSine slows down towards each extreme and InSine speeds up towards the centre, which
// together follow a sine wave. Ending at the centre lets the next swing join on without a jump.
void AppendSwing(Sequence& sequence, Transform& target, Swing swing, float offset, const std::array<float, 4>& speeds) {
    sequence.Append(swing(target, offset, speeds[0]).SetEase(Ease::OutSine))
        .Append(swing(target, 0, speeds[1]).SetEase(Ease::InSine))
        .Append(swing(target, -offset, speeds[2]).SetEase(Ease::OutSine))
        .Append(swing(target, 0, speeds[3]).SetEase(Ease::InSine));
}

Sequence SwingInfinite(Transform& target, Swing swing, float value, float speed) {
    Sequence sequence = Sequence::New();
    AppendSwing(sequence, target, swing, value, {speed, speed, speed, speed});
    return sequence.SetLoops(-1).SetId(target).LinkTo(&target);
}

// Appends `loops` swings whose size and step times change along the way. The size is fixed within
// a swing, while the time changes with each step. With no loops the body is skipped, so nothing is
// divided by zero and the sequence stays empty.
Sequence SwingLoops(Transform& target, Swing swing, float value, float minSpeed, float maxSpeed, int loops,
                    float startingLerp) {
    startingLerp = engine::Clamp01(startingLerp);
    // Maps progress from 0..1 to startingLerp..1. With a startingLerp of 0.5, a value of 10 and
    // two loops, the swings reach 5 and then 7.5.
    auto rise = [=](float part) { return startingLerp + (1 - startingLerp) * part; };
    Sequence sequence = Sequence::New();
    for (int i = 0; i < loops; ++i) {
        std::array<float, 4> speeds;
        for (int step = 0; step < 4; ++step) {
            // Progress counted in steps: with two loops, the first step of the second is 4 / 8 =
            // 0.5. With a startingLerp of 0, times from 0.1 to 0.3 then give 0.2 s.
            float part = static_cast<float>(4 * i + step) / static_cast<float>(4 * loops);
            speeds[static_cast<std::size_t>(step)] = engine::Lerp(minSpeed, maxSpeed, rise(part));
        }
        AppendSwing(sequence, target, swing, rise(static_cast<float>(i) / static_cast<float>(loops)) * value, speeds);
    }
    return sequence.SetId(target).LinkTo(&target);
}

}  // namespace

PresetTweens Show(const Fadeable& target, const Vector3& shift, float duration, Ease ease, float delay) {
    // This is where the move ends. If another move were still running, its midway point would be
    // taken as the resting place.
    Vector3 place = target.Place.LocalPosition();
    return PresetTweens{
        .Move = Tweens::LocalPosition(target.Place, place, duration).From(place + shift).SetEase(ease).SetDelay(delay),
        .Fade = target.FadeTo(1, duration).From(0).SetEase(ease).SetDelay(delay)}
        .SetId(target.Id);
}

PresetTweens Hide(const Fadeable& target, const Vector3& shift, float duration, Ease ease, float delay) {
    Vector3 place = target.Place.LocalPosition();
    // Binds the transform itself and copies the position, so the callback doesn't depend on the
    // Fadeable, which may be a temporary that is gone when the tween completes. Putting the
    // position back lets a later Show read the right resting place.
    auto goBack = [&transform = target.Place, place] { transform.SetLocalPosition(place); };
    return PresetTweens{.Move = Tweens::LocalPosition(target.Place, place + shift, duration)
                                    .SetEase(ease)
                                    .SetDelay(delay)
                                    .OnComplete(&target.Place, goBack),
                        .Fade = target.FadeTo(0, duration).SetEase(ease).SetDelay(delay)}
        .SetId(target.Id);
}

// Takes move and scale from the transform overload, which sets no id itself, then adds the fade
// and puts all three under the target's id.
PresetTweens ShowFrom(const Fadeable& target, const Vector3& position, float duration, Ease ease, float delay) {
    PresetTweens tweens = ShowFrom(target.Place, position, duration, ease, delay);
    tweens.Fade = target.FadeTo(1, duration).From(0).SetEase(ease).SetDelay(delay);
    return tweens.SetId(target.Id);
}

PresetTweens ShowFrom(Transform& target, const Vector3& position, float duration, Ease ease, float delay) {
    return {.Move = Tweens::LocalPosition(target, target.LocalPosition(), duration)
                        .From(position)
                        .SetEase(ease)
                        .SetDelay(delay),
            .Scale = Tweens::Scale(target, target.LocalScale(), duration).From(Smallest).SetEase(ease).SetDelay(delay)};
}

PresetTweens ShowBounce(const Fadeable& target, float duration, float maxScale, float delay) {
    // Bounce gives its sequence the transform as id; the SetId at the end replaces it, so that
    // fade and scale can be found under the same one.
    return PresetTweens{.Fade = target.FadeTo(1, duration).From(0).SetEase(Ease::OutQuad).SetDelay(delay),
                        .Scale = Bounce(target.Place, Smallest, maxScale, duration, 0.5f, delay)}
        .SetId(target.Id);
}

// Both curves start gently: InExpo keeps the element nearly opaque for much of the time, while
// InBack swells it a little before it shrinks.
PresetTweens HideBounce(const Fadeable& target, float duration) {
    return PresetTweens{.Fade = target.FadeTo(0, duration).SetEase(Ease::InExpo),
                        .Scale = Tweens::Scale(target.Place, Smallest, duration).SetEase(Ease::InBack)}
        .SetId(target.Id);
}

// Ends at a scale of 1 whatever the scale was before. OutBounce reaches 1 early and rebounds from
// it a few times, like something landing.
PresetTweens ShowDrop(const Fadeable& target, float duration, float scaleFrom, float delay) {
    return PresetTweens{
        .Fade = target.FadeTo(1, duration).From(0).SetEase(Ease::OutCubic).SetDelay(delay),
        .Scale = Tweens::Scale(target.Place, 1, duration).From(scaleFrom).SetEase(Ease::OutBounce).SetDelay(delay)}
        .SetId(target.Id);
}

PresetTweens Shade(const Fadeable& target, float duration, float scaleTo, float delay) {
    Vector3 scale = target.Place.LocalScale();
    // Runs when the equally long fade is done too, so the jump back to the old scale happens on a
    // transparent element.
    auto shrinkBack = [&transform = target.Place, scale] { transform.SetLocalScale(scale); };
    return PresetTweens{.Fade = target.FadeTo(0, duration).SetEase(Ease::OutCubic).SetDelay(delay),
                        .Scale = Tweens::Scale(target.Place, scaleTo, duration)
                                     .SetEase(Ease::OutQuart)
                                     .SetDelay(delay)
                                     .OnComplete(&target.Place, shrinkBack)}
        .SetId(target.Id);
}

Tween Fade(IZephraUi& control, float alpha, float duration) {
    // The tween's target must be an engine object, which the control interface doesn't show by its
    // type. The cast finds it at run time and gives null for a control that isn't one.
    return Tweens::New(
               dynamic_cast<engine::Object*>(&control), [&control] { return engine::TweenValue(control.Alpha()); },
               [&control](const engine::TweenValue& value) { control.SetAlpha(static_cast<float>(value)); }, alpha,
               duration)
        .SetId(control);
}

Sequence FadeInfinite(engine::Graphic& target, float speed) {
    return Sequence::New()
        .Append(Tweens::Fade(target, 1, speed).SetEase(Ease::OutSine))
        .Append(Tweens::Fade(target, 0, speed).SetEase(Ease::InSine))
        .SetLoops(-1)
        .SetId(target)
        .LinkTo(&target);
}

// Both scales are absolute here, unlike in Bounce, and the end is `initialScale` rather than the
// scale found on the target.
Sequence BounceSimple(Transform& target, const engine::TweenValue& maxScale, float duration, float delay,
                      const Vector3& initialScale) {
    return Sequence::New()
        .Wait(delay)
        .Append(Tweens::Scale(target, static_cast<Vector3>(maxScale), duration / 2))
        .Append(Tweens::Scale(target, initialScale, duration / 2))
        .SetId(target)
        .LinkTo(&target);
}

Sequence Bounce(Transform& target, float minScale, float maxScale, float duration, float inPart, float delay) {
    // The scale must be read before the next line overwrites it. That line acts at once, so the
    // target stays small during the delay. For a scale of 2, a minScale of 0.1 and a maxScale of
    // 1.1, it starts at 0.1, peaks at 2.2 and ends at 2.
    Vector3 scale = target.LocalScale();
    target.SetLocalScale(Vector3::One * minScale);
    return Sequence::New()
        .Wait(delay)
        .Append(Tweens::Scale(target, scale * maxScale, duration * inPart).SetEase(Ease::InQuad))
        .Append(Tweens::Scale(target, scale, duration * (1 - inPart)).SetEase(Ease::OutBack))
        .SetId(target)
        .LinkTo(&target);
}

Sequence BounceInfinite(Transform& target, float value, float speed) {
    return SwingInfinite(target, Pulse, value, speed);
}
Sequence ShakeInfinite(Transform& target, float value, float speed) {
    return SwingInfinite(target, Shake, value, speed);
}
Sequence BounceLoops(Transform& target, float value, float minSpeed, float maxSpeed, int loops, float startingLerp) {
    return SwingLoops(target, Pulse, value, minSpeed, maxSpeed, loops, startingLerp);
}
Sequence ShakeLoops(Transform& target, float value, float minSpeed, float maxSpeed, int loops, float startingLerp) {
    return SwingLoops(target, Shake, value, minSpeed, maxSpeed, loops, startingLerp);
}

Tween FlyTo(Transform& target, const Vector3& end, float duration, float arcDirection, float arcFlexion) {
    // Zero means "choose for me", separately for the side and for the bend.
    if (arcDirection == 0) arcDirection = framework::FlipCoin() ? 1.0f : -1.0f;
    if (arcFlexion == 0) arcFlexion = framework::RandomBetween({0.03f, 0.3f});
    Vector3 start = target.Position();
    engine::Vector2 way = end.XY() - start.XY();
    // The way turned by a quarter, so direction 1 bends to the left of the flight. From (0, 0) to
    // (4, 0) with a flexion of 0.2, the middle point is (2, 0.2); the flexion is a distance and
    // doesn't grow with the way.
    engine::Vector2 side = engine::Vector2{-way.y * arcDirection, way.x * arcDirection}.Normalized();
    engine::Vector2 middle = start.XY() + way / 2 + side * arcFlexion;
    return Tweens::Path(target, start, {middle.x, middle.y, start.z}, end, duration).SetId(target);
}

}  // namespace TweenExtensions
}  // namespace ui
