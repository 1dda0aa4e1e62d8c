/*
 * Fades a graphic by tweening a property of its own material, which Awake must have created before
 * Show or Hide is called. Each call builds a new sequence of delay, fade, delay and callback.
 * Sequences of several calls can overlap, so _isWanted holds the latest request, and the delayed
 * steps check it before they switch the graphic on or off.
 */
#include "ui/controls/images/UIShadow.h"

#include "engine/data/Types.h"
#include "engine/tween/LookTweens.h"
#include "engine/tween/Sequence.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"

namespace ui {

using engine::Ease;
using engine::Sequence;
namespace Tweens = engine::Tweens;

REGISTER_TYPE(UIShadow)
REGISTER_ALIAS("UiShadow", UIShadow)

static const engine::ShaderProperty& Fade() {
    // Built on first use and then shared by all shadows.
    static const engine::ShaderProperty fade("_Fade");
    return fade;
}

void UIShadow::Awake() {
    const engine::Material* shared = _shadow->Material();
    _material = shared ? &shared->Copy() : &engine::Material::New("ScreenShadow");
    _shadow->SetMaterial(_material.Get());
}
void UIShadow::OnDestroy() { Destroy(_material.Get()); }

void UIShadow::Show(std::function<void()> callback, float preDelay, float postDelay) {
    _isWanted = true;
    // Runs after the first delay; until then the shadow keeps its present look.
    auto begin = [this] {
        if (!_isWanted) return;  // hidden again during the delay
        _material->SetFloat(Fade(), 0);
        _shadow->SetEnabled(true);
    };
    Sequence sequence = Sequence::New()
                            .Wait(preDelay)
                            .Call(this, begin)
                            .Append(Tweens::Value(*_material, Fade(), 1, _fadeDuration).SetEase(Ease::OutSine))
                            .Wait(postDelay)
                            .SetUnscaled()
                            .LinkTo(this);
    // Added last, so it follows the fade and both delays: with 0.2 and 0.3 around the default fade
    // of 0.5, it comes after 1 second.
    if (callback) sequence.Call(std::move(callback));
}

void UIShadow::Hide(std::function<void()> callback, float preDelay, float postDelay) {
    constexpr float duration = 0.55f;
    // The next screen may ask for the shadow again before this has ended.
    auto end = [this] {
        if (!_isWanted) _shadow->SetEnabled(false);
    };
    _isWanted = false;
    // Unlike in Show, this happens before the first delay, so the shadow is at full strength while
    // it waits, even if it was off before.
    _material->SetFloat(Fade(), 1);
    _shadow->SetEnabled(true);
    Sequence sequence = Sequence::New()
                            .Wait(preDelay)
                            .Append(Tweens::Value(*_material, Fade(), 0, duration).SetEase(Ease::InSine))
                            .Wait(postDelay)
                            .Call(this, end)
                            .SetUnscaled()
                            .LinkTo(this);
    // Runs after `end`, so the graphic is already off by then unless it is wanted again.
    if (callback) sequence.Call(std::move(callback));
}

void UIShadow::Enable(bool on) {
    // Touches only the group's alpha: a running fade, its callback and _isWanted are unaffected.
    if (_canvasGroup) _canvasGroup->SetAlpha(on ? 1.0f : 0.0f);
}

}  // namespace ui
