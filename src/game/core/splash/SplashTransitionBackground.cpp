/*
 * Draws one quad with a repeated pattern, coloured and faded by a material. The setters ignore an
 * unchanged value and otherwise mark only what depends on it: the tile size affects the vertices,
 * the colours and the fade affect the material, and the pattern affects both. FillMesh and
 * ModifyMaterial then supply the new state.
 */
#include "game/core/splash/SplashTransitionBackground.h"

#include "engine/data/Types.h"
#include "engine/materials/Material.h"
#include "engine/ui/layout/RectTransform.h"

namespace game {

void SplashTransitionBackground::SetPattern(engine::Texture* pattern) {
    if (_pattern == pattern) return;
    _pattern = pattern;
    MarkVerticesDirty();
    MarkMaterialDirty();
}
void SplashTransitionBackground::SetPatternResolution(engine::Vector2 size) {
    if (_patternResolution == size) return;
    _patternResolution = size;
    MarkVerticesDirty();
}
void SplashTransitionBackground::SetPatternColor(const engine::Color& color) {
    if (_patternColor == color) return;
    _patternColor = color;
    MarkMaterialDirty();
}
void SplashTransitionBackground::SetBackgroundColor(const engine::Color& color) {
    if (_backgroundColor == color) return;
    _backgroundColor = color;
    MarkMaterialDirty();
}
void SplashTransitionBackground::SetFade(float fade) {
    // Clamping first means that a tween overshooting its target leaves the fade at 0 or 1.
    fade = engine::Clamp01(fade);
    if (_fade == fade) return;
    _fade = fade;
    MarkMaterialDirty();
}

engine::Tween SplashTransitionBackground::DOFade(float fade, float duration) {
    return engine::Tweens::To<&SplashTransitionBackground::Fade, &SplashTransitionBackground::SetFade>(*this, fade,
                                                                                                       duration);
}

engine::Texture* SplashTransitionBackground::MainTexture() const {
    return _pattern ? _pattern.Get() : Graphic::MainTexture();
}

void SplashTransitionBackground::FillMesh(engine::MeshBuilder& mesh) {
    const engine::Rect area = Rect().Rect();
    // The texture coordinates count tiles: an area of 1280 by 720 with tiles of 128 by 128 gives
    // 10 by 5.625 repeats.
    mesh.AddQuad(area, {0, 0, area.width / _patternResolution.x, area.height / _patternResolution.y}, Color());
}

engine::Ref<engine::Material> SplashTransitionBackground::ModifyMaterial(engine::Ref<engine::Material> material) {
    if (!material) return material;
    // One copy is made and then reused. Writing to the given material instead would change
    // whatever else is drawn with it.
    if (!_internalMaterial) _internalMaterial = &material->Copy();
    _internalMaterial->SetFloat("_Factor", _fade);
    _internalMaterial->SetColor("_PatternColor", _patternColor);
    _internalMaterial->SetColor("_BackgroundColor", _backgroundColor);
    return _internalMaterial;
}

// The copy was made by this object, so it's also destroyed here.
void SplashTransitionBackground::OnDestroy() { Destroy(_internalMaterial.Get()); }

REGISTER_TYPE(SplashTransitionBackground)

}  // namespace game
