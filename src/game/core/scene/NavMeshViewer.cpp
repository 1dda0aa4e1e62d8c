/*
 * While enabled, copies the current navigation triangles into one coloured batch each time the
 * companion camera has rendered, and draws it at once.
 */
#include "game/core/scene/NavMeshViewer.h"

#include "engine/data/Types.h"
#include "engine/navigation/NavTriangles.h"
#include "engine/render/CameraDrawing.h"

namespace game {

void NavMeshViewer::OnEnable() { Get<engine::Camera>()->AfterRender.Add(this, &NavMeshViewer::Draw); }
void NavMeshViewer::OnDisable() { Get<engine::Camera>()->AfterRender.Remove(this, &NavMeshViewer::Draw); }

void NavMeshViewer::Draw(engine::Camera&) {
    if (!_material) return;
    const engine::NavTriangles ground = engine::NavTriangles::Now();
    engine::CanvasGeometry picture;
    for (const engine::Vector3& point : ground.Vertices)
        picture.Vertices.push_back({point + Offset, _walkableColor, {}});
    picture.Indices.assign(ground.Indices.begin(), ground.Indices.end());
    // The batch spans the whole index list, so it's built after the copy: its count is read from
    // there.
    picture.Batches = {{_material, nullptr, 0, static_cast<std::uint32_t>(picture.Indices.size())}};
    engine::DrawNow(picture);
}

REGISTER_TYPE(NavMeshViewer)

}  // namespace game
