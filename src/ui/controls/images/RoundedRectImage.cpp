/*
 * Builds four corner quads, then four side quads and a middle one that reuse the corners'
 * vertices. The setters keep radii from being negative, while the upper limit is applied only when
 * the mesh is filled, so a stored radius outlasts a temporary shrinking of the area.
 */
#include "ui/controls/images/RoundedRectImage.h"

#include "engine/data/Types.h"

#include <algorithm>

namespace ui {

using engine::Vector2;

REGISTER_TYPE(RoundedRectImage)

void RoundedRectImage::SetCornersLinked(bool linked) {
    _isCornersLinked = linked;
    MarkVerticesDirty();
}

void RoundedRectImage::SetRadius(float radius) {
    _radius = std::max(radius, 0.0f);
    MarkVerticesDirty();
}

void RoundedRectImage::SetRadius(Corner corner, float radius) {
    // The enum value is the index, so this order must match Corner, GetRadius and the base class's
    // Corners.
    float* radii[] = {&_leftBottomRadius, &_rightBottomRadius, &_rigthTopRadius, &_leftTopRadius};
    *radii[static_cast<int>(corner)] = std::max(radius, 0.0f);
    MarkVerticesDirty();
}

float RoundedRectImage::GetRadius(Corner corner) const {
    const float radii[] = {_leftBottomRadius, _rightBottomRadius, _rigthTopRadius, _leftTopRadius};
    return _isCornersLinked ? _radius : radii[static_cast<int>(corner)];
}

void RoundedRectImage::FillMesh(engine::MeshBuilder& mesh) {
    const engine::Rect area = Rect().Rect();
    const engine::Rect uv = GetOuterUvRect();
    for (int i = 0; i < 4; ++i) {
        const Vector2 part = Corners[i];
        // In an area of 200 by 60, a radius of 40 becomes 30: corners may meet but not overlap.
        const float radius = std::min({area.width / 2, area.height / 2, GetRadius(static_cast<Corner>(i))});
        const Vector2 outer = area.Min() + area.Size() * part;
        // The factor points inwards: (1, 1) at the left bottom, (-1, -1) at the right top.
        AddCorner(mesh, uv, part, outer, outer + (Vector2::One - part * 2) * radius);
    }

    auto fill = [&mesh](int a, int b, int c, int d) {
        mesh.AddTriangle(a, b, c);
        mesh.AddTriangle(c, d, a);
    };
    for (int i = 0; i < 4; ++i) {
        const int corner = 4 * i, next = 4 * ((i + 1) % 4);
        // The bottom and top sides start from the vertices at the inner x, the other two from
        // those at the inner y.
        const int beside = i % 2 == 0 ? 1 : 2;
        fill(corner, corner + 1, corner + 3, corner + 2);
        fill(corner + beside, next + beside, next + 3, corner + 3);
    }
    // The inner vertex is the fourth of each corner.
    fill(3, 7, 11, 15);
}

}  // namespace ui
