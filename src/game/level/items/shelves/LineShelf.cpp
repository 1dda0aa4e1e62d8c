/*
 * Lays hanging points at equal distances along a capsule collider and snaps items to the nearest
 * free one. Awake builds the points once. LookForSnap chooses a point and writes its index into
 * every field of the snap's cellsArea, and SetTaken later reads that index back to mark the point
 * taken or free. LookForSnap does not test the hangle name or the dedication, so CanReceiveStuff
 * has to be asked first, as FindHintSnapping does.
 */
#include "game/level/items/shelves/LineShelf.h"

#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/Grid.h"
#include "game/level/items/grid/SnapSettings.h"
#include "game/level/items/stuff/HangableStuff.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/stages/room/Door.h"

#include <limits>

namespace game {

using engine::Vector3;

void LineShelf::Awake() {
    SaveCamera();
    SetShelfLayer();
    SaveCurrentRoom();
    MakePoints();
}

void LineShelf::MakePoints() {
    auto* capsule = Get<engine::CapsuleCollider>();
    if (!capsule) return;
    capsule->SetTrigger(true);
    const engine::Transform& place = GetTransform();
    const Vector3 axes[] = {place.Right(), place.Up(), place.Forward()};
    const int axis = capsule->Direction();
    // The direction indexes both axes and the scale. Any other value leaves the shelf without
    // points, and it then offers no snap.
    if (axis < 0 || axis > 2) return;
    const float length = capsule->Height() * place.LocalScale()[axis];
    const int count = framework::CountWholeCells(std::abs(length), cellLength);
    const Vector3 center = place.Position() + capsule->Center();
    const Vector3 step = axes[axis] * std::copysign(cellLength, length);  // a mirrored rail counts the other way round
    // The points are centred on the rail: four cells get the offsets -1.5, -0.5, 0.5 and 1.5
    // steps, three get -1, 0 and 1.
    for (int i = 0; i < count; ++i)
        _snapPoints.push_back({center + step * (static_cast<float>(i) - static_cast<float>(count - 1) / 2)});
}

// Only bl.wi is tested, because it is the one coordinate SetTaken uses as an index.
bool LineShelf::ContainsArea(const CellsArea& area) const {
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

bool LineShelf::CanReceiveStuff(Stuff& stuff) {
    return HangsOn(HangleName, stuff) && IsDedicatedTo(stuff) && FindRotation(stuff, SideOrientation);
}

std::optional<SnapResult> LineShelf::LookForSnap(const Vector3& position, Stuff& stuff, SnapSettings& settings) {
    if (settings.RespectLockDoors && LockedByDoors()) return {};
    int closest = -1;
    float least = std::numeric_limits<float>::max();
    for (int i = 0; i < static_cast<int>(_snapPoints.size()); ++i) {
        const float distance = DistanceSquared(_snapPoints[i].pos, position);
        // With two free points at equal distance, the lower index wins.
        if (_snapPoints[i].isTaken || distance >= least) continue;
        least = distance;
        closest = i;
    }
    const auto rotation = FindRotation(stuff, SideOrientation);
    // The test for closest comes first, since it stays -1 when every point is taken or none
    // exists. Visibility is checked for the nearest free point only; if that one is hidden, no
    // other is tried.
    if (closest < 0 || !rotation || !WillVisibleToUser(_snapPoints[closest].pos, settings)) return {};
    SnapResult snap;
    snap.shelf = this;
    snap.rotation = rotation;
    snap.snapRotation = rotation->angles;
    snap.snapPosition = snap.positionForHint = _snapPoints[closest].pos;
    snap.cellsArea = {{closest, closest}, {closest, closest}};
    return snap;
}

std::optional<SnapResult> LineShelf::FindHintSnapping(Stuff& stuff, bool, bool) {
    SnapSettings settings = SnapSettings::LookForHint();
    if (!CanReceiveStuff(stuff)) return {};
    // Searches from the object's own position, so the hint is the free point nearest to it.
    return LookForSnap(GetTransform().Position(), stuff, settings);
}

bool LineShelf::IsValidShelfForStuff(Stuff& stuff, const SnapResult&) {
    return stuff.TargetPlaces().IsValidPlace(*this, stuff);
}

REGISTER_TYPE(LineShelf)

}  // namespace game
