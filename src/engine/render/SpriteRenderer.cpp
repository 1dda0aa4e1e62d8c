#include "engine/render/SpriteRenderer.h"

#include "engine/data/Types.h"
#include "engine/render/DrawList.h"
#include "engine/scene/Transform.h"

namespace engine {

REGISTER_TYPE(SpriteRenderer)

engine::Bounds SpriteRenderer::LocalBounds() const {
    if (!Sprite) return {};
    Vector2 size = Sprite->Size() / Sprite->PixelsPerUnit(), lowerLeft = Sprite->Pivot() * size * -1;
    Vector2 centre = lowerLeft + size / 2;
    return {{centre.x, centre.y, 0}, {size.x, size.y, 0}};
}

void SpriteRenderer::Draw(DrawList& list) const {
    if (!Sprite) return;
    engine::Bounds box = LocalBounds();
    Rect uv = Sprite->UV();
    CanvasGeometry geometry;
    for (Vector2 corner : {Vector2{0, 0}, Vector2{0, 1}, Vector2{1, 1}, Vector2{1, 0}}) {
        Vector3 place = box.Min() + box.Size * Vector3{corner.x, corner.y, 0};
        geometry.Vertices.push_back({GetTransform().PointToWorld(place), Color, uv.Min() + uv.Size() * corner});
    }
    geometry.Indices = {0, 1, 2, 0, 2, 3};
    geometry.Batches = {{MaterialOf(0), Sprite->Texture(), 0, 6}};
    list.Add(std::move(geometry));
}

}  // namespace engine
