#pragma once

#include "engine/maths/Vector.h"
#include "game/level/items/grid/SnapResult.h"

#include <optional>

namespace engine {
class Transform;
}

namespace game {

class Stuff;
struct SnapSettings;

/// Anything that accepts an item: shelves and floors, slots, rails, hooks, the bin, boxes, and items that hold others.
/// A dragged item knows places only through this interface.
class IShelf {
public:
    virtual ~IShelf() = default;

    virtual engine::Transform& ShelfTransform() const = 0;
    virtual CellAddress SizeInCells() const { return {1, 1}; }  ///< unused
    virtual float ShelfCellSize() const { return 1; }           ///< unused
    /// Whether an item that is let go here bounces.
    virtual bool UseBounceAnimation() const { return true; }

    /// Where the item would snap; none when this place has no room for it near that point.
    virtual std::optional<SnapResult> LookForSnap(const engine::Vector3& position, Stuff& stuff,
                                                  SnapSettings& settings) = 0;
    virtual void OccupyCells(const SnapResult& snap, Stuff& stuff) = 0;
    virtual void FreeCells(const SnapResult& snap, Stuff& stuff) = 0;
    /// Whether this place takes such an item at all; asked before LookForSnap.
    virtual bool CanReceiveStuff(Stuff& stuff) = 0;
    /// Whether this is a right place for the item, which decides the stars.
    virtual bool IsValidShelfForStuff(Stuff& stuff, const SnapResult& snap) = 0;
    /// Nothing can be put here or taken away while its doors are closed.
    virtual bool LockedByDoors() const = 0;
    virtual bool RespectesVisibility() const { return true; }
    /// Whether the area lies on this place: a saved placement counts only then.
    virtual bool ContainsArea(const CellsArea& area) const = 0;
};

/// A place that is itself an item: others stack on it, or go into its slots.
class IStuffAsShelf {
public:
    virtual ~IStuffAsShelf() = default;
    virtual bool HasSlots() const = 0;
};

}  // namespace game
