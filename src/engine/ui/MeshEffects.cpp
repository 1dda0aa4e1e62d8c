/*
 * Rewrites a graphic's mesh so that tinted, offset copies come first and the original last, which
 * leaves it on top. Setters, enabling and disabling only mark the graphic's vertices dirty; the
 * copies are made when ModifyMesh is handed a mesh.
 */
#include "engine/ui/MeshEffects.h"

#include "engine/data/Types.h"
#include "engine/ui/Graphic.h"

namespace engine {

void Shadow::SetColor(const engine::Color& color) {
    if (_color == color) return;
    _color = color;
    Changed();
}

void Shadow::SetDistance(Vector2 distance) {
    _distance = distance;
    Changed();
}

void Shadow::Changed() {
    if (auto* graphic = Get<Graphic>()) graphic->MarkVerticesDirty();
}
void Shadow::OnEnable() { Changed(); }
void Shadow::OnDisable() { Changed(); }

void Shadow::AddBelow(MeshBuilder& mesh, std::span<const Vector2> offsets) const {
    // The mesh is refilled from these, so they are taken out first. One offset doubles its size,
    // the outline's eight make it nine times as large.
    const std::vector<CanvasVertex> vertices = std::move(mesh.Vertices);
    const std::vector<std::uint32_t> indices = std::move(mesh.Indices);
    mesh.Clear();
    auto add = [&](Vector2 offset, const engine::Color* color) {
        const auto first = static_cast<std::uint32_t>(mesh.Vertices.size());
        for (CanvasVertex vertex : vertices) {
            vertex.Position += {offset.x, offset.y, 0};
            // The shadow fades with the graphic.
            if (color) vertex.Color = color->WithAlpha(Clamp01(color->a) * static_cast<float>(vertex.Color.a) / 255);
            mesh.Vertices.push_back(vertex);
        }
        // Each copy must point at its own vertices: with 4 in the original, index 2 becomes 6 in
        // the second copy.
        for (std::uint32_t index : indices) mesh.Indices.push_back(first + index);
    };
    for (Vector2 offset : offsets) add(offset, &_color);
    add({}, nullptr);
}

void Shadow::ModifyMesh(MeshBuilder& mesh) { AddBelow(mesh, {{_distance}}); }

void Outline::ModifyMesh(MeshBuilder& mesh) {
    // 0.7071 is about 1 / sqrt(2): with equal x and y, the diagonal copies lie as far out as the
    // straight ones.
    const Vector2 far = Distance(), near = far * 0.7071f;
    AddBelow(mesh, {{{far.x, 0},
                     {-far.x, 0},
                     {0, far.y},
                     {0, -far.y},
                     {near.x, near.y},
                     {-near.x, near.y},
                     {near.x, -near.y},
                     {-near.x, -near.y}}});
}

REGISTER_TYPE(Shadow)
REGISTER_TYPE(Outline)

}  // namespace engine
