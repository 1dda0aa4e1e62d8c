#pragma once

#include "engine/render/Sprite.h"
#include "engine/ui/Graphic.h"

namespace ui {

/// Base of pictures whose mesh is built in code and shows parts of one sprite.
class BaseSpriteImage : public engine::Graphic {
public:
    engine::Sprite* Sprite() const { return _sprite.Get(); }
    void SetSprite(engine::Sprite* sprite);
    engine::Texture* MainTexture() const override;

protected:
    /// Where the sprite lies in its texture; without half a pixel on each side, so that nothing beside it shines in.
    engine::Rect GetOuterUvRect(bool fixBounds = false) const;

private:
    engine::Asset<engine::Sprite> _sprite;

    FIELDS(BaseSpriteImage, _sprite)
};

}  // namespace ui
