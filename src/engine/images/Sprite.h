#pragma once

#include "engine/images/Texture.h"

namespace engine {

/// A rectangle of a texture, with a pivot and a border.
class Sprite final : public AssetObject {
public:
    /// The area is in pixels, the pivot a fraction of it: (0, 0) is its lower left corner.
    static Sprite& New(Texture& texture, const Rect& area, Vector2 pivot = {0.5f, 0.5f}, float pixelsPerUnit = 100);
    /// The whole texture.
    static Sprite& New(Texture& texture, Vector2 pivot = {0.5f, 0.5f}, float pixelsPerUnit = 100);

    engine::Texture* Texture() const { return _texture.Get(); }
    const Rect& Area() const { return _area; }
    Vector2 Size() const { return _area.Size(); }  ///< in pixels
    Vector2 Pivot() const { return _pivot; }
    float PixelsPerUnit() const { return _pixelsPerUnit; }
    /// The area as a fraction of the texture.
    Rect UV() const;

    /// Pixels from the left, bottom, right and top that keep their size when an image stretches the sprite; none: all
    /// of it is stretched.
    const Vector4& Border() const { return _border; }
    void SetBorder(const Vector4& border) { _border = border; }

private:
    Sprite(engine::Texture& texture, const Rect& area, Vector2 pivot, float pixelsPerUnit);

    Asset<engine::Texture> _texture;
    Rect _area;
    Vector2 _pivot;
    float _pixelsPerUnit;
    Vector4 _border;
};

}  // namespace engine
