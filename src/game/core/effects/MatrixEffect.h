#pragma once

#include "engine/assets/Asset.h"
#include "engine/data/FieldMacros.h"
#include "engine/materials/Material.h"
#include "engine/scene/Component.h"

namespace game {

/// Feeds the falling-letters shader "Matrix": the glyph atlas, and a noise texture that picks new glyphs a few times a
/// second.
class MatrixEffect final : public engine::Component {  ///< unused
protected:
    void Start() override;
    void Update() override;
    void OnDestroy() override;

private:
    engine::Asset<engine::Texture> _fontTexture;  ///< eight rows of eight letters
    engine::Asset<engine::Material> _whiteNoiseGenerator;
    engine::Asset<engine::RenderTexture> _whiteNoise;
    int _noiseNumber = -1;

    FIELDS(MatrixEffect, _fontTexture)
};

}  // namespace game
