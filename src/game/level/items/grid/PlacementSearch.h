#pragma once

#include "engine/core/Quaternion.h"
#include "engine/core/Vector.h"
#include "game/level/items/grid/SnapResult.h"
#include "game/level/items/grid/SnappingGrid.h"

#include <optional>
#include <string>

namespace game {

struct SnapSettings;

/// What the search has to know of the item that looks for a place.
struct ItemToPlace {
    const Rotations& AllRotations;
    bool AllowSideRotation = false;
    const SnapResult* CurrentSnap = nullptr;  ///< where it stands now
};

/// Finds the best cells of a grid for an item. It changes nothing on the grid: the shelf occupies the cells when the
/// item is dropped, and fills in the result's `shelf`.
class PlacementSearch {
public:
    PlacementSearch(const SnappingGrid& grid, const SnapSettings& settings) : _grid(grid), _settings(settings) {}

    /// Near the position, in the best of the item's rotations.
    std::optional<SnapResult> LookForSnap(const engine::Vector3& position, const ItemToPlace& item) const;
    /// Near the position, in this rotation.
    std::optional<SnapResult> LookForRotationClosestSnap(const engine::Vector3& position,
                                                         const std::shared_ptr<const PossibleRotation>& rotation) const;
    /// Anywhere on the grid, the nearer to its middle the better; for hints.
    std::optional<SnapResult> FindAnySnapping(const ItemToPlace& item) const;

    /// How an item of that rotation is turned in the world. On a floor that is turned by half a turn items face the
    /// same way as on one that isn't.
    engine::Quaternion GetWorldSnapRotation(const PossibleRotation& rotation) const;
    engine::Quaternion GetWorldSnapRotation(const PossibleRotation& rotation, const Rotations& possible) const;

private:
    std::optional<SnapResult> GetSnapResultForArea(const engine::Vector3& position, const CellsArea& area,
                                                   const std::shared_ptr<const PossibleRotation>& rotation) const;
    void ChooseBestSnap(const engine::Vector3& position, const ItemToPlace& item,
                        std::vector<SnapResult>& candidates) const;
    void SnapResultToEdge(SnapResult& result) const;
    void Explain(const std::string& name, const SnapResult& candidate) const;

    const SnappingGrid& _grid;
    const SnapSettings& _settings;
};

/// An item as it stands in the scene.
struct StandingItem {
    std::string Name;
    engine::Vector3 VisibleCenter;
    engine::Quaternion Rotation;
    std::shared_ptr<const PossibleRotation> ClosestRotation;
};
/// The cells under an item that the scene has put on the grid by hand. An item that doesn't fit there is an error of
/// the scene: it is logged, and there is no result.
std::optional<SnapResult> GetPredefinedSnap(const SnappingGrid& grid, const StandingItem& item);

}  // namespace game
