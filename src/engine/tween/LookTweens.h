#pragma once

#include "engine/tween/Tween.h"

namespace engine {

class CanvasGroup;
class Graphic;
class Image;
class Material;
class Shadow;
class ShaderProperty;
class SpriteRenderer;

namespace Tweens {

/// Fades the alpha only, so that the colour can be tweened at the same time.
Tween Fade(CanvasGroup& target, float end, float seconds);
Tween Fade(Graphic& target, float end, float seconds);
Tween Fade(Shadow& target, float end, float seconds);
Tween Fade(SpriteRenderer& target, float end, float seconds);

Tween Tint(Graphic& target, const Color& end, float seconds);
Tween Tint(SpriteRenderer& target, const Color& end, float seconds);
Tween Tint(Material& target, ShaderProperty property, const Color& end, float seconds);

/// Tweens the image's fill amount.
Tween Fill(Image& target, float end, float seconds);
/// Tweens a float property of the material.
Tween Value(Material& target, ShaderProperty property, float end, float seconds);

}  // namespace Tweens
}  // namespace engine
