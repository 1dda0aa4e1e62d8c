/*
 * Turns the top of an item into a small grid on which others can be placed. The chain is not
 * stored: it is read from the transform tree, where the upper item is a child of the lower one.
 * Stack sizes are cached in each item and counted again when a drag starts, after a snap and when
 * cells are taken or freed. CanReceiveStuff, LookForSnap and IsValidShelfForStuff answer separate
 * questions, so none of them stands in for another.
 */
#include "game/level/items/stuff/StackableStuff.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Transform.h"
#include "game/level/items/grid/PlacementCheck.h"
#include "game/level/items/grid/PlacementSearch.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"

namespace game {

using engine::Quaternion;
using engine::Vector3;

void StackableStuff::Init(Stuff& baseStuff) {
    AbstractStuffExtension::Init(baseStuff);
    _toCameraDirection = FindDirectionToCamera(Owner());
    baseStuff.DragStarted.Add(this, &StackableStuff::OnDragStarted);
    baseStuff.Snapped.Add(this, &StackableStuff::OnSnapped);

    // The top of the item's visible bounds, in its local space.
    engine::Transform& place = GetTransform();
    const auto* filter = Get<engine::MeshFilter>();
    const Vector3 center = filter && filter->SharedMesh ? filter->SharedMesh->Bounds().Center : Vector3::Zero;
    const Quaternion rotation = place.Rotation();
    // The bounds follow the world axes, so the rotation is cleared while they are measured and
    // then put back. Dividing by the scale gives local units: a size of 0.4 at scale 2 gives a
    // half size of 0.1.
    place.SetRotation({});
    const Vector3 half = baseStuff.CurrentView().Bounds().Size / place.LocalScale() / 2;
    place.SetRotation(rotation);
    _grid = std::make_unique<SnappingGrid>(place,
                                           SnappingGrid::Surface{.LocalMin = center - half,
                                                                 .LocalMax = center + half,
                                                                 .WorldNormal = Vector3::Up,
                                                                 .Rounding = SnappingGrid::GridSizeRoundType::Round},
                                           AbstractShelf::CellSize());
}

// The chain.

StackableStuff* StackableStuff::Below() const {
    const engine::Transform* parent = GetTransform().Parent();
    return parent ? parent->Get<StackableStuff>() : nullptr;
}
StackableStuff* StackableStuff::Above() const {
    // Only the first stackable child is followed, so the chain has one item per level.
    for (engine::Transform* child : GetTransform().Children())
        if (auto* above = child->Get<StackableStuff>()) return above;
    return nullptr;
}

// Counts this item, then walks down and up from it: the middle one of three gets 1 + 1 + 1 = 3.
// The neighbours keep their own cached numbers.
void StackableStuff::CalculateStackSize() {
    _stackSize = 1;
    for (const auto* at = Below(); at; at = at->Below()) ++_stackSize;
    for (const auto* at = Above(); at; at = at->Above()) ++_stackSize;
    BaseStuff().SearchSnapSettings.OverlapCheckHeight = GetSelfPlusUpperStackHeight();
}

bool StackableStuff::StandsUpright() const {
    if (!HasBaseStuff()) engine::Log::Error("base stuff is null " + Name(), this);
    return HasBaseStuff() && !BaseStuff().IsSideOriented();
}
// The bounds are merged instead of adding up heights, so items that sink into each other are not
// counted twice. Two bowls 0.10 high with centres 0.04 apart give 0.14, not 0.20.
float StackableStuff::HeightOfChain(const StackableStuff* first, StackableStuff* (StackableStuff::*next)() const) {
    if (!first) return 0;
    engine::Bounds bounds = first->BaseStuff().GetSnappingBounds();
    for (const auto* at = (first->*next)(); at; at = (at->*next)())
        bounds.Encapsulate(at->BaseStuff().GetSnappingBounds());
    return bounds.Size.y;
}
float StackableStuff::GetSelfPlusUpperStackHeight() const {
    return StandsUpright() ? HeightOfChain(this, &StackableStuff::Above) : -1;
}
float StackableStuff::GetUpperStackHeightWithoutSelf() const {
    return StandsUpright() ? HeightOfChain(Above(), &StackableStuff::Above) : -1;
}
float StackableStuff::GetSelfPlusLowerStackHeight() const { return HeightOfChain(this, &StackableStuff::Below); }
float StackableStuff::GetBottomStackHeight() const { return StandsUpright() ? GetSelfPlusLowerStackHeight() : -1; }

/// An item that carries others is neither laid on its side nor hung up.
static void UpdatePossibleRotations(const StackableStuff& item) {
    Stuff& base = item.BaseStuff();
    // Starting from all rotations brings the side ones back once the top is empty again.
    base.EnableAllPossibleRotations(true);
    if (item.IsNotEmpty()) base.DisablePossibleSideRotations();
}

void StackableStuff::OnDragStarted(Stuff&) {
    UpdatePossibleRotations(*this);
    CalculateStackSize();
}
void StackableStuff::OnSnapped(Stuff&, bool) {
    // The items above have moved along with this one, so their cached sizes are renewed as well.
    for (auto* at = this; at; at = at->Above()) at->CalculateStackSize();
}

// A place for others.

bool StackableStuff::CanReceiveStuff(Stuff& stuff) {
    const auto* other = stuff.GetExtension<StackableStuff>();
    const Stuff& base = BaseStuff();
    if (!other || !_grid || !base.IsSnapped() || base.IsSideOriented()) return false;
    if (other->StackableType != StackableType && !(stuff.MeshNameHash() == base.MeshNameHash())) return false;
    // The carried item may bring its own stack: with a limit of 8, a stack of 5 takes 3 more but
    // not 4. A limit of 1 refuses everything, since each stack counts at least 1.
    if (_stackSize + other->_stackSize > _maxStackSize) return false;
    // A centred item takes the whole top, so nothing else fits beside it.
    return !(StackToCenter && IsNotEmpty()) && _grid->CanReceiveStuff(stuff.PossibleRotations());
}

std::optional<SnapResult> StackableStuff::LookForSnap(const Vector3& position, Stuff& stuff, SnapSettings& settings) {
    const Stuff& base = BaseStuff();
    if (!_grid || !base.IsSnapped()) return {};
    const int rotationBelow = base.CurrentSnap()->rotation->index;
    const Vector3 anglesBelow = GetTransform().EulerAngles();
    const auto onCenter = [this](const PossibleRotation& rotation) {
        // The offset scales with the height of the upper item: -0.5 lowers one that is 0.1 high by
        // 0.05.
        const float height = rotation.selfSize.y;
        return GetObjectPositionOnTopOfGrid(*_grid, _grid->GetCenterPosition(), height) +
               Vector3::Up * (YOffset * height);
    };

    SnapResult snap;
    // The same rotation index as below is used without a search. The upper item may have fewer
    // rotations, and then the search decides instead.
    if (StackToCenter && ForceToStack && rotationBelow < static_cast<int>(stuff.PossibleRotations().size())) {
        snap.rotation = stuff.PossibleRotations()[rotationBelow];
        snap.snapRotation = anglesBelow;
        snap.snapPosition = snap.positionForHint = onCenter(*snap.rotation);
        snap.distanceFromPosition = 0;
        snap.cellsArea = _grid->AllCellsArea();
    } else {
        const auto* shelf = Owner().InParents<GridShelf>();
        SnapSettings search = settings;  // a copy, since the caller may try a shelf next
        search.StuffPriorityRotationIndex = rotationBelow;
        search.SetDirectionToCamera(_toCameraDirection);
        // The points lie beside the stack, where a wall may hide most of them.
        search.StuffVisibilityTolerance = 0.75f;
        search.ShouldBeVisiblePointsCount = 1;
        // What is left above the stack: a shelf 0.5 high with a stack of 0.2 leaves 0.3. Without a
        // shelf, 100 stands for the height.
        search.MaxAllowedHeight = (shelf ? shelf->MaxHeight : 100) - GetBottomStackHeight();
        auto found = PlacementSearch(*_grid, search).LookForSnap(position, stuff.ForSearch());
        if (!found) return {};
        snap = std::move(*found);
        // Taking the exact angles of the item below keeps the two aligned.
        if (snap.rotation->index == rotationBelow) snap.snapRotation = anglesBelow;
        // The search has chosen the rotation; its position gives way to the centre, and all cells
        // are claimed.
        if (StackToCenter) {
            snap.snapPosition = onCenter(*snap.rotation);
            snap.cellsArea = _grid->AllCellsArea();
        }
    }
    // OccupyCells and FreeCells are called on the shelf named in the snap, so it must be this item
    // and not the shelf below.
    snap.shelf = this;
    return snap;
}

void StackableStuff::OccupyCells(const SnapResult& snap, Stuff&) {
    // The cells change first, because UpdatePossibleRotations asks the grid whether anything
    // stands on top.
    if (_grid) _grid->OccupyCells(snap.cellsArea, snap.rotation->IsSideOriented());
    UpdatePossibleRotations(*this);
    CalculateStackSize();
}
void StackableStuff::FreeCells(const SnapResult& snap, Stuff&) {
    if (_grid) _grid->FreeCells(snap.cellsArea);
    UpdatePossibleRotations(*this);
    CalculateStackSize();
}

bool StackableStuff::IsValidShelfForStuff(Stuff& stuff, const SnapResult&) {
    Stuff& base = BaseStuff();
    const StuffTargetPlaces& rules = stuff.TargetPlaces();
    // An item is well placed on a stack only if the one beneath it is well placed too.
    if (!base.CalculateIsOnValidPlace()) return false;
    // Either of the two items can demand the same mesh; the material rule below works the same
    // way.
    if ((Quality_SameMeshStack || rules.Quality_SameMeshStack()) && !(stuff.MeshNameHash() == base.MeshNameHash()))
        return false;
    return !(Quality_SameMaterialStack || rules.Quality_SameMaterialStack()) ||
           stuff.MaterialsHash() == base.MaterialsHash();
}

REGISTER_TYPE(StackableStuff)

}  // namespace game
