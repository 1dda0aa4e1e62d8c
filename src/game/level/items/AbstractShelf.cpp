/*
 * Holds the rules that kinds of shelves share: cell size, locking by doors, reserved items,
 * visibility and the most frequent hash among the items on a shelf. The cell size is one value for
 * all shelves, so setting it changes the measure for each of them.
 */
#include "game/level/items/AbstractShelf.h"

#include "engine/core/StaticState.h"
#include "engine/scene/Layer.h"
#include "engine/scene/Transform.h"
#include "game/level/items/PhysicsHelper.h"
#include "game/level/items/SnapSettings.h"
#include "game/level/items/Stuff.h"
#include "game/level/items/StuffTargetPlaces.h"
#include "game/level/stages/Door.h"

#include <algorithm>
#include <unordered_map>

namespace game {

static engine::StaticState<float> cellSize([] { return AbstractShelf::DefaultCellSize; });

float AbstractShelf::CellSize() { return *cellSize; }
void AbstractShelf::SetCellSize(float size) { *cellSize = size; }

void AbstractShelf::InitID() { _id = Owner().Path(); }

void AbstractShelf::AddLockDoor(Door* door) { lockDoors.push_back(door); }

bool AbstractShelf::LockedByDoors() const {
    // A shelf without doors is not locked, and one open door is enough: with two doors, one open
    // and one shut, the shelf can be used.
    return !lockDoors.empty() &&
           std::none_of(lockDoors.begin(), lockDoors.end(), [](const auto& door) { return door && door->IsOpen(); });
}

bool AbstractShelf::IsDedicatedTo(const Stuff& stuff) const {
    // An empty list means that the shelf is open to every item.
    return dedicatedTo.empty() || std::find(dedicatedTo.begin(), dedicatedTo.end(), &stuff) != dedicatedTo.end();
}

bool AbstractShelf::WillVisibleToUser(const engine::Vector3& position, const SnapSettings& settings) const {
    // The line of sight is tested only if both the shelf and the settings ask for it.
    return !RespectVisibilty || !settings.RespectVisibility ||
           PhysicsHelper::IsPointVisibleToUser(position, DirectionToCamera());
}

void AbstractShelf::SetShelfLayer() { Owner().SetLayer(engine::Layer::Shelf); }

std::int64_t AbstractShelf::GetMostPopularHash(const std::function<std::int64_t(Stuff&)>& hash) {
    // The result is kept until the flag is set again; until then the passed function is not
    // called, even if it is another one.
    if (!std::exchange(_recalculateMostPopularHash, false)) return _mostPopularHash;
    std::unordered_map<std::int64_t, int> counts;
    int most = 0;
    _mostPopularHash = 0;
    for (Stuff* stuff : Owner().AllBelow<Stuff>()) {
        const std::int64_t own = hash(*stuff);
        const int count = ++counts[own];
        // On a tie the hash that reached the count first stays: 5, 7, 7, 5 gives 7. Without items
        // the result is 0.
        if (count <= most) continue;
        most = count;
        _mostPopularHash = own;
    }
    return _mostPopularHash;
}

}  // namespace game
