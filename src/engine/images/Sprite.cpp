/*
 * Makes sprites, which are pixel rectangles on a texture, and converts their area to texture
 * coordinates. The area is fixed at creation, so a later change of the texture's size doesn't
 * adjust it.
 */
#include "engine/images/Sprite.h"

namespace engine {

Sprite::Sprite(engine::Texture& texture, const Rect& area, Vector2 pivot, float pixelsPerUnit)
    : _texture(&texture), _area(area), _pivot(pivot), _pixelsPerUnit(pixelsPerUnit) {
    SetName(texture.Name());
}

Sprite& Sprite::New(engine::Texture& texture, const Rect& area, Vector2 pivot, float pixelsPerUnit) {
    return *new Sprite(texture, area, pivot, pixelsPerUnit);
}

Sprite& Sprite::New(engine::Texture& texture, Vector2 pivot, float pixelsPerUnit) {
    Rect whole{0, 0, static_cast<float>(texture.Width()), static_cast<float>(texture.Height())};
    return New(texture, whole, pivot, pixelsPerUnit);
}

// Without a texture, the whole unit square is returned. An area of {256, 0, 128, 64} on a 1024 by
// 512 texture gives {0.25, 0, 0.125, 0.125}.
Rect Sprite::UV() const {
    if (!_texture) return {0, 0, 1, 1};
    auto width = static_cast<float>(_texture->Width()), height = static_cast<float>(_texture->Height());
    return {_area.x / width, _area.y / height, _area.width / width, _area.height / height};
}

}  // namespace engine
