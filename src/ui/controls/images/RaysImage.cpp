/*
 * Builds a star-shaped mesh: one centre vertex, then three vertices per ray, which a second loop
 * joins into triangles. The setters store their value and mark the vertices dirty; a count that is
 * too low is raised only when the mesh is filled. The length of the rays follows the shorter side
 * of the rectangle.
 */
#include "ui/controls/images/RaysImage.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"

#include <algorithm>
#include <cmath>

namespace ui {

using engine::Vector2;

REGISTER_TYPE(RaysImage)

void RaysImage::SetMode(RaysImageMode mode) {
    _mode = mode;
    MarkVerticesDirty();
}
void RaysImage::SetRaysCount(int count) {
    _raysCount = count;
    MarkVerticesDirty();
}
void RaysImage::SetRayWidth(float width) {
    _rayWidth = width;
    MarkVerticesDirty();
}
void RaysImage::SetInnerRadius(float radius) {
    _innerRadius = radius;
    MarkVerticesDirty();
}

float RaysImage::GetOuterRadius() const { return std::min(Rect().Width(), Rect().Height()) / 2; }

void RaysImage::FillMesh(engine::MeshBuilder& mesh) {
    if (_raysCount < 2) {
        engine::Log::Warning("Wrong number of rays in object '" + Name() + "'. It must be greater or equal to 2.",
                             this);
        _raysCount = 2;
    }
    const engine::Rect uv = GetOuterUvRect();
    // `around` is the UV offset from the sprite's centre (0) to its rim (1).
    auto add = [&](Vector2 position, Vector2 around) {
        const Vector2 part{engine::Clamp01((1 + around.x) / 2), engine::Clamp01((1 + around.y) / 2)};
        return AddPoint(mesh, uv, position, part);
    };
    auto direction = [](float angle) { return Vector2{std::cos(angle), std::sin(angle)}; };

    const float outerRadius = GetOuterRadius();
    // Half the angle between two rays: with 6 rays it is 30 degrees, so the rays lie 60 degrees
    // apart and each point between them 30 degrees before its ray.
    const float step = engine::Pi / static_cast<float>(_raysCount);
    // The UV offset of the points between the rays. An inner radius of 20 in an outer one of 100
    // gives 0.2, in proportion to the position; a filled centre samples the sprite's centre there
    // instead, and Muddy its rim.
    float innerPart = _fillCenter ? 0 : _innerRadius / outerRadius;
    if (_mode == RaysImageMode::Muddy) innerPart = 1;

    // After the centre, each ray has the point between it and the ray before, and the two corners of its end.
    const int center = add({}, {});
    for (int i = 0; i < _raysCount; ++i) {
        const float angle = 2 * step * static_cast<float>(i);
        const Vector2 between = direction(angle - step), along = direction(angle);
        // Perpendicular to the ray: for one along x it is (0, -width / 2), so the corner at `+
        // side` is the right one as seen from the centre.
        const Vector2 side = Vector2{along.y, -along.x} * (_rayWidth / 2);
        add(between * _innerRadius, between * innerPart);
        add(along * outerRadius + side, along);
        add(along * outerRadius - side, along);
    }
    for (int i = 0; i < _raysCount; ++i) {
        const int before = 1 + 3 * i, right = before + 1, left = before + 2;
        // The modulo closes the circle: with 6 rays, the last has vertices 16 to 18 and ends at
        // vertex 1.
        const int after = 1 + 3 * ((i + 1) % _raysCount);
        // Default draws an inner polygon and sets each ray on one of its sides. Muddy fans every
        // triangle out from the centre, so the sprite runs from centre to rim across the whole
        // shape.
        if (_mode == RaysImageMode::Default) {
            mesh.AddTriangle(center, before, after);
            mesh.AddTriangle(before, right, left);
            mesh.AddTriangle(before, left, after);
        } else {
            mesh.AddTriangle(center, before, right);
            mesh.AddTriangle(center, right, left);
            mesh.AddTriangle(center, left, after);
        }
    }
}

}  // namespace ui
