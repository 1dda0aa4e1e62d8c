/*
 * Lays a grid of cells over the bounds of the object's mesh and answers where an item, box or
 * piece of furniture can stand on it. Awake builds the grid once, and what runs later works on
 * that shared `_grid`, which stays null when there is no mesh. A search goes through
 * PlacementSearch, which sees only the grid, so the shelf is written into the result afterwards.
 * Searching for an item takes no cells: the snap has to go to OccupyCells, and the same snap to
 * FreeCells later. The static functions do similar work for objects that are not items, and first
 * have to find a shelf near them.
 */
#include "game/level/items/shelves/GridShelf.h"

#include "engine/data/Types.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/Nearby.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/grid/PlacementSearch.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/items/shelves/ShelfParts.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/room/Door.h"
#include "game/level/stages/room/Furniture.h"

#include <algorithm>

namespace game {

using engine::Vector3;

// Building the grid.

void GridShelf::Awake() {
    SaveCurrentRoom();
    SaveCamera();
    SetShelfLayer();
    // Only the drawing is switched off; MakeGrid still reads the size from the mesh filter, and
    // Bounds() still asks the renderer.
    if (auto* renderer = Get<engine::MeshRenderer>()) renderer->SetEnabled(false);
    MakeGrid();
    // The match is case-sensitive: "kitchen_floor" counts as a floor, "Floor" does not.
    _isFloorShelf = Name().find("floor") != std::string::npos;
}

// Returns early without a mesh and leaves `_grid` null, which is why the other methods test it
// before use. It appends to `_targetAreas` without clearing it, so a second call would list each
// area twice.
void GridShelf::MakeGrid() {
    const auto* filter = Get<engine::MeshFilter>();
    if (!filter || !filter->SharedMesh) return;
    const engine::Bounds& bounds = filter->SharedMesh->Bounds();
    _grid = std::make_unique<SnappingGrid>(GetTransform(),
                                           SnappingGrid::Surface{.LocalMin = bounds.Min(),
                                                                 .LocalMax = bounds.Max(),
                                                                 .WorldNormal = GetTransform().Up(),
                                                                 .Side = SideOrientation,
                                                                 .Stuff = StuffOrientation,
                                                                 .Rounding = SnappingGrid::GridSizeRoundType::Floor},
                                           CellSize());
    _grid->EnableDebugLog = EnableDebugLog;
    ApplyHoles();
    _grid->SetMaxHeight(MaxHeight);
    // The areas translate themselves into cells of this grid, so they can only be calculated once
    // it exists.
    for (ShelfArea* area : Owner().AllBelow<ShelfArea>()) {
        area->CalculateCellsArea(*_grid);
        _targetAreas.push_back(area);
    }
}

void GridShelf::ApplyHoles() {
    if (!_grid) return;
    for (const ShelfHole* hole : Owner().AllBelow<ShelfHole>())
        _grid->InactivateCells(hole->CalculateCellsArea(*_grid));
}

// Casts a ray from slightly above the surface and adds that offset back: on a level shelf, a hit
// after 0.4 gives a height of 0.5. If nothing is hit within 100, MaxHeight keeps its value.
void GridShelf::CalculateMaxHeight() {
    constexpr float aboveSurface = 0.1f;
    const Vector3 from = GetTransform().Position() + Vector3::Up * aboveSurface;
    if (const auto hit = engine::Physics::Raycast({from, GetTransform().Up()}, 100))
        MaxHeight = hit.Distance + aboveSurface;
    // Keeps the height just over one cell: with cells of 0.25, a measured 0.15 becomes 0.251.
    if (MaxHeight < CellSize()) MaxHeight = CellSize() + 0.001f;
    if (_grid) _grid->SetMaxHeight(MaxHeight);
}

engine::Bounds GridShelf::Bounds() const {
    const auto* renderer = Get<engine::Renderer>();
    return renderer ? renderer->Bounds() : engine::Bounds{};
}

void GridShelf::EnableColliders(bool enable) {
    for (auto* collider : Owner().GetAll<engine::Collider>()) collider->SetEnabled(enable);
}

// Items.

bool GridShelf::SuitableForStuff(Stuff& stuff) const {
    return _grid && _grid->HasEnoughSizeForStuff(stuff.PossibleRotations(), stuff.AllowSideRotation);
}

bool GridShelf::CanReceiveStuff(Stuff& stuff) {
    if (!_grid || !IsDedicatedTo(stuff)) return false;
    // Compares addresses, so the list excludes particular items and not others that look the same.
    if (std::find(notDedicatedTo.begin(), notDedicatedTo.end(), &stuff) != notDedicatedTo.end()) return false;
    return _grid->CanReceiveStuff(stuff.PossibleRotations());
}

std::optional<SnapResult> GridShelf::LookForSnap(const Vector3& position, Stuff& stuff, SnapSettings& settings) {
    if (!_grid || (settings.RespectLockDoors && LockedByDoors())) return {};
    // The settings belong to the caller and are changed here: direction, priority rotation and
    // height are overwritten by this shelf's values, while the rest is passed on to the search as
    // it came.
    settings.SetDirectionToCamera(DirectionToCamera());
    settings.StuffPriorityRotationIndex = -1;
    settings.MaxAllowedHeight = MaxHeight;
    auto snap = PlacementSearch(*_grid, settings).LookForSnap(position, stuff.ForSearch());
    if (snap) snap->shelf = this;
    return snap;
}

std::optional<SnapResult> GridShelf::FindHintSnapping(Stuff& stuff, bool checkVisibility, bool checkFreeSpace) {
    // Also guarantees that `_grid` exists, which the search below dereferences without a test of
    // its own.
    if (!CanReceiveStuff(stuff)) return {};
    SnapSettings settings;
    // A spot behind a door may be hidden now, but is still the right place.
    settings.RespectVisibility = checkVisibility && !Owner().InParents<Door>() && !LockedByDoors();
    settings.ShouldBeVisiblePointsCount = SnapSettings::MostPoints;
    settings.SetDirectionToCamera(DirectionToCamera());
    settings.MaxAllowedHeight = MaxHeight;
    settings.RespectFreeSpace = checkFreeSpace;
    auto snap = PlacementSearch(*_grid, settings).FindAnySnapping(stuff.ForSearch());
    if (snap) snap->shelf = this;
    return snap;
}

std::optional<SnapResult> GridShelf::GetPredefinedSnap(Stuff& stuff) {
    if (!_grid) return {};
    // The `game::` is needed: inside the class, the plain name would find this method and not the
    // free function. No cells are taken here.
    auto snap = game::GetPredefinedSnap(*_grid, {stuff.Name(), stuff.GetVisibleBounds().Center,
                                                 stuff.GetTransform().Rotation(), stuff.GetClosestPossibleRotation()});
    if (snap) snap->shelf = this;
    return snap;
}

void GridShelf::OccupyCells(const SnapResult& snap, Stuff&) {
    if (!_grid) return;
    // Reads the snap's rotation, so it must be set. Snaps that carry only a shelf and an area go
    // through OccupyArea instead.
    _grid->OccupyCells(snap.cellsArea, snap.rotation->IsSideOriented());
    ShelfContentChanged();
}

// Shared by FreeCells and TryToFreeArea, as the latter has no item to pass.
void GridShelf::Free(const CellsArea& area) {
    if (!_grid) return;
    _grid->FreeCells(area);
    ShelfContentChanged();
}
void GridShelf::FreeCells(const SnapResult& snap, Stuff&) { Free(snap.cellsArea); }

bool GridShelf::IsValidShelfForStuff(Stuff& stuff, const SnapResult& snap) {
    // The two flags replace the item's own rules, and the mesh flag wins if both are set. With
    // three plates and one cup on the shelf, the plates are valid and the cup is not.
    if (Quality_SameMesh)
        return stuff.MeshNameHash().HashCode() ==
               GetMostPopularHash([](Stuff& other) { return other.MeshNameHash().HashCode(); });
    if (Quality_SamePrefix)
        return stuff.NamePrefixHash().HashCode() ==
               GetMostPopularHash([](Stuff& other) { return other.NamePrefixHash().HashCode(); });
    // Without the flags, one match is enough: the item's own target places, or an area of this
    // shelf that accepts it at this snap.
    return stuff.TargetPlaces().IsValidPlace(*this, stuff) ||
           std::any_of(_targetAreas.begin(), _targetAreas.end(),
                       [&](const auto& area) { return area && area->IsValidForStuff(stuff, snap); });
}

// Boxes and furniture.

/// A rotation with the orientation of `self`.
static std::shared_ptr<PossibleRotation> RotationOf(const Vector3& angles, const Vector3& size,
                                                    ShelfOrientation orientation) {
    // The search works with possible rotations, so a plain size and angles are wrapped into one
    // here.
    auto rotation = std::make_shared<PossibleRotation>();
    rotation->orientation = orientation;
    rotation->angles = angles;
    Stuff::SetSize(*rotation, size);
    return rotation;
}

std::optional<SnapResult> GridShelf::TryToOccupyAreaInCloseShelf(const engine::Transform& self,
                                                                 const engine::Bounds& bounds, float radius) {
    // What stands there takes all cells that it covers, even those that a neighbour covers, too.
    const Vector3 bottom = bounds.Center - Vector3::Up * bounds.Extents().y;
    // Searches around the underside of the box, to find the surface it stands on: a centre at
    // height 1.0 with a half height of 0.4 gives 0.6.
    const auto taken = OccupyClosestShelfInRadius(bottom, radius, bounds, self);
    if (taken.empty()) return {};
    SnapResult snap;
    snap.shelf = taken.front().grid;
    snap.cellsArea = taken.front().area;
    return snap;
}

std::optional<SnapResult> GridShelf::TryToOccupyAreaInCloseShelf(const engine::Transform& self, const Vector3& position,
                                                                 const Vector3& size, float radius,
                                                                 ShelfOrientation orientation) {
    // Only the closest shelf is tried. If the box finds no place there, the result is empty, even
    // if another shelf within the radius has room.
    GridShelf* shelf = framework::GetClosest<GridShelf>(position, radius).Found;
    if (!shelf || !shelf->_grid) return {};
    const SnapSettings settings = SnapSettings::LookForPredefinedSnap();
    auto snap = PlacementSearch(*shelf->_grid, settings)
                    .LookForRotationClosestSnap(position, RotationOf(self.EulerAngles(), size, orientation));
    if (!snap) return {};
    snap->shelf = shelf;
    // Writes to the grid directly, so ShelfContentChanged is not called, unlike in the member
    // OccupyCells.
    shelf->_grid->OccupyCells(snap->cellsArea, false);
    return snap;
}

void GridShelf::OccupyArea(const SnapResult& snap) {
    // Does nothing for other kinds of shelf. The grid is not tested, so the snap must come from a
    // search, which returns only shelves that have one.
    if (auto shelf = As<GridShelf>(snap.shelf)) shelf->_grid->OccupyCells(snap.cellsArea, false);
}

void GridShelf::TryToFreeArea(std::optional<SnapResult>& snap) {
    if (!snap) return;
    if (auto shelf = As<GridShelf>(snap->shelf)) shelf->Free(snap->cellsArea);
    // Runs even if the snap's shelf is no GridShelf.
    snap.reset();
}

/// Occupies the cells under a world-space box.
static GridShelf::OccupationArea Occupy(GridShelf& shelf, const engine::Bounds& bounds) {
    // The caller must have checked that the shelf has a grid.
    const CellsArea area = shelf.Grid()->GetCellsArea(bounds.Min(), bounds.Max());
    shelf.Grid()->OccupyCells(area, false);
    return {&shelf, area};
}

std::vector<GridShelf::OccupationArea> GridShelf::OccupyClosestShelfInRadius(const Vector3& position, float radius,
                                                                             const engine::Bounds& bounds,
                                                                             const engine::Transform& self) {
    GridShelf* shelf = framework::GetClosest<GridShelf>(position, radius, false, &self).Found;
    if (!shelf || !shelf->_grid) return {};
    // The list holds one entry at most; it is empty if no shelf with a grid is near.
    return {Occupy(*shelf, bounds)};
}

std::vector<GridShelf::OccupationArea> GridShelf::OccupyShelfsInBounds(const engine::Bounds& bounds,
                                                                       const engine::Transform& self) {
    std::vector<OccupationArea> taken;
    // Takes cells on each shelf that the box touches, not just the closest. Shelves that belong to
    // furniture are left out.
    for (GridShelf* shelf : framework::GetAllInBounds<GridShelf>(bounds, &self))
        if (shelf->_grid && !shelf->Owner().InParents<Furniture>()) taken.push_back(Occupy(*shelf, bounds));
    return taken;
}

std::optional<SnapResult> GridShelf::LookForClosestValidSnapInRadius(const engine::Transform& self,
                                                                     const Vector3& position, const Vector3& size,
                                                                     float radius, ShelfOrientation orientation,
                                                                     const SnapSettings& settings) {
    const auto rotation = RotationOf(self.EulerAngles(), size, orientation);
    std::optional<SnapResult> best;
    PhysicsHelper::Colliders found;
    const int count = engine::Physics::OverlapSphere(found, position, radius, PhysicsHelper::LookForBoxPlaceMask);
    // Only the first `count` entries were filled by this query.
    for (int i = 0; i < count; ++i) {
        GridShelf* shelf = framework::IsPartOf(*found[i], &self) ? nullptr : found[i]->Get<GridShelf>();
        if (!shelf || !shelf->_grid || !shelf->_grid->CanReceiveRotation(*rotation)) continue;
        // Starts from the point of this collider that is nearest to the position, so distances are
        // measured from there and not from the position itself.
        auto snap = PlacementSearch(*shelf->_grid, settings)
                        .LookForRotationClosestSnap(found[i]->ClosestPoint(position), rotation);
        // On a tie the earlier shelf stays: of the distances 0.5, 0.3 and 0.3, the second wins.
        if (!snap || (best && snap->distanceFromPosition >= best->distanceFromPosition)) continue;
        best = std::move(snap);
        best->shelf = shelf;
        best->snapRotation = rotation->angles;
    }
    return best;
}

std::optional<SnapResult> GridShelf::LookForClosestValidSnap(const Vector3& position, const Vector3& angles,
                                                             const Vector3& size) {
    SnapSettings settings;
    settings.SearchRadius = 50;
    settings.ValidateSideSnapping = false;
    // This function is static and has no shelf to ask for the direction, so it reverses the view
    // direction of the room camera. Without a level or camera, the settings keep their default.
    if (const Level* level = Level::Current(); level && level->RoomCamera())
        settings.SetDirectionToCamera(-level->RoomCamera()->GetTransform().Forward());
    const auto rotation = RotationOf(angles, size, ShelfOrientation::Floor);
    std::optional<SnapResult> best;
    for (GridShelf* shelf : engine::FindAll<GridShelf>()) {
        if (!shelf->_grid || !shelf->_grid->CanReceiveRotation(*rotation)) continue;
        auto snap = PlacementSearch(*shelf->_grid, settings).LookForRotationClosestSnap(position, rotation);
        // Here a tie goes to the later shelf, as only a greater distance is rejected.
        if (!snap || (best && snap->distanceFromPosition > best->distanceFromPosition)) continue;
        best = std::move(snap);
        best->shelf = shelf;
        best->snapRotation = rotation->angles;
    }
    return best;
}

REGISTER_TYPE(GridShelf)

}  // namespace game
