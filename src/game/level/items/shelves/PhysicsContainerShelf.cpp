/*
 * Puts an item at the height of a box collider's top, between its walls, and then leaves it to
 * physics. LookForSnap works out the release position and OccupyCells switches the item's physics
 * on. No cells or places are counted here, so the shelf never reports itself full.
 */
#include "game/level/items/shelves/PhysicsContainerShelf.h"

#include "engine/data/Types.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Transform.h"
#include "game/level/items/grid/SnapSettings.h"
#include "game/level/items/stuff/PhysicsStuff.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/stages/room/Door.h"

namespace game {

using engine::Vector3;

void PhysicsContainerShelf::Awake() {
    SaveCamera();
    SetShelfLayer();
    SaveCurrentRoom();
    // A trigger does not block bodies, so items can pass through the box's top.
    if (auto* box = Get<engine::BoxCollider>()) box->SetTrigger(true);
}

bool PhysicsContainerShelf::CanReceiveStuff(Stuff& stuff) { return stuff.GetExtension<PhysicsStuff>(); }

std::optional<SnapResult> PhysicsContainerShelf::LookForSnap(const Vector3& position, Stuff& stuff,
                                                             SnapSettings& settings) {
    const auto* collider = Get<engine::BoxCollider>();
    if (!collider || (settings.RespectLockDoors && LockedByDoors())) return {};
    const engine::Bounds box = collider->Bounds();
    const Vector3 half = stuff.GetVisibleBounds().Extents();
    Vector3 target{position.x, box.Max().y, position.z};
    // Axes 0 and 2 are x and z; the height stays at the top. With walls at 0 and 10, an item of
    // half width 2 held at x = 1 reaches down to -1 and is moved by 1 to x = 2.
    for (const int axis : {0, 2}) {
        // Pushed inside by both walls; an item too wide for the box ends up centred.
        const float low = position[axis] - half[axis], high = position[axis] + half[axis];
        if (low < box.Min()[axis]) target[axis] += box.Min()[axis] - low;
        if (high > box.Max()[axis]) target[axis] += box.Max()[axis] - high;
    }
    return StandingAt(*this, stuff, target);
}

void PhysicsContainerShelf::OccupyCells(const SnapResult&, Stuff& stuff) {
    if (auto* physics = stuff.GetExtension<PhysicsStuff>()) physics->EnablePhysics(true);
    ShelfContentChanged();
}

bool PhysicsContainerShelf::IsValidShelfForStuff(Stuff& stuff, const SnapResult&) {
    if (!stuff.TargetPlaces().IsValidPlace(*this, stuff)) return false;
    // With Quality_SameMesh on, the item must also share the mesh hash that is most frequent here,
    // so one item's validity can change when others come or go.
    return !Quality_SameMesh || stuff.MeshNameHash().HashCode() ==
                                    GetMostPopularHash([](Stuff& other) { return other.MeshNameHash().HashCode(); });
}

void PhysicsContainerShelf::InitAfterLoadFromSave() {
    for (PhysicsStuff* physics : Owner().AllBelow<PhysicsStuff>()) physics->EnablePhysics(true);
}

REGISTER_TYPE(PhysicsContainerShelf)

}  // namespace game
