/*
 * Holds what the shelves of a room share: the cell size, the lock doors, the items a shelf is
 * reserved for and the most frequent kind of item on it. Derived shelves combine these checks when
 * they look for a place, and call ShelfContentChanged so that the cached hash is counted anew.
 */
#include "game/level/items/shelves/AbstractShelf.h"

#include "engine/core/StaticState.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Transform.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/grid/SnapSettings.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/stages/room/Door.h"

#include <algorithm>
#include <unordered_map>

namespace game {

static engine::StaticState<float> cellSize([] { return AbstractShelf::DefaultCellSize; });

float AbstractShelf::CellSize() { return *cellSize; }
void AbstractShelf::SetCellSize(float size) { *cellSize = size; }

void AbstractShelf::InitID() { _id = Owner().Path(); }

void AbstractShelf::AddLockDoor(Door* door) { lockDoors.push_back(door); }

bool AbstractShelf::LockedByDoors() const {
    // One open door is enough to unlock the shelf. A door reference that is empty counts as
    // closed.
    return !lockDoors.empty() &&
           std::none_of(lockDoors.begin(), lockDoors.end(), [](const auto& door) { return door && door->IsOpen(); });
}

bool AbstractShelf::IsDedicatedTo(const Stuff& stuff) const {
    // Compares the items themselves, not their kind, so a second item with the same mesh is
    // refused.
    return dedicatedTo.empty() || std::find(dedicatedTo.begin(), dedicatedTo.end(), &stuff) != dedicatedTo.end();
}

bool AbstractShelf::WillVisibleToUser(const engine::Vector3& position, const SnapSettings& settings) const {
    // Either the shelf or the search can waive the test. Otherwise it uses the cached camera
    // direction, so SaveCamera must have run.
    return !RespectVisibilty || !settings.RespectVisibility ||
           PhysicsHelper::IsPointVisibleToUser(position, DirectionToCamera());
}

void AbstractShelf::SetShelfLayer() { Owner().SetLayer(engine::Layer::Shelf); }

std::int64_t AbstractShelf::GetMostPopularHash(const std::function<std::int64_t(Stuff&)>& hash) {
    // The cached value is returned whatever function is passed, until the content changes. Callers
    // of one shelf should therefore agree on the hash.
    if (!std::exchange(_recalculateMostPopularHash, false)) return _mostPopularHash;
    std::unordered_map<std::int64_t, int> counts;
    int most = 0;
    _mostPopularHash = 0;
    for (Stuff* stuff : Owner().AllBelow<Stuff>()) {
        const std::int64_t own = hash(*stuff);
        const int count = ++counts[own];
        // On a tie, the hash that reaches the count first stays: 5, 7, 7, 5 gives 7.
        if (count <= most) continue;
        most = count;
        _mostPopularHash = own;
    }
    return _mostPopularHash;
}

SnapResult StandingAt(IShelf& shelf, const Stuff& stuff, const engine::Vector3& position) {
    SnapResult snap;
    snap.shelf = &shelf;
    // The first possible rotation is the default one, so the item must have at least one.
    snap.rotation = stuff.PossibleRotations().front();
    snap.snapRotation = snap.rotation->angles;
    snap.snapPosition = snap.positionForHint = position;
    return snap;
}

}  // namespace game
