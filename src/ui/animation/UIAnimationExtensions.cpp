/*
 * Shows and hides canvas groups, texts and transforms by tweening alpha and scale towards 1 or 0.
 * Each show and hide pair shares one helper or mirrors its partner, differing in the end value and
 * in the ease: OutBack overshoots on the way in, InBack pulls back first on the way out. The
 * canvas group helper returns its sequence, so a caller can add to it.
 */
#include "ui/animation/UIAnimationExtensions.h"

#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"

namespace ui::UIAnimationExtensions {

using engine::Ease;
using engine::Sequence;
namespace Tweens = engine::Tweens;

namespace {

/// Tweens alpha and scale to 1, or both to 0.
Sequence MoveCanvasGroup(engine::CanvasGroup& group, float end, Ease ease, float delay, float time, bool animated,
                         bool onlyAlpha) {
    // Must come before the new sequence takes the same id, or it would be killed as well.
    Tweens::Kill(group);
    Sequence sequence = Sequence::New().SetUnscaled().SetId(group).LinkTo(&group).Wait(delay);
    if (!animated) {
        // Even without animation the change goes through the sequence, so that the delay still
        // counts.
        return sequence.Call(&group, [&group, end, onlyAlpha] {
            group.SetAlpha(end);
            if (!onlyAlpha) group.GetTransform().SetLocalScale(engine::Vector3::One * end);
        });
    }
    sequence.Append(Tweens::Fade(group, end, time).SetEase(ease));
    // Appended rather than joined, so the scale waits for the fade: with a time of 0.2 the whole
    // takes 0.4 s after the delay.
    if (!onlyAlpha) sequence.Append(Tweens::Scale(group.GetTransform(), end, time).SetEase(ease));
    return sequence;
}

void MoveText(engine::Text& text, float end, Ease ease, float time, bool animated) {
    Tweens::Fade(text, end, animated ? time : 0).SetEase(ease).SetUnscaled().SetId(text);
    if (animated)
        Tweens::Scale(text.GetTransform(), end, time).SetEase(ease).SetUnscaled();
    else
        text.GetTransform().SetLocalScale(engine::Vector3::One * end);
}

}  // namespace

Sequence ShowCanvasGroup(engine::CanvasGroup& canvasGroup, float delay, float time, bool animated, bool onlyApha) {
    return MoveCanvasGroup(canvasGroup, 1, Ease::OutBack, delay, time, animated, onlyApha);
}
Sequence HideCanvasGroup(engine::CanvasGroup& canvasGroup, float delay, float time, bool animated, bool onlyApha) {
    return MoveCanvasGroup(canvasGroup, 0, Ease::InBack, delay, time, animated, onlyApha);
}

void BounceCanvasGroup(engine::CanvasGroup& canvasGroup, float maxScale, float minScale, float delay, float time,
                       bool animated) {
    // The outer sequence has already waited, so the bounce inside gets a delay of 0.
    auto show = [&group = canvasGroup, maxScale, minScale, time, animated] {
        if (animated) {
            LightBounce(group.GetTransform(), 1, maxScale, minScale, 0, time);
            // Lasts as long as the bounce's first two steps at normal game speed: with a time of
            // 0.2, the fade takes 0.4 s and the bounce 0.5 s.
            Tweens::Fade(group, 1, 2 * time).SetEase(Ease::OutBack).SetUnscaled().SetId(group);
        } else {
            group.GetTransform().SetLocalScale(engine::Vector3::One);
            group.SetAlpha(1);
        }
    };
    Sequence::New().SetId(canvasGroup).Wait(delay).Call(&canvasGroup, show);
}

void LightBounce(engine::Transform& target, int times, float maxScale, float minScale, float delay, float time,
                 std::function<void()> callback) {
    Sequence sequence = Sequence::New()
                            .Wait(delay)
                            .Append(Tweens::Scale(target, maxScale, time).SetEase(Ease::OutQuad))
                            .Append(Tweens::Scale(target, minScale, time).SetEase(Ease::InQuad))
                            .Append(Tweens::Scale(target, 1, time / 2).SetEase(Ease::OutQuad));
    if (callback) sequence.Call(&target, std::move(callback));
    // The loops repeat the whole sequence, wait and callback included. With a delay of 0.5 and a
    // time of 0.15, a round takes 0.5 + 0.15 + 0.15 + 0.075 = 0.875 s, and three rounds take 2.625
    // s.
    sequence.SetLoops(times).SetId(target).LinkTo(&target);
}

void ShowText(engine::Text& text, float time, bool animated) { MoveText(text, 1, Ease::OutBack, time, animated); }
void HideText(engine::Text& text, float time, bool animated) { MoveText(text, 0, Ease::InBack, time, animated); }

void ShowTransform(engine::Transform& target, float time) {
    Tweens::Scale(target, 1, time).SetEase(Ease::OutBack).SetUnscaled();
}
void HideTransform(engine::Transform& target, float time) {
    Tweens::Scale(target, 0, time).SetEase(Ease::InBack).SetUnscaled();
}

}  // namespace ui::UIAnimationExtensions
