/*
 * Judges whether an item stands where it belongs, and places items by code instead of by a drag.
 * The queries read the current snap and treat a snap without a shelf like no snap at all. The
 * searches only return an optional snap and move nothing; SnapToResult then takes it over, giving
 * up the old place first. An empty result can be passed straight on, so a failed search simply
 * ends as false.
 */
#include "game/level/items/stuff/Stuff.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Transform.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/stuff/PhysicsStuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/stages/room/Room.h"

#include <limits>

namespace game {

using engine::Quaternion;
using engine::Vector3;

ShelfOrientation Stuff::GetCurrentSideOrientation() const {
    return _currentSnap ? _currentSnap->rotation->sideOrientation : ShelfOrientation::None;
}

Room* Stuff::DetermineTargetRoom() const { return _targetPlaces ? _targetPlaces->DetermineTargetRoom() : nullptr; }

bool Stuff::PartOfOtherStuff() const {
    return _currentSnap && _currentSnap->shelf && _currentSnap->shelf->ShelfTransform().Get<IStuffAsShelf>();
}

// A premium item has no targets, whatever its lists say. A wall item has some even without lists,
// because needing a wall is a demand in itself.
bool Stuff::HasTargets() const { return !PremiumStuff && (ForWall || (_targetPlaces && _targetPlaces->HasTargets())); }

// Stores the answer as well as returning it. AlwaysValidMode accepts any shelf, but an item
// without a shelf still isn't valid.
bool Stuff::CalculateIsOnValidPlace() {
    const bool isPlaced = _currentSnap && _currentSnap->shelf;
    return _isOnValidPlace = isPlaced && (AlwaysValidMode || IsValidPlaceForAnalytics());
}

// Leaves out AlwaysValidMode and stores nothing, so it gives the verdict by the rules even while
// that mode accepts everything.
bool Stuff::IsValidPlaceForAnalytics() const {
    if (!_currentSnap || !_currentSnap->shelf) return false;
    return PremiumStuff || _currentSnap->shelf->IsValidShelfForStuff(const_cast<Stuff&>(*this), *_currentSnap);
}

// The flag is set before the room is told, so code run by that call already finds it set.
// ShowAsValid has no such call.
void Stuff::ShowAsInvalid() {
    _shownAsInvalid = true;
    if (auto* room = Owner().InParents<game::Room>()) room->OnStuffShownAsInvalid(*this);
    _currentView->UpdateViewIfNeeded(StuffView::ViewState::Invalid);
}
void Stuff::ShowAsValid() {
    _shownAsInvalid = false;
    _currentView->UpdateViewIfNeeded(StuffView::ViewState::Normal);
}

// Placement by code.

bool Stuff::SnapToResult(std::optional<SnapResult> snap) {
    if (!snap) return false;
    if (!_isDragged && _currentSnap && _currentSnap->shelf) {
        // It was placed by code, so it is still a child of its old place; a stack would count it, and in a box it could
        // tumble.
        GetTransform().SetParent(nullptr);
        // The cells must be freed while the old snap is still there to name them; the assignment
        // below overwrites it.
        _currentSnap->shelf->FreeCells(*_currentSnap, *this);
        if (auto* physics = GetExtension<PhysicsStuff>()) physics->EnablePhysics(false);
    }
    _currentSnap = std::move(snap);
    StopDrag(false);
    // True means that a snap was taken over, not that the place is valid for the item.
    return true;
}

IShelf* Stuff::FindClosestShelf(float radius) {
    const engine::Bounds bounds = GetVisibleBounds();
    Vector3 from = bounds.Center;
    // A standing item measures from the middle of its underside, a wall item from its centre.
    if (!ForWall) from.y = bounds.Min().y;
    PhysicsHelper::Colliders found;
    const int count = engine::Physics::OverlapSphere(found, from, radius, PhysicsHelper::LookForStuffAnySnap);
    IShelf* closest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (int i = 0; i < count; ++i) {
        IShelf* shelf = found[i]->Get<IShelf>();
        if (!shelf || !shelf->CanReceiveStuff(*this)) continue;
        // Measured to the nearest point of the collider, not to its middle, so a long shelf with a
        // near edge beats a small one a little further off: 1 away gives 1, 1.5 away gives 2.25.
        // Squares keep the order and need no root.
        const float distance = DistanceSquared(found[i]->ClosestPoint(from), from);
        if (distance >= least) continue;
        least = distance;
        closest = shelf;
    }
    return closest;
}

std::optional<SnapResult> Stuff::TryGetSnap(IShelf* shelf, SnapSettings settings) {
    if (!shelf || !shelf->CanReceiveStuff(*this)) return {};
    return shelf->LookForSnap(GetTransform().Position(), *this, settings);
}

std::optional<SnapResult> Stuff::GetClosestPossibleSnap(SnapSettings settings) {
    return TryGetSnap(FindClosestShelf(10), settings);
}

bool Stuff::SnapToClosestPossibleShelf() {
    return SnapToResult(GetClosestPossibleSnap(SnapSettings::LookForPredefinedSnap()));
}

std::optional<SnapResult> Stuff::FindClosestPossibleSnapWithCurrentRotation() {
    constexpr float radius = 5;
    const engine::Bounds bounds = GetVisibleBounds();
    // For a wall the size is passed as height, depth, width: 1 x 2 x 3 becomes 2, 3, 1. The
    // forward face is tried first, 1.5 from the centre in this example, and the right one, 0.5
    // from it, only if the first finds nothing.
    const Vector3 size = bounds.Size;
    const SnapSettings settings = SnapSettings::LookForPredefinedSnap();
    if (!ForWall)
        return GridShelf::LookForClosestValidSnapInRadius(GetTransform(),
                                                          {bounds.Center.x, bounds.Min().y, bounds.Center.z}, size,
                                                          radius, ShelfOrientation::Floor, settings);
    // On a wall, either the item's back or its side touches the surface.
    for (const Vector3& face : {Vector3::Forward * (size.z / 2), Vector3::Right * (size.x / 2)})
        if (auto snap = GridShelf::LookForClosestValidSnapInRadius(GetTransform(), bounds.Center + face,
                                                                   {size.y, size.z, size.x}, radius,
                                                                   ShelfOrientation::Wall, settings))
            return snap;
    return {};
}

bool Stuff::SnapToClosestPossibleShelfAndKeepRotation(bool keepPosition) {
    auto snap = FindClosestPossibleSnapWithCurrentRotation();
    // GetRestingPosition adds the same offset again, so the item rests where it is now: at 5 with
    // an offset of 2, the snap gets 3, and 3 + 2 is 5. The cells remain those of the snap that was
    // found.
    if (snap && keepPosition) snap->snapPosition = GetTransform().Position() - OffsetToCenterOn(*snap);
    return SnapToResult(std::move(snap));
}

Vector3 Stuff::GetRestingPosition() {
    return _currentSnap ? _currentSnap->snapPosition + OffsetToCenterOn(*_currentSnap) : GetTransform().Position();
}

// Changes only the stored snap, not the transform. Neither argument is derived from the other, so
// the caller must pass a distance that matches the rows: with 2 rows, cells 3 to 4 become 5 to 6.
void Stuff::ShiftSnap(int rows, float distance) {
    if (!_currentSnap) return;
    _currentSnap->snapPosition.z += distance;
    _currentSnap->positionForHint.z += distance;
    _currentSnap->cellsArea.bl.hi += rows;
    _currentSnap->cellsArea.tr.hi += rows;
}

// The strict search: neither a hidden nor an occupied spot will do.
bool Stuff::Debug_TrySnapToAnyValidPlace() { return SnapToResult(_targetPlaces->FindValidSnap(*this, true, false)); }

bool Stuff::Debug_TryPackToTheBox(IShelf& packBox) {
    SnapSettings settings = SnapSettings::LookForHint();
    return SnapToResult(packBox.LookForSnap({}, *this, settings));
}

}  // namespace game
