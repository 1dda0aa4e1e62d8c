/*
 * Reserves a shelf area beside a piece of furniture, measured by its collider. Start takes the
 * area first, and OnEnable asks for it only after that. The result is kept in _snap, through which
 * FreeShelfArea gives it up.
 */
#include "game/level/stages/room/StaticFurniture.h"

#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Transform.h"
#include "game/level/items/shelves/GridShelf.h"

namespace game {

using engine::Vector3;

void StaticFurniture::Start() {
    _wasStarted = true;
    OccupyShelfArea();
}

void StaticFurniture::OnEnable() {
    // At first the shelves may not have their grids yet.
    if (_wasStarted) OccupyShelfArea();
}

void StaticFurniture::OccupyShelfArea() {
    const auto* collider = Get<engine::Collider>();
    if (!collider) return;
    const engine::Bounds bounds = collider->Bounds();
    const auto occupyBeside = [&](const Vector3& side, const Vector3& size) {
        // The first side that yields an area wins; for Wall the order is forward, right, left.
        if (_snap) return;
        const Vector3 probe = bounds.Center + side * bounds.Extents();
        _snap = GridShelf::TryToOccupyAreaInCloseShelf(GetTransform(), probe, size, 0.5f, Orientation);
    };
    const Vector3 size = bounds.Size;
    if (Orientation == ShelfOrientation::Floor) occupyBeside(Vector3::Down, size);
    // Wall sizes put the height first and the width last: a collider 2 wide, 1.5 high and 0.5 deep
    // gives (1.5, 0, 2) here and (1.5, 0, 0.5) at its sides.
    if (Orientation == ShelfOrientation::Wall_XY || Orientation == ShelfOrientation::Wall)
        occupyBeside(Vector3::Forward, {size.y, 0, size.x});
    if (Orientation == ShelfOrientation::Wall_ZY || Orientation == ShelfOrientation::Wall)
        for (const Vector3& side : {Vector3::Right, Vector3::Left}) occupyBeside(side, {size.y, 0, size.z});
}

void StaticFurniture::FreeShelfArea() { GridShelf::TryToFreeArea(_snap); }

REGISTER_TYPE(StaticFurniture)

}  // namespace game
