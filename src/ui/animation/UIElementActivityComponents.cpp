/*
 * Switches an element between shown and hidden, at once or with a delayed fade and scale. The base
 * class runs the order of steps and keeps the state; subclasses supply the fade for their kind of
 * content. The tweens have the component as id, so a new switch can replace a running one.
 */
#include "ui/animation/UIElementActivityComponents.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/Sequence.h"
#include "engine/tween/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"

namespace ui {

using engine::Ease;
using engine::Sequence;
namespace Tweens = engine::Tweens;

REGISTER_TYPE(UICanvasGroupActivityComponent)
REGISTER_TYPE(UIGraphicActivityComponent)

void UIElementActivityBaseComponent::SetActive(bool active, bool animated, bool force) {
    if (active == _isActive && !force) return;
    _isActive = active;
    // Without this, a hide still under way would end by deactivating an element that has just been
    // shown again.
    Tweens::Kill(*this);
    if (animated) return active ? Show() : Hide();
    Owner().SetActive(active);
    GetTransform().SetLocalScale(active ? engine::Vector3::One : engine::Vector3::Zero);
    // Finishing the zero-length fade applies the alpha right away.
    FadeContent(active ? 1 : 0, 0).Finish();
}

void UIElementActivityBaseComponent::Show() {
    Sequence::New()
        .Wait(_delay)
        .Call(this, [this] { Owner().SetActive(true); })
        .Append(FadeContent(1, _duration))
        .Join(Tweens::Scale(GetTransform(), 1, _duration).SetEase(Ease::OutBack))
        .SetUnscaled()
        .SetId(this)
        .LinkTo(this);
}

void UIElementActivityBaseComponent::Hide() {
    Sequence::New()
        .Wait(_delay)
        .Append(FadeContent(0, _duration))
        .Join(Tweens::Scale(GetTransform(), 0, _duration).SetEase(Ease::InBack))
        .Call(this, [this] { Owner().SetActive(false); })
        .SetUnscaled()
        .SetId(this)
        .LinkTo(this);
}

engine::Tween UICanvasGroupActivityComponent::FadeContent(float alpha, float duration) {
    return Tweens::Fade(*_content, alpha, duration);
}
engine::Tween UIGraphicActivityComponent::FadeContent(float alpha, float duration) {
    return Tweens::Fade(*_content, alpha, duration);
}

}  // namespace ui
