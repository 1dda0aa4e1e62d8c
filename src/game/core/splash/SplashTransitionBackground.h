/*
 * A graphic whose pattern, tile size, colours and fade can be set one by one, while the look
 * itself is computed in its own copy of the material. Changing the fade leaves the mesh alone, so
 * an animated cover only updates the material.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/images/Texture.h"
#include "engine/maths/Color.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"

namespace game {

/// A pattern on a colour that grows until it covers everything behind it.
class SplashTransitionBackground final : public engine::Graphic {
public:
    engine::Texture* Pattern() const { return _pattern.Get(); }  ///< unused
    void SetPattern(engine::Texture* pattern);
    /// The size of one tile, in canvas units.
    engine::Vector2 PatternResolution() const { return _patternResolution; }  ///< unused
    // Both sides must be other than zero, because FillMesh divides the area by them.
    void SetPatternResolution(engine::Vector2 size);
    const engine::Color& PatternColor() const { return _patternColor; }  ///< unused
    void SetPatternColor(const engine::Color& color);
    const engine::Color& BackgroundColor() const { return _backgroundColor; }  ///< unused
    void SetBackgroundColor(const engine::Color& color);
    float Fade() const { return _fade; }  ///< 0: clear; 1: covers everything
    void SetFade(float fade);
    // Returns the tween, so that the caller can set its ease or append it to a sequence.
    engine::Tween DOFade(float fade, float duration);

    // The pattern, or the base class's texture as long as none is set.
    engine::Texture* MainTexture() const override;

protected:
    void FillMesh(engine::MeshBuilder& mesh) override;
    // Returns null for a null material, otherwise the private copy with the current values.
    engine::Ref<engine::Material> ModifyMaterial(engine::Ref<engine::Material> material) override;
    void OnDestroy() override;

private:
    engine::Asset<engine::Texture> _pattern;
    engine::Vector2 _patternResolution{128, 128};
    engine::Color _patternColor = engine::Color::White;
    engine::Color _backgroundColor = engine::Color::Black;
    float _fade = 0;
    // Empty until ModifyMaterial first gets a material.
    engine::Ref<engine::Material> _internalMaterial;

    FIELDS(SplashTransitionBackground, _pattern, _patternResolution, _patternColor, _backgroundColor, _fade)
};

}  // namespace game
