/*
 * Accepts an item at whatever position it is given and makes it disappear by deactivating its
 * object once it is placed, without keeping cells or a count.
 */
#include "game/level/items/shelves/TrashShelf.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "game/level/items/shelves/AbstractTargetPlace.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"

namespace game {

using engine::Vector3;

std::optional<SnapResult> TrashShelf::LookForSnap(const Vector3& position, Stuff& stuff, SnapSettings&) {
    SnapResult snap = StandingAt(*this, stuff, position);
    // Shifted by the centre offset, so that the item's centre lands on the position.
    snap.snapPosition = position - stuff.GetCenterOffset();
    return snap;
}

bool TrashShelf::CanReceiveStuff(Stuff& stuff) {
    const auto* basket = Owner().InParents<AbstractTargetPlace>();
    // Without an enclosing target place, every item is accepted.
    return !basket || stuff.TargetPlaces().IsAllowedPlace(*basket);
}
void TrashShelf::OccupyCells(const SnapResult&, Stuff& stuff) { stuff.Owner().SetActive(false); }

REGISTER_TYPE(TrashShelf)

}  // namespace game
