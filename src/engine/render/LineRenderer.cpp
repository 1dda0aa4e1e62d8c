/*
 * Builds a ribbon that faces the viewer from a row of world points and gives it to the draw list
 * as a single batch.
 */
#include "engine/render/LineRenderer.h"

#include "engine/data/Types.h"
#include "engine/render/DrawList.h"

namespace engine {

REGISTER_TYPE(LineRenderer)

engine::Bounds LineRenderer::Bounds() const { return LocalBounds(); }

engine::Bounds LineRenderer::LocalBounds() const {
    if (Points.empty()) return {};
    // Starting from the first point keeps the world's origin out of the box.
    engine::Bounds box{Points.front(), {}};
    for (const Vector3& point : Points) box.Encapsulate(point);
    return box;
}

void LineRenderer::Draw(DrawList& list) const {
    if (Points.size() < 2) return;
    float length = 0, passed = 0;
    for (std::size_t i = 1; i < Points.size(); ++i) length += Distance(Points[i], Points[i - 1]);
    // Points that all coincide would make t below 0 / 0.
    if (length == 0) return;

    CanvasGeometry geometry;
    for (std::size_t i = 0; i < Points.size(); ++i) {
        if (i > 0) passed += Distance(Points[i], Points[i - 1]);
        float t = passed / length;
        Vector3 along = Points[std::min(i + 1, Points.size() - 1)] - Points[i == 0 ? 0 : i - 1];
        // At right angles to both the view and the line, so the flat side faces the viewer.
        Vector3 side = Cross(list.From().Towards(Points[i]), along).Normalized() * (Lerp(StartWidth, EndWidth, t) / 2);
        geometry.Vertices.push_back({Points[i] - side, Color, {t, 0}});
        geometry.Vertices.push_back({Points[i] + side, Color, {t, 1}});
        if (i == 0) continue;
        // Point i owns vertices 2i and 2i + 1: for i = 1 the triangles are 0, 1, 3 and 0, 3, 2.
        auto last = static_cast<std::uint32_t>(2 * i);
        geometry.Indices.insert(geometry.Indices.end(), {last - 2, last - 1, last + 1, last - 2, last + 1, last});
    }
    geometry.Batches = {{MaterialOf(0), nullptr, 0, static_cast<std::uint32_t>(geometry.Indices.size())}};
    list.Add(std::move(geometry));
}

}  // namespace engine
