/*
 * Fades the renderers of the shown skin by overriding their colour one by one. The current alpha
 * outlives a change of skin, so a new skin appears as faded as the old one.
 */
#include "meta/home/map/objects/SeeThroughMapObject.h"

#include "engine/data/Types.h"
#include "engine/render/Renderer.h"

namespace home {

// The skin is already active when this is called, so asking for active renderers finds them.
void SeeThroughMapObject::OnSkinShown(MapObjectSkin& skin) {
    const std::vector<engine::Renderer*> renderers = skin.GetRenderers(false);
    _renderers.assign(renderers.begin(), renderers.end());
    SetAlpha(_alpha);
}

void SeeThroughMapObject::SetAlpha(float alpha) {
    static const engine::ShaderProperty mainColor("_MainColor");
    _alpha = alpha;
    for (const auto& renderer : _renderers) {
        if (!renderer || renderer->Materials.empty() || !renderer->Materials.front()) continue;
        // The base is read from the material, not from the override, so repeated calls don't add
        // up: 0.5 in the material at alpha 0.4 gives 0.2 each time.
        const engine::Color base = renderer->Materials.front()->GetColor(mainColor);
        renderer->Properties.SetColor(mainColor, base.WithAlpha(base.a * alpha));
    }
}

void SeeThroughMapObject::SetVisible(bool visible, bool animate) {
    if (_visible == visible) return;
    _visible = visible;
    _visibleTween.Kill();
    const float alpha = visible ? 1 : _invisibleAlpha;
    if (!animate) return SetAlpha(alpha);
    _visibleTween =
        engine::Tweens::To<&SeeThroughMapObject::Alpha, &SeeThroughMapObject::SetAlpha>(*this, alpha, Duration)
            .SetEase(engine::Ease::OutSine)
            .SetUnscaled();
}

REGISTER_TYPE(SeeThroughMapObject)

}  // namespace home
