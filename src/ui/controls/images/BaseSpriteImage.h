#pragma once

#include "engine/images/Sprite.h"
#include "engine/ui/Graphic.h"

namespace ui {

/// Base of graphics whose mesh is built in code from parts of one sprite.
class BaseSpriteImage : public engine::Graphic {
public:
    engine::Sprite* Sprite() const { return _sprite.Get(); }
    void SetSprite(engine::Sprite* sprite);  ///< unused
    engine::Texture* MainTexture() const override;

protected:
    /// The sprite's UV rectangle; optionally inset by half a pixel, so that atlas neighbours don't bleed in.
    engine::Rect GetOuterUvRect(bool fixBounds = false) const;
    /// Adds a vertex whose UV lies at the fraction `part` of the rectangle `uv`.
    int AddPoint(engine::MeshBuilder& mesh, const engine::Rect& uv, engine::Vector2 position,
                 engine::Vector2 part) const;

    static constexpr engine::Vector2 Corners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    /// A corner that shows a quarter of the sprite. Its vertices are the outer one, the ones beside and above or below
    /// that, and the inner one.
    void AddCorner(engine::MeshBuilder& mesh, const engine::Rect& uv, engine::Vector2 corner, engine::Vector2 outer,
                   engine::Vector2 inner) const;

private:
    engine::Asset<engine::Sprite> _sprite;

    FIELDS(BaseSpriteImage, _sprite)
};

}  // namespace ui
