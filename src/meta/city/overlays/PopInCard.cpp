/*
 * Builds the tweens that grow a card and its elements into view and shrink the card away, leaving
 * it to the caller to kill running ones through the shared id.
 */
#include "meta/city/overlays/PopInCard.h"

#include "engine/scene/Transform.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "game/core/data/GameSettings.h"

namespace city {

using engine::Ease;
namespace Tweens = engine::Tweens;

engine::Sequence PopInCard::Show(engine::CanvasGroup& card, const engine::TweenId& id) {
    const game::GameSettings& settings = game::GameSettings::Instance();
    engine::Transform& body = card.GetTransform();
    // Hide fades the card to 0, so a card that is shown again needs its alpha back.
    card.SetAlpha(1);
    body.SetLocalScale(settings.OpenStartScale);
    return engine::Sequence::New()
        .Append(Tweens::Scale(body, settings.OpenScale1, settings.OpenScale1Time).SetEase(settings.OpenScale1Easing))
        .Append(Tweens::Scale(body, settings.OpenScale2, settings.OpenScale2Time).SetEase(settings.OpenScale2Easing))
        .SetUnscaled()
        .SetId(id);
}

engine::Tween PopInCard::ShowElement(engine::Transform& element, int step, const engine::TweenId& id) {
    const game::GameSettings& settings = game::GameSettings::Instance();
    // Zero scale is set at once, not by the tween, so the element stays unseen while its delay
    // runs.
    element.SetLocalScale(engine::Vector3::Zero);
    return Tweens::Scale(element, 1, settings.OpenElementTime)
        .SetDelay(static_cast<float>(step) * settings.OpenElementDelay)
        .SetEase(Ease::OutBack)
        .SetUnscaled()
        .SetId(id);
}

engine::Tween PopInCard::Hide(engine::CanvasGroup& card, const engine::TweenId& id) {
    // The fade takes 0.2 s and the scaling 0.3 s, so the scale tween is the one to wait for.
    Tweens::Fade(card, 0, 0.2f).SetUnscaled().SetId(id);
    return Tweens::Scale(card.GetTransform(), 0, 0.3f).SetEase(Ease::InSine).SetUnscaled().SetId(id);
}

}  // namespace city
