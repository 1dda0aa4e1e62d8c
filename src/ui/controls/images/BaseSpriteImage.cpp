/*
 * Gives subclasses that build their own mesh the sprite's texture, its UV rectangle, and helpers
 * that turn fractions of that rectangle into vertices. Setting another sprite dirties both the
 * material and the mesh, since the texture and the UVs come from it.
 */
#include "ui/controls/images/BaseSpriteImage.h"

namespace ui {

using engine::Vector2;

void BaseSpriteImage::SetSprite(engine::Sprite* sprite) {
    if (_sprite == sprite) return;
    _sprite = sprite;
    MarkMaterialDirty();
    MarkVerticesDirty();
}

engine::Texture* BaseSpriteImage::MainTexture() const {
    engine::Texture* own = Graphic::MainTexture();
    // A texture supplied by the base class takes precedence over the sprite's.
    return own || !_sprite ? own : _sprite->Texture();
}

engine::Rect BaseSpriteImage::GetOuterUvRect(bool fixBounds) const {
    if (!_sprite) return {0, 0, 1, 1};
    engine::Rect uv = _sprite->UV();
    if (!fixBounds || !_sprite->Texture()) return uv;
    Vector2 pixel{1 / static_cast<float>(_sprite->Texture()->Width()),
                  1 / static_cast<float>(_sprite->Texture()->Height())};
    // On a texture 100 pixels wide, half a pixel is 0.005, so UVs from 0.2 to 0.4 become 0.205 to
    // 0.395.
    return engine::Rect::FromMinMax(uv.Min() + pixel / 2, uv.Max() - pixel / 2);
}

int BaseSpriteImage::AddPoint(engine::MeshBuilder& mesh, const engine::Rect& uv, Vector2 position, Vector2 part) const {
    return mesh.AddVertex(position, Color(), uv.Min() + uv.Size() * part);
}

void BaseSpriteImage::AddCorner(engine::MeshBuilder& mesh, const engine::Rect& uv, Vector2 corner, Vector2 outer,
                                Vector2 inner) const {
    // Subclasses address these four vertices by index, so their order must stay.
    AddPoint(mesh, uv, outer, corner);
    AddPoint(mesh, uv, {inner.x, outer.y}, {0.5f, corner.y});
    AddPoint(mesh, uv, {outer.x, inner.y}, {corner.x, 0.5f});
    AddPoint(mesh, uv, inner, {0.5f, 0.5f});
}

}  // namespace ui
