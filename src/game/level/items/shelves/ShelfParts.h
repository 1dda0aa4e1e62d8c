#pragma once

#include "engine/maths/Geometry.h"
#include "game/level/items/shelves/AbstractShelf.h"

namespace game {

class SnappingGrid;

/// Marks the cells under its mesh as unusable: a sink in a worktop, for instance.
class ShelfHole final : public engine::Component {
public:
    engine::Bounds Bounds() const;  ///< unused
    CellsArea CalculateCellsArea(const SnappingGrid& grid) const;

private:
    FIELDS(ShelfHole)
};

/// A part of a grid shelf with a name of its own, so that an item's rules can mean just that part. Items are put on the
/// shelf, never on the area.
class ShelfArea final : public AbstractShelf {
public:
    engine::Bounds Bounds() const;  ///< unused
    void CalculateCellsArea(const SnappingGrid& grid);
    /// Whether the item belongs here and stands wholly inside.
    bool IsValidForStuff(Stuff& stuff, const SnapResult& snap) const;

    bool IsWallShelf() const override;
    std::optional<SnapResult> FindHintSnapping(Stuff&, bool, bool) override { return {}; }
    std::optional<SnapResult> LookForSnap(const engine::Vector3&, Stuff&, SnapSettings&) override { return {}; }
    void OccupyCells(const SnapResult&, Stuff&) override {}
    void FreeCells(const SnapResult&, Stuff&) override {}
    bool CanReceiveStuff(Stuff&) override { return false; }
    bool IsValidShelfForStuff(Stuff&, const SnapResult&) override { return false; }
    bool ContainsArea(const CellsArea&) const override { return false; }

protected:
    void Awake() override { SaveCurrentRoom(); }

private:
    CellsArea _cellsArea;

    FIELDS(ShelfArea)
};

}  // namespace game
