/*
 * Creates its own mesh on the first update and hands it to the mesh filter; later updates rewrite
 * the same mesh, which is destroyed with the component.
 */
#include "ui/controls/images/RectTransformMeshQuad.h"

#include "engine/data/Types.h"

namespace ui {

REGISTER_TYPE(RectTransformMeshQuad)

void RectTransformMeshQuad::Start() {
    if (_autoInit) UpdateMesh();
}
void RectTransformMeshQuad::OnDestroy() { Destroy(_mesh.Get()); }

void RectTransformMeshQuad::UpdateMesh() {
    if (!_mesh) {
        _mesh = &engine::Mesh::New(Name());
        _mesh->SetUVs({{0, 0}, {0, 1}, {1, 1}, {1, 0}});
        Get<engine::MeshFilter>()->SharedMesh = _mesh.Get();
    }
    // Only the size counts, so the quad is centred on the object's origin wherever the rectangle
    // lies: 80 by 40 spans -40 to 40 and -20 to 20.
    const engine::Vector2 half = RectOf(*this).Size() / 2;
    _mesh->SetVertices({{-half.x, -half.y, 0}, {-half.x, half.y, 0}, {half.x, half.y, 0}, {half.x, -half.y, 0}});
    _mesh->SetTriangles({0, 1, 2, 2, 3, 0});
}

}  // namespace ui
