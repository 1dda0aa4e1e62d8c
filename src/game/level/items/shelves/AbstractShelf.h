#pragma once

#include "engine/data/FieldMacros.h"
#include "game/level/items/shelves/AbstractTargetPlace.h"
#include "game/level/items/shelves/IShelf.h"
#include "game/level/stages/data/ILevelObjectID.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace game {

class Door;

/// Base of the places that stand in a room: boards, floors, walls, slots, rails, hooks.
class AbstractShelf : public AbstractTargetPlace, public IShelf, public ILevelObjectID {
public:
    /// The cell size of the running level. Items and grids keep the value that it had when they were created.
    static constexpr float DefaultCellSize = 0.25f;
    static float CellSize();
    static void SetCellSize(float size);
    static void RestoreDefaultCellSize() { SetCellSize(DefaultCellSize); }

    const std::string& ID() const override { return _id; }
    void InitID() override;
    engine::Transform& LevelObjectTransform() const override { return GetTransform(); }
    engine::Transform& ShelfTransform() const override { return GetTransform(); }

    /// True when it has lock doors and none of them is open.
    bool LockedByDoors() const override;
    void AddLockDoor(Door* door);
    const std::vector<engine::Ref<Door>>& LockDoors() const { return lockDoors; }  ///< for tests
    bool RespectesVisibility() const override { return RespectVisibilty; }
    virtual bool ShouldUpdateConstrainsWhenStuffMovedFromIt() const { return false; }  ///< unused

    /// The most frequent hash among its items; on a tie, that of the item placed first. 0 without items.
    std::int64_t GetMostPopularHash(const std::function<std::int64_t(Stuff&)>& hash);

    bool RespectVisibilty = true;  ///< hidden cells don't count as a place

protected:
    bool WillVisibleToUser(const engine::Vector3& position, const SnapSettings& settings) const;
    void SetShelfLayer();
    void ShelfContentChanged() { _recalculateMostPopularHash = true; }
    bool IsDedicatedTo(const Stuff& stuff) const;

    std::vector<engine::Ref<Stuff>> dedicatedTo;  ///< if not empty, it takes only these
    std::vector<engine::Ref<Stuff>> notDedicatedTo;
    std::vector<engine::Ref<Door>> lockDoors;

private:
    std::string _id;
    bool _recalculateMostPopularHash = true;
    std::int64_t _mostPopularHash = 0;

    FIELDS(AbstractShelf, RespectVisibilty, dedicatedTo, notDedicatedTo, lockDoors)
};

/// A snap that stands the item at `position` in its default rotation.
SnapResult StandingAt(IShelf& shelf, const Stuff& stuff, const engine::Vector3& position);

}  // namespace game
