#pragma once

#include "engine/data/FieldMacros.h"
#include "game/level/items/AbstractShelf.h"

#include <string>
#include <vector>

namespace game {

/// A rail along the object's capsule, on which things hang side by side.
class LineShelf final : public AbstractShelf {
public:
    ShelfOrientation SideOrientation = ShelfOrientation::Wall_XY;
    float cellLength = CellSize();  ///< from one to the next
    std::string HangleName;         ///< what hangs here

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
    void MakePoints();
    void SetTaken(const CellsArea& area, bool isTaken);

    std::vector<SnapPoint> _snapPoints;

    FIELDS(LineShelf, SideOrientation, cellLength, HangleName)
};

/// A single hook, or a single spot to stand on. Items carry them, too: a hook on a coat stand.
class PointShelf final : public AbstractShelf {
public:
    std::string HangleName;  ///< none: anything
    ShelfOrientation ForOrientation = ShelfOrientation::None;
    ShelfOrientation ForSideOrientation = ShelfOrientation::None;
    bool PlaceOnTop = false;
    int MaximumStuffSize = 100;  ///< in cells, on either side; 100: any

    std::optional<SnapResult> FindHintSnapping(Stuff& stuff, bool checkVisibility, bool checkFreeSpace) override;
    std::optional<SnapResult> LookForSnap(const engine::Vector3& position, Stuff& stuff,
                                          SnapSettings& settings) override;
    void OccupyCells(const SnapResult&, Stuff&) override { _occupied = true; }
    void FreeCells(const SnapResult&, Stuff&) override { _occupied = false; }
    bool CanReceiveStuff(Stuff& stuff) override;
    bool IsValidShelfForStuff(Stuff& stuff, const SnapResult& snap) override;
    bool ContainsArea(const CellsArea&) const override { return true; }

protected:
    void Awake() override;

private:
    std::shared_ptr<const PossibleRotation> GetCorrectRotation(const Stuff& stuff) const;
    bool IsTooLarge(const engine::Vector3& size) const;
    void OnBaseDragStarted(Stuff& base);

    engine::Ref<Stuff> _baseStuff;  ///< the item that carries it
    bool _occupied = false;

    FIELDS(PointShelf, HangleName, ForOrientation, ForSideOrientation, PlaceOnTop, MaximumStuffSize)
};

}  // namespace game
