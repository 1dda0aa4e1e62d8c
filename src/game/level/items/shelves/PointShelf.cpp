/*
 * Offers one position, at the object's own origin, and holds one item at a time through _occupied.
 * The point stands alone or is carried by another item, which Awake looks up; in that case doors,
 * visibility and side orientation also depend on where the carrier is snapped. CanReceiveStuff
 * tests occupancy, name, dedication and rotation, while LookForSnap adds doors, visibility and
 * size. An item that is accepted by the first can therefore still get no snap from the second.
 */
#include "game/level/items/shelves/PointShelf.h"

#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/Grid.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/grid/SnapSettings.h"
#include "game/level/items/stuff/HangableStuff.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/stages/room/Door.h"

#include <algorithm>

namespace game {

using engine::Vector3;

void PointShelf::Awake() {
    SaveCamera();
    SaveCurrentRoom();
    _baseStuff = Get<Stuff>();
    // Only a point with a HangleName searches the parents. One without a name counts as carried
    // only if its own object is an item.
    if (!_baseStuff && !HangleName.empty()) _baseStuff = Owner().InParents<Stuff>();
    if (_baseStuff) {
        _baseStuff->DragStarted.Add(this, &PointShelf::OnBaseDragStarted);
        return;
    }
    SetShelfLayer();
    if (auto* collider = Get<engine::Collider>()) collider->SetTrigger(true);
}

void PointShelf::OnBaseDragStarted(Stuff& base) {
    // Everything is enabled first, so that rotations switched off in an earlier drag come back
    // once the point is empty.
    base.EnableAllPossibleRotations(true);
    if (_occupied) base.DisablePossibleNotSideRotations();
}

// The first enabled rotation that matches either orientation wins, so the order of the item's list
// decides. While the carrier is snapped, its current side replaces ForSideOrientation. If both
// orientations are None, nothing matches and CanReceiveStuff refuses the item.
std::shared_ptr<const PossibleRotation> PointShelf::GetCorrectRotation(const Stuff& stuff) const {
    const bool followsBase = _baseStuff && _baseStuff->IsSnapped();
    const ShelfOrientation side = followsBase ? _baseStuff->GetCurrentSideOrientation() : ForSideOrientation;
    for (const auto& rotation : stuff.PossibleRotations()) {
        if (!rotation->enabled) continue;
        if (ForOrientation != ShelfOrientation::None && rotation->orientation == ForOrientation) return rotation;
        if (side != ShelfOrientation::None && rotation->sideOrientation == side) return rotation;
    }
    return nullptr;
}

bool PointShelf::IsTooLarge(const Vector3& size) const {
    // From 100 upwards the orientation is not looked at. Below that, the larger of the two sides
    // in the shelf's plane counts: with a maximum of 2, an item of 1 by 3 cells is too large. An
    // orientation outside the three cases refuses every item.
    if (MaximumStuffSize >= 100) return false;
    const auto exceeds = [this](float a, float b) {
        return framework::CountWholeCells(std::max(a, b), CellSize()) > MaximumStuffSize;
    };
    switch (ForOrientation) {
        case ShelfOrientation::Wall_ZY: return exceeds(size.z, size.y);
        case ShelfOrientation::Wall_XY: return exceeds(size.x, size.y);
        case ShelfOrientation::Floor: return exceeds(size.x, size.z);
        default: return true;
    }
}

bool PointShelf::CanReceiveStuff(Stuff& stuff) {
    return !_occupied && (HangleName.empty() || HangsOn(HangleName, stuff)) && IsDedicatedTo(stuff) &&
           GetCorrectRotation(stuff);
}

std::optional<SnapResult> PointShelf::LookForSnap(const Vector3&, Stuff& stuff, SnapSettings& settings) {
    if (_occupied) return {};
    // Stays null while the carrier is not snapped, and then only the point's own doors and
    // visibility flag count.
    const IShelf* below = _baseStuff && _baseStuff->CurrentSnap() ? _baseStuff->CurrentSnap()->shelf.Get() : nullptr;
    if (settings.RespectLockDoors && (LockedByDoors() || (below && below->LockedByDoors()))) return {};
    const bool hasToBeSeen = RespectVisibilty || (below && below->RespectesVisibility());
    const Vector3 position = GetTransform().Position();
    if (settings.RespectVisibility && hasToBeSeen &&
        !PhysicsHelper::IsPointVisibleToUser(position, DirectionToCamera()))
        return {};
    const auto rotation = GetCorrectRotation(stuff);
    if (!rotation || IsTooLarge(rotation->fullSize)) return {};
    SnapResult snap;
    snap.shelf = this;
    snap.rotation = rotation;
    snap.snapRotation = rotation->angles;
    // With PlaceOnTop, an item 0.6 high is raised by 0.3, while the hint stays at the point
    // itself.
    snap.snapPosition = position + Vector3::Up * (PlaceOnTop ? rotation->selfSize.y / 2 : 0);
    snap.positionForHint = position;
    return snap;
}

std::optional<SnapResult> PointShelf::FindHintSnapping(Stuff& stuff, bool, bool) {
    SnapSettings settings = SnapSettings::LookForHint();
    if (!CanReceiveStuff(stuff)) return {};
    return LookForSnap(GetTransform().Position(), stuff, settings);
}

bool PointShelf::IsValidShelfForStuff(Stuff& stuff, const SnapResult&) {
    // An item on a carried point is valid only while the carrier is in a valid place too.
    return (!_baseStuff || _baseStuff->CalculateIsOnValidPlace()) && stuff.TargetPlaces().IsValidPlace(*this, stuff);
}

REGISTER_TYPE(PointShelf)

}  // namespace game
