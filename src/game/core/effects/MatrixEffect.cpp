/*
 * Creates a noise texture and its generator material, publishes the texture and the font atlas as
 * global shader values, and refills the noise in place whenever its number changes. The global
 * binding is therefore set just once, in Start.
 */
#include "game/core/effects/MatrixEffect.h"

#include "engine/data/Types.h"
#include "engine/maths/Numbers.h"
#include "engine/maths/Random.h"
#include "engine/render/CameraDrawing.h"
#include "engine/time/Time.h"

#include <limits>

namespace game {

void MatrixEffect::Start() {
    constexpr int size = 512;
    _whiteNoise = &engine::RenderTexture::New(size, size, 0, 0, "white_noise");
    _whiteNoise->IsSmooth = _whiteNoise->IsMipmapped = false;
    _whiteNoise->Repeats = true;
    _whiteNoiseGenerator = &engine::Material::New("WhiteNoise");

    engine::ShaderValues& values = engine::GlobalShaderValues();
    values.SetTexture("global_font_texture", _fontTexture.Get());
    values.SetTexture("global_white_noise", _whiteNoise.Get());
    values.SetInt("_session_rand_seed", engine::Random::Int(0, std::numeric_limits<int>::max()));
}

void MatrixEffect::Update() {
    constexpr float changesPerSecond = 6;
    // Counts sixths of a second, rounded up: 0.5 s gives 3 and 0.6 s gives 4. The noise is redrawn
    // only when this changes, not each frame.
    const int number = engine::CeilToInt(engine::Time::Now() * changesPerSecond);
    if (std::exchange(_noiseNumber, number) == number) return;
    _whiteNoiseGenerator->SetInt("_session_rand_seed", number);
    engine::FillTexture(*_whiteNoise, *_whiteNoiseGenerator);
}

// Releases the two objects that Start created; the font texture is an assigned asset and is left
// alone.
void MatrixEffect::OnDestroy() {
    Destroy(_whiteNoise.Get());
    Destroy(_whiteNoiseGenerator.Get());
}

REGISTER_TYPE(MatrixEffect)

}  // namespace game
