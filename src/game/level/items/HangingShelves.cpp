/*
 * Provides two places to hang items: a rail with a row of points along its capsule collider, and a
 * single hook that may sit on another item. In both, CanReceiveStuff judges kind and rotation,
 * LookForSnap builds the SnapResult, and FindHintSnapping runs one after the other with the
 * settings for hints. The rail puts the index of the chosen point into cellsArea, by which
 * SetTaken finds that point again. A hook on a base item also depends on how and where that base
 * stands.
 */
#include "game/level/items/HangingShelves.h"

#include "engine/core/Numbers.h"
#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Transform.h"
#include "game/level/items/HangableStuff.h"
#include "game/level/items/PhysicsHelper.h"
#include "game/level/items/SnapSettings.h"
#include "game/level/items/Stuff.h"
#include "game/level/items/StuffTargetPlaces.h"
#include "game/level/stages/Door.h"

#include <limits>

namespace game {

using engine::Vector3;

static bool HangsOn(const std::string& name, const Stuff& stuff) {
    const auto* hangable = stuff.GetExtension<HangableStuff>();
    // An item without the HangableStuff extension hangs nowhere; otherwise the hashes of the two
    // names have to agree.
    return hangable && hangable->WhereCanHangleHash() == HangleHash(name);
}

// ---- The rail

void LineShelf::Awake() {
    SaveCamera();
    SetShelfLayer();
    SaveCurrentRoom();
    MakePoints();
}

// Spreads the points evenly around the middle of the capsule. With a length of 1 and a cellLength
// of 0.25 there are 4 points, at -0.375, -0.125, 0.125 and 0.375 from the middle. It appends to
// _snapPoints, so a second call would double them.
void LineShelf::MakePoints() {
    auto* capsule = Get<engine::CapsuleCollider>();
    if (!capsule) return;
    capsule->SetTrigger(true);
    const engine::Transform& place = GetTransform();
    const Vector3 axes[] = {place.Right(), place.Up(), place.Forward()};
    const int axis = capsule->Direction();
    if (axis < 0 || axis > 2) return;
    const float length = capsule->Height() * place.LocalScale()[axis];
    // Rounds down, so a rail shorter than one cell gets no points and takes no items.
    const int count = engine::FloorToInt(std::abs(length) / cellLength);
    const Vector3 center = place.Position() + capsule->Center();
    const Vector3 step = axes[axis] * std::copysign(cellLength, length);  // a mirrored rail counts the other way round
    for (int i = 0; i < count; ++i)
        _snapPoints.push_back({center + step * (static_cast<float>(i) - static_cast<float>(count - 1) / 2)});
}

bool LineShelf::ContainsArea(const CellsArea& area) const {
    // The rail has a single row, so the wi of bl alone names the point.
    return area.bl.wi >= 0 && area.bl.wi < static_cast<int>(_snapPoints.size());
}
void LineShelf::SetTaken(const CellsArea& area, bool isTaken) {
    if (ContainsArea(area)) _snapPoints[area.bl.wi].isTaken = isTaken;
}

static std::shared_ptr<const PossibleRotation> FindRotation(const Stuff& stuff, ShelfOrientation side) {
    for (const auto& rotation : stuff.PossibleRotations())
        if (rotation->enabled && rotation->sideOrientation == side) return rotation;
    return nullptr;
}

// Does not look at free points; a full rail passes here and yields nothing in LookForSnap.
bool LineShelf::CanReceiveStuff(Stuff& stuff) {
    return HangsOn(HangleName, stuff) && IsDedicatedTo(stuff) && FindRotation(stuff, SideOrientation);
}

std::optional<SnapResult> LineShelf::LookForSnap(const Vector3& position, Stuff& stuff, SnapSettings& settings) {
    if (settings.RespectLockDoors && LockedByDoors()) return {};
    int closest = -1;
    float least = std::numeric_limits<float>::max();
    for (int i = 0; i < static_cast<int>(_snapPoints.size()); ++i) {
        const float distance = DistanceSquared(_snapPoints[i].pos, position);
        // Skips taken points, and on equal distance keeps the lower index. With squared distances
        // 4, 1, 1, 9 and the second point taken, index 2 is chosen.
        if (_snapPoints[i].isTaken || distance >= least) continue;
        least = distance;
        closest = i;
    }
    const auto rotation = FindRotation(stuff, SideOrientation);
    // Only the closest free point is tested for visibility; if it is hidden, no other point is
    // tried.
    if (closest < 0 || !rotation || !WillVisibleToUser(_snapPoints[closest].pos, settings)) return {};
    SnapResult snap;
    snap.shelf = this;
    snap.rotation = rotation;
    snap.snapRotation = rotation->angles;
    snap.snapPosition = snap.positionForHint = _snapPoints[closest].pos;
    // All four numbers are the index of the point, since the item takes up just one.
    snap.cellsArea = {{closest, closest}, {closest, closest}};
    return snap;
}

std::optional<SnapResult> LineShelf::FindHintSnapping(Stuff& stuff, bool, bool) {
    SnapSettings settings = SnapSettings::LookForHint();
    if (!CanReceiveStuff(stuff)) return {};
    // The search starts from the rail's own position, so the hint leads to the free point nearest
    // to it. The two flags have no influence.
    return LookForSnap(GetTransform().Position(), stuff, settings);
}

bool LineShelf::IsValidShelfForStuff(Stuff& stuff, const SnapResult&) {
    return stuff.TargetPlaces().IsValidPlace(*this, stuff);
}

// ---- The hook

void PointShelf::Awake() {
    SaveCamera();
    SaveCurrentRoom();
    _baseStuff = Get<Stuff>();
    // The hook may be part of an item without being on the same object; a parent item is looked
    // for only when the hook has a name.
    if (!_baseStuff && !HangleName.empty()) _baseStuff = Owner().InParents<Stuff>();
    if (_baseStuff) {
        _baseStuff->DragStarted.Add(this, &PointShelf::OnBaseDragStarted);
        // Leaves before the layer and the trigger are set: a hook on an item must not turn that
        // item's object into a shelf.
        return;
    }
    SetShelfLayer();
    if (auto* collider = Get<engine::Collider>()) collider->SetTrigger(true);
}

void PointShelf::OnBaseDragStarted(Stuff& base) {
    // Enables everything first, so that rotations ruled out in an earlier drag return when the
    // hook is free again. In the other order the restriction would be undone at once.
    base.EnableAllPossibleRotations(true);
    if (_occupied) base.DisablePossibleNotSideRotations();
}

std::shared_ptr<const PossibleRotation> PointShelf::GetCorrectRotation(const Stuff& stuff) const {
    const bool followsBase = _baseStuff && _baseStuff->IsSnapped();
    // Once the base is snapped, the hanging item has to face the side that the base faces now;
    // otherwise the hook's own setting counts.
    const ShelfOrientation side = followsBase ? _baseStuff->GetCurrentSideOrientation() : ForSideOrientation;
    for (const auto& rotation : stuff.PossibleRotations()) {
        if (!rotation->enabled) continue;
        // Either match is enough, so the order of the item's rotations decides: the first enabled
        // one that fits by orientation or by side is taken. If both settings are None, nothing
        // fits.
        if (ForOrientation != ShelfOrientation::None && rotation->orientation == ForOrientation) return rotation;
        if (side != ShelfOrientation::None && rotation->sideOrientation == side) return rotation;
    }
    return nullptr;
}

bool PointShelf::IsTooLarge(const Vector3& size) const {
    // From 100 on the limit is off, and the orientation is not looked at either.
    if (MaximumStuffSize >= 100) return false;
    const Vector3 cells = size / CellSize();
    const auto exceeds = [this](float a, float b) {
        // Parts of a cell are dropped: with a maximum of 2, a size of 2.9 cells still fits and 3
        // cells do not.
        return engine::FloorToInt(a) > MaximumStuffSize || engine::FloorToInt(b) > MaximumStuffSize;
    };
    switch (ForOrientation) {
        case ShelfOrientation::Wall_ZY: return exceeds(cells.z, cells.y);
        case ShelfOrientation::Wall_XY: return exceeds(cells.x, cells.y);
        case ShelfOrientation::Floor: return exceeds(cells.x, cells.z);
        // With a limit set, a hook needs one of the three orientations above, as otherwise there
        // is no plane to measure in.
        default: return true;
    }
}

bool PointShelf::CanReceiveStuff(Stuff& stuff) {
    return !_occupied && (HangleName.empty() || HangsOn(HangleName, stuff)) && IsDedicatedTo(stuff) &&
           GetCorrectRotation(stuff);
}

std::optional<SnapResult> PointShelf::LookForSnap(const Vector3&, Stuff& stuff, SnapSettings& settings) {
    if (_occupied) return {};
    // The shelf on which the base stands also counts: its locked doors and its wish for visibility
    // apply to the hook as well.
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
    // An item placed on top is raised by half its height: at a height of 0.5 it goes up by 0.25.
    // The hint still leads to the point itself.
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
    // An item on the right hook is still wrong while the base is in the wrong place.
    return (!_baseStuff || _baseStuff->CalculateIsOnValidPlace()) && stuff.TargetPlaces().IsValidPlace(*this, stuff);
}

REGISTER_TYPE(LineShelf)
REGISTER_TYPE(PointShelf)

}  // namespace game
