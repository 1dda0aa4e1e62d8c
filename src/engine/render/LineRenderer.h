#pragma once

#include "engine/maths/Color.h"
#include "engine/render/Renderer.h"

namespace engine {

/// Draws a flat band through points in the world that always faces the camera. Its texture runs once from start to end.
class LineRenderer final : public Renderer {
public:
    std::vector<Vector3> Points;
    float StartWidth = 0.1f;
    float EndWidth = 0.1f;
    engine::Color Color = engine::Color::White;

    RendererKind Kind() const override { return RendererKind::Line; }
    engine::Bounds Bounds() const override;

protected:
    engine::Bounds LocalBounds() const override;
    void Draw(DrawList& list) const override;

    FIELDS(LineRenderer, Points, StartWidth, EndWidth, Color)
};

}  // namespace engine
