#pragma once

#include "engine/maths/Vector.h"
#include "game/level/items/grid/Orientation.h"
#include "game/level/items/grid/PossibleRotation.h"
#include "game/level/items/grid/data/CellsArea.h"

#include <cstdint>
#include <memory>
#include <unordered_set>
#include <vector>

namespace engine {
class Transform;
}

namespace game {

/// The ways in which an item may be placed, in the item's order.
using Rotations = std::vector<std::shared_ptr<PossibleRotation>>;

/// The cells of one flat surface: a shelf board, a floor, a wall, the top of a stack. It belongs to the place that
/// makes it and lies in the x-z plane of that place. `wi` counts columns along x, `hi` rows along z.
class SnappingGrid {
public:
    enum class CellState : std::uint8_t {
        Free = 0,
        Ocupied = 1,
        OcupiedBySideObject = 2,  ///< under something that lies on its side
        Inactive = 3              ///< a hole or an obstacle
    };
    enum class GridSizeRoundType { Round = 0, Floor = 1 };

    /// The description from which a place builds its grid.
    struct Surface {
        engine::Vector3 LocalMin, LocalMax;
        engine::Vector3 WorldNormal;
        ShelfOrientation Side = ShelfOrientation::None;
        StuffOrientation Stuff = StuffOrientation::Auto;
        GridSizeRoundType Rounding = GridSizeRoundType::Floor;
    };
    SnappingGrid(engine::Transform& transform, const Surface& surface, float cellSize);

    // Dimensions.
    CellAddress GridSize() const { return _size; }
    CellsArea AllCellsArea() const { return {{0, 0}, {_size.wi - 1, _size.hi - 1}}; }
    engine::Transform& GetTransform() const { return *_transform; }
    ShelfOrientation Orientation() const { return _orientation; }          ///< unused
    ShelfOrientation SideOrientation() const { return _sideOrientation; }  ///< unused
    game::StuffOrientation StuffOrientation() const { return _stuffOrientation; }
    bool IsWall() const { return IsWallOrientation(_orientation); }
    float WorldCellSize() const { return _worldCellSize; }
    float MaxHeight() const { return _maxHeight; }  ///< unused
    void SetMaxHeight(float height) { _maxHeight = height; }

    // Conversion between cells and world positions. Positions off the surface give addresses off the grid.
    CellAddress GetCell(const engine::Vector3& worldPosition) const;
    CellAddress GetCellByLocalPos(const engine::Vector3& localPosition) const;
    engine::Vector3 GetCellLocalCenter(CellAddress cell) const;
    engine::Vector3 GetCellWorldCenter(CellAddress cell) const;
    engine::Vector3 GetCellLocalBottomLeft(CellAddress cell) const;
    engine::Vector3 GetCellWorldBottomLeft(CellAddress cell) const;  ///< unused
    engine::Vector3 GetAreaWorldCenter(const CellsArea& area) const;
    engine::Vector3 GetCenterPosition() const { return GetAreaWorldCenter(AllCellsArea()); }
    engine::Vector3 WorldNormal() const;
    /// The cells between two points, clipped to the grid.
    CellsArea GetCellsArea(const engine::Vector3& a, const engine::Vector3& b) const;
    CellsArea EnsureCorrectArea(CellsArea area) const;
    CellAddress CalculateSizeInCells(const engine::Vector3& size) const;

    // Cell states. Areas are clipped to the grid.
    bool Contains(CellAddress cell) const;
    bool ContainsArea(const CellsArea& area) const { return Contains(area.bl) && Contains(area.tr); }
    /// The cell must be on the grid.
    CellState GetCellState(CellAddress cell) const { return _cells[cell.hi * _size.wi + cell.wi]; }
    bool CellHasState(CellAddress cell, CellState state) const;
    bool CellIsFree(CellAddress cell) const { return CellHasState(cell, CellState::Free); }
    bool CellIsOccupiedBySideObject(CellAddress cell) const {
        return CellHasState(cell, CellState::OcupiedBySideObject);
    }
    bool HasOccupiedCells() const;
    bool IsHeightLineEmpty(int row) const;
    /// The area must be on the grid.
    bool CellsAreFree(const CellsArea& area) const;
    /// Tests against the list of occupied areas instead of the cells, so the area may reach past the edge.
    bool CellsAreFree2(const CellsArea& area) const;
    void SetCellsState(const CellsArea& area, CellState state);
    void OccupyCells(const CellsArea& area, bool isSideOriented);
    /// Cells that another area covers, too, keep their state.
    void FreeCells(const CellsArea& area);
    void InactivateCells(const CellsArea& area);
    /// Deactivates the cells of an area that furniture or the like stands on.
    void InactiveCellsIfNeeded(const CellsArea& area);  ///< unused

    /// How many cells in a row are free to each side of an area: left and below in `bl`, right and above in `tr`.
    CellsArea CalculatePadding(const CellsArea& area) const;
    CellsArea CalculatePadding(CellAddress cell) const { return CalculatePadding(CellsArea{cell, cell}); }

    // Which items fit.
    bool CanReceiveRotation(const PossibleRotation& rotation) const;
    bool CanReceiveStuff(const Rotations& rotations) const;
    Rotations GetPossibleStuffRotations(const Rotations& rotations, bool allowSideRotation) const;
    bool HasEnoughSizeForStuff(const Rotations& rotations, bool allowSideRotation) const;

    bool EnableDebugLog = false;  ///< logs the candidates of each search

private:
    CellState& At(CellAddress cell) { return _cells[cell.hi * _size.wi + cell.wi]; }
    int CountFree(CellAddress from, CellAddress step) const;
    engine::Vector3 LocalPosition(float column, float row) const;

    engine::Transform* _transform;
    CellAddress _size;
    ShelfOrientation _orientation;
    ShelfOrientation _sideOrientation;
    game::StuffOrientation _stuffOrientation;
    engine::Vector3 _localMin;
    engine::Vector3 _localNormal;
    float _worldCellSize;
    float _localCellSizeW, _localCellSizeH;
    float _maxHeight = 100;
    std::vector<CellState> _cells;
    std::unordered_set<CellsArea> _notFreeAreas;
};

/// "2x0 - 3x1"
std::string ToString(const CellsArea& area);
bool Overlaps(const CellsArea& a, const CellsArea& b);

}  // namespace game
