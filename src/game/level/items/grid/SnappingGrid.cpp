/*
 * Lays cells over a flat surface, converts between cells and world positions, and tracks which
 * cells are taken. Conversions pass through the transform's local space, so the grid follows when
 * the transform moves or turns. Occupancy lives in two records: a state per cell, and a set of
 * taken areas that lets overlapping areas be released one at a time. Occupying and inactivating an
 * area write both, while setting states directly touches the cells alone. The fit tests at the end
 * look at orientation, side and size, not at what is taken.
 */
#include "game/level/items/grid/SnappingGrid.h"

#include "engine/core/Log.h"
#include "engine/maths/Numbers.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/Grid.h"
#include "game/level/items/grid/PhysicsHelper.h"

#include <algorithm>
#include <limits>
#include <string>

namespace game {

using engine::Vector3;

// The clamp matters because rounding can push the dot product of unit vectors just past 1, where
// `acos` returns NaN.
static float AngleBetween(const Vector3& a, const Vector3& b) {
    return std::acos(std::clamp(Dot(a.Normalized(), b.Normalized()), -1.0f, 1.0f)) * engine::RadiansToDegrees;
}

SnappingGrid::SnappingGrid(engine::Transform& transform, const Surface& surface, float cellSize)
    : _transform(&transform), _worldCellSize(cellSize) {
    Vector3 min, max;
    for (int axis = 0; axis < 3; ++axis)
        std::tie(min[axis], max[axis]) = std::minmax({surface.LocalMin[axis], surface.LocalMax[axis]});

    // A board tilted by 30 degrees still counts as a floor, and so does a surface that faces
    // straight down.
    const bool isWall =
        AngleBetween(surface.WorldNormal, Vector3::Up) > 45 && AngleBetween(surface.WorldNormal, Vector3::Down) > 45;
    _orientation = isWall ? ShelfOrientation::Wall : ShelfOrientation::Floor;
    _localNormal = transform.DirectionToLocal(surface.WorldNormal);

    // Cells keep their world size under scaling: a cell of 0.5 at scale 2 is 0.25 local units. The
    // scale is read only here, so changing it later would resize the cells in the world.
    const Vector3 scale = transform.Scale();
    _localCellSizeW = cellSize / scale.x;
    _localCellSizeH = cellSize / scale.z;
    const Vector3 extent = max - min;
    // Rounding to the nearest count can give more cells than fit: a length of 2.6 cells becomes 3,
    // and the grid then sticks out by 0.2 cells at either end.
    const auto count = [&](float length, float cell) {
        return surface.Rounding == GridSizeRoundType::Floor ? framework::CountWholeCells(length, cell)
                                                            : engine::RoundToInt(length / cell);
    };
    _size = {count(extent.x, _localCellSizeW), count(extent.z, _localCellSizeH)};
    if (_size.wi < 0 || _size.hi < 0) {
        const engine::Transform* parent = transform.Parent();
        engine::Log::Warning("invalid snapping grid size for " + (parent ? parent->Name() : "") + "/" +
                                 transform.Name() + ": " + std::to_string(_size.wi) + "x" + std::to_string(_size.hi) +
                                 " ",
                             &transform);
        // A mirrored axis has a negative local cell size and hence a negative count. With the
        // count made positive, the start below moves to the far end: for 0 to 4 and a cell of -1
        // it is 0 + (4 + 4) / 2 = 4, and the columns run back from there.
        _size = {std::abs(_size.wi), std::abs(_size.hi)};
    }
    // The remainder of the surface is split evenly between both sides.
    _localMin = {min.x + (extent.x - _localCellSizeW * _size.wi) / 2, max.y,
                 min.z + (extent.z - _localCellSizeH * _size.hi) / 2};

    // A 6x2 grid resolves Auto to Wall_ZY and Rotation_90, a 2x6 grid to Wall_XY and Rotation_0. A
    // square one also gets Wall_XY, but its stuff orientation stays Auto.
    const bool isWide = _size.wi > _size.hi;
    _sideOrientation = surface.Side != ShelfOrientation::Auto ? surface.Side
                       : isWide                               ? ShelfOrientation::Wall_ZY
                                                              : ShelfOrientation::Wall_XY;
    _stuffOrientation = surface.Stuff;
    if (surface.Stuff == game::StuffOrientation::Auto && _size.wi != _size.hi)
        _stuffOrientation = isWide ? game::StuffOrientation::Rotation_90 : game::StuffOrientation::Rotation_0;
    _cells.assign(static_cast<std::size_t>(_size.wi) * _size.hi, CellState::Free);
}

// Conversion between cells and world positions.

Vector3 SnappingGrid::LocalPosition(float column, float row) const {
    return _localMin + Vector3{column * _localCellSizeW, 0, row * _localCellSizeH};
}

CellAddress SnappingGrid::GetCellByLocalPos(const Vector3& position) const {
    // Rounding down keeps positions before the first cell off the grid: -0.3 becomes -1, where a
    // plain cast would give 0.
    return {engine::FloorToInt((position.x - _localMin.x) / _localCellSizeW),
            engine::FloorToInt((position.z - _localMin.z) / _localCellSizeH)};
}
CellAddress SnappingGrid::GetCell(const Vector3& worldPosition) const {
    return GetCellByLocalPos(_transform->PointToLocal(worldPosition));
}
Vector3 SnappingGrid::GetCellLocalCenter(CellAddress cell) const {
    return LocalPosition(cell.wi + 0.5f, cell.hi + 0.5f);
}
Vector3 SnappingGrid::GetCellWorldCenter(CellAddress cell) const {
    return _transform->PointToWorld(GetCellLocalCenter(cell));
}
Vector3 SnappingGrid::GetCellLocalBottomLeft(CellAddress cell) const { return LocalPosition(cell.wi, cell.hi); }
Vector3 SnappingGrid::GetCellWorldBottomLeft(CellAddress cell) const {
    return _transform->PointToWorld(GetCellLocalBottomLeft(cell));
}
Vector3 SnappingGrid::GetAreaWorldCenter(const CellsArea& area) const {
    // `tr` is the last cell inside the area, hence the + 1: columns 2 to 3 span the edges 2 to 4,
    // with their centre at 3.
    return _transform->PointToWorld(
        LocalPosition((area.bl.wi + area.tr.wi + 1) / 2.0f, (area.bl.hi + area.tr.hi + 1) / 2.0f));
}
Vector3 SnappingGrid::WorldNormal() const { return _transform->DirectionToWorld(_localNormal); }

// An area wholly off the grid comes back inverted: columns 7 to 8 on a grid of 5 become 7 to 4.
// Loops over it then run zero times.
CellsArea SnappingGrid::EnsureCorrectArea(CellsArea area) const {
    return {{std::max(area.bl.wi, 0), std::max(area.bl.hi, 0)},
            {std::min(area.tr.wi, _size.wi - 1), std::min(area.tr.hi, _size.hi - 1)}};
}

CellsArea SnappingGrid::GetCellsArea(const Vector3& a, const Vector3& b) const {
    // The points may be any two opposite corners, as a rotated transform can swap their order in
    // local space.
    const CellAddress first = GetCell(a), second = GetCell(b);
    return EnsureCorrectArea({{std::min(first.wi, second.wi), std::min(first.hi, second.hi)},
                              {std::max(first.wi, second.wi), std::max(first.hi, second.hi)}});
}

CellAddress SnappingGrid::CalculateSizeInCells(const Vector3& size) const {
    return {engine::RoundToInt(size.x / _worldCellSize), engine::RoundToInt(size.z / _worldCellSize)};
}

// Cell states.

bool SnappingGrid::Contains(CellAddress cell) const {
    return cell.wi >= 0 && cell.wi < _size.wi && cell.hi >= 0 && cell.hi < _size.hi;
}
bool SnappingGrid::CellHasState(CellAddress cell, CellState state) const {
    // The bounds test has to come first, as the lookup doesn't check its index. A cell off the
    // grid matches no state, so it isn't free either.
    return Contains(cell) && GetCellState(cell) == state;
}

bool SnappingGrid::HasOccupiedCells() const {
    return std::any_of(_cells.begin(), _cells.end(), [](CellState state) {
        return state == CellState::Ocupied || state == CellState::OcupiedBySideObject;
    });
}

bool SnappingGrid::IsHeightLineEmpty(int row) const { return CellsAreFree({{0, row}, {_size.wi - 1, row}}); }

bool SnappingGrid::CellsAreFree(const CellsArea& area) const {
    // An inverted area has no cells and counts as free; the size test below keeps its corners from
    // being looked up.
    const auto [bl, tr] = area;
    // Obstacles are mostly larger than a cell, so testing the corners is enough.
    for (CellAddress corner : {bl, tr, CellAddress{bl.wi, tr.hi}, CellAddress{tr.wi, bl.hi}})
        if (bl.wi <= tr.wi && bl.hi <= tr.hi && GetCellState(corner) != CellState::Free) return false;
    // Finds what the corners miss, such as a single taken cell in the middle of a 3x3 area.
    for (int hi = bl.hi; hi <= tr.hi; ++hi)
        for (int wi = bl.wi; wi <= tr.wi; ++wi)
            if (GetCellState({wi, hi}) != CellState::Free) return false;
    return true;
}

bool SnappingGrid::CellsAreFree2(const CellsArea& area) const {
    return std::none_of(_notFreeAreas.begin(), _notFreeAreas.end(),
                        [&](const CellsArea& taken) { return Overlaps(taken, area); });
}

void SnappingGrid::SetCellsState(const CellsArea& area, CellState state) {
    const auto [bl, tr] = EnsureCorrectArea(area);
    for (int hi = bl.hi; hi <= tr.hi; ++hi)
        for (int wi = bl.wi; wi <= tr.wi; ++wi) At({wi, hi}) = state;
}
void SnappingGrid::OccupyCells(const CellsArea& area, bool isSideOriented) {
    SetCellsState(area, isSideOriented ? CellState::OcupiedBySideObject : CellState::Ocupied);
    // The area is stored unclipped, so `FreeCells` must get exactly the same coordinates to find
    // it again.
    _notFreeAreas.insert(area);
}
void SnappingGrid::FreeCells(const CellsArea& area) {
    // This has to come before the loop, or the area would still cover its own cells and none would
    // be freed. If 0x0 - 1x0 and 1x0 - 2x0 are both taken, freeing the first releases only cell
    // 0x0.
    _notFreeAreas.erase(area);
    const auto [bl, tr] = EnsureCorrectArea(area);
    for (int hi = bl.hi; hi <= tr.hi; ++hi)
        for (int wi = bl.wi; wi <= tr.wi; ++wi)
            if (CellsAreFree2({{wi, hi}, {wi, hi}})) At({wi, hi}) = CellState::Free;
}
void SnappingGrid::InactivateCells(const CellsArea& area) {
    SetCellsState(area, CellState::Inactive);
    // Being listed keeps these cells inactive when an item's area that overlaps them is freed.
    _notFreeAreas.insert(area);
}

void SnappingGrid::InactiveCellsIfNeeded(const CellsArea& area) {
    const Vector3 above = WorldNormal() * _worldCellSize;
    // One slot is enough, since only whether something was hit matters. The cells change without
    // an entry in the list of areas, and `At` doesn't check bounds, so the area must lie on the
    // grid.
    engine::Collider* found;
    for (int hi = area.bl.hi; hi <= area.tr.hi; ++hi) {
        for (int wi = area.bl.wi; wi <= area.tr.wi; ++wi) {
            if (At({wi, hi}) == CellState::Inactive) continue;
            if (engine::Physics::OverlapBox({&found, 1}, GetCellWorldCenter({wi, hi}) + above,
                                            Vector3::One * _worldCellSize, {}, PhysicsHelper::InactiveCellsMask,
                                            engine::Triggers::Ignored))
                At({wi, hi}) = CellState::Inactive;
        }
    }
}

// Starts at the neighbour, so `from` itself isn't tested, and stops at the first cell that is
// taken or off the grid. The step must not be zero, or a free cell would be counted forever.
int SnappingGrid::CountFree(CellAddress from, CellAddress step) const {
    int count = 0;
    for (CellAddress cell = {from.wi + step.wi, from.hi + step.hi}; CellIsFree(cell);
         cell = {cell.wi + step.wi, cell.hi + step.hi})
        ++count;
    return count;
}

// The result holds four counts, not addresses. Each side takes its narrowest line: with 3 free
// cells left of one row and 1 left of the next, `bl.wi` is 1.
CellsArea SnappingGrid::CalculatePadding(const CellsArea& area) const {
    constexpr int most = std::numeric_limits<int>::max();
    CellsArea padding{{most, most}, {most, most}};
    for (int hi = area.bl.hi; hi <= area.tr.hi; ++hi) {
        padding.bl.wi = std::min(padding.bl.wi, CountFree({area.bl.wi, hi}, {-1, 0}));
        padding.tr.wi = std::min(padding.tr.wi, CountFree({area.tr.wi, hi}, {1, 0}));
    }
    for (int wi = area.bl.wi; wi <= area.tr.wi; ++wi) {
        padding.bl.hi = std::min(padding.bl.hi, CountFree({wi, area.bl.hi}, {0, -1}));
        padding.tr.hi = std::min(padding.tr.hi, CountFree({wi, area.tr.hi}, {0, 1}));
    }
    return padding;
}

// Which items fit.

bool SnappingGrid::CanReceiveRotation(const PossibleRotation& rotation) const {
    // An upright item ignores the grid's side, while a tipped one needs an exact match, so a grid
    // whose side is None takes no tipped items.
    return rotation.enabled && rotation.orientation == _orientation &&
           (!rotation.IsSideOriented() || rotation.sideOrientation == _sideOrientation);
}

bool SnappingGrid::CanReceiveStuff(const Rotations& rotations) const {
    return std::any_of(rotations.begin(), rotations.end(),
                       [this](const auto& one) { return CanReceiveRotation(*one); });
}

// Keeps the item's order but may leave gaps, so a position in the result can differ from the
// rotation's `index`.
Rotations SnappingGrid::GetPossibleStuffRotations(const Rotations& rotations, bool allowSideRotation) const {
    Rotations possible;
    for (const auto& rotation : rotations)
        if (CanReceiveRotation(*rotation) && (allowSideRotation || !rotation->IsSideOriented()))
            possible.push_back(rotation);
    return possible;
}

bool SnappingGrid::HasEnoughSizeForStuff(const Rotations& rotations, bool allowSideRotation) const {
    const Rotations possible = GetPossibleStuffRotations(rotations, allowSideRotation);
    return std::any_of(possible.begin(), possible.end(), [this](const auto& rotation) {
        // Width and depth aren't swapped here: a 3x1 item fails on a 2x4 grid unless another
        // possible rotation measures 1x3. Carried items count towards the size.
        const CellAddress size = CalculateSizeInCells(rotation->fullSize);
        return size.wi <= _size.wi && size.hi <= _size.hi && rotation->fullSize.y <= _maxHeight;
    });
}

// Areas.

std::string ToString(const CellsArea& area) {
    return std::to_string(area.bl.wi) + "x" + std::to_string(area.bl.hi) + " - " + std::to_string(area.tr.wi) + "x" +
           std::to_string(area.tr.hi);
}

bool Overlaps(const CellsArea& a, const CellsArea& b) {
    // Both ends are inclusive: columns 0 to 1 and 1 to 2 share column 1 and overlap, while 0 to 1
    // and 2 to 3 merely touch.
    return b.tr.wi >= a.bl.wi && a.tr.wi >= b.bl.wi && b.tr.hi >= a.bl.hi && a.tr.hi >= b.bl.hi;
}

}  // namespace game
