/*
 * Holds the sprite and gives derived classes its texture and UV rectangle; a new sprite marks both
 * material and vertices dirty, since both may depend on it.
 */
#include "ui/controls/BaseSpriteImage.h"

namespace ui {

void BaseSpriteImage::SetSprite(engine::Sprite* sprite) {
    if (_sprite == sprite) return;
    _sprite = sprite;
    MarkMaterialDirty();
    MarkVerticesDirty();
}

engine::Texture* BaseSpriteImage::MainTexture() const {
    engine::Texture* own = Graphic::MainTexture();
    // A texture from Graphic wins over the sprite's.
    return own || !_sprite ? own : _sprite->Texture();
}

engine::Rect BaseSpriteImage::GetOuterUvRect(bool fixBounds) const {
    if (!_sprite) return {0, 0, 1, 1};
    engine::Rect uv = _sprite->UV();
    if (!fixBounds || !_sprite->Texture()) return uv;
    engine::Vector2 pixel{1 / static_cast<float>(_sprite->Texture()->Width()),
                          1 / static_cast<float>(_sprite->Texture()->Height())};
    // In a texture 100 pixels wide, a sprite from 0.2 to 0.4 is narrowed to 0.205 to 0.395.
    return engine::Rect::FromMinMax(uv.Min() + pixel / 2, uv.Max() - pixel / 2);
}

}  // namespace ui
