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

/// To an alpha; the colour stays as it is, and may be tweened beside it.
Tween Fade(CanvasGroup& target, float end, float seconds);
Tween Fade(Graphic& target, float end, float seconds);
Tween Fade(Shadow& target, float end, float seconds);
Tween Fade(SpriteRenderer& target, float end, float seconds);

Tween Tint(Graphic& target, const Color& end, float seconds);
Tween Tint(SpriteRenderer& target, const Color& end, float seconds);
Tween Tint(Material& target, ShaderProperty property, const Color& end, float seconds);

/// How much of the image is painted.
Tween Fill(Image& target, float end, float seconds);
/// A number that the material's shader reads.
Tween Value(Material& target, ShaderProperty property, float end, float seconds);

}  // namespace Tweens
}  // namespace engine
