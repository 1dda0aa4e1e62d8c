/*
 * Turns changes of scale and alpha into tweens that the caller can still extend, for example with
 * a completion callback. Entrances set the start value at once, so the element is hidden during
 * the delay too, while exits start from whatever value it has. The button functions share the
 * button as id and kill that id first, so the latest call wins over an earlier one still waiting.
 */
#include "game/hud/screens/ScreenMotion.h"

#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/layout/RectTransform.h"
#include "game/core/data/GameSettings.h"
#include "ui/animation/TweenExtensions.h"
#include "ui/controls/buttons/ZephraButton.h"

namespace game {

using engine::Component;
using engine::Ease;
using engine::Object;
using engine::Tween;
namespace Tweens = engine::Tweens;

static Tween Play(Tween tween, const Object* owner, Ease ease, float delay) {
    return tween.SetEase(ease).SetDelay(delay).SetUnscaled().SetId(owner);
}

Tween ScreenMotion::PopIn(const Object* owner, const Component& element, float duration, float delay) {
    element.GetTransform().SetLocalScale(engine::Vector3::Zero);
    return Play(Tweens::Scale(element.GetTransform(), 1, duration), owner, Ease::OutBack, delay);
}
Tween ScreenMotion::PopOut(const Object* owner, const Component& element, float duration, float delay) {
    return Play(Tweens::Scale(element.GetTransform(), 0, duration), owner, Ease::InBack, delay);
}

Tween ScreenMotion::FadeIn(const Object* owner, engine::CanvasGroup& group, float duration) {
    group.SetAlpha(0);
    return Play(Tweens::Fade(group, 1, duration), owner, Ease::OutQuad, 0);
}
Tween ScreenMotion::FadeOut(const Object* owner, engine::CanvasGroup& group, float duration, float delay) {
    return Play(Tweens::Fade(group, 0, duration), owner, Ease::InQuad, delay);
}

void ScreenMotion::OfferLate(ui::ZephraButton& button, float duration, float delay) {
    Tweens::Kill(&button);
    button.Owner().SetActive(true);
    button.SetInteractable(false);
    button.SetAlpha(0);
    // Pressing becomes possible when the fade starts, not when it ends: with a delay of 3 and a
    // duration of 0.3, from second 3 on.
    Play(ui::TweenExtensions::Fade(button, 1, duration), &button, Ease::OutQuad, delay).OnStart(&button, [&button] {
        button.SetInteractable(true);
    });
}

void ScreenMotion::Withdraw(ui::ZephraButton& button, float duration) {
    Tweens::Kill(&button);
    // An inactive button has nothing to fade, so only its waiting tweens are stopped.
    if (button.Owner().IsActive()) Play(ui::TweenExtensions::Fade(button, 0, duration), &button, Ease::InQuad, 0);
}

void ScreenMotion::HoldBack(ui::ZephraButton& button) {
    // A waiting `OfferLate` would otherwise make the button interactable again later.
    Tweens::Kill(&button);
    button.Owner().SetActive(false);
    button.SetInteractable(false);
}

void ScreenMotion::MakeRoomForBanner(const Component& element, float lift) {
    if (!GameSettings::Instance().EnableBanner) return;
    engine::RectTransform& rect = RectOf(element);
    // Adds to the current position, so two calls with a lift of 100 raise the element by 200.
    rect.SetAnchoredPosition(rect.AnchoredPosition() + engine::Vector2{0, lift});
}

}  // namespace game
