/*
 * Tests one rectangle of cells for one rotation and, if nothing objects, computes where the item
 * would stand. CanBeSnaped runs the tests in turn and ends at the first refusal: bounds,
 * occupancy, visibility, overlap, then support for items on their side. SnapSettings switches off
 * or tunes the tests after the bounds check, so the same code serves strict searches and lenient
 * hints.
 */
#include "game/level/items/grid/PlacementCheck.h"

#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Transform.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/grid/SnapSettings.h"
#include "game/level/items/grid/SnappingGrid.h"

#include <string>

namespace game {

using engine::Vector3;

Vector3 GetObjectPositionOnTopOfGrid(const SnappingGrid& grid, const Vector3& point, float height) {
    return point + grid.WorldNormal() * (height / 2);
}

void PlacementCheck::Explain(const std::string& reason) const {
    if (_grid.EnableDebugLog) engine::Log::Info(reason, &_grid.GetTransform());
}

std::optional<PlacementCheck::Spot> PlacementCheck::CanBeSnaped(const CellsArea& area,
                                                                const PossibleRotation& rotation) const {
    const auto refuse = [&](const char* reason) {
        // Checks the flag before building the text, because a search can refuse many rectangles.
        if (_grid.EnableDebugLog) Explain(reason + ToString(area));
        return std::nullopt;
    };
    if (!_grid.ContainsArea(area)) return refuse("reaches past the edge ");
    if (_settings.RespectFreeSpace &&
        !(_settings.UseBoundsForChecks ? _grid.CellsAreFree2(area) : _grid.CellsAreFree(area)))
        return refuse("is occupied ");

    const Vector3 center = _grid.GetAreaWorldCenter(area);
    // The position uses selfSize.y, while visibility and overlap below use fullSize, so the two
    // sizes can't be swapped freely.
    const Vector3 position = GetObjectPositionOnTopOfGrid(_grid, center, rotation.selfSize.y);
    if (!WillVisibleToUser(position, rotation)) return refuse("will be invisible ");
    // This test gives its own reason.
    if (!WillNotOvelapOtherThings(center, rotation.fullSize)) return {};
    if (rotation.IsSideOriented() && _settings.ValidateSideSnapping && !CanBeSideSnaped(area))
        return refuse("will have nothing to lean on ");
    return Spot{position, center};
}

bool PlacementCheck::WillVisibleToUser(const Vector3& itemPosition, const PossibleRotation& rotation) const {
    if (!_settings.RespectVisibility) return true;
    Vector3 center = itemPosition;
    // Floor items are sampled above their middle by a share of half their height: with a height of
    // 2 and an offset of 0.5, the samples rise by 0.5.
    if (rotation.orientation == ShelfOrientation::Floor)
        center.y += rotation.fullSize.y / 2 * _settings.VisibilityCheckOffset;
    const bool isVisible = PhysicsHelper::IsVisibleToUser(
        center, rotation.fullSize.x, rotation.fullSize.z, _settings.RayToCamera.Direction,
        _settings.StuffVisibilityTolerance, _settings.ShouldBeVisiblePointsCount);
    if (!isVisible) Explain("will be not visible");
    return isVisible;
}

bool PlacementCheck::WillNotOvelapOtherThings(const Vector3& areaCenter, const Vector3& size) const {
    if (!_settings.RespectNotOverlap) return true;
    // A positive OverlapCheckHeight replaces the item's own height, both for the limit and for the
    // box below.
    const float height = _settings.OverlapCheckHeight > 0 ? _settings.OverlapCheckHeight : size.y;
    if (_settings.MaxAllowedHeight < height) {
        if (_grid.EnableDebugLog)
            Explain("height " + std::to_string(height) + ", max allowed " + std::to_string(_settings.MaxAllowedHeight));
        return false;
    }
    // Items are rounded at the edge of their cells, so the overlap test is inset by this much.
    const float inset = 0.75f * _grid.WorldCellSize();
    // With cells of 0.1, an item 0.4 wide is tested with a half extent of 0.125 instead of 0.2.
    // The height isn't inset.
    const Vector3 halfExtents{size.x / 2 - inset, height / 2, size.z / 2 - inset};
    // A negative mask selects the default layers. Zero is a real mask and matches no layer.
    const std::uint32_t layers = _settings.NotOverlapLayerMask >= 0
                                     ? static_cast<std::uint32_t>(_settings.NotOverlapLayerMask)
                                     : PhysicsHelper::StuffOverlapCheckLayerMask;
    PhysicsHelper::Colliders found;
    const int count = engine::Physics::OverlapBox(found, GetObjectPositionOnTopOfGrid(_grid, areaCenter, height),
                                                  halfExtents, _grid.GetTransform().Rotation(), layers);
    for (int i = 0; i < count; ++i) {
        // The surface touches the bottom of the box, so its own collider must not count as an
        // obstacle.
        if (&found[i]->GetTransform() == &_grid.GetTransform()) continue;
        Explain("will overlap: " + found[i]->Name());
        return false;
    }
    return true;
}

bool PlacementCheck::CanBeSideSnaped(const CellsArea& area) const {
    const auto [bl, tr] = area;
    // Both corners belong to the area: columns 2 to 4 make three.
    const int columns = tr.wi - bl.wi + 1, rows = tr.hi - bl.hi + 1;
    // The item leans with its long side.
    const bool standsAlongRows = columns < rows;
    const int length = standsAlongRows ? rows : columns;
    const auto countLeaning = [&](int line) {
        int leaning = 0;
        for (int i = 0; i < length; ++i) {
            const CellAddress cell = standsAlongRows ? CellAddress{line, bl.hi + i} : CellAddress{bl.wi + i, line};
            leaning += _grid.CellIsOccupiedBySideObject(cell);
        }
        return leaning;
    };
    // At the surface's edge this line is -1, and the one behind can equal the grid size, so
    // CellIsOccupiedBySideObject must accept addresses outside the grid.
    const int before = countLeaning((standsAlongRows ? bl.wi : bl.hi) - 1);
    const int behind = countLeaning((standsAlongRows ? tr.wi : tr.hi) + 1);
    // Partial support refuses the spot, even at the edge: with a length of 3, two leaning cells
    // before and none behind fail. The edge counts only when both lines have no leaning items.
    if (before > 0 || behind > 0) return before == length || behind == length;
    const CellAddress size = _grid.GridSize();
    return standsAlongRows ? bl.wi == 0 || tr.wi == size.wi - 1 : bl.hi == 0 || tr.hi == size.hi - 1;
}

}  // namespace game
