/*
 * Lets an item hold other items in slots, each of which is a transform that accepts one mesh.
 * GetFreeContentForStuff picks a slot, LookForSnap writes its index into the snap's cellsArea, and
 * OccupyCells and FreeCells use that index to set or clear the occupant. Validity and target room
 * are asked of the container's own item, so the contents are placed correctly when the container
 * is. At the start of a drag, the container's sizes are recalculated to include what it holds.
 */
#include "game/level/items/stuff/ContainerStuff.h"

#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/Surfaces.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/grid/SnapSettings.h"
#include "game/level/items/stuff/StackableStuff.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/room/Room.h"

#include <algorithm>

namespace game {

using engine::Vector3;

void ContainerStuff::Awake() {
    SaveCurrentRoom();
    SaveCamera();
    // Slots that are already set up are kept; the children are read only when there are none.
    if (contents.empty()) BakeContentData();
    BaseStuff().DragStarted.Add(this, &ContainerStuff::UpdatePossibleRotations);
    BaseStuff().Snapped.Add(this, &ContainerStuff::OnSnapped);
}

/// Every child with a mesh is a slot for items with the same mesh.
void ContainerStuff::BakeContentData() {
    for (engine::Transform* child : GetTransform().Children())
        if (std::string mesh = framework::GetMeshName(child->Owner()); !mesh.empty())
            contents.push_back({framework::HashedString(std::move(mesh)), child, {}});
}

// Looked up on first use. The object must carry a Stuff, since the result is dereferenced.
Stuff& ContainerStuff::BaseStuff() const {
    if (!_baseStuff) _baseStuff = Get<Stuff>();
    return *_baseStuff;
}

// Returns -1 when no slot fits. An item's own slot counts as free, so it can snap there again, but
// a lower free slot with the same mesh comes first. In SingleContentMode one occupied slot closes
// all of them, even to its occupant.
int ContainerStuff::GetFreeContentForStuff(const Stuff& stuff) const {
    const auto isTaken = [](const Content& slot) { return static_cast<bool>(slot.occupiedStuff); };
    if (SingleContentMode && std::any_of(contents.begin(), contents.end(), isTaken)) return -1;
    for (std::size_t i = 0; i < contents.size(); ++i)
        if (contents[i].meshNameHash == stuff.MeshNameHash() &&
            (!isTaken(contents[i]) || contents[i].occupiedStuff == &stuff))
            return static_cast<int>(i);
    return -1;
}

static bool IsStack(const Stuff& stuff) {
    const auto* stackable = stuff.GetExtension<StackableStuff>();
    return stackable && stackable->StackSize() > 1;
}

std::optional<SnapResult> ContainerStuff::LookForSnap(const Vector3&, Stuff& stuff, SnapSettings& settings) {
    const int slot = GetFreeContentForStuff(stuff);
    // A slot holds one item, so a stack is refused, and so is anything offered to a container that
    // is itself in a stack.
    if (slot < 0 || !contents[slot].transfrom || IsStack(stuff) || IsStack(BaseStuff())) return {};
    const engine::Transform& place = *contents[slot].transfrom;
    if (settings.RespectVisibility && !PhysicsHelper::IsPointVisibleToUser(place.Position(), DirectionToCamera()))
        return {};
    SnapResult snap;
    snap.shelf = this;
    // The first rotation only fills the field; the angles come from the slot. The item needs at
    // least one rotation.
    snap.rotation = stuff.PossibleRotations().front();
    snap.snapRotation = place.EulerAngles();
    // The offset is taken at the slot's rotation, because the item will be turned that way when
    // its centre meets the slot.
    snap.snapPosition = place.Position() - stuff.OffsetToCenterAt(place.Rotation());
    snap.positionForHint = place.Position();
    snap.cellsArea = {{slot, slot}, {slot, slot}};
    return snap;
}

std::optional<SnapResult> ContainerStuff::FindHintSnapping(Stuff& stuff, bool, bool) {
    SnapSettings settings = SnapSettings::LookForHint();
    // LookForSnap ignores the position, so an empty one will do.
    return LookForSnap({}, stuff, settings);
}

bool ContainerStuff::ContainsArea(const CellsArea& area) const {
    return area.bl.wi >= 0 && area.bl.wi < static_cast<int>(contents.size());
}

void ContainerStuff::OccupyCells(const SnapResult& snap, Stuff& stuff) {
    if (!ContainsArea(snap.cellsArea)) return;
    contents[snap.cellsArea.bl.wi].occupiedStuff = &stuff;
    if (Level::Current()) stuff.DraggedWithRootStuff = true;
    // Neither the content nor the container may be stacked from now on, in line with the refusal
    // of stacks in LookForSnap.
    for (const Stuff* one : {&stuff, &BaseStuff()})
        if (auto* stackable = one->GetExtension<StackableStuff>()) stackable->DisallowStack();
}
void ContainerStuff::FreeCells(const SnapResult& snap, Stuff& stuff) {
    if (!ContainsArea(snap.cellsArea)) return;
    contents[snap.cellsArea.bl.wi].occupiedStuff = nullptr;
    stuff.DraggedWithRootStuff = false;
}

bool ContainerStuff::IsValidShelfForStuff(Stuff&, const SnapResult&) { return BaseStuff().CalculateIsOnValidPlace(); }
Room* ContainerStuff::GetTargetRoom() const { return BaseStuff().DetermineTargetRoom(); }

engine::Bounds ContainerStuff::GetBoundsWithCurrentContent() const {
    engine::Bounds bounds = BaseStuff().GetVisibleBounds();
    for (const Content& slot : contents)
        if (slot.occupiedStuff) bounds.Encapsulate(slot.occupiedStuff->GetVisibleBounds());
    return bounds;
}

void ContainerStuff::UpdatePossibleRotations(Stuff& base) {
    const SnapResult* snap = base.CurrentSnap();
    // Sizes are adapted only for a container snapped to a floor; otherwise they stay as they are.
    if (!ExpandBoundsWithContent || !snap || snap->rotation->orientation != ShelfOrientation::Floor) return;
    const Vector3 size = GetBoundsWithCurrentContent().Size, turned{size.z, size.y, size.x};
    // The measured size belongs to the current rotation, and the other one gets x and z swapped.
    // With rotation 0 and a measured size of 2 by 1 by 3, rotation 1 is calculated from 3 by 1 by
    // 2. Any index other than 0 counts as 1, and the item must have at least two rotations.
    const int now = snap->rotation->index == 0 ? 0 : 1;
    for (int i : {0, 1}) {
        PossibleRotation& rotation = *base.PossibleRotations()[i];
        rotation.fullSize = Stuff::SizeInRotation(rotation, i == now ? size : turned);
    }
}

REGISTER_TYPE(ContainerStuff)

}  // namespace game
