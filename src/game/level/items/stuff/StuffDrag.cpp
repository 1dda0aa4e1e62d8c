#include "game/level/items/stuff/Stuff.h"

#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/tween/TransformTweens.h"
#include "framework/device/HapticService.h"
#include "framework/host/AppHost.h"
#include "game/core/data/GameSettings.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/shelves/AbstractShelf.h"
#include "game/level/items/shelves/GridShelf.h"
#include "game/level/items/stuff/AbstractStuffExtension.h"
#include "game/level/items/stuff/PhysicsStuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/room/Room.h"

#include <algorithm>
#include <array>
#include <limits>

namespace game {

using engine::Quaternion;
using engine::Transform;
using engine::Vector2;
using engine::Vector3;

/// The state of a drag, from its start.
struct Stuff::Drag {
    Vector3 position;
    engine::Ref<Transform> parent;
    StuffView::ViewState viewState = StuffView::ViewState::Normal;
    bool wasNotSnapped = false;
    Vector3 visibleHalfSize;
    Vector3 offsetToCenter;  ///< as the item is turned now
    Vector2 screenOffset;    ///< from the finger to the item's centre, for an item held where it was grabbed
    Vector2 lastFinger;
    Vector3 lastView;  ///< the camera's position at the last update; edge scrolling moves it under a still finger
    bool hasMoved = false;
};

Stuff::Stuff() = default;
Stuff::~Stuff() = default;

void Stuff::OnDestroy() { engine::Tweens::Kill(this); }

/// Short enough that the player sees the item turn between two places, but never waits for it.
static constexpr float snapSeconds = 0.05f;

static void Pulse(framework::HapticFeedbackType type) {
    if (framework::AppHost::Instance()) framework::HapticService::Instance().DoFeedback(type);
}

// Start of a drag.

bool Stuff::CanBeDraggedNow() const {
    if (!IsEnabled() || DisableDrag) return false;
    return AlwaysCanBeDragged || !_currentSnap || !Level::Current() || !_currentSnap->shelf ||
           !_currentSnap->shelf->LockedByDoors();
}

void Stuff::EnableSelfColliders(bool enable) {
    for (StuffView* view : Owner().AllBelow<StuffView>(true)) view->EnableCollider(enable);
}

void Stuff::StartDrag(Vector2 screenPosition, const Vector3& fingerOffset, const engine::Camera& camera) {
    if (!PremiumStuff && !AlwaysValidMode) {
        _defaultView->CalculateOutlineNormalsIfNeeded();
        if (_verticalView) _verticalView->CalculateOutlineNormalsIfNeeded();
    }
    StopMoving();
    EnableSelfColliders(false);
    _isDragged = true;

    Transform& place = GetTransform();
    _drag = std::make_unique<Drag>();
    _drag->position = place.Position();
    _drag->parent = place.Parent();
    _drag->viewState = _currentView->CurrentViewState();
    place.SetParent(nullptr);
    place.SetLocalScale(_defaultScale);
    _drag->visibleHalfSize = GetVisibleBounds().Extents();
    _drag->offsetToCenter = GetCenterOffset();
    _drag->wasNotSnapped = !_currentSnap;

    if (_currentSnap && _currentSnap->shelf) {
        _currentSnap->shelf->FreeCells(*_currentSnap, *this);
        // The place may have moved meanwhile, as a tray does: a release without a new one brings the item back there.
        const Transform& shelf = _currentSnap->shelf->ShelfTransform();
        const Quaternion turn = shelf.Rotation() * _snapTimeShelfRotation.Inverse();
        _currentSnap->snapPosition = shelf.Position() + turn * (_currentSnap->snapPosition - _snapTimeShelfPosition);
        _currentSnap->snapRotation = (turn * Quaternion::Euler(_currentSnap->snapRotation)).EulerAngles();
    }

    if (UseFingerOffset) {
        place.SetPosition(camera.ScreenToWorld(screenPosition, 0) + fingerOffset + _drag->offsetToCenter);
        _currentView->UpdateViewIfNeeded(StuffView::ViewState::NoSnap);
    } else {
        _drag->screenOffset = camera.WorldToScreen(place.Position() - _drag->offsetToCenter).XY() - screenPosition;
    }
    // What stands on the item has to fit under the next board, too.
    SearchSnapSettings.OverlapCheckHeight = _hasChildShelf ? GetSelfPlusUpperStackHeight() : -1;

    DragStarted(*this);
    BounceTo(_defaultScale, false);
    if (!std::exchange(_isFirstDrag, false)) Pulse(framework::HapticFeedbackType::SoftLightImpact);
}

float Stuff::GetSelfPlusUpperStackHeight() const {
    if (IsSideOriented()) return -1;
    engine::Bounds bounds = GetVisibleBounds();
    for (const Stuff* other : Owner().AllBelow<Stuff>()) bounds.Encapsulate(other->GetVisibleBounds());
    return bounds.Size.y;
}

// During a drag.

void Stuff::DragUpdate(Vector2 screenPosition, const Vector3& fingerOffset, const engine::Camera& camera,
                       const IRoomButton* button) {
    if (!_isDragged) return;
    const Vector3 view = camera.GetTransform().Position();
    if (_drag->hasMoved && Distance(screenPosition, _drag->lastFinger) < 1 && view == _drag->lastView) return;
    if (button) {
        _moveTween.Pause();
        GetTransform().SetPosition(camera.ScreenToWorld(screenPosition, 0));
        return;
    }
    _drag->lastFinger = screenPosition;
    _drag->lastView = view;
    _drag->hasMoved = true;

    // The item's centre floats above the finger, wherever the model has its origin.
    const Vector3 middle = camera.ScreenToWorld(screenPosition + _drag->screenOffset, 0) +
                           (UseFingerOffset ? fingerOffset : Vector3::Zero);
    SearchSnapSettings.RespectVisibility = true;
    SearchSnapSettings.RespectLockDoors = true;
    SearchSnapSettings.StuffVisibilityTolerance = 0.25f;

    const bool isVertical = _currentSnap && _currentSnap->rotation->IsVertical();
    for (const float height :
         isVertical ? SearchShelfRaycastOffsetsVerticalView : SearchShelfRaycastOffsetsHorizontalView) {
        const Vector3 point = middle - Vector3::Up * (_drag->visibleHalfSize.y * height);
        Vector3 hitPoint;
        IShelf* shelf = FindShelfWithRay(camera, point, hitPoint);
        if (!shelf) continue;
        if (auto snap = shelf->LookForSnap(hitPoint, *this, SearchSnapSettings)) {
            TakeSnapWhileDragged(std::move(*snap));
            return;
        }
    }
    _moveTween.Pause();
    GetTransform().SetPosition(middle + _drag->offsetToCenter);
    _currentView->UpdateViewIfNeeded(StuffView::ViewState::NoSnap);
}

/// From the middle to the origin of the item as it stands on that place.
static Vector3 OffsetOn(Stuff& stuff, const SnapResult& snap) {
    return stuff.OffsetToCenterAt(Quaternion::Euler(snap.snapRotation), snap.rotation->IsVertical());
}

void Stuff::ReturnToNormalTouchColliderSize() {
    _defaultView->ReturnToNormalTouchColliderSize();
    if (_verticalView) _verticalView->ReturnToNormalTouchColliderSize();
}

void Stuff::TakeSnapWhileDragged(SnapResult snap) {
    ReturnToNormalTouchColliderSize();
    const bool wasOnAPlace = _currentView->CurrentViewState() == StuffView::ViewState::Normal;
    engine::Tweens::Kill(this);
    ApplyDefaultScale();
    _currentSnap = std::move(snap);
    PlaceToSnapPosition(*_currentSnap, wasOnAPlace);
    _drag->offsetToCenter = OffsetOn(*this, *_currentSnap);
    _currentView->UpdateViewIfNeeded(StuffView::ViewState::Normal);
}

IShelf* Stuff::FindShelfWithRay(const engine::Camera& camera, const Vector3& point, Vector3& hitPoint) {
    // The ray passes through other items and through places that refuse this one; anything else blocks it.
    std::array<engine::Physics::Hit, 64> hits;
    const engine::Ray ray = camera.ScreenRay(camera.WorldToScreen(point).XY());
    const int count =
        engine::Physics::RaycastAll(hits, ray, engine::Physics::Unlimited, PhysicsHelper::StuffLookForShelfMask);
    for (int i = 0; i < count; ++i) {
        const engine::SceneObject& object = hits[i].Collider->Owner();
        bool isLookedThrough = object.Get<StuffView>();
        for (engine::Component* component : object.Components()) {
            auto* shelf = dynamic_cast<IShelf*>(component);
            if (!shelf) continue;
            isLookedThrough = true;
            const Transform& place = shelf->ShelfTransform();
            if (&place == &GetTransform() || place.IsBelow(GetTransform()) || !shelf->CanReceiveStuff(*this)) continue;
            hitPoint = hits[i].Point;
            return shelf;
        }
        if (!isLookedThrough) return nullptr;
    }
    return nullptr;
}

Vector3 Stuff::OffsetToCenterAt(const Quaternion& rotation, bool isVertical) {
    Transform& place = GetTransform();
    const Quaternion now = place.Rotation();
    place.SetRotation(rotation);
    const Vector3 offset = (isVertical && _verticalView ? _verticalView : _defaultView)->OffsetToCenter();
    place.SetRotation(now);
    return offset;
}

Vector3 Stuff::GetRestingPosition() {
    return _currentSnap ? _currentSnap->snapPosition + OffsetOn(*this, *_currentSnap) : GetTransform().Position();
}

void Stuff::ShiftSnap(int rows, float distance) {
    if (!_currentSnap) return;
    _currentSnap->snapPosition.z += distance;
    _currentSnap->positionForHint.z += distance;
    _currentSnap->cellsArea.bl.hi += rows;
    _currentSnap->cellsArea.tr.hi += rows;
}

void Stuff::PlaceToSnapPosition(const SnapResult& snap, bool animate) {
    SetVisibleView(!snap.rotation->IsVertical());
    Transform& place = GetTransform();
    const Quaternion rotation = Quaternion::Euler(snap.snapRotation);
    const Vector3 position = snap.snapPosition + OffsetOn(*this, snap);
    if (!animate) {
        _moveTween.Pause();
        _rotateTween.Pause();
        place.SetPositionAndRotation(position, rotation);
    } else if (!_moveTween) {
        _moveTween = engine::Tweens::Position(place, position, snapSeconds).Keep();
        _rotateTween = engine::Tweens::Rotation(place, rotation, snapSeconds).Keep();
    } else {
        _moveTween.Retarget(position, snapSeconds);
        _rotateTween.Retarget(rotation, snapSeconds);
    }
}

// End of a drag.

void Stuff::StopDrag(bool bounceAnimation) {
    StopMoving();
    Transform& place = GetTransform();
    if (bounceAnimation) ApplyDefaultScale();
    const Drag* drag = _isDragged ? _drag.get() : nullptr;
    if (_currentSnap && _currentSnap->shelf) {
        ReturnToNormalTouchColliderSize();
        PlaceToSnapPosition(*_currentSnap, false);
        _currentSnap->shelf->OccupyCells(*_currentSnap, *this);
        const Transform& shelf = _currentSnap->shelf->ShelfTransform();
        place.SetParent(&_currentSnap->shelf->ShelfTransform());
        _snapTimeShelfPosition = shelf.Position();
        _snapTimeShelfRotation = shelf.Rotation();
    } else {
        _currentSnap.reset();
        if (drag) {
            place.SetPosition(drag->position);
            place.SetParent(drag->parent.Get());
        }
    }
    _isDragged = false;
    _lastSnapTime = engine::Time::Now();
    _room = Owner().InParents<game::Room>();
    EnableSelfColliders(true);
    _currentView->UpdateViewIfNeeded(StuffView::ViewState::Normal);

    if (!_currentSnap) {
        if (drag) _currentView->UpdateViewIfNeeded(drag->viewState);
        FailedToSnap(*this);
        if (bounceAnimation) BounceTo(place.LocalScale(), true);
        return;
    }
    if (drag && drag->wasNotSnapped)
        for (const auto& extension : _extensions)
            if (extension) extension->SnappedForTheFirstTime();

    const engine::Ref<IShelf> shelf = _currentSnap->shelf;
    const CellsArea cells = _currentSnap->cellsArea;
    Snapped(*this, bounceAnimation);
    // A handler may have moved the item on, as the sorting line does; then it is already saved.
    if (!_currentSnap || _currentSnap->shelf != shelf || !(_currentSnap->cellsArea == cells)) return;
    InvokeShouldSave();
    if (bounceAnimation && shelf && shelf->UseBounceAnimation()) BounceTo(place.LocalScale(), true);
}

void Stuff::StopMoving() {
    _entrance.Finish();
    _bounceScale.Finish();
    _bouncePosition.Finish();
    engine::Tweens::Kill(this);
}

void Stuff::BounceTo(Vector3 scale, bool emulateBottomPivot) {
    if (!UseBounce) return;
    const GameSettings& settings = GameSettings::Instance();
    Transform& place = GetTransform();
    const float bottom = GetVisibleBounds().Min().y;
    engine::Tweens::Kill(this);
    place.SetLocalScale(scale * settings.StuffBounceScale);
    _bounceScale =
        engine::Tweens::Scale(place, scale, settings.StuffBounceTime).SetEase(settings.StuffBounceEasing).SetId(this);
    if (!emulateBottomPivot || !EmulateBottomPivot) return;

    const Vector3 position = place.LocalPosition();
    place.SetPosition(place.Position() + Vector3::Up * (bottom - GetVisibleBounds().Min().y));
    _moveTween.Pause();
    _bouncePosition = engine::Tweens::LocalPosition(place, position, settings.StuffBounceTime)
                          .SetEase(settings.StuffBounceEasing)
                          .SetId(this);
}

void Stuff::DisableStuffDrag() {
    for (StuffView* view : Owner().AllBelow<StuffView>(true)) view->MarkColliderAsTrigger(true);
}

void Stuff::JustShownFromBox() {
    _currentView->EnlargeTouchCollider();
    for (const auto& extension : _extensions)
        if (extension) extension->JustShown();
    ShownFromBox(*this);
}

// Placement.

ShelfOrientation Stuff::GetCurrentSideOrientation() const {
    return _currentSnap ? _currentSnap->rotation->sideOrientation : ShelfOrientation::None;
}

Room* Stuff::DetermineTargetRoom() const { return _targetPlaces ? _targetPlaces->DetermineTargetRoom() : nullptr; }

bool Stuff::PartOfOtherStuff() const {
    return _currentSnap && _currentSnap->shelf && _currentSnap->shelf->ShelfTransform().Get<IStuffAsShelf>();
}

bool Stuff::HasTargets() const { return !PremiumStuff && (ForWall || (_targetPlaces && _targetPlaces->HasTargets())); }

bool Stuff::CalculateIsOnValidPlace() {
    const bool isPlaced = _currentSnap && _currentSnap->shelf;
    return _isOnValidPlace = isPlaced && (AlwaysValidMode || IsValidPlaceForAnalytics());
}

bool Stuff::IsValidPlaceForAnalytics() const {
    if (!_currentSnap || !_currentSnap->shelf) return false;
    return PremiumStuff || _currentSnap->shelf->IsValidShelfForStuff(const_cast<Stuff&>(*this), *_currentSnap);
}

void Stuff::ShowAsInvalid() {
    _shownAsInvalid = true;
    if (auto* room = Owner().InParents<game::Room>()) room->OnStuffShownAsInvalid(*this);
    _currentView->UpdateViewIfNeeded(StuffView::ViewState::Invalid);
}
void Stuff::ShowAsValid() {
    _shownAsInvalid = false;
    _currentView->UpdateViewIfNeeded(StuffView::ViewState::Normal);
}

std::string Stuff::GetParentBeforeDragID() const {
    const auto* object = _drag && _drag->parent ? _drag->parent->Get<ILevelObjectID>() : nullptr;
    return object ? object->ID() : "";
}

// Placement by code.

bool Stuff::SnapToResult(std::optional<SnapResult> snap) {
    if (!snap) return false;
    if (!_isDragged && _currentSnap && _currentSnap->shelf) {
        // It was placed by code, so it is still a child of its old place; a stack would count it, and in a box it could
        // tumble.
        GetTransform().SetParent(nullptr);
        _currentSnap->shelf->FreeCells(*_currentSnap, *this);
        if (auto* physics = GetExtension<PhysicsStuff>()) physics->EnablePhysics(false);
    }
    _currentSnap = std::move(snap);
    StopDrag(false);
    return true;
}

IShelf* Stuff::FindClosestShelf(float radius) {
    const engine::Bounds bounds = GetVisibleBounds();
    Vector3 from = bounds.Center;
    if (!ForWall) from.y = bounds.Min().y;
    PhysicsHelper::Colliders found;
    const int count = engine::Physics::OverlapSphere(found, from, radius, PhysicsHelper::LookForStuffAnySnap);
    IShelf* closest = nullptr;
    float least = std::numeric_limits<float>::max();
    for (int i = 0; i < count; ++i) {
        IShelf* shelf = found[i]->Get<IShelf>();
        if (!shelf || !shelf->CanReceiveStuff(*this)) continue;
        const float distance = DistanceSquared(found[i]->ClosestPoint(from), from);
        if (distance >= least) continue;
        least = distance;
        closest = shelf;
    }
    return closest;
}

std::optional<SnapResult> Stuff::TryGetSnap(IShelf* shelf, SnapSettings settings) {
    if (!shelf || !shelf->CanReceiveStuff(*this)) return {};
    return shelf->LookForSnap(GetTransform().Position(), *this, settings);
}

std::optional<SnapResult> Stuff::GetClosestPossibleSnap(SnapSettings settings) {
    return TryGetSnap(FindClosestShelf(10), settings);
}

bool Stuff::SnapToClosestPossibleShelf() {
    return SnapToResult(GetClosestPossibleSnap(SnapSettings::LookForPredefinedSnap()));
}

std::optional<SnapResult> Stuff::FindClosestPossibleSnapWithCurrentRotation() {
    constexpr float radius = 5;
    const engine::Bounds bounds = GetVisibleBounds();
    const Vector3 size = bounds.Size;
    const SnapSettings settings = SnapSettings::LookForPredefinedSnap();
    if (!ForWall)
        return GridShelf::LookForClosestValidSnapInRadius(GetTransform(),
                                                          {bounds.Center.x, bounds.Min().y, bounds.Center.z}, size,
                                                          radius, ShelfOrientation::Floor, settings);
    // On a wall, either the item's back or its side touches the surface.
    for (const Vector3& face : {Vector3::Forward * (size.z / 2), Vector3::Right * (size.x / 2)})
        if (auto snap = GridShelf::LookForClosestValidSnapInRadius(GetTransform(), bounds.Center + face,
                                                                   {size.y, size.z, size.x}, radius,
                                                                   ShelfOrientation::Wall, settings))
            return snap;
    return {};
}

bool Stuff::SnapToClosestPossibleShelfAndKeepRotation(bool keepPosition) {
    auto snap = FindClosestPossibleSnapWithCurrentRotation();
    if (snap && keepPosition) snap->snapPosition = GetTransform().Position() - OffsetOn(*this, *snap);
    return SnapToResult(std::move(snap));
}

bool Stuff::Debug_TrySnapToAnyValidPlace() { return SnapToResult(_targetPlaces->FindValidSnap(*this, true, false)); }

bool Stuff::Debug_TryPackToTheBox(IShelf& packBox) {
    SnapSettings settings = SnapSettings::LookForHint();
    return SnapToResult(packBox.LookForSnap({}, *this, settings));
}

}  // namespace game
