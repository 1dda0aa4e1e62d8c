/*
 * Turns the contacts of up to two fingers into one gesture at a time. A first finger that comes
 * down is offered to targets in a fixed order: misplaced items in their special mode, things to
 * tap, room buttons, things to click, items and finally the view. The choice is kept in
 * _detectedType, which Update reads to advance the gesture and the finger-up handlers read to end
 * it. Later movement is measured from _touchStart, so a slight tremble neither drags nor spoils a
 * click. Start creates the input actions; until then Update, OnEnable and OnDisable do nothing.
 */
#include "game/level/items/input/UserInputController.h"

#include "engine/data/Types.h"
#include "engine/input/Devices.h"
#include "engine/input/EventSystem.h"
#include "engine/input/WheelTouches.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"
#include "framework/extensions/ScreenSpace.h"
#include "game/core/data/GameSettings.h"
#include "game/core/feedbacks/FeedbacksLibrary.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/input/GameplayTouchesBlocker.h"
#include "game/level/items/input/MeshPicking.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/items/input/TouchInterfaces.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/AbstractStage.h"
#include "game/level/stages/Level.h"
#include "ui/controls/scrolling/CameraScrollArea.h"
#include "ui/screens/UIScreenLayout.h"

#include <algorithm>
#include <limits>

namespace game {

using engine::Triggers;
using engine::Vector2;
using engine::Vector3;

/// Distances are given in pixels of a 1080 by 1920 screen, so that a finger covers as much of the room on any screen.
static float ToPixels(float distance) {
    // The smaller ratio wins, so an unusually wide screen doesn't inflate distances: at 2160 by
    // 2880 the ratios are 2 and 1.5, and a distance of 20 becomes 30 pixels.
    return distance * std::min(engine::Screen::Width() / 1080.0f, engine::Screen::Height() / 1920.0f);
}
static float ToWorld(float distance, const engine::Camera& camera) {
    return ToPixels(distance) * framework::ScreenToWorldScale(&camera);
}

// The fingers.

void UserInputController::Start() {
    if (const Level* level = Level::Current()) _moveZoomCamera = level->RoomCamera();
    // A camera set in the data wins; the room camera's own is only the fallback.
    if (!_camera && _moveZoomCamera) _camera = _moveZoomCamera->RealCamera;

    _input = std::make_unique<GameplayInputActions>();
    _input->FirstFingerContact.Begun.Add(this, &UserInputController::OnFirstFingerDown);
    _input->FirstFingerContact.Cancelled.Add(this, &UserInputController::OnFirstFingerUp);
    _input->SecondFingerContact.Begun.Add(this, &UserInputController::OnSecondFingerDown);
    _input->SecondFingerContact.Cancelled.Add(this, &UserInputController::OnSecondFingerUp);
    // The variant is captured by value because the handler outlives this call. Space and the first
    // key both stand for variant 0.
    const auto completesStage = [this](engine::InputAction& key, int variant) {
        key.Performed.Add(this, [variant](engine::InputAction&) { CompleteStage(variant); });
    };
    completesStage(_input->SpacePressed, 0);
    completesStage(_input->Pressed1, 0);
    completesStage(_input->Pressed2, 1);
    completesStage(_input->Pressed3, 2);
    // OnEnable skips a missing input, so the first enabling has to happen here, after the handlers
    // are added.
    _input->Enable();
}

void UserInputController::CompleteStage(int variant) {
    const Level* level = Level::Current();
    if (AbstractStage* stage = level ? level->CurrentStage() : nullptr)
        stage->ForDebugConsole_TryToAutoComplete(variant, false);
}

void UserInputController::OnEnable() {
    if (_input) _input->Enable();
}
// This also ends a touch in progress, so an item that is being carried is put down through
// OnFirstFingerUp.
void UserInputController::OnDisable() {
    if (_input) _input->Disable();
}

void UserInputController::OnFirstFingerDown(engine::InputAction&) {
    const Vector2 finger = _input->FirstFingerPos.Position();
    // With the home open, a count of 1 still lets touches through and 2 blocks them; in a level a
    // single screen is enough to block.
    const int openScreens = _homeScreenScrollArea ? 1 : 0;  // the home itself is a screen
    if (ui::UIScreenLayout::Count() > openScreens || GameplayTouchesBlocker::AnyBlocks(finger)) return;
    if (engine::WheelTouches::IsActive()) return;  // its fingers only zoom and scroll
    const engine::EventSystem::Hit hit = engine::EventSystem::HitAt(finger);
    if (hit && engine::CanvasRaycaster::IgnoresTouchesOn(*hit.Object)) return;
    // Set before any target is tried, because Update and Release measure the finger's movement
    // from here.
    _touchStart = finger;
    if (EnableInvalidStuffMode && TakeInvalidStuff(finger)) return;
    if (TakeTap(finger)) return;
    // Tested before clicks and items, so that nothing behind the button reacts to the same press.
    // With the type None, the finger doesn't pan the view either.
    if (IsOverRoomButton(finger)) {
        _detectedType = UserInputType::None;
        return;
    }
    if (TakeClick(finger)) return;
    // With item dragging off, the search is skipped and the touch falls through to the view.
    if (Stuff* stuff = _enableStuffDrag ? FindStuff(finger) : nullptr)
        StartDragStuff(*stuff, finger);
    else
        StartDragCamera(finger);
}

void UserInputController::OnFirstFingerUp(engine::InputAction& contact) {
    switch (_detectedType) {
        case UserInputType::DragStuff: StopDragStuff(); break;
        case UserInputType::DragCameraOrClick:
            // Switching the input off ends a touch too, for an advert or while the level unloads. That is no click.
            if (contact.IsEnabled())
                Release(_input->FirstFingerPos.Position());
            else if (const auto clickable = std::exchange(_clickable, nullptr))
                clickable->OnPointerUp(_touchStart);
            break;
        default: break;
    }
    // Lifting the first finger ends a pinch as well, even if the second one is still down.
    _detectedType = UserInputType::None;
}

void UserInputController::OnSecondFingerDown(engine::InputAction&) {
    // After this many seconds of carrying an item, a second finger is taken for the hand that holds the phone.
    constexpr double carriedAfter = 0.5;
    // Unlike the test for the first finger, this one counts the home screen too, so no pinch
    // starts while it is open.
    if (ui::UIScreenLayout::Count() > 0) return;
    if (_detectedType == UserInputType::DragStuff) {
        // A second finger 0.3 seconds into a drag puts the item down and starts a pinch; after 0.8
        // seconds it is ignored and the drag goes on.
        if (engine::Time::Real() - _dragStartTime > carriedAfter) return;
        StopDragStuff();
    }
    // The pinch starts even while camera control is off; Update then leaves the camera alone
    // through MovableCamera.
    if (_moveZoomCamera)
        _moveZoomCamera->ZoomCameraStart(_input->FirstFingerPos.Position(), _input->SecondFingerPos.Position());
    _detectedType = UserInputType::ZoomCamera;
}

void UserInputController::OnSecondFingerUp(engine::InputAction&) {
    // A drag survives because its second finger was ignored when it came down. After a pinch, the
    // remaining finger does nothing until it is lifted and put down again.
    if (_detectedType != UserInputType::DragStuff) _detectedType = UserInputType::None;
}

bool UserInputController::IsFar(Vector2 a, Vector2 b) const {
    return Distance(a, b) > ToPixels(_maxTapOrClickDistance);
}

RoomCamera* UserInputController::MovableCamera() const {
    // Null also when there is no room camera, so callers need just one check.
    return _enableCameraDragAndZoom ? _moveZoomCamera.Get() : nullptr;
}

void UserInputController::Update() {
    if (!_input) return;
    const Vector2 finger = _input->FirstFingerPos.Position();
    switch (_detectedType) {
        case UserInputType::DragStuff:
            // The item stays put until the finger leaves the tap radius, so merely touching it
            // doesn't shift it. The reference is empty if StopDragStuff was called from outside
            // while the finger is still down.
            if (!_draggedStuff || !IsFar(finger, _touchStart)) break;
            if (_moveZoomCamera) _moveZoomCamera->MoveCameraIfNeededWhileDragStuff(finger);
            if (_homeScreenScrollArea) {
                const GameSettings& settings = GameSettings::Instance();
                _homeScreenScrollArea->MoveCameraIfNeededWhileDragStuff(finger, settings.ScrollArea,
                                                                        settings.HomeGeneralSettings.ScrollSpeed);
            }
            _draggedStuff->DragUpdate(finger, FingerOffset(), *_camera);
            break;
        case UserInputType::DragCameraOrClick:
            // The same radius that Release uses for clicks keeps the view still during a click.
            if (RoomCamera* camera = MovableCamera(); camera && IsFar(finger, _touchStart)) camera->DragCamera(finger);
            break;
        case UserInputType::ZoomCamera:
            // A pinch has no dead zone: it follows the fingers from the first frame.
            if (RoomCamera* camera = MovableCamera())
                camera->ZoomCameraUpdate(finger, _input->SecondFingerPos.Position());
            break;
        case UserInputType::None:
            // This also runs while a finger rests on something tapped or on a room button, since
            // both leave the type at None.
            if (_moveZoomCamera) _moveZoomCamera->UpdateWhileNoUserInput();
            break;
    }
}

// Hit testing.

bool UserInputController::TakeInvalidStuff(Vector2 finger) {
    if (!_camera) return false;
    const engine::Ray ray = _camera->ScreenRay(finger);
    // Collects everything along the ray, so a misplaced item is found even behind one that is
    // placed well.
    auto hits = engine::Physics::RaycastAll(ray, engine::Physics::Unlimited,
                                            PhysicsHelper::Input_LookForStuffInRadiusMask, Triggers::Ignored);
    // What remains is a draggable item in the Invalid view state. The dereference below relies on
    // this filter having removed colliders without an item.
    std::erase_if(hits, [](const engine::Physics::Hit& hit) {
        const Stuff* stuff = Stuff::TryGetStuffFromTransform(hit.Collider->GetTransform());
        return !stuff || stuff->CurrentView().CurrentViewState() != StuffView::ViewState::Invalid ||
               !stuff->CanBeDraggedNow();
    });
    if (hits.empty()) return false;
    // FindSeen may settle on none of the hits; then the first of the remaining ones is taken.
    const engine::Physics::Hit* seen = FindSeen(hits, ray);
    StartDragStuff(*Stuff::TryGetStuffFromTransform((seen ? *seen : hits.front()).Collider->GetTransform()), finger);
    return true;
}

/// The T on the object under the finger, if that is something to tap or click.
template <class T>
static T* FindTouchable(const engine::Camera* camera, Vector2 finger) {
    if (!camera) return nullptr;
    // Only one collider is looked at. If it has no T, an object behind it isn't tried.
    const auto hit = engine::Physics::Raycast(camera->ScreenRay(finger), engine::Physics::Unlimited,
                                              PhysicsHelper::Input_LookForTappableMask, Triggers::Ignored);
    return hit ? hit.Collider->Get<T>() : nullptr;
}

bool UserInputController::TakeTap(Vector2 finger) {
    auto* tappable = FindTouchable<ITappable>(_camera.Get(), finger);
    if (!tappable || !tappable->CanBeTapped()) return false;
    // Must come before OnTap: a box may answer the tap with EmulateStartDragStuff, and resetting
    // the type afterwards would lose that drag.
    _detectedType = UserInputType::None;
    tappable->OnTap(finger);
    return true;
}

bool UserInputController::IsOverRoomButton(Vector2 finger) const {
    if (!_camera) return false;
    const auto hit = engine::Physics::Raycast(_camera->ScreenRay(finger), engine::Physics::Unlimited,
                                              PhysicsHelper::Input_LookForRoomButtonMask);
    const auto* button = hit ? hit.Collider->Get<IRoomButton>() : nullptr;
    // A button that is switched off lets the touch go on to clicks and items.
    return button && button->IsInteractable();
}

bool UserInputController::TakeClick(Vector2 finger) {
    auto* clickable = FindTouchable<IClickable>(_camera.Get(), finger);
    // Assigned on every attempt, so a target left over from an earlier touch can't be clicked by
    // this one.
    _clickable = clickable && clickable->CanBeClicked() ? clickable : nullptr;
    if (!_clickable) return false;
    _clickable->OnPointerDown(finger);
    // A click begins as a drag of the view. If the finger strays, the view pans, and Release
    // decides in the end which of the two it was.
    StartDragCamera(finger);
    return true;
}

Stuff* UserInputController::FindStuff(Vector2 finger) const {
    if (!_camera) return nullptr;
    const engine::Ray ray = _camera->ScreenRay(finger);
    auto hits = engine::Physics::RaycastAll(ray, engine::Physics::Unlimited, PhysicsHelper::Input_LookForStuffMask,
                                            Triggers::Ignored);
    if (hits.empty()) return nullptr;
    // Copied before the shelves are erased, because this first hit may itself be a shelf. Its
    // point then still serves as the centre of the radius search.
    engine::Physics::Hit hit = hits.front();
    // A shelf's collider can be taller than what lies there.
    std::erase_if(hits, [](const auto& each) { return each.Collider->Owner().Layer() == engine::Layer::Shelf; });
    const engine::Physics::Hit* seen = FindSeen(hits, ray);
    // What is seen replaces the first hit only if it belongs to an item; otherwise the search
    // stays around the first hit.
    if (seen && Stuff::TryGetStuffFromTransform(seen->Collider->GetTransform())) hit = *seen;

    Stuff* found = Stuff::TryGetStuffFromTransform(hit.Collider->GetTransform());
    // If the hit item is locked, the player may mean the one below it.
    const bool allowsLower = found && !found->CanBeDraggedNow();
    if (allowsLower) found = nullptr;
    if (!found) {
        // A finger is imprecise, so the nearest item within a radius counts.
        const float radius = ToWorld(GameSettings::Instance().LookForStuffRadius, *_camera);
        PhysicsHelper::Colliders nearby;
        const int count = engine::Physics::OverlapSphere(
            nearby, hit.Point, radius, PhysicsHelper::Input_LookForStuffInRadiusMask, Triggers::Ignored);
        float least = std::numeric_limits<float>::max();
        for (int i = 0; i < count; ++i) {
            const engine::Collider& collider = *nearby[i];
            // Keeps a touch on a shelf from picking items on the board below: with the hit at
            // height 1.0, a collider placed at 0.85 is skipped and one at 0.95 counts. Below a
            // locked item the limit is lifted.
            if (!allowsLower && collider.GetTransform().Position().y < hit.Point.y - 0.1f) continue;
            Stuff* stuff = Stuff::TryGetStuffFromTransform(collider.GetTransform());
            if (!stuff || !stuff->CanBeDraggedNow()) continue;
            // Mesh colliders are measured to their origin, others to the point of theirs nearest
            // to the hit.
            const bool isMesh = dynamic_cast<const engine::MeshCollider*>(&collider);
            const float distance =
                Distance(hit.Point, isMesh ? collider.GetTransform().Position() : collider.ClosestPoint(hit.Point));
            if (distance >= least) continue;
            least = distance;
            found = stuff;
        }
    }
    // Such an item moves together with the item it is attached to, so the parent is picked up
    // instead. If the parent is no item or is locked, nothing is found and the touch drags the
    // view.
    if (found && found->DraggedWithRootStuff && found->GetTransform().Parent()) {
        found = Stuff::TryGetStuffFromTransform(*found->GetTransform().Parent());
        if (found && !found->CanBeDraggedNow()) found = nullptr;
    }
    return found;
}

// Gestures.

Vector3 UserInputController::FingerOffset() const {
    if (engine::Touches::All().empty()) return {};  // a mouse pointer hides nothing, so the item stays under it
    // Raises the item in world units so that the finger doesn't cover it. This dereferences
    // _camera, so a drag needs one.
    return {0, ToWorld(GameSettings::Instance().FingerStuffOffset, *_camera), 0};
}

void UserInputController::EmulateStartDragStuff(Stuff& stuff, Vector2 screenPosition) {
    // No hit test or CanBeDraggedNow check happens here, so the caller answers for the item. The
    // item follows only once the finger has left the tap radius around the given position.
    StartDragStuff(stuff, screenPosition);
}

void UserInputController::StartDragStuff(Stuff& stuff, Vector2 finger) {
    _detectedType = UserInputType::DragStuff;
    _touchStart = finger;
    _draggedStuff = &stuff;
    // OnSecondFingerDown compares this with the current time to tell a fresh drag from a settled
    // one.
    _dragStartTime = engine::Time::Real();
    // Otherwise the map would scroll under the same finger. StopDragStuff switches it back on.
    if (_homeScreenScrollArea) _homeScreenScrollArea->SetInteractable(false);
    stuff.StartDrag(finger, FingerOffset(), *_camera);
    FeedbacksLibrary::Instance().StuffPickUp.Play();
}

void UserInputController::StopDragStuff() {
    // Done before the check for an item, so the map becomes usable again even if the item has
    // vanished during the drag.
    if (_homeScreenScrollArea) _homeScreenScrollArea->SetInteractable(true);
    // Emptied before StopDrag runs, so a nested call finds nothing left to put down. The gesture
    // type isn't touched; that is up to the callers.
    const engine::Ref<Stuff> stuff = std::exchange(_draggedStuff, nullptr);
    if (!stuff) return;
    stuff->StopDrag();
    // The item is checked again because StopDrag may have removed it. The sound is for items that
    // found no place.
    if (stuff && !stuff->IsSnapped()) FeedbacksLibrary::Instance().StuffReturn.Play();
}

void UserInputController::StartDragCamera(Vector2 finger) {
    _detectedType = UserInputType::DragCameraOrClick;
    if (_moveZoomCamera) _moveZoomCamera->DragCameraStart(finger);
}

void UserInputController::Release(Vector2 finger) {
    // Taken out of the field first, so the target gets either OnClick or OnPointerUp, and just
    // once.
    if (const auto clickable = std::exchange(_clickable, nullptr)) {
        if (Distance(finger, _touchStart) < ToPixels(_maxTapOrClickDistance)) {
            // The click reports where the finger came down, not where it was lifted. Returning
            // here keeps clicks from counting towards a double tap.
            clickable->OnClick(_touchStart);
            return;
        }
        clickable->OnPointerUp(finger);
    }
    const GameSettings& settings = GameSettings::Instance();
    const double now = engine::Time::Real();
    // With an interval of 0.3, releases at 10.0 and 10.2 seconds make a double tap if they are
    // close enough together. One at 10.4 makes another, since each release becomes the new
    // reference.
    const bool isDoubleTap = now - _lastTapTime < settings.DoubleTapInterval &&
                             Distance(finger, _lastTapPosition) < settings.DoubleTapRadius;
    _lastTapTime = now;
    _lastTapPosition = finger;
    if (!isDoubleTap) return;
    if (RoomCamera* camera = MovableCamera()) camera->ToggleMaxMinScale(finger);
    // Listeners are told even when camera control is off and the zoom didn't change.
    DoubleTap(finger);
}

REGISTER_TYPE(UserInputController)

}  // namespace game
