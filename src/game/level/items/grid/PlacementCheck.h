#pragma once

#include "engine/maths/Vector.h"
#include "game/level/items/grid/data/CellsArea.h"

#include <optional>

namespace game {

struct PossibleRotation;
class SnappingGrid;
struct SnapSettings;

/// Decides whether an item may stand on exactly these cells. The cheap tests come first, since a search checks many
/// rectangles.
class PlacementCheck {
public:
    PlacementCheck(const SnappingGrid& grid, const SnapSettings& settings) : _grid(grid), _settings(settings) {}

    /// The position that an item would take.
    struct Spot {
        engine::Vector3 ItemPosition;
        engine::Vector3 AreaCenter;  ///< on the surface
    };
    /// With the grid's `EnableDebugLog`, every refusal logs its reason.
    std::optional<Spot> CanBeSnaped(const CellsArea& area, const PossibleRotation& rotation) const;

    bool WillVisibleToUser(const engine::Vector3& itemPosition, const PossibleRotation& rotation) const;
    bool WillNotOvelapOtherThings(const engine::Vector3& areaCenter, const engine::Vector3& size) const;
    /// Whether an item on its side has support: other such items along a whole side, or the surface's edge.
    bool CanBeSideSnaped(const CellsArea& area) const;

private:
    void Explain(const std::string& reason) const;

    const SnappingGrid& _grid;
    const SnapSettings& _settings;
};

/// The centre of an object of that height that stands on the surface.
engine::Vector3 GetObjectPositionOnTopOfGrid(const SnappingGrid& grid, const engine::Vector3& point, float height);

}  // namespace game
