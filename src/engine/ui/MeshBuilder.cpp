/*
 * Collects vertices and the index triples that join them into triangles; AddVertex returns the
 * index that AddTriangle takes, so that corners can be shared.
 */
#include "engine/ui/MeshBuilder.h"

namespace engine {

int MeshBuilder::AddVertex(Vector2 position, Color32 color, Vector2 uv) {
    Vertices.push_back({{position.x, position.y, 0}, color, uv});
    return VertexCount() - 1;
}

void MeshBuilder::AddTriangle(int a, int b, int c) {
    for (int corner : {a, b, c}) Indices.push_back(static_cast<std::uint32_t>(corner));
}

// Four vertices serve both triangles: after 8 earlier ones, first is 8 and the indices are 8, 9,
// 10 and 8, 10, 11.
void MeshBuilder::AddQuad(const Rect& area, const Rect& uv, Color32 color) {
    const int first = AddVertex(area.Min(), color, uv.Min());
    AddVertex({area.x, area.Max().y}, color, {uv.x, uv.Max().y});
    AddVertex(area.Max(), color, uv.Max());
    AddVertex({area.Max().x, area.y}, color, {uv.Max().x, uv.y});
    AddTriangle(first, first + 1, first + 2);
    AddTriangle(first, first + 2, first + 3);
}

void MeshBuilder::Clear() {
    Vertices.clear();
    Indices.clear();
}

}  // namespace engine
