/*
 * Implements a shelf made of separate slots that hold one item each. A search for a place picks a
 * slot and writes its index into the snap's cell area, from which OccupyCells and FreeCells read
 * it back to update the slot. Quality groups judge the items by how well they match their
 * neighbours or the slot itself. OccupyCells only marks these verdicts as outdated, and
 * IsValidShelfForStuff recalculates them when it is next asked.
 */
#include "game/level/items/shelves/ContainerShelf.h"

#include "engine/animation/Animator.h"
#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/Surfaces.h"
#include "game/level/items/grid/SnapSettings.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/stuff/StackableStuff.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/room/Door.h"

#include <algorithm>
#include <limits>

namespace game {

using engine::Vector3;

// The slots.

void ContainerShelf::Awake() {
    // As a trigger, the collider is passed over by the touch rays that ignore triggers, so it
    // doesn't hide the items inside.
    if (auto* collider = Get<engine::Collider>()) collider->SetTrigger(true);
    SaveCamera();
    SetShelfLayer();
    SaveCurrentRoom();
    if (contents.empty()) FillShelfContent();
    // A negative count means all slots, so this has to follow the filling: with 4 slots the effect
    // waits for the fourth item.
    if (StuffCountToPlayFx < 0) StuffCountToPlayFx = static_cast<int>(contents.size());
    if (FX) FX->Stop();
}

/// Every child with a mesh is a slot for items with the same mesh.
void ContainerShelf::FillShelfContent() {
    for (engine::Transform* child : GetTransform().Children()) {
        // A child that is a grid shelf takes items by itself, so it doesn't become a slot.
        std::string mesh = child->Get<GridShelf>() ? "" : framework::GetMeshName(child->Owner());
        if (mesh.empty()) continue;
        Content& slot = contents.emplace_back();
        slot.meshNameHash = framework::HashedString(std::move(mesh));
        slot.transfrom = child;
    }
}

bool ContainerShelf::Content::IsValidForStuff(const Stuff& stuff, bool checkScale) const {
    if (!transfrom || !(meshNameHash == stuff.MeshNameHash())) return false;
    // Allows for rounding: scales of 1 and 1.005 along one axis match, 1 and 1.02 don't.
    return !checkScale || Distance(transfrom->Scale(), stuff.GetTransform().Scale()) < 0.01f;
}

bool ContainerShelf::ContainsArea(const CellsArea& area) const {
    // For this shelf, the first coordinate of the area's corner is a slot index.
    return area.bl.wi >= 0 && area.bl.wi < static_cast<int>(contents.size());
}

// Prefers a matching slot that is free or already holds this item, and otherwise returns the first
// matching one that is taken. A result of 0 or more thus means that the kind fits, not that there
// is room; SnapTo checks that.
int ContainerShelf::GetContentForStuff(const Stuff& stuff) const {
    int taken = -1;
    for (int i = 0; i < static_cast<int>(contents.size()); ++i) {
        if (!contents[i].IsValidForStuff(stuff, RespectContentScale)) continue;
        if (contents[i].IsFree() || contents[i].currentStuff == &stuff) return i;
        if (taken < 0) taken = i;
    }
    return taken;
}

int ContainerShelf::GetClosest(const Vector3& position, bool onlyFree) const {
    const Vector3 toCamera = DirectionToCamera();
    int closest = -1;
    float least = std::numeric_limits<float>::max();
    for (int i = 0; i < static_cast<int>(contents.size()); ++i) {
        if ((onlyFree && !contents[i].IsFree()) || !contents[i].transfrom) continue;
        // Removes the part of the offset that points along the view, so slots compare by how close
        // they look on the screen. With the camera towards (0, 0, 1), an offset of (3, 4, 5) loses
        // its 5 and gives 9 + 16 = 25. The direction must have length 1.
        const Vector3 offset = contents[i].transfrom->Position() - position;
        const float distance = DistanceSquared(offset, toCamera * Dot(offset, toCamera));
        if (distance >= least) continue;
        least = distance;
        closest = i;
    }
    return closest;
}

int ContainerShelf::FindContentForStuff(const Stuff& stuff) const {
    auto found = std::find_if(contents.begin(), contents.end(),
                              [&](const Content& slot) { return slot.currentStuff == &stuff; });
    return found == contents.end() ? -1 : static_cast<int>(found - contents.begin());
}
int ContainerShelf::FindContentSlot(const engine::Ref<engine::Transform>& place) const {
    auto found =
        std::find_if(contents.begin(), contents.end(), [&](const Content& slot) { return slot.transfrom == place; });
    return found == contents.end() ? -1 : static_cast<int>(found - contents.begin());
}

// Items.

bool ContainerShelf::ContainsInAllowedMeshes(const framework::HashedString& meshName) const {
    return std::find(allowMeshes.begin(), allowMeshes.end(), meshName) != allowMeshes.end();
}

bool ContainerShelf::CanReceiveStuff(Stuff& stuff) {
    // A list of allowed meshes replaces the slots' own meshes as the test.
    return allowMeshes.empty() ? GetContentForStuff(stuff) >= 0 : ContainsInAllowedMeshes(stuff.MeshNameHash());
}

std::optional<SnapResult> ContainerShelf::SnapTo(int slot, Stuff& stuff) {
    // Takes the -1 of a failed search as no place. The upper bound isn't checked, so the index
    // must come from one of the searches here.
    if (slot < 0 || !contents[slot].IsFree() || !contents[slot].transfrom) return {};
    const engine::Transform& place = *contents[slot].transfrom;
    // When the player chooses the slot, the item still turns the way it would in the slot made for
    // its mesh, if there is one. Only the position comes from the chosen slot.
    const int own = AllowUserChoice ? GetContentForStuff(stuff) : -1;
    const engine::Quaternion rotation = own >= 0 ? contents[own].transfrom->Rotation() : place.Rotation();
    SnapResult snap;
    snap.shelf = this;
    snap.rotation = stuff.PossibleRotations().front();
    snap.snapRotation = rotation.EulerAngles();
    // Puts the item's centre, not its origin, on the slot: with the slot at height 1.0 and a
    // centre 0.2 above the origin, the origin goes to 0.8.
    snap.snapPosition = place.Position() - stuff.OffsetToCenterAt(rotation);
    snap.positionForHint = place.Position();
    // Slot 3 becomes an area with 3 in every coordinate, the form that ContainsArea and
    // OccupyCells expect.
    snap.cellsArea = {{slot, slot}, {slot, slot}};
    return snap;
}

std::optional<SnapResult> ContainerShelf::LookForSnap(const Vector3& position, Stuff& stuff, SnapSettings& settings) {
    if (settings.RespectLockDoors && LockedByDoors()) return {};
    const auto* stackable = stuff.GetExtension<StackableStuff>();
    // A slot holds a single item, so a stack has to be taken apart first.
    if (stackable && stackable->StackSize() > 1) return {};
    // The chosen slot may still be taken or -1; SnapTo turns both into no result.
    return SnapTo(AllowUserChoice ? GetClosestFreeContent(position) : GetContentForStuff(stuff), stuff);
}

std::optional<SnapResult> ContainerShelf::FindHintSnapping(Stuff& stuff, bool, bool) {
    SnapSettings settings = SnapSettings::LookForHint();
    // LookForSnap doesn't test the allowed meshes, so this has to come first. Both flags of the
    // call are ignored, and a taken slot is never offered.
    if (!CanReceiveStuff(stuff)) return {};
    return LookForSnap(stuff.GetTransform().Position(), stuff, settings);
}

std::optional<SnapResult> ContainerShelf::GetSnappingResult(Stuff& stuff, const QualityGroup& group) {
    // Slots are tried in the order the group lists them, not by distance.
    for (const auto& place : group.transforms)
        if (const int slot = FindContentSlot(place); slot >= 0 && contents[slot].IsFree()) return SnapTo(slot, stuff);
    return {};
}

void ContainerShelf::OccupyCells(const SnapResult& snap, Stuff& stuff) {
    if (!ContainsArea(snap.cellsArea)) return;
    contents[snap.cellsArea.bl.wi].currentStuff = &stuff;
    if (!AllowUserChoice) {
        // Without a free choice the item is where it belongs, so it stays fixed unless a level is
        // running and the shelf lets its content be dragged.
        if (!Level::Current() || !UserCanDragContent) stuff.DisableStuffDrag();
        if (auto* animator = stuff.Get<engine::Animator>()) animator->SetEnabled(true);
    }
    if (auto* stackable = stuff.GetExtension<StackableStuff>()) stackable->DisallowStack();
    // Must be set after the slot is filled and before validity is next asked for, or the new item
    // would be judged by old verdicts.
    _shouldRecalculateValidStates = true;
    PlayFxIfFilled();
}
void ContainerShelf::FreeCells(const SnapResult& snap, Stuff&) {
    if (ContainsArea(snap.cellsArea)) contents[snap.cellsArea.bl.wi].currentStuff = nullptr;
}

void ContainerShelf::PlayFxIfFilled() {
    // An effect that is already running isn't restarted by the next item.
    if (!FX || FX->IsPlaying()) return;
    const auto filled =
        std::count_if(contents.begin(), contents.end(), [](const Content& slot) { return !slot.IsFree(); });
    const bool isWanted = StuffIdxToPlayFx >= 0 && StuffIdxToPlayFx < static_cast<int>(contents.size()) &&
                          !contents[StuffIdxToPlayFx].IsFree();
    // Either condition is enough: a filled slot at the chosen index starts the effect even if the
    // count is far from reached.
    if (isWanted || filled >= StuffCountToPlayFx) FX->Play();
}

// Quality of the filling.

static std::int64_t HashFor(ContainerShelf::QualityType type, const Stuff& stuff) {
    switch (type) {
        case ContainerShelf::QualityType::SameMaterial: return stuff.MaterialsHash();
        case ContainerShelf::QualityType::SameNamePrefix: return stuff.NamePrefixHash().HashCode();
        default: return stuff.MeshNameHash().HashCode();
    }
}

void ContainerShelf::RecalculateValidStates() {
    if (!std::exchange(_shouldRecalculateValidStates, false)) return;
    // Slots that belong to no group stay invalid, since only the groups below set this to true.
    for (Content& slot : contents) slot.IsStuffPositionValid = false;
    for (const QualityGroup& group : qualtyGroups) {
        std::vector<Content*> filled;
        for (const auto& place : group.transforms)
            if (const int slot = FindContentSlot(place); slot >= 0 && !contents[slot].IsFree())
                filled.push_back(&contents[slot]);

        // Here each slot is judged alone: the item must have the mesh and the materials of the
        // slot's own object.
        if (group.type == QualityType::ExactPlaces) {
            for (Content* slot : filled)
                if (slot->meshNameHash == slot->currentStuff->MeshNameHash() &&
                    slot->currentStuff->MaterialsHash() ==
                        framework::GetMaterialsCombinationCode(slot->transfrom->Owner()))
                    slot->IsStuffPositionValid = true;
            continue;
        }
        // The most frequent kind; on a tie, the first.
        std::int64_t popular = 0;
        std::size_t most = 0;
        for (const Content* slot : filled) {
            const std::int64_t hash = HashFor(group.type, *slot->currentStuff);
            const auto count =
                static_cast<std::size_t>(std::count_if(filled.begin(), filled.end(), [&](const Content* other) {
                    return HashFor(group.type, *other->currentStuff) == hash;
                }));
            // Each count covers the whole group, so on a tie the earlier slot's kind stays: 5, 7,
            // 7, 5 gives 5.
            if (count > most) std::tie(popular, most) = std::pair(hash, count);
        }
        // In this mode the whole group must match. With 3 of 4 alike no slot is valid, while
        // without it those 3 are. An empty slot spoils the group as well.
        if (group.AllGroupValidationMode && most != group.transforms.size()) continue;
        for (Content* slot : filled)
            if (HashFor(group.type, *slot->currentStuff) == popular) slot->IsStuffPositionValid = true;
    }
}

bool ContainerShelf::IsValidShelfForStuff(Stuff& stuff, const SnapResult&) {
    if (!stuff.TargetPlaces().IsValidPlace(*this, stuff)) return false;
    if (qualtyGroups.empty()) return true;
    // Must run before the slot's verdict is read below.
    RecalculateValidStates();
    const int slot = FindContentForStuff(stuff);
    // An item that isn't in a slot yet is accepted here; the groups judge it only once it is
    // placed.
    return slot < 0 || contents[slot].IsStuffPositionValid;
}

bool ContainerShelf::IsCompleted() const {
    // Asks only whether slots are filled, not whether the items match. A shelf without slots
    // counts as completed.
    return std::none_of(contents.begin(), contents.end(), [](const Content& slot) { return slot.IsFree(); });
}

const ContainerShelf::QualityGroup* ContainerShelf::FindQualityGroup(const Content& slot) const {
    auto found = std::find_if(qualtyGroups.begin(), qualtyGroups.end(), [&](const QualityGroup& group) {
        // If several groups list the slot, the first one is used.
        return std::find(group.transforms.begin(), group.transforms.end(), slot.transfrom) != group.transforms.end();
    });
    return found == qualtyGroups.end() ? nullptr : &*found;
}

bool ContainerShelf::StuffGroupIsCompleteAndValid(const Stuff& stuff) const {
    const int own = FindContentForStuff(stuff);
    const QualityGroup* group = own < 0 ? nullptr : FindQualityGroup(contents[own]);
    // Reads the stored verdicts without renewing them, so IsValidShelfForStuff should have run
    // since the last item was placed.
    return group && std::all_of(group->transforms.begin(), group->transforms.end(), [this](const auto& place) {
               const int slot = FindContentSlot(place);
               return slot >= 0 && !contents[slot].IsFree() && contents[slot].IsStuffPositionValid;
           });
}

const ContainerShelf::QualityGroup* ContainerShelf::FindFreeQualityGroup(int size, QualityType type) const {
    for (const QualityGroup& group : qualtyGroups) {
        // The size must match exactly: a free group of 4 isn't offered for 3 items.
        if (static_cast<int>(group.transforms.size()) != size || group.type != type) continue;
        if (std::all_of(group.transforms.begin(), group.transforms.end(), [this](const auto& place) {
                const int slot = FindContentSlot(place);
                return slot >= 0 && contents[slot].IsFree();
            }))
            return &group;
    }
    return nullptr;
}

REGISTER_TYPE(ContainerShelf)

}  // namespace game
