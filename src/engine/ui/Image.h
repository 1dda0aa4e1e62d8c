#pragma once

#include "engine/data/EnumNames.h"
#include "engine/images/Sprite.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/layout/LayoutParts.h"

namespace engine {

/// Shows a sprite, nine-sliced if it has a border. Without a sprite or a material of its own it draws nothing; for a
/// plain area use the sprite "White".
class Image : public Graphic, public ILayoutElement {
public:
    enum class Fill { Whole, FromLeft, FromBottom };

    engine::Sprite* Sprite() const { return _sprite.Get(); }
    void SetSprite(engine::Sprite* sprite);
    void SetKeepsAspect(bool keeps);

    /// How much of it shows, 0 to 1, counted from an edge.
    Fill FillMode() const { return _fillMode; }
    void SetFillMode(Fill mode);
    float FillAmount() const { return _fillAmount; }
    void SetFillAmount(float amount);

    Texture* MainTexture() const override;
    LayoutSizes Sizes(LayoutAxis axis) const override;

protected:
    void FillMesh(MeshBuilder& mesh) override;

private:
    Asset<engine::Sprite> _sprite;
    bool _keepsAspect = false;
    Fill _fillMode = Fill::Whole;
    float _fillAmount = 1;

    FIELDS(Image, _sprite, _keepsAspect, _fillMode, _fillAmount)
};

ENUM_NAMES(Image::Fill, Whole, FromLeft, FromBottom)

/// Shows a whole texture, white when it has none: what a camera drew, a photo.
class RawImage : public Graphic {
public:
    engine::Texture* Texture() const { return _texture.Get(); }
    void SetTexture(engine::Texture* texture);
    engine::Texture* MainTexture() const override;

private:
    Asset<engine::Texture> _texture;

    FIELDS(RawImage, _texture)
};

}  // namespace engine
