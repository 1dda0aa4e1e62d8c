#pragma once

#include "engine/maths/Quaternion.h"
#include "engine/maths/Vector.h"
#include "game/level/items/grid/SnapResult.h"
#include "game/level/items/grid/SnappingGrid.h"

#include <optional>
#include <string>

namespace game {

struct SnapSettings;

/// The data that a search needs about the item to place.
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

    /// Searches near the position, in all of the item's rotations.
    std::optional<SnapResult> LookForSnap(const engine::Vector3& position, const ItemToPlace& item) const;
    /// Searches near the position, in one rotation.
    std::optional<SnapResult> LookForRotationClosestSnap(const engine::Vector3& position,
                                                         const std::shared_ptr<const PossibleRotation>& rotation) const;
    /// Searches the whole grid from its centre outwards; for hints.
    std::optional<SnapResult> FindAnySnapping(const ItemToPlace& item) const;

    /// The world rotation of an item in that rotation. On a floor that is rotated by 180 degrees, items face the same
    /// way as on an unrotated one.
    engine::Quaternion GetWorldSnapRotation(const PossibleRotation& rotation) const;
    engine::Quaternion GetWorldSnapRotation(const PossibleRotation& rotation, const Rotations& possible) const;

private:
    std::optional<SnapResult> GetSnapResultForArea(const engine::Vector3& position, const CellsArea& area,
                                                   const std::shared_ptr<const PossibleRotation>& rotation) const;
    void ChooseBestSnap(const engine::Vector3& position, const ItemToPlace& item,
                        std::vector<SnapResult>& candidates) const;
    void SnapResultToEdge(SnapResult& result) const;
    void LogCandidate(const std::string& name, const SnapResult& candidate) const;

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
/// The cells under an item that was placed by hand in the scene. If the item doesn't fit there, an error is logged and
/// the result is empty.
std::optional<SnapResult> GetPredefinedSnap(const SnappingGrid& grid, const StandingItem& item);

}  // namespace game
