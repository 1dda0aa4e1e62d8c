/*
 * Frames one room at a time and keeps the view inside it. The state is an offset from the room's
 * middle and an orthographic size; gestures, animations and following all change these through
 * SetOffset and SetSize, which end in SetPosition, where the rig moves and listeners are told.
 * SetCameraToRoom has to come first, as it measures the room from which the limits follow.
 * Animations carry this object as their id, so a new move can end the running ones. A static
 * camera ignores the moves but is still sized for its room.
 */
#include "game/level/items/input/RoomCamera.h"

#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"
#include "framework/extensions/ScreenSpace.h"
#include "game/core/data/GameSettings.h"
#include "game/level/items/stuff/Stuff.h"
#include "game/level/stages/room/Room.h"

#include <algorithm>
#include <cmath>

namespace game {

using engine::Vector2;
using engine::Vector3;

/// How far past the room an animated move may look.
static constexpr Vector2 zoomExtraVisibleArea{4, 4};

static engine::Plane PlaneThrough(const engine::Transform& camera) {
    return engine::Plane::Through(camera.Position(), camera.Forward());
}

void RoomCamera::Awake() {
    // Until a room is set, the box is empty and centred on the rig, so offsets start from where it
    // stands.
    _roomBB = {GetTransform().Position(), {}};
    if (!RealCamera) return;
    if (!StaticCamera) RealCamera->OrthographicSize = DefaultOrtoSize;
    // Outline and emoji grow with the view to keep their size on the screen: a size of 20 gives a
    // zoom of 2 and an outline of 10. The widening for narrow screens below comes later and
    // doesn't count.
    const float zoom = RealCamera->OrthographicSize / DefaultOrtoSize;
    _invalidStuffOutlineWidth = zoom * 5;
    _emojiScale = zoom;
    RealCamera->Background = {145 / 255.0f, 219 / 255.0f, 215 / 255.0f, 1};
    _cameraPlane = PlaneThrough(RealCamera->GetTransform());
    constexpr float narrowest = 9 / 16.0f;
    // The visible width is proportional to size times aspect. At an aspect of 0.5 the size grows
    // by 0.5625 / 0.5 = 1.125, which keeps the width of a 9:16 screen.
    if (StaticCamera && AdaptToFixWidth && Aspect() < narrowest) RealCamera->OrthographicSize *= narrowest / Aspect();
}

void RoomCamera::OnDestroy() {
    Destroy(_roomPhoto.Get());
    // The animations call back into this object, so they must not outlive it.
    engine::Tweens::Kill(this);
}

void RoomCamera::Update() {
    // SetCameraToRoom stores the new aspect, so this runs once for each change of the screen's
    // shape.
    if (!_room || _framedAspect == Aspect()) return;
    _room->LastCameraAspect = 0;  // its last view is older than the present one
    SetCameraToRoom(*_room, true);
}

// Where it looks.

float RoomCamera::Aspect() const { return static_cast<float>(engine::Screen::Width()) / engine::Screen::Height(); }
float RoomCamera::WorldPerPixel() const { return framework::ScreenToWorldScale(RealCamera.Get()); }
// An orthographic size is half the visible height, and extents are half sizes too. Extents of 6 by
// 8 at an aspect of 0.5 give max(8, 12) = 12, so here the width decides.
float RoomCamera::WholeRoomSize() const { return std::max(_roomBB.Extents().y, _roomBB.Extents().x / Aspect()); }
Vector3 RoomCamera::PointAtScreenCenter() const { return RealCamera->ScreenToWorld(framework::ScreenCenter(), 0); }

// Only the parts along the rig's right and up axes count; depth is dropped. NaN becomes 0, since
// it would otherwise stay in the offset.
Vector2 RoomCamera::OffsetOf(const Vector3& point) const {
    const Vector3 way = point - _roomBB.Center;
    const Vector2 offset{Dot(way, GetTransform().Right()), Dot(way, GetTransform().Up())};
    return {std::isnan(offset.x) ? 0 : offset.x, std::isnan(offset.y) ? 0 : offset.y};
}

Vector2 RoomCamera::ClampOffset(Vector2 offset) const {
    const Vector2 most = _maxMove + ExtraVisibleArea;
    return {engine::Clamp(offset.x, -most.x, most.x), engine::Clamp(offset.y, -most.y, most.y)};
}

// The offset isn't clamped here, so callers that want to stay within the room clamp it first.
void RoomCamera::SetOffset(Vector2 offset) {
    _offset = offset;
    SetPosition(_roomBB.Center + GetTransform().Right() * offset.x + GetTransform().Up() * offset.y);
}

void RoomCamera::SetSize(float size) {
    RealCamera->OrthographicSize = size;
    // The view may move by what it doesn't show: extents of 8 by 8 at an aspect of 0.5 and a size
    // of 6 leave 5 sideways and 2 upwards. When the view is larger than the room, 0 holds it in
    // the middle. The offset is clamped again because zooming out shrinks these limits.
    _maxMove = {std::max(0.0f, _roomBB.Extents().x - Aspect() * size), std::max(0.0f, _roomBB.Extents().y - size)};
    SetOffset(ClampOffset(_offset));
}

void RoomCamera::SetPosition(const Vector3& position) {
    if (!CanMove()) return;
    GetTransform().SetPosition(position);
    // The plane is renewed before the event, so listeners that read it get the one for the new
    // position.
    _cameraPlane = PlaneThrough(RealCamera->GetTransform());
    CameraUpdated(*RealCamera);
}

// Rooms.

void RoomCamera::SetCameraToRoom(Room& room, bool updateMaxZoomToFitRoom) {
    if (!RealCamera) return;
    engine::Tweens::Kill(this);  // a running move aims at the room that is left
    _room = &room;
    _framedAspect = Aspect();
    // Ending the animations also drops the delayed call that would have cleared this, so it is
    // cleared by hand.
    ExtraVisibleArea = {};
    _roomBB = room.GetRoomBoundsOnCameraPlane(*RealCamera);
    // The measured centre is replaced by the rig's own position for the middle of the room, a
    // fixed distance in front of it. SetSize and SetPosition below rely on this.
    _roomBB.Center = room.Bounds().Center - GetTransform().Forward() * distanceFromRoomCenter;
    _offset = _speed = {};
    SetSize(DefaultZoomFitsRoom ? WholeRoomSize() : RealCamera->OrthographicSize);
    SetPosition(_roomBB.Center);

    // A saved view fits only the aspect it was saved with, since size and limits depend on it. The
    // offset goes in before SetSize, which clamps it, and the exact position comes last.
    if (room.LastCameraAspect == _framedAspect) {
        _offset = room.TotalOffset;
        SetSize(room.LastCameraOrthoSize);
        SetPosition(room.LastCameraPosition);
    }
    RestoreDefaultZoomProperties();
    // This has to follow the reset: a room that needs 18 raises the upper limit from 15 to 18, a
    // smaller one leaves it at 15.
    if (updateMaxZoomToFitRoom) _maxOrtoSize = std::max(_maxOrtoSize, WholeRoomSize());
}

// Call it before switching to another room, which overwrites the offset. The aspect saved is the
// one the room was framed for, not the screen's present one.
void RoomCamera::SaveRoomCameraProperties(Room& room) const {
    if (!RealCamera) return;
    room.LastCameraAspect = _framedAspect;
    room.LastCameraPosition = GetTransform().Position();
    room.LastCameraOrthoSize = RealCamera->OrthographicSize;
    room.TotalOffset = _offset;
}

void RoomCamera::RestoreDefaultZoomProperties() {
    _minOrtoSize = DefaultMinOrtoSize;
    _maxOrtoSize = DefaultMaxOrtoSize;
}

// Looking at things.

void RoomCamera::LookAt(const Stuff& stuff) { LookAt(stuff.GetTransform().Position(), true); }

void RoomCamera::LookAt(const Vector3& point, bool clampOffset) {
    if (!CanMove()) return;
    const Vector2 offset = OffsetOf(point);
    SetOffset(clampOffset ? ClampOffset(offset) : offset);
}

void RoomCamera::LookAtWithAnimation(const Vector3& point, float duration, bool clampOffset) {
    if (!CanMove()) return;
    const Vector3 start = PointAtScreenCenter();
    // The start is captured once and the way to the point is covered as t goes from 0 to 1.
    // Running animations are not ended here, so that a zoom can go on at the same time.
    engine::Tweens::To(
        this, [] { return 0.0f; }, [=, this](float t) { LookAt(start + (point - start) * t, clampOffset); }, 1,
        duration)
        .SetId(this);
}

void RoomCamera::ZoomWithAnimation(float size, float duration) {
    if (!CanMove()) return;
    engine::Tweens::To(
        this, [this] { return RealCamera->OrthographicSize; }, [this](float now) { SetSize(now); }, size, duration)
        .SetId(this);
}

void RoomCamera::LookAtAndZoomWithAnimation(const Vector3& point, float size, float duration) {
    engine::Tweens::Kill(this);
    // Each step of the zoom clamps the offset again in SetSize. Without the extra area that would
    // pull back a view that is meant to look past the edge.
    ExtraVisibleArea = zoomExtraVisibleArea;
    ZoomWithAnimation(size, duration);
    LookAtWithAnimation(point, duration, false);
}

// Call it before starting the moves it is for, because it ends all running ones. The delayed call
// has the same id, so a later move cancels it as well.
void RoomCamera::GrantExtraAreaFor(float seconds) {
    engine::Tweens::Kill(this);  // the new move takes over from a running one
    ExtraVisibleArea = zoomExtraVisibleArea;
    engine::DelayedCall(seconds, engine::Callback(this, [this] { ExtraVisibleArea = {}; })).SetId(this);
}

void RoomCamera::ZoomToFitRoomBounds(float duration) {
    if (!CanMove()) return;
    GrantExtraAreaFor(duration);
    ZoomWithAnimation(WholeRoomSize(), duration);
    LookAtWithAnimation(_roomBB.Center, duration, false);
}

void RoomCamera::LookToCenterWithDefaultZoom(float duration) {
    if (!CanMove()) return;
    GrantExtraAreaFor(duration);
    ZoomWithAnimation(DefaultZoomFitsRoom ? WholeRoomSize() : DefaultOrtoSize, duration);
}

void RoomCamera::StartFollowTransformMode(const engine::Transform& target, const Vector3& offset) {
    _followed = &target;
    _followOffset = offset;
}

// Fingers.

void RoomCamera::DragCameraStart(Vector2 finger) {
    // Inertia stops under a new finger, and the first step is measured from here and not from the
    // last drag.
    _speed = {};
    _drag = {finger, engine::Time::Real()};
}

void RoomCamera::DragCamera(Vector2 finger) {
    if (!CanMove()) return;
    const double now = engine::Time::Real();
    const float seconds = static_cast<float>(now - _drag.time);
    // The view moves against the finger, so the room sticks to it: 10 pixels to the left at 0.02
    // units a pixel move the view 0.2 to the right.
    const Vector2 step = (_drag.finger - finger) * WorldPerPixel();
    // A finger that rests before it lifts leaves a speed of 0, and so no inertia.
    _speed = step.Length() > 0.01f && seconds > 0 ? step / seconds : Vector2::Zero;
    SetOffset(ClampOffset(_offset + step));
    _drag = {finger, now};
}

void RoomCamera::ZoomCameraStart(Vector2 fingerA, Vector2 fingerB) {
    if (!CanMove()) return;
    _speed = {};
    _pinch = {RealCamera->OrthographicSize, Distance(fingerA, fingerB), fingerA, fingerB};
}

// The size follows from the start of the pinch, so errors don't add up: size 10 at 200 pixels
// becomes 5 at 400, which is held at 0.9 * 6 = 5.4. The limits give way by a tenth, and
// UpdateWhileNoUserInput brings the size back.
void RoomCamera::ZoomCameraUpdate(Vector2 fingerA, Vector2 fingerB) {
    if (!CanMove()) return;
    const float distance = Distance(fingerA, fingerB);
    // Two fingers on the same point give no scale.
    if (distance > 0 || _pinch.distance > 0)
        SetSize(engine::Clamp(_pinch.size * _pinch.distance / distance, 0.9f * _minOrtoSize, 1.1f * _maxOrtoSize));
    const Vector2 stepA = fingerA - _pinch.fingerA, stepB = fingerB - _pinch.fingerB;
    // Fingers that move the same way also pan, by the shorter step: 10 and 6 pixels to the right
    // pan by 6. Opposite steps only zoom.
    if (Dot(stepA, stepB) >= 0) {
        const Vector2 direction = ((stepA + stepB) / 2).Normalized();
        SetOffset(ClampOffset(_offset - direction * std::min(stepA.Length(), stepB.Length()) * WorldPerPixel()));
    }
    _pinch.fingerA = fingerA;
    _pinch.fingerB = fingerB;
}

void RoomCamera::ToggleMaxMinScale(Vector2 finger) {
    constexpr float duration = 0.25f;
    if (!CanMove()) return;
    // A view more than 1 below the whole room's size zooms out, any other zooms in on the finger.
    // With a room of 12, size 10 zooms out and 11.5 zooms in.
    if (RealCamera->OrthographicSize < WholeRoomSize() - 1) {
        ZoomToFitRoomBounds(duration);
        return;
    }
    ExtraVisibleArea = {};  // or the next drag could push the whole room off the screen
    ZoomWithAnimation(_minOrtoSize, duration);
    LookAtWithAnimation(RealCamera->ScreenToWorld(finger, 0), duration, true);
}

void RoomCamera::MoveCameraIfNeededWhileDragStuff(Vector2 finger) {
    if (!CanMove()) return;
    const GameSettings& settings = GameSettings::Instance();
    const Vector2 direction = framework::PullAtEdge(finger, settings.ScrollArea);
    const Vector2 offset = _offset + direction * (settings.ScrollSpeed * engine::Time::Delta());
    // A NaN must not reach the offset, as each later offset is built on it.
    if (!std::isnan(offset.x) && !std::isnan(offset.y)) SetOffset(ClampOffset(offset));
}

void RoomCamera::UpdateWhileNoUserInput() {
    if (!CanMove()) return;
    // Following comes before springing back and inertia, and covers a tenth of the remaining way
    // in each call: a gap of 10 becomes 9, then 8.1.
    if (_followed) {
        const Vector3 now = PointAtScreenCenter();
        LookAt(now + (_followed->Position() + _followOffset - now) * 0.1f, true);
        return;
    }
    const float size = RealCamera->OrthographicSize;
    const float wanted = engine::Clamp(size, _minOrtoSize, _maxOrtoSize);
    // A quarter of the excess goes in each call, 16.5 becoming 16.125 with a limit of 15. The last
    // 0.1 is taken in one step, or the size would never quite arrive.
    if (size != wanted) SetSize(std::abs(size - wanted) <= 0.1f ? wanted : engine::Lerp(size, wanted, 0.25f));
    // The speed loses a tenth in each call and is ignored below about 0.32 units a second.
    if (_speed.LengthSquared() > 0.1f) {
        SetOffset(ClampOffset(_offset + _speed * engine::Time::Delta()));
        _speed *= 0.9f;
    }
}

Vector2 RoomCamera::ViewportOffsetToFit(Vector2 position, float margin) {
    // With a margin of 0.1, 0.95 gives 0.05, 0.05 gives -0.05, and anything between 0.1 and 0.9
    // gives 0.
    const auto outside = [margin](float at) { return at - engine::Clamp(at, margin, 1 - margin); };
    return {outside(position.x), outside(position.y)};
}

// The photo.

engine::Texture& RoomCamera::MakeRoomPhoto(const Vector3& cameraOffset) {
    constexpr int edge = 1024;
    // The last photo dies here, so references to it must not be used after this call.
    Destroy(_roomPhoto.Get());
    engine::Camera& camera = *RealCamera;
    engine::RenderTexture& picture = engine::RenderTexture::Borrow(edge, edge, 16, 2);
    const auto target = camera.Target;
    const float size = camera.OrthographicSize;
    const Vector3 position = camera.GetTransform().LocalPosition();

    // Only the camera is moved, not the rig, so the offset stays and CameraUpdated isn't raised.
    camera.GetTransform().SetPosition(camera.GetTransform().Position() + cameraOffset);
    // The width that the screen shows of the room, and some more: seen from above, a room is up to a fifth higher than
    // wide.
    constexpr float margin = 1.2f;
    // The picture is square, so half its width equals the size. A size of 12 at an aspect of 0.5
    // shows 6 to each side; a room with an extent of 5 gives min(6, 5) * 1.2 = 6.
    camera.OrthographicSize = std::min(size * Aspect(), _roomBB.Extents().x) * margin;
    camera.Target = &picture;
    camera.Render();
    camera.Target = target;
    camera.OrthographicSize = size;
    camera.GetTransform().SetLocalPosition(position);

    _roomPhoto = &engine::Texture::New(edge, edge, "Room photo");
    // The pixels are copied before the borrowed picture goes back, after which others may draw on
    // it.
    _roomPhoto->ReadPixels(&picture, {0, 0, edge, edge});
    _roomPhoto->Apply();
    engine::RenderTexture::Return(&picture);
    return *_roomPhoto;
}

REGISTER_TYPE(RoomCamera)

}  // namespace game
