/*
 * Lets an item follow the finger and puts it down. StartDrag detaches the item, frees its cells
 * and keeps the old state in `_drag`; DragUpdate casts rays through points near the item and takes
 * the first fitting place as `_currentSnap`; StopDrag occupies that place or puts the item back
 * where the drag began. `_currentSnap` outlives updates that find nothing, so a release in mid-air
 * lands on the last place found. StopDrag also works without a preceding StartDrag, and then has
 * no start state to restore.
 */
#include "game/level/items/stuff/StuffDrag.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"
#include "engine/tween/TransformTweens.h"
#include "framework/device/HapticService.h"
#include "framework/host/AppHost.h"
#include "game/core/data/GameSettings.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/shelves/IShelf.h"
#include "game/level/items/stuff/AbstractStuffExtension.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/room/Room.h"

#include <array>

namespace game {

using engine::Quaternion;
using engine::Transform;
using engine::Vector2;
using engine::Vector3;

/// Short enough that the player sees the item turn between two places, but never waits for it.
static constexpr float snapSeconds = 0.05f;

static void Pulse(framework::HapticFeedbackType type) {
    if (framework::AppHost::Instance()) framework::HapticService::Instance().DoFeedback(type);
}

// Start of a drag.

bool Stuff::CanBeDraggedNow() const {
    // These two refusals win even over `AlwaysCanBeDragged`. The doors matter only for an item on
    // a shelf while a level is running.
    if (!IsEnabled() || DisableDrag) return false;
    return AlwaysCanBeDragged || !_currentSnap || !Level::Current() || !_currentSnap->shelf ||
           !_currentSnap->shelf->LockedByDoors();
}

void Stuff::EnableSelfColliders(bool enable) {
    // Items standing on this one are below it in the hierarchy, so their views are switched as
    // well.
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
    // World position and parent have to be read before the item is detached; StopDrag restores
    // them if there is no place to go to.
    _drag->position = place.Position();
    _drag->parent = place.Parent();
    _drag->viewState = _currentView->CurrentViewState();
    place.SetParent(nullptr);
    // Without a parent, the local scale is the world scale, so the half size below is measured at
    // the item's default size.
    place.SetLocalScale(_defaultScale);
    _drag->visibleHalfSize = GetVisibleBounds().Extents();
    _drag->offsetToCenter = GetCenterOffset();
    _drag->wasNotSnapped = !_currentSnap;

    if (_currentSnap && _currentSnap->shelf) {
        _currentSnap->shelf->FreeCells(*_currentSnap, *this);
        // The place may have moved meanwhile, as a tray does: a release without a new one brings the item back there.
        const Transform& shelf = _currentSnap->shelf->ShelfTransform();
        // The rotation from the shelf's pose at the time of the snap to its pose now. If a tray
        // went from (0,0,0) to (5,0,0) and made a half turn about the vertical, a place at (1,0,0)
        // is now at (4,0,0).
        const Quaternion turn = shelf.Rotation() * _snapTimeShelfRotation.Inverse();
        _currentSnap->snapPosition = shelf.Position() + turn * (_currentSnap->snapPosition - _snapTimeShelfPosition);
        _currentSnap->snapRotation = (turn * Quaternion::Euler(_currentSnap->snapRotation)).EulerAngles();
    }

    if (UseFingerOffset) {
        place.SetPosition(camera.ScreenToWorld(screenPosition, 0) + fingerOffset + _drag->offsetToCenter);
        _currentView->UpdateViewIfNeeded(StuffView::ViewState::NoSnap);
    } else {
        // The offset leads from the item's centre to its origin, hence the minus here and the plus
        // when positioning. With the finger at (100,200) and the centre at (130,220), (30,20) is
        // kept and added to later finger positions.
        _drag->screenOffset = camera.WorldToScreen(place.Position() - _drag->offsetToCenter).XY() - screenPosition;
    }
    // What stands on the item has to fit under the next board, too.
    SearchSnapSettings.OverlapCheckHeight = _hasChildShelf ? GetSelfPlusUpperStackHeight() : -1;

    DragStarted(*this);
    BounceTo(_defaultScale, false);
    // The exchange clears the flag and tests its old value, so the first drag of an item gives no
    // pulse.
    if (!std::exchange(_isFirstDrag, false)) Pulse(framework::HapticFeedbackType::SoftLightImpact);
}

float Stuff::GetSelfPlusUpperStackHeight() const {
    // Gives the same -1 that StartDrag uses for an item without a shelf of its own.
    if (IsSideOriented()) return -1;
    engine::Bounds bounds = GetVisibleBounds();
    for (const Stuff* other : Owner().AllBelow<Stuff>()) bounds.Encapsulate(other->GetVisibleBounds());
    return bounds.Size.y;
}

std::string Stuff::GetParentBeforeDragID() const {
    // `_drag` is kept after StopDrag, so the answer stays available until the next drag replaces
    // it.
    const auto* object = _drag && _drag->parent ? _drag->parent->Get<ILevelObjectID>() : nullptr;
    return object ? object->ID() : "";
}

// During a drag.

void Stuff::DragUpdate(Vector2 screenPosition, const Vector3& fingerOffset, const engine::Camera& camera,
                       const IRoomButton* button) {
    if (!_isDragged) return;
    const Vector3 view = camera.GetTransform().Position();
    // The last finger position is stored only when an update is carried out, so slow movement adds
    // up: after steps of 0.4 pixels in one direction, the third one, at 1.2, gets through.
    if (_drag->hasMoved && Distance(screenPosition, _drag->lastFinger) < 1 && view == _drag->lastView) return;
    if (button) {
        // A running glide would pull the item away from the finger.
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
    SearchSnapSettings.ShouldBeVisiblePointsCount = SnapSettings::MostPoints;

    // A shelf under the ray may still have no fitting cells; the result is then empty and the next
    // point is tried.
    const auto findSnap = [&](const Vector3& point) {
        Vector3 hitPoint;
        IShelf* shelf = FindShelfWithRay(camera, point, hitPoint);
        return shelf ? shelf->LookForSnap(hitPoint, *this, SearchSnapSettings) : std::nullopt;
    };
    // With the centre at height 1 and a half height of 0.2, the offsets 1, 0.5 and 0 give 0.8, 0.9
    // and 1: base, halfway, centre.
    const auto below = [&](float height) { return middle - Vector3::Up * (_drag->visibleHalfSize.y * height); };
    const bool isVertical = _currentSnap && _currentSnap->rotation->IsVertical();
    for (const float height :
         isVertical ? SearchShelfRaycastOffsetsVerticalView : SearchShelfRaycastOffsetsHorizontalView)
        if (auto snap = findSnap(below(height))) return TakeSnapWhileDragged(std::move(*snap));

    // A finger is imprecise, so a place just beside the item counts, too: up to 40 pixels away if the screen has 1920.
    const Transform& eye = camera.GetTransform();
    // An orthographic size of 12 gives a reach of 0.5: the rays go 0.25 and then 0.5 units aside,
    // and a place 1 unit or more away is refused.
    const float reach = camera.OrthographicSize / 24;
    for (const float distance : {reach / 2, reach}) {
        for (const Vector3& side : {-eye.Up(), eye.Right(), -eye.Right(), eye.Up()}) {
            // The cross product with the viewing direction leaves out depth: a place 3 units
            // farther back but 0.4 aside counts as 0.4 away.
            auto snap = findSnap(below(isVertical ? 0 : 1) + side * distance);
            // Farther off on the screen, the item would seem to jump away from the finger.
            if (snap && Cross(snap->snapPosition - middle, eye.Forward()).Length() < 2 * reach)
                return TakeSnapWhileDragged(std::move(*snap));
        }
    }
    _moveTween.Pause();
    // The item keeps the rotation of the last place taken, and the stored offset was updated for
    // that rotation.
    GetTransform().SetPosition(middle + _drag->offsetToCenter);
    _currentView->UpdateViewIfNeeded(StuffView::ViewState::NoSnap);
}

// Takes back the enlargement made by JustShownFromBox once the item has found a place.
void Stuff::ReturnToNormalTouchColliderSize() {
    _defaultView->ReturnToNormalTouchColliderSize();
    if (_verticalView) _verticalView->ReturnToNormalTouchColliderSize();
}

void Stuff::TakeSnapWhileDragged(SnapResult snap) {
    ReturnToNormalTouchColliderSize();
    // Read before the view changes below: the item glides from one place to the next, but jumps
    // when it was floating.
    const bool wasOnAPlace = _currentView->CurrentViewState() == StuffView::ViewState::Normal;
    engine::Tweens::Kill(this);
    // The kill may have caught a bounce halfway, so the scale has to be set explicitly.
    ApplyDefaultScale();
    _currentSnap = std::move(snap);
    PlaceToSnapPosition(*_currentSnap, wasOnAPlace);
    _drag->offsetToCenter = OffsetToCenterOn(*_currentSnap);
    _currentView->UpdateViewIfNeeded(StuffView::ViewState::Normal);
}

// Goes through the hits in order and writes `hitPoint` only on success. A cup in front is looked
// through, a board that refuses the item too, and the board behind them is returned; an object
// with neither view nor shelf ends the search.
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
            // Shelves on the dragged item, or on things it carries, are skipped, or it could be
            // placed on itself.
            if (&place == &GetTransform() || place.IsBelow(GetTransform()) || !shelf->CanReceiveStuff(*this)) continue;
            hitPoint = hits[i].Point;
            return shelf;
        }
        if (!isLookedThrough) return nullptr;
    }
    return nullptr;
}

void Stuff::PlaceToSnapPosition(const SnapResult& snap, bool animate) {
    SetVisibleView(!snap.rotation->IsVertical());
    Transform& place = GetTransform();
    const Quaternion rotation = Quaternion::Euler(snap.snapRotation);
    const Vector3 position = snap.snapPosition + OffsetToCenterOn(snap);
    if (!animate) {
        // A kept tween that went on running would move the item off the place set here.
        _moveTween.Pause();
        _rotateTween.Pause();
        place.SetPositionAndRotation(position, rotation);
    } else if (!_moveTween) {
        // Created once and retargeted from then on, so a new place found in mid-glide bends the
        // movement instead of starting a second one.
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
    // `_drag` may be left over from an earlier drag, so it counts only while one is in progress.
    const Drag* drag = _isDragged ? _drag.get() : nullptr;
    if (_currentSnap && _currentSnap->shelf) {
        ReturnToNormalTouchColliderSize();
        PlaceToSnapPosition(*_currentSnap, false);
        _currentSnap->shelf->OccupyCells(*_currentSnap, *this);
        const Transform& shelf = _currentSnap->shelf->ShelfTransform();
        place.SetParent(&_currentSnap->shelf->ShelfTransform());
        // StartDrag compares this pose with the shelf's later one to find out how far the place
        // has moved.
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
    // Looked up among the parents, so it has to follow the change of parent above.
    _room = Owner().InParents<game::Room>();
    EnableSelfColliders(true);
    _currentView->UpdateViewIfNeeded(StuffView::ViewState::Normal);

    if (!_currentSnap) {
        if (drag) _currentView->UpdateViewIfNeeded(drag->viewState);
        FailedToSnap(*this);
        if (bounceAnimation) BounceTo(place.LocalScale(), true);
        return;
    }
    // Depends on the start of this drag: an item dropped in vain before still counts as new.
    if (drag && drag->wasNotSnapped)
        for (const auto& extension : _extensions)
            if (extension) extension->SnappedForTheFirstTime();

    // Copies, because a handler of `Snapped` may replace or clear `_currentSnap`, and the
    // comparison below needs the old values.
    const engine::Ref<IShelf> shelf = _currentSnap->shelf;
    const CellsArea cells = _currentSnap->cellsArea;
    Snapped(*this, bounceAnimation);
    // A handler may have moved the item on, as the sorting line does; then it is already saved.
    if (!_currentSnap || _currentSnap->shelf != shelf || !(_currentSnap->cellsArea == cells)) return;
    InvokeShouldSave();
    if (bounceAnimation && shelf && shelf->UseBounceAnimation()) BounceTo(place.LocalScale(), true);
}

void Stuff::StopMoving() {
    // Finishing comes before the kill, which would otherwise leave scale and position partway.
    _entrance.Finish();
    _bounceScale.Finish();
    _bouncePosition.Finish();
    engine::Tweens::Kill(this);
}

void Stuff::BounceTo(Vector3 scale, bool emulateBottomPivot) {
    if (!UseBounce) return;
    const GameSettings& settings = GameSettings::Instance();
    Transform& place = GetTransform();
    // Measured before the scale changes. An item 0.4 high, centred on its origin and scaled by
    // 1.2, would sink 0.04 below its base, so it is lifted by that much and glides back with the
    // same time and easing as the scale.
    const float bottom = GetVisibleBounds().Min().y;
    engine::Tweens::Kill(this);
    place.SetLocalScale(scale * settings.StuffBounceScale);
    _bounceScale =
        engine::Tweens::Scale(place, scale, settings.StuffBounceTime).SetEase(settings.StuffBounceEasing).SetId(this);
    if (!emulateBottomPivot || !EmulateBottomPivot) return;

    // The resting position is noted before the lift, and in local space, so the bounce also ends
    // correctly on a shelf that moves.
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
    // Extensions hear of it before the subscribers of the event do.
    for (const auto& extension : _extensions)
        if (extension) extension->JustShown();
    ShownFromBox(*this);
}

}  // namespace game
