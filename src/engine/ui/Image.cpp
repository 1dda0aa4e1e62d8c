/*
 * Builds the quads of sprites and chooses the texture for images. FillMesh first fits the area to
 * the sprite's aspect, then applies the fill amount, and finally draws either a nine-sliced frame
 * or a single quad. Setters mark only what they affect: vertices, material or layout.
 */
#include "engine/ui/Image.h"

#include "engine/data/Types.h"
#include "engine/ui/layout/Layout.h"

#include <array>

namespace engine {

void Image::SetSprite(engine::Sprite* sprite) {
    if (_sprite == sprite) return;
    _sprite = sprite;
    MarkVerticesDirty();
    MarkMaterialDirty();
    // The sizes reported to the layout come from the sprite.
    Layout::MarkDirty(Rect());
}

void Image::SetKeepsAspect(bool keeps) {
    _keepsAspect = keeps;
    MarkVerticesDirty();
}
void Image::SetFillMode(Fill mode) {
    _fillMode = mode;
    MarkVerticesDirty();
}
void Image::SetFillAmount(float amount) {
    if (_fillAmount == amount) return;
    _fillAmount = amount;
    MarkVerticesDirty();
}

Texture* Image::MainTexture() const {
    // A texture in the image's own material goes before the sprite's.
    if (Texture* own = Graphic::MainTexture()) return own;
    return _sprite ? _sprite->Texture() : nullptr;
}

LayoutSizes Image::Sizes(LayoutAxis axis) const {
    if (!_sprite) return {};
    const int i = static_cast<int>(axis);
    const Vector4 border = _sprite->Border();
    // A sprite with a border asks only for room for its two edges, since its middle stretches: 8
    // on the left and 12 on the right make 20.
    return {-1, border == Vector4::Zero ? _sprite->Size()[i] : border[i] + border[i + 2], -1};
}

/// Nine-slicing: the corners keep their size, as far as there is room for them.
static void AddFrame(MeshBuilder& mesh, const Rect& area, const engine::Sprite& sprite, Color32 color) {
    const Rect uv = sprite.UV();
    const Vector4 border = sprite.Border();  // left, bottom, right, top
    // Corners keep their shape, too, where there is too little room for them.
    const float fit = std::min(
        {1.0f, area.width / std::max(border.x + border.z, 1.0f), area.height / std::max(border.y + border.w, 1.0f)});
    // Four grid lines per axis, for places and for UVs, bound the three columns and rows.
    std::array<Vector2, 4> places, uvs;
    for (int axis = 0; axis < 2; ++axis) {
        const float low = border[axis], high = border[axis + 2];
        const float begin = area.Min()[axis], end = area.Max()[axis];
        const float perPixel = uv.Size()[axis] / sprite.Size()[axis];
        // Borders of 20 and 20 in a width of 20 give a fit of 0.5: both corners become 10 wide and
        // the middle vanishes. The UVs ignore the fit, so corners are shrunk, not cropped.
        const std::array<float, 4> place{begin, begin + low * fit, end - high * fit, end};
        const std::array<float, 4> from{uv.Min()[axis], uv.Min()[axis] + low * perPixel,
                                        uv.Max()[axis] - high * perPixel, uv.Max()[axis]};
        for (int i = 0; i < 4; ++i) {
            places[i][axis] = place[i];
            uvs[i][axis] = from[i];
        }
    }
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const Rect part =
                Rect::FromMinMax({places[column].x, places[row].y}, {places[column + 1].x, places[row + 1].y});
            // Skips parts without area, such as the column of a missing border or a middle with no
            // room left.
            if (part.width <= 0 || part.height <= 0) continue;
            mesh.AddQuad(part, Rect::FromMinMax({uvs[column].x, uvs[row].y}, {uvs[column + 1].x, uvs[row + 1].y}),
                         color);
        }
}

void Image::FillMesh(MeshBuilder& mesh) {
    if (!_sprite && !Material()) return;
    engine::Rect area = Rect().Rect();
    if (_sprite && _keepsAspect && _sprite->Size().x > 0 && _sprite->Size().y > 0) {
        // A sprite of 100 x 50 in an area of 200 x 200 is scaled by min(2, 4) = 2 to 200 x 100. A
        // pivot of 0.5 then puts half of the free height, 50, below it.
        const Vector2 size =
            _sprite->Size() * std::min(area.width / _sprite->Size().x, area.height / _sprite->Size().y);
        const Vector2 min = area.Min() + (area.Size() - size) * Rect().Pivot();
        area = {min.x, min.y, size.x, size.y};
    }
    const float shown = _fillMode == Fill::Whole ? 1 : Clamp01(_fillAmount);
    if (shown <= 0) return;
    if (_sprite && _sprite->Border() != Vector4::Zero) {
        // Both ends stay round: the frame gets shorter, it is not cut off.
        (_fillMode == Fill::FromBottom ? area.height : area.width) *= shown;
        return AddFrame(mesh, area, *_sprite, Color());
    }
    engine::Rect uv = _sprite ? _sprite->UV() : engine::Rect{0, 0, 1, 1};
    if (_fillMode == Fill::FromBottom) {
        // Area and UVs shrink together, so the picture is uncovered from its edge rather than
        // squeezed.
        area.height *= shown;
        uv.height *= shown;
    } else {
        area.width *= shown;
        uv.width *= shown;
    }
    mesh.AddQuad(area, uv, Color());
}

void RawImage::SetTexture(engine::Texture* texture) {
    _texture = texture;
    // The vertices stay, as the quad covers the whole texture whichever it is.
    MarkMaterialDirty();
}

Texture* RawImage::MainTexture() const {
    if (_texture) return _texture.Get();
    return Graphic::MainTexture();
}

REGISTER_TYPE(Image)
REGISTER_TYPE(RawImage)

}  // namespace engine
