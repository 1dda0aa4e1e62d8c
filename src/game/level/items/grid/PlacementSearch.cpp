/*
 * Finds where an item can stand on a grid and in which rotation. LookForSnap searches a spiral
 * around a position for each rotation, scores the finds against each other, then sets the world
 * rotation and may pull the winner to an edge. FindAnySnapping needs no position and scans cells
 * from the grid's middle outwards. Both validate rectangles through GetSnapResultForArea, which
 * leaves `snapRotation` to its caller. GetPredefinedSnap instead derives the result for an item
 * that already stands on the grid.
 */
#include "game/level/items/grid/PlacementSearch.h"

#include "engine/core/Log.h"
#include "engine/maths/Numbers.h"
#include "engine/scene/Transform.h"
#include "game/level/items/grid/PlacementCheck.h"
#include "game/level/items/grid/SnapSettings.h"

#include <algorithm>
#include <array>

namespace game {

using engine::Quaternion;
using engine::Vector3;

namespace {

constexpr CellAddress Plus(CellAddress a, CellAddress b, int times = 1) {
    return {a.wi + b.wi * times, a.hi + b.hi * times};
}

/// Visits the offsets of a square spiral, ring by ring, until `visit` returns true. The order matters: of equally good
/// places the first one wins.
template <class Visit>
bool VisitRing(int radius, Visit&& visit) {
    // One step for each side. Consecutive entries are perpendicular, which the corner loop below
    // relies on.
    static constexpr std::array<CellAddress, 4> steps{{{1, 0}, {0, -1}, {-1, 0}, {0, 1}}};
    if (radius == 0) return visit(CellAddress{});
    for (CellAddress step : steps)
        if (visit(Plus({}, step, radius))) return true;
    // Widens from the middle of each side towards the corners, which are left out here so that no
    // offset is visited twice. Radius 2 gives 4 middles, 8 cells between and 4 corners: 16 in all.
    for (int j = 1; j < radius; ++j) {
        for (CellAddress step : steps) {
            const CellAddress across = step.wi != 0 ? CellAddress{0, 1} : CellAddress{1, 0};
            if (visit(Plus(Plus({}, step, radius), across, j))) return true;
            if (visit(Plus(Plus({}, step, radius), across, -j))) return true;
        }
    }
    // Each corner is one side's step plus the next one's, and the modulo closes the circle. At
    // radius 2 the first is {2, -2}.
    for (std::size_t k = 0; k < steps.size(); ++k)
        if (visit(Plus(Plus({}, steps[k], radius), steps[(k + 1) % 4], radius))) return true;
    return false;
}

// Both corners are inclusive, hence the minus one: size 3x2 at {1, 1} ends at {3, 2}.
CellsArea AreaAt(CellAddress bottomLeft, CellAddress size) {
    return {bottomLeft, Plus(bottomLeft, {size.wi - 1, size.hi - 1})};
}

}  // namespace

std::optional<SnapResult> PlacementSearch::GetSnapResultForArea(
    const Vector3& position, const CellsArea& area, const std::shared_ptr<const PossibleRotation>& rotation) const {
    const auto spot = PlacementCheck(_grid, _settings).CanBeSnaped(area, *rotation);
    if (!spot) return {};
    SnapResult result;
    result.snapPosition = spot->ItemPosition;
    result.positionForHint = spot->AreaCenter;
    // Measured to the centre on the surface, not to the item's raised position, so an item's
    // height doesn't affect the comparison.
    result.distanceFromPosition = Distance(position, spot->AreaCenter);
    result.cellsArea = area;
    result.rotation = rotation;
    return result;
}

std::optional<SnapResult> PlacementSearch::LookForRotationClosestSnap(
    const Vector3& position, const std::shared_ptr<const PossibleRotation>& rotation) const {
    const CellAddress size = _grid.CalculateSizeInCells(rotation->fullSize);
    const CellAddress grid = _grid.GridSize();
    if (size.wi > grid.wi || size.hi > grid.hi) {
        if (_grid.EnableDebugLog)
            engine::Log::Info(
                "needs more cells than there are: " + std::to_string(size.wi) + "x" + std::to_string(size.hi),
                &_grid.GetTransform());
        return {};
    }
    // The spiral moves the bottom-left cell, so it starts half a size back to put the item's
    // middle under the position. For cell {5, 5} and size 3x2, the base is {4, 4}.
    const CellAddress base = Plus(_grid.GetCell(position), {size.wi / 2, size.hi / 2}, -1);

    // Rings beyond the last one that reaches the grid can be left out.
    const int reach = std::max({base.wi, grid.wi - size.wi - base.wi, base.hi, grid.hi - size.hi - base.hi});
    const int wanted = rotation->IsSideOriented() ? _settings.SideSnappingSearchRadius : _settings.SearchRadius;
    // In a grid 10 wide, a 3-wide item with its base at column 4 has 4 columns to the left and 3
    // to the right. If the rows allow no more, ring 4 is the last that can hold a valid area.
    const int radius = std::min(wanted, reach);

    // The first cells compete on distance, so the nearest valid one wins and the others needn't be tested.
    struct Near {
        CellsArea area;
        float distance;
    };
    std::vector<Near> nearest;
    int index = 0;
    std::optional<SnapResult> result;
    const auto tryNearest = [&] {
        // A stable sort keeps the spiral's order among equal distances.
        std::stable_sort(nearest.begin(), nearest.end(),
                         [](const Near& a, const Near& b) { return a.distance < b.distance; });
        for (const Near& near : nearest)
            if ((result = GetSnapResultForArea(position, near.area, rotation))) return true;
        return false;
    };
    for (int ring = 0; ring <= radius; ++ring) {
        const bool found = VisitRing(ring, [&](CellAddress offset) {
            const CellsArea area = AreaAt(Plus(base, offset), size);
            // Counts areas, not rings, including those outside the grid. With a limit of 9, rings
            // 0 and 1 compete (1 + 8 areas), and from ring 2 on the first valid area wins.
            const bool competes = index++ < _settings.SearchMinDistanceCellsCount;
            if (competes) nearest.push_back({area, Distance(position, _grid.GetAreaWorldCenter(area))});
            // The last competitor triggers the comparison. If none of them fits, this returns
            // false and the spiral goes on with direct tests.
            if (index == _settings.SearchMinDistanceCellsCount) return tryNearest();
            return !competes && (result = GetSnapResultForArea(position, area, rotation)).has_value();
        });
        if (found) return result;
    }
    // The rings may run out before the limit is reached. The areas collected so far haven't been
    // tested yet, so it happens here.
    if (index < _settings.SearchMinDistanceCellsCount) tryNearest();
    return result;
}

std::optional<SnapResult> PlacementSearch::LookForSnap(const Vector3& position, const ItemToPlace& item) const {
    const Rotations possible = _grid.GetPossibleStuffRotations(item.AllRotations, item.AllowSideRotation);
    std::vector<SnapResult> candidates;
    // Each rotation contributes at most its own best area, so the scoring compares rotations
    // rather than cells.
    for (const auto& rotation : possible)
        if (auto candidate = LookForRotationClosestSnap(position, rotation))
            candidates.push_back(std::move(*candidate));
    if (candidates.empty()) return {};

    ChooseBestSnap(position, item, candidates);
    SnapResult& best = candidates.front();
    // Set after the choice, since the scoring doesn't need it. The edge pull keeps the rotation
    // and moves only the cells and positions.
    best.snapRotation = GetWorldSnapRotation(*best.rotation, possible).EulerAngles();
    if (_settings.SnapToEdgeDistanceInCells >= 1) SnapResultToEdge(best);
    LogCandidate("best", best);
    return std::move(best);
}

void PlacementSearch::ChooseBestSnap(const Vector3& position, const ItemToPlace& item,
                                     std::vector<SnapResult>& candidates) const {
    // With nothing to choose between, distanceFromPosition remains a true distance. Otherwise the
    // scores below overwrite it, and callers get a rank that can be negative.
    if (candidates.size() < 2 || item.AllRotations.size() < 2) return;
    if (_grid.EnableDebugLog) {
        engine::Log::Info(
            "-------- possible snaps for pos " + position.ToString() +
                (item.CurrentSnap ? " / current snap:" + std::to_string(item.CurrentSnap->rotation->index) + " - " +
                                        item.CurrentSnap->rotation->angles.ToString()
                                  : " / no current snap"),
            &_grid.GetTransform());
        for (std::size_t i = 0; i < candidates.size(); ++i) LogCandidate(std::to_string(i), candidates[i]);
    }

    const auto& weights = _settings.Weights;
    const CellAddress cell = _grid.GetCell(position);
    const CellsArea padding = _grid.CalculatePadding(cell);
    // The narrower side decides: a cell with 1 free column on the left and 5 on the right counts
    // as 1.
    const int wPadding = std::min(padding.bl.wi, padding.tr.wi), hPadding = std::min(padding.bl.hi, padding.tr.hi);
    if (_grid.EnableDebugLog)
        engine::Log::Info("w " + std::to_string(wPadding) + " h " + std::to_string(hPadding) + " threshold " +
                              std::to_string(weights.ApplyStuffPaddingThreshold),
                          &_grid.GetTransform());
    // In a narrow gap, prefer the rotation that aligns the item with the gap.
    int fitsGap = -1;
    // The gap rule stands in for the grid's own preference and is skipped while that preference
    // carries weight.
    if (_grid.StuffOrientation() == StuffOrientation::Disable || weights.StuffOrientationWeight <= 0) {
        // With w 1, h 4 and a threshold of 2, rotation index 0 is favoured. Equal paddings favour
        // neither.
        if (wPadding < hPadding && wPadding <= weights.ApplyStuffPaddingThreshold)
            fitsGap = 0;
        else if (hPadding < wPadding && hPadding <= weights.ApplyStuffPaddingThreshold)
            fitsGap = 1;
    }
    const int preferred = _grid.StuffOrientation() == StuffOrientation::Rotation_0    ? 0
                          : _grid.StuffOrientation() == StuffOrientation::Rotation_90 ? 1
                                                                                      : -1;
    for (SnapResult& candidate : candidates) {
        const PossibleRotation& rotation = *candidate.rotation;
        // A reference into the candidate: lower is better, so bonuses are subtracted.
        float& score = candidate.distanceFromPosition;
        if (item.CurrentSnap && item.CurrentSnap->rotation && item.CurrentSnap->rotation->index == rotation.index)
            score -= weights.StuffCurrentRotationWeight;
        if (rotation.orientation == ShelfOrientation::Floor) {
            if (rotation.index == preferred) score -= weights.StuffOrientationWeight;
            if (rotation.index == fitsGap) score -= weights.StuffPaddingWeight;
        }
        // Assigns instead of subtracting, so distance and earlier bonuses no longer count. The
        // priority rotation comes last because it must override even this score.
        if (rotation.IsSideOriented()) score = -weights.StuffSideOrientationWeight;
        if (rotation.index == _settings.StuffPriorityRotationIndex) score = -weights.StuffPriorityRotationIndexWeight;
    }
    // Scores within 0.005 are equal, and then the item's earlier rotation wins.
    auto best = std::min_element(candidates.begin(), candidates.end(), [](const SnapResult& a, const SnapResult& b) {
        return engine::Round((a.distanceFromPosition - b.distanceFromPosition) * 100) < 0;
    });
    // The caller reads only the front element, so the order of the rest doesn't matter.
    std::iter_swap(candidates.begin(), best);
}

void PlacementSearch::SnapResultToEdge(SnapResult& result) const {
    const CellsArea padding = _grid.CalculatePadding(result.cellsArea);
    const auto pull = [&](int gap, CellAddress direction) {
        // A gap of 0 already touches, and one above the limit stays: with a limit of 2, gaps of 1
        // and 2 close and 3 doesn't.
        if (gap < 1 || gap > _settings.SnapToEdgeDistanceInCells) return;
        result.cellsArea = {Plus(result.cellsArea.bl, direction, gap), Plus(result.cellsArea.tr, direction, gap)};
    };
    // The gaps were measured before any move. PlacementCheck isn't run again on the moved area, so
    // it depends on CalculatePadding reporting usable cells.
    pull(padding.bl.wi, {-1, 0});
    pull(padding.tr.wi, {1, 0});
    pull(padding.bl.hi, {0, -1});
    pull(padding.tr.hi, {0, 1});
    // Both positions derive from the cells and must be recomputed after the last pull. The score
    // is left as it was.
    result.positionForHint = _grid.GetAreaWorldCenter(result.cellsArea);
    result.snapPosition = GetObjectPositionOnTopOfGrid(_grid, result.positionForHint, result.rotation->selfSize.y);
}

Quaternion PlacementSearch::GetWorldSnapRotation(const PossibleRotation& rotation) const {
    return _grid.GetTransform().Rotation() * Quaternion::Euler(rotation.angles);
}

// Keeps an item on a turned floor grid close to a rotation it knows. If the grid is turned by 180
// and the known angles are 0 and 90, a rotation of 0 becomes 180 in the world, matches neither and
// is turned to 360, which is 0 again. Walls skip this.
Quaternion PlacementSearch::GetWorldSnapRotation(const PossibleRotation& rotation, const Rotations& possible) const {
    const Quaternion world = GetWorldSnapRotation(rotation);
    if (_grid.IsWall()) return world;
    const Vector3 angles = world.EulerAngles();
    for (const auto& known : possible) {
        if (known->orientation != rotation.orientation || known->sideOrientation != rotation.sideOrientation) continue;
        const float difference = std::abs(known->angles.y - angles.y);
        // Upright rotations must match within 5 degrees, while items on their side may differ by
        // up to 90.
        if (difference < 5 || (rotation.IsSideOriented() && difference <= 90)) return world;
    }
    return Quaternion::Euler(angles.x, angles.y + 180, angles.z);
}

std::optional<SnapResult> PlacementSearch::FindAnySnapping(const ItemToPlace& item) const {
    const CellAddress grid = _grid.GridSize();
    // A hint may also point at occupied cells.
    const auto isCandidate = [&](CellAddress cell) {
        return _settings.RespectFreeSpace ? _grid.CellIsFree(cell)
                                          : !_grid.CellHasState(cell, SnappingGrid::CellState::Inactive);
    };
    std::vector<CellAddress> cells;
    for (int wi = 0; wi < grid.wi; ++wi)
        for (int hi = 0; hi < grid.hi; ++hi)
            if (isCandidate({wi, hi})) cells.push_back({wi, hi});
    // Squared distance is enough for sorting. It is taken from the cell that becomes the area's
    // bottom-left corner, not from the item's middle.
    const auto fromCenter = [&](CellAddress cell) {
        const int w = cell.wi - grid.wi / 2, h = cell.hi - grid.hi / 2;
        return w * w + h * h;
    };
    std::stable_sort(cells.begin(), cells.end(),
                     [&](CellAddress a, CellAddress b) { return fromCenter(a) < fromCenter(b); });

    const Rotations possible = _grid.GetPossibleStuffRotations(item.AllRotations, item.AllowSideRotation);
    for (CellAddress cell : cells) {
        // Cells form the outer loop, so a more central cell wins over an earlier rotation.
        for (const auto& rotation : possible) {
            auto result =
                GetSnapResultForArea({}, AreaAt(cell, _grid.CalculateSizeInCells(rotation->fullSize)), rotation);
            if (!result) continue;
            // The distance was measured from a dummy position, so it is reset to the default of
            // SnapResult.
            result->distanceFromPosition = SnapResult().distanceFromPosition;
            result->snapRotation = GetWorldSnapRotation(*rotation, possible).EulerAngles();
            return result;
        }
    }
    return {};
}

void PlacementSearch::LogCandidate(const std::string& name, const SnapResult& candidate) const {
    if (!_grid.EnableDebugLog) return;
    engine::Log::Info(name + ": " + ToString(candidate.cellsArea) +
                          " | dist: " + std::to_string(candidate.distanceFromPosition) +
                          " | rot idx: " + std::to_string(candidate.rotation->index) +
                          " | rot angles: " + candidate.rotation->angles.ToString(),
                      &_grid.GetTransform());
}

std::optional<SnapResult> GetPredefinedSnap(const SnappingGrid& grid, const StandingItem& item) {
    if (!item.ClosestRotation) return {};
    const Vector3& size = item.ClosestRotation->fullSize;
    // Steps from the item's low corner to the middle of its first cell, so that GetCell isn't
    // asked about a border. With cells of 0.5, a centre at 2 and a size of 1, this is 1.75.
    const Vector3 firstCell = item.VisibleCenter - size / 2 + Vector3::One * (grid.WorldCellSize() / 2);
    const CellsArea area = AreaAt(grid.GetCell(firstCell), grid.CalculateSizeInCells(size));
    // Bounds come first, so CellsAreFree isn't asked about an area outside the grid.
    const char* fault = !grid.ContainsArea(area)   ? "Invalid predefined snap area "
                        : !grid.CellsAreFree(area) ? "Predefined snap area is not free "
                                                   : nullptr;
    if (fault) {
        // Logged even without EnableDebugLog, unlike the refusals of a search.
        engine::Log::Error(fault + item.Name + " " + ToString(area), &grid.GetTransform());
        return {};
    }
    SnapResult result;
    result.positionForHint = grid.GetAreaWorldCenter(area);
    result.snapPosition = GetObjectPositionOnTopOfGrid(grid, result.positionForHint, size.y);
    // The item keeps its present rotation instead of one computed from the grid.
    result.snapRotation = item.Rotation.EulerAngles();
    result.distanceFromPosition = 0;
    result.rotation = item.ClosestRotation;
    result.cellsArea = area;
    return result;
}

}  // namespace game
