/*
 * Keeps an item's pose, its possible rotations and its current snap, and carries them into and out
 * of the level's record. Init turns the item through its poses and measures each, and the
 * extensions may then add more. A rotation is known by its index in that list, which snaps,
 * stacking and saved entries share, so the order of the list must stay stable. The current snap
 * ties the item to the cells of its shelf. Loading rebuilds it from the record, and
 * RemoveFromLevel gives the cells back.
 */
#include "game/level/items/stuff/Stuff.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/scene/Transform.h"
#include "framework/extensions/Grid.h"
#include "framework/extensions/Surfaces.h"
#include "game/level/items/grid/PlacementSearch.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/stuff/AbstractStuffExtension.h"
#include "game/level/items/stuff/ContainerStuff.h"
#include "game/level/items/stuff/PhysicsStuff.h"
#include "game/level/items/stuff/StuffDrag.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/stages/boxes/Box.h"
#include "game/level/stages/data/LevelData.h"
#include "game/level/stages/room/Room.h"

#include <algorithm>

namespace game {

using engine::Quaternion;
using engine::Vector3;

// Shared by all items. The first holds back Init in Awake; the second lets PhysicsStuff skip the
// push that starts a fall.
static engine::StaticState<bool> doNotInitialise;
static engine::StaticState<bool> loadingFromSaveIsInProgress;

bool Stuff::DoNotIntialise() { return *doNotInitialise; }
void Stuff::SetDoNotIntialise(bool value) { *doNotInitialise = value; }
bool Stuff::LoadingFromSaveIsInProgress() { return *loadingFromSaveIsInProgress; }
void Stuff::SetLoadingFromSaveIsInProgress(bool value) { *loadingFromSaveIsInProgress = value; }

// Setting up.

Stuff::Stuff() = default;
Stuff::~Stuff() = default;

void Stuff::OnDestroy() { engine::Tweens::Kill(this); }

void Stuff::Awake() {
    // An item created below an inactive parent has been initialised already.
    if (!DoNotIntialise() && !_targetPlaces) Init();
}

// The order matters. The start pose is read before the default rotation replaces it, the views
// must exist before rotations are measured in them, and extensions come later because they may
// append rotations. The target places are set last, and Awake takes them as the sign that Init has
// run.
void Stuff::Init() {
    engine::Transform& place = GetTransform();
    _startLevelRotation = place.Rotation();
    _startLevelPosition = place.Position();
    ApplyDefaultRotation();
    _meshNameHash = framework::HashedString(framework::GetMeshName(Owner()));
    // A prefix in brackets groups items: "[A]Mug" matches every other name that starts with "[A]".
    const std::string& name = Name();
    _namePrefixHash = framework::HashedString(name.size() > 2 && name.starts_with('[') ? name.substr(0, 3) : "");
    _defaultScale = place.LocalScale();
    _hasChildShelf = Owner().Below<GridShelf>(true) != nullptr;
    InitViews();
    CalculatePossibleRotations();
    InitExtensions();
    _targetPlaces = &Owner().GetOrAdd<StuffTargetPlaces>();
}

// The first child with a view becomes the vertical one; the item itself carries the default view,
// which is added if absent. The child is activated because from here on SetVisibility decides what
// is shown.
void Stuff::InitViews() {
    for (engine::Transform* child : GetTransform().Children()) {
        if (auto* view = child->Get<StuffView>()) {
            _verticalView = view;
            child->Owner().SetActive(true);
            break;
        }
    }
    _defaultView = &Owner().GetOrAdd<StuffView>();
    SetVisibleView(true);
}

void Stuff::SetVisibleView(bool horizontal) {
    // An item without a vertical view shows its default one in either case.
    _currentView = horizontal || !_verticalView ? _defaultView : _verticalView;
    _defaultView->SetVisibility(_currentView == _defaultView);
    if (_verticalView) _verticalView->SetVisibility(_currentView == _verticalView);
}

void Stuff::InitExtensions() {
    for (auto* extension : Owner().GetAll<AbstractStuffExtension>()) InitExtension(*extension);
    // Physics comes after the others, since its Init restores the start pose while HangableStuff,
    // for one, ends in the default rotation.
    if (AllowPhysics) AddExtension<PhysicsStuff>();
}

AbstractStuffExtension& Stuff::InitExtension(AbstractStuffExtension& extension) {
    extension.Init(*this);
    // Init may run again for the same extension, but it is listed once. On the first run it is not
    // in the list until its Init has returned, so FindExtension cannot find it before that.
    if (std::find(_extensions.begin(), _extensions.end(), &extension) == _extensions.end())
        _extensions.push_back(&extension);
    return extension;
}

// The type must match exactly: asking for a base class does not find a derived extension.
AbstractStuffExtension* Stuff::FindExtension(const std::type_info& type) const {
    for (const auto& extension : _extensions)
        if (extension && extension->Type().Type.get() == type) return extension.Get();
    return nullptr;
}

// Looks at most one level up, which covers a child such as the vertical view. A disabled item
// counts as none, and its parent is not tried then.
Stuff* Stuff::TryGetStuffFromTransform(const engine::Transform& transform) {
    Stuff* stuff = transform.Get<Stuff>();
    if (!stuff && transform.Parent()) stuff = transform.Parent()->Get<Stuff>();
    return stuff && stuff->IsEnabled() ? stuff : nullptr;
}

StuffTargetPlaces& Stuff::TargetPlaces() const { return *_targetPlaces; }

std::optional<engine::Guid> Stuff::Guid() const {
    if (_guidString.empty()) return {};
    return engine::Guid::Parse(_guidString);
}

std::int64_t Stuff::MaterialsHash() const {
    // Worked out on first use and then kept, so later calls do not look at the materials again.
    if (!_materialsHash) _materialsHash = framework::GetMaterialsCombinationCode(Owner());
    return *_materialsHash;
}

// Possible rotations.

Vector3 Stuff::SizeInRotation(const PossibleRotation& rotation, const Vector3& size) {
    // An upright item keeps its exact height.
    const bool roundsHeight = rotation.orientation != ShelfOrientation::Floor || rotation.IsSideOriented();
    return framework::RoundSizeForGrid(size, AbstractShelf::CellSize(), true, roundsHeight, true);
}

// Both sizes start out rounded to the grid, but selfSize then takes the measured height.
// GetSnappingBounds and the stack heights build on selfSize, so they follow the real height and
// not the grid.
void Stuff::SetSize(PossibleRotation& rotation, const Vector3& size) {
    rotation.selfSize = rotation.fullSize = SizeInRotation(rotation, size);
    // Rounding this axis would leave a gap between a picture and its wall.
    rotation.selfSize.y = size.y;
}

std::shared_ptr<PossibleRotation> Stuff::AddPossibleRotation(ShelfOrientation orientation, ShelfOrientation side,
                                                             const Vector3& size) {
    auto rotation = std::make_shared<PossibleRotation>();
    rotation->orientation = orientation;
    rotation->sideOrientation = side;
    // The angles come from the transform, so the caller has to turn the item before the call.
    rotation->angles = GetTransform().EulerAngles();
    SetSize(*rotation, size);
    // Read before the rotation is appended, so the index equals its position in the list; other
    // code uses it as a subscript.
    rotation->index = static_cast<int>(_possibleRotations.size());
    return _possibleRotations.emplace_back(std::move(rotation));
}

// Indices 0 and 1 are the upright poses, a quarter turn apart. Side rotations take 2 and 3 if
// allowed, and the wall pose follows at 4, or at 2 without them. Rotations from extensions come
// after these: with side and wall poses present, HangableStuff adds 5 and 6. Calling this again
// clears the list, including what extensions have added.
void Stuff::CalculatePossibleRotations() {
    // The item is turned and measured. Nothing is drawn meanwhile.
    engine::Transform& place = GetTransform();
    const StuffView& sideView = _verticalView ? *_verticalView : *_defaultView;
    _possibleRotations.clear();
    AddPossibleRotation(ShelfOrientation::Floor, ShelfOrientation::None, _defaultView->Bounds().Size);
    place.RotateInWorld(Vector3::Up, -90);
    AddPossibleRotation(ShelfOrientation::Floor, ShelfOrientation::None, _defaultView->Bounds().Size);
    if (AllowSideRotation) {
        ApplyDefaultRotation();
        // The item is tipped over once, and each pass then turns it another quarter about the
        // vertical axis, which swaps the wall plane it faces.
        place.RotateInWorld(Vector3::Forward, 90);
        for (const ShelfOrientation side : {ShelfOrientation::Wall_XY, ShelfOrientation::Wall_ZY}) {
            place.RotateInWorld(Vector3::Up, -90);
            AddPossibleRotation(ShelfOrientation::Floor, side, sideView.Bounds().Size);
        }
    }
    ApplyDefaultRotation();
    if (ForWall) AddPossibleRotation(ShelfOrientation::Wall, ShelfOrientation::None, sideView.Bounds().Size);
}

void Stuff::EnableAllPossibleRotations(bool enable) {
    for (const auto& rotation : _possibleRotations) rotation->enabled = enable;
}
void Stuff::DisablePossibleSideRotations() {
    for (const auto& rotation : _possibleRotations)
        if (rotation->IsSideOriented()) rotation->enabled = false;
}
void Stuff::DisablePossibleNotSideRotations() {
    for (const auto& rotation : _possibleRotations)
        if (!rotation->IsSideOriented()) rotation->enabled = false;
}

void Stuff::RotateToPossibleRotation(int index) {
    // An index outside the list leaves the item as it is.
    if (index >= 0 && index < static_cast<int>(_possibleRotations.size()))
        GetTransform().SetEulerAngles(_possibleRotations[index]->angles);
}

// Compares Euler angles as plain vectors: (0, 93, 0) is 3 away from (0, 90, 0) and matches, (0,
// 96, 0) is 6 away and does not. Without a match the answer is 0, so 0 does not prove that the
// item stands in the first rotation.
int Stuff::GetCurrentRotationIndex() const {
    const Vector3 angles = GetTransform().EulerAngles();
    for (const auto& rotation : _possibleRotations)
        if (Distance(rotation->angles, angles) < 5) return rotation->index;
    return 0;
}

// Unlike GetCurrentRotationIndex this has no tolerance: the nearest rotation is returned however
// far off it is, and null only if the list is empty.
std::shared_ptr<PossibleRotation> Stuff::GetClosestPossibleRotation() const {
    const Vector3 angles = GetTransform().EulerAngles();
    auto closest =
        std::min_element(_possibleRotations.begin(), _possibleRotations.end(), [&](const auto& a, const auto& b) {
            return DistanceSquared(a->angles, angles) < DistanceSquared(b->angles, angles);
        });
    return closest == _possibleRotations.end() ? nullptr : *closest;
}

ItemToPlace Stuff::ForSearch() const { return {_possibleRotations, AllowSideRotation, CurrentSnap()}; }

engine::Bounds Stuff::GetSnappingBounds() const {
    if (_possibleRotations.empty()) {
        engine::Log::Error("No possible rotations " + Name(), this);
        throw engine::InvalidOperation("\"" + Name() + "\" has no rotation to be measured in.");
    }
    // An item that is not snapped is measured in its first rotation, whatever its present pose.
    const PossibleRotation& rotation = _currentSnap ? *_currentSnap->rotation : *_possibleRotations.front();
    return {GetTransform().Position(), rotation.selfSize};
}

void Stuff::ApplyDefaultRotation() { GetTransform().SetEulerAngles(_defaultRotation); }
void Stuff::ApplyDefaultScale() { GetTransform().SetLocalScale(_defaultScale); }
void Stuff::RestoreStartLevelRotation() { GetTransform().SetRotation(_startLevelRotation); }
void Stuff::RestoreStartLevelPosition() { GetTransform().SetPosition(_startLevelPosition); }

void Stuff::SaveCurrentTransform() {
    _savedLocalScale = GetTransform().LocalScale();
    _savedRotation = GetTransform().Rotation();
}
void Stuff::LoadSavedTransform() {
    GetTransform().SetLocalScale(_savedLocalScale);
    GetTransform().SetRotation(_savedRotation);
}

void Stuff::MoveToTheSamePlace(const Stuff& other) {
    const float height = GetVisibleBounds().Size.y;
    RotateToPossibleRotation(other.GetCurrentRotationIndex());
    const engine::Bounds ground = other.GetVisibleBounds();
    Vector3 center = ground.Center;
    // Matches the undersides instead of the centres: ground at 1.0 and a height of 0.4 put the
    // centre at 1.2. Items for walls keep the other one's centre.
    if (!ForWall) center.y = ground.Min().y + height / 2;
    // The offset leads from the centre of the view to the item's origin. LoadFromSaveData
    // subtracts it to go the other way.
    GetTransform().SetPosition(center + _currentView->OffsetToCenter());
}

// The offset depends on the pose, so the item is turned for the measurement and turned back before
// returning. The view that is shown does not change.
Vector3 Stuff::OffsetToCenterAt(const Quaternion& rotation, bool isVertical) {
    engine::Transform& place = GetTransform();
    const Quaternion now = place.Rotation();
    place.SetRotation(rotation);
    const Vector3 offset = (isVertical && _verticalView ? _verticalView : _defaultView)->OffsetToCenter();
    place.SetRotation(now);
    return offset;
}

Vector3 Stuff::OffsetToCenterOn(const SnapResult& snap) {
    return OffsetToCenterAt(Quaternion::Euler(snap.snapRotation), snap.rotation->IsVertical());
}

void Stuff::SetLayer(int layer) {
    _defaultView->Owner().SetLayer(layer);
    if (_verticalView) _verticalView->Owner().SetLayer(layer);
}

void Stuff::ExcludeFromLevel() { Owner().SetActive(false); }

// Saving and loading.

void Stuff::InitID() { _id = Owner().Path(); }

// Empty if there is no parent or the parent is not a level object; SaveToSaveData then writes
// nothing.
std::string Stuff::ParentID() const {
    const engine::Transform* parent = GetTransform().Parent();
    const auto* object = parent ? parent->Get<ILevelObjectID>() : nullptr;
    return object ? object->ID() : "";
}

void Stuff::SaveToSaveData(LevelData& record) {
    const std::string parent = ParentID();
    // An area outside the place could not be loaded again, so the older entry is kept.
    if (!_currentSnap || parent.empty() || !_currentSnap->shelf ||
        !_currentSnap->shelf->ContainsArea(_currentSnap->cellsArea))
        return;
    const engine::Transform& place = GetTransform();
    StuffData data;
    data.parentID = parent;
    // The pose is stored relative to the parent, so the entry still fits after a tray or a lower
    // item has been moved.
    data.pos = place.LocalPosition();
    data.centerOffset = GetCenterOffset();
    data.locRot = place.LocalEulerAngles();
    data.scale = place.LocalScale();
    data.area = _currentSnap->cellsArea;
    data.rotationIndex = _currentSnap->rotation->index;
    record.Stuff[_id] = data;
}

void Stuff::RemoveFromSaveData(LevelData& record) { record.Stuff.erase(_id); }

/// The place that holds the item, on the level object with that ID.
static IShelf* FindShelf(const LevelObjects& objects, const std::string& id, const Stuff& stuff) {
    auto found = objects.find(id);
    // An unknown ID and an object that no longer exists both give null, which makes the entry
    // invalid and keeps it from being loaded.
    if (found == objects.end() || !found->second) return nullptr;
    const engine::Transform& place = found->second->LevelObjectTransform();
    // A tray may be stackable, too; then its slots come first.
    auto* tray = place.Get<ContainerStuff>();
    return tray && tray->GetFreeContentForStuff(stuff) >= 0 ? tray : place.Get<IShelf>();
}

int Stuff::LoadOrder(const LevelData& record) const { return record.StackDepth(_id); }

// No entry counts as valid. Otherwise the place must be found, the saved area must lie within it,
// and the stack depth must not be negative.
bool Stuff::SaveDataIsValid(const LevelData& record, const LevelObjects& objects) const {
    auto entry = record.Stuff.find(_id);
    if (entry == record.Stuff.end()) return true;
    const IShelf* shelf = FindShelf(objects, entry->second.parentID, *this);
    return shelf && shelf->ContainsArea(entry->second.area) && record.StackDepth(_id) >= 0;
}

void Stuff::LoadFromSaveData(LevelData& record, const LevelObjects& objects) {
    auto entry = record.Stuff.find(_id);
    // This and the checks below return before anything has changed, so the item stays where the
    // level put it.
    if (_possibleRotations.empty() || entry == record.Stuff.end()) return;
    StuffData& data = entry->second;
    IShelf* shelf = FindShelf(objects, data.parentID, *this);
    if (!shelf) return;
    // Nothing can be carried to another room, so an item that was saved there begins again in its own.
    const auto *own = Owner().InParents<game::Room>(), *saved = shelf->ShelfTransform().Owner().InParents<game::Room>();
    // The rooms are compared only if both are found; an item or shelf outside a room passes.
    if (own && saved && own != saved) return;
    // An item that was packed must leave its box first, or the box would still count it among its
    // contents.
    if (Box) {
        Box->OpenWithoutAnimation();
        Box->RemoveStuff(*this);
    }
    // The data is a reference into the record, so the fallback to the first rotation is written
    // there as well.
    if (data.rotationIndex < 0 || data.rotationIndex >= static_cast<int>(_possibleRotations.size()))
        data.rotationIndex = 0;

    engine::Transform& place = GetTransform();
    // The parent is set first because the pose that follows is local to it.
    place.SetParent(&shelf->ShelfTransform(), false);
    Owner().SetActive(true);
    place.SetLocalPosition(data.pos);
    place.SetLocalEulerAngles(data.locRot);
    place.SetLocalScale(data.scale);

    SnapResult snap;
    snap.shelf = shelf;
    snap.rotation = _possibleRotations[data.rotationIndex];
    // The snap holds world angles, which can be read only now that the parent and the local angles
    // are set.
    snap.snapRotation = place.EulerAngles();
    snap.cellsArea = data.area;
    // Measured in the view that it will show there, so that it stands exactly where it stood.
    SetVisibleView(!snap.rotation->IsVertical());
    snap.snapPosition = place.Position() - _currentView->OffsetToCenter();
    _currentSnap = std::move(snap);
    StopDrag(false);
}

void Stuff::RemoveFromLevel() {
    // The snap names the cells to be freed, so it is cleared only afterwards. The event comes
    // last, when the item no longer holds a place.
    if (_currentSnap && _currentSnap->shelf) _currentSnap->shelf->FreeCells(*_currentSnap, *this);
    _currentSnap.reset();
    ShouldRemoveFromSave(*this);
}

REGISTER_TYPE(Stuff)

}  // namespace game
