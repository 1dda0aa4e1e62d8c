#pragma once

#include "engine/images/Sprite.h"
#include "engine/render/Renderer.h"

namespace engine {

/// Shows a sprite in the world, facing the object's -z.
class SpriteRenderer final : public Renderer {
public:
    Asset<engine::Sprite> Sprite;
    engine::Color Color = engine::Color::White;

    RendererKind Kind() const override { return RendererKind::Sprite; }

protected:
    engine::Bounds LocalBounds() const override;
    void Draw(DrawList& list) const override;

    FIELDS(SpriteRenderer, Sprite, Color)
};

}  // namespace engine
