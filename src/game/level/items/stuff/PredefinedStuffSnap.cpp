/*
 * Copies a snap and the item's present position into plain fields that can be stored with the
 * scene.
 */
#include "game/level/items/stuff/PredefinedStuffSnap.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "game/level/items/shelves/IShelf.h"
#include "game/level/items/stuff/Stuff.h"

namespace game {

void PredefinedStuffSnap::Fill(const Stuff& stuff, const SnapResult& snap) {
    // Without a shelf the reference stays null, and IsValid returns false.
    shelf = snap.shelf ? &snap.shelf->ShelfTransform() : nullptr;
    rotationIndex = snap.rotation->index;
    snapRotation = snap.snapRotation;
    snapPosition = stuff.GetTransform().Position();
    snapArea = snap.cellsArea;
    centerOffset = stuff.GetCenterOffset();
}

REGISTER_TYPE(PredefinedStuffSnap)

}  // namespace game
