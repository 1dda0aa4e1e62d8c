#pragma once

#include "engine/maths/Geometry.h"
#include "game/level/items/grid/SnappingGrid.h"
#include "game/level/items/shelves/AbstractShelf.h"

#include <memory>
#include <optional>
#include <vector>

namespace game {

class ShelfArea;

/// A flat surface on which items snap into cells: a table top, a board, a floor, a wall. The object's mesh is its size;
/// it is never drawn.
class GridShelf final : public AbstractShelf {
public:
    /// Cells that a piece of furniture occupies, to be freed when it is removed.
    struct OccupationArea {
        engine::Ref<GridShelf> grid;
        CellsArea area;
    };

    /// None while the object has no mesh.
    SnappingGrid* Grid() const { return _grid.get(); }
    engine::Bounds Bounds() const;
    /// Deactivates the cells under holes. Call it again after furniture has changed.
    void ApplyHoles();
    /// Measures the free height above the surface.
    void CalculateMaxHeight();          ///< unused
    void EnableColliders(bool enable);  ///< unused
    /// The snap of an item that was placed here by hand in the scene.
    std::optional<SnapResult> GetPredefinedSnap(Stuff& stuff);

    bool IsWallShelf() const override { return _grid && _grid->IsWall(); }
    bool IsFloorShelf() const override { return _isFloorShelf; }
    bool SuitableForStuff(Stuff& stuff) const override;
    std::optional<SnapResult> FindHintSnapping(Stuff& stuff, bool checkVisibility, bool checkFreeSpace) override;

    CellAddress SizeInCells() const override { return _grid ? _grid->GridSize() : CellAddress{1, 1}; }
    float ShelfCellSize() const override { return CellSize(); }
    std::optional<SnapResult> LookForSnap(const engine::Vector3& position, Stuff& stuff,
                                          SnapSettings& settings) override;
    void OccupyCells(const SnapResult& snap, Stuff& stuff) override;
    void FreeCells(const SnapResult& snap, Stuff& stuff) override;
    bool CanReceiveStuff(Stuff& stuff) override;
    bool IsValidShelfForStuff(Stuff& stuff, const SnapResult& snap) override;
    bool ContainsArea(const CellsArea& area) const override { return _grid && _grid->ContainsArea(area); }

    // Finds cells for a box or a piece of furniture on the shelf under it. `self` is the object to place: its own
    // shelves don't count, and it keeps its rotation.
    static std::optional<SnapResult> TryToOccupyAreaInCloseShelf(const engine::Transform& self,
                                                                 const engine::Bounds& bounds, float radius);
    static std::optional<SnapResult> TryToOccupyAreaInCloseShelf(const engine::Transform& self,
                                                                 const engine::Vector3& position,
                                                                 const engine::Vector3& size, float radius,
                                                                 ShelfOrientation orientation);
    /// Takes the cells that a search has found.
    static void OccupyArea(const SnapResult& snap);
    /// Also forgets the snap, so that a second call can't free cells that something else has taken since.
    static void TryToFreeArea(std::optional<SnapResult>& snap);
    static std::vector<OccupationArea> OccupyClosestShelfInRadius(const engine::Vector3& position, float radius,
                                                                  const engine::Bounds& bounds,
                                                                  const engine::Transform& self);
    static std::vector<OccupationArea> OccupyShelfsInBounds(const engine::Bounds& bounds,
                                                            const engine::Transform& self);
    static std::optional<SnapResult> LookForClosestValidSnapInRadius(const engine::Transform& self,
                                                                     const engine::Vector3& position,
                                                                     const engine::Vector3& size, float radius,
                                                                     ShelfOrientation orientation,
                                                                     const SnapSettings& settings);
    /// Searches the visible cells of every shelf in the scene.
    static std::optional<SnapResult> LookForClosestValidSnap(const engine::Vector3& position,
                                                             const engine::Vector3& angles,
                                                             const engine::Vector3& size);  ///< unused

    game::StuffOrientation StuffOrientation = game::StuffOrientation::Rotation_0;
    ShelfOrientation SideOrientation = ShelfOrientation::None;
    float MaxHeight = 100;            ///< the tallest item that fits under what is above
    bool Quality_SameMesh = false;    ///< all items here must have the same mesh, whatever their own rules say
    bool Quality_SamePrefix = false;  ///< all items here must have the same name prefix
    bool EnableDebugLog = false;

protected:
    void Awake() override;

private:
    void MakeGrid();
    void Free(const CellsArea& area);

    std::unique_ptr<SnappingGrid> _grid;
    std::vector<engine::Ref<ShelfArea>> _targetAreas;
    bool _isFloorShelf = false;

    FIELDS(GridShelf, StuffOrientation, SideOrientation, MaxHeight, Quality_SameMesh, Quality_SamePrefix,
           EnableDebugLog)
};

}  // namespace game
