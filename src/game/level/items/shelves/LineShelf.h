/*
 * Declares a shelf whose cells form a single row, where a cell's column is the index of its entry
 * in _snapPoints. OccupyCells and FreeCells both go through SetTaken and differ only in the flag.
 * Before Awake has made the points, the size is 0 by 1 and no area is contained.
 */
#pragma once

#include "engine/data/FieldMacros.h"
#include "game/level/items/shelves/AbstractShelf.h"

#include <string>
#include <vector>

namespace game {

/// A rail along the object's capsule collider, on which items hang side by side.
class LineShelf final : public AbstractShelf {
public:
    ShelfOrientation SideOrientation = ShelfOrientation::Wall_XY;
    float cellLength = CellSize();  ///< distance between hanging positions
    std::string HangleName;         ///< matched against the items' WhereCanHangle

    CellAddress SizeInCells() const override { return {static_cast<int>(_snapPoints.size()), 1}; }
    float ShelfCellSize() const override { return cellLength; }
    std::optional<SnapResult> FindHintSnapping(Stuff& stuff, bool checkVisibility, bool checkFreeSpace) override;
    std::optional<SnapResult> LookForSnap(const engine::Vector3& position, Stuff& stuff,
                                          SnapSettings& settings) override;
    void OccupyCells(const SnapResult& snap, Stuff&) override { SetTaken(snap.cellsArea, true); }
    void FreeCells(const SnapResult& snap, Stuff&) override { SetTaken(snap.cellsArea, false); }
    bool CanReceiveStuff(Stuff& stuff) override;
    bool IsValidShelfForStuff(Stuff& stuff, const SnapResult& snap) override;
    bool ContainsArea(const CellsArea& area) const override;

protected:
    void Awake() override;

private:
    struct SnapPoint {
        engine::Vector3 pos;
        bool isTaken = false;
    };
    // Appends without clearing, so a second call would add every point again.
    void MakePoints();
    void SetTaken(const CellsArea& area, bool isTaken);

    // Snaps refer to points by index, so the order must not change while items hang here. A later
    // change of cellLength does not move the points.
    std::vector<SnapPoint> _snapPoints;

    FIELDS(LineShelf, SideOrientation, cellLength, HangleName)
};

}  // namespace game
