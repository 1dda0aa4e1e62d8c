/*
 * Builds tweens for the look of UI graphics, sprites and materials. Each function pairs a way to
 * read the current value with a way to write a new one, and hands both to To or New with the end
 * value and the duration. To serves where a getter and setter exist without further arguments; the
 * others pass lambdas.
 */
#include "engine/tween/LookTweens.h"

#include "engine/materials/Material.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/MeshEffects.h"

namespace engine::Tweens {

Tween Fade(CanvasGroup& target, float end, float seconds) {
    return To<&CanvasGroup::Alpha, &CanvasGroup::SetAlpha>(target, end, seconds);
}
Tween Fade(Graphic& target, float end, float seconds) {
    return To<&Graphic::Alpha, &Graphic::SetAlpha>(target, end, seconds);
}
Tween Fade(Shadow& target, float end, float seconds) {
    return To<&Shadow::Alpha, &Shadow::SetAlpha>(target, end, seconds);
}
Tween Fade(SpriteRenderer& target, float end, float seconds) {
    // Color is a plain field here, so lambdas stand in for the getter and setter. They hold the
    // target's address, not a copy, and write only the alpha.
    return New(
        &target, [target = &target] { return target->Color.a; },
        [target = &target](const TweenValue& alpha) { target->Color.a = static_cast<float>(alpha); }, end, seconds);
}

Tween Tint(Graphic& target, const Color& end, float seconds) {
    return To<&Graphic::Color, &Graphic::SetColor>(target, end, seconds);
}
Tween Tint(SpriteRenderer& target, const Color& end, float seconds) {
    return New(
        &target, [target = &target] { return target->Color; },
        [target = &target](const TweenValue& color) { target->Color = static_cast<Color>(color); }, end, seconds);
}
Tween Tint(Material& target, ShaderProperty property, const Color& end, float seconds) {
    // The property is copied into both lambdas, since the parameter ends with this call, while the
    // material is held by address.
    return New(
        &target, [=, target = &target] { return target->GetColor(property); },
        [=, target = &target](const TweenValue& color) { target->SetColor(property, static_cast<Color>(color)); }, end,
        seconds);
}

Tween Fill(Image& target, float end, float seconds) {
    return To<&Image::FillAmount, &Image::SetFillAmount>(target, end, seconds);
}
Tween Value(Material& target, ShaderProperty property, float end, float seconds) {
    // The cast picks the number out of the TweenValue, as the colour is picked in Tint.
    return New(
        &target, [=, target = &target] { return target->GetFloat(property); },
        [=, target = &target](const TweenValue& value) { target->SetFloat(property, static_cast<float>(value)); }, end,
        seconds);
}

}  // namespace engine::Tweens
