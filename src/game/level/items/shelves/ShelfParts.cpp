/*
 * Works out which grid cells lie under the meshes of two marker components. ShelfHole returns the
 * cells to its caller and keeps nothing. ShelfArea stores them, so its CalculateCellsArea has to
 * run before IsValidForStuff can compare an item with them.
 */
#include "game/level/items/shelves/ShelfParts.h"

#include "engine/data/Types.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Transform.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/stages/room/Door.h"

namespace game {

/// The world bounds of the object's mesh, visible or not.
static engine::Bounds BoundsOf(const engine::SceneObject& object) {
    const auto* renderer = object.Get<engine::Renderer>();
    return renderer ? renderer->Bounds() : engine::Bounds{};
}
engine::Bounds ShelfHole::Bounds() const { return BoundsOf(Owner()); }
engine::Bounds ShelfArea::Bounds() const { return BoundsOf(Owner()); }

/// The cells under the object's mesh.
static CellsArea CellsUnder(const engine::SceneObject& object, const SnappingGrid& grid) {
    const auto* filter = object.Get<engine::MeshFilter>();
    // An empty area: its top right lies below its bottom left, so no item can be inside both
    // limits.
    if (!filter || !filter->SharedMesh) return {{0, 0}, {-1, -1}};
    const engine::Bounds& bounds = filter->SharedMesh->Bounds();
    const engine::Transform& place = object.GetTransform();
    // The mesh bounds are local, so the corners pass through the transform to take in position,
    // rotation and scale.
    return grid.GetCellsArea(place.PointToWorld(bounds.Min()), place.PointToWorld(bounds.Max()));
}

CellsArea ShelfHole::CalculateCellsArea(const SnappingGrid& grid) const { return CellsUnder(Owner(), grid); }
void ShelfArea::CalculateCellsArea(const SnappingGrid& grid) { _cellsArea = CellsUnder(Owner(), grid); }

bool ShelfArea::IsWallShelf() const {
    const auto* shelf = Owner().InParents<GridShelf>();
    return shelf && shelf->IsWallShelf();
}

bool ShelfArea::IsValidForStuff(Stuff& stuff, const SnapResult& snap) const {
    const auto& [bl, tr] = snap.cellsArea;
    // Both limits are inclusive: in an area of columns 2 to 5, an item on 3 to 5 is inside and one
    // on 3 to 6 is not.
    return bl.wi >= _cellsArea.bl.wi && bl.hi >= _cellsArea.bl.hi && tr.wi <= _cellsArea.tr.wi &&
           tr.hi <= _cellsArea.tr.hi && stuff.TargetPlaces().IsValidPlace(*this, stuff);
}

REGISTER_TYPE(ShelfHole)
REGISTER_TYPE(ShelfArea)

}  // namespace game
