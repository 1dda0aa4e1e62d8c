/*
 * Keeps a focus point on the map's plane and a zoom, and derives the real camera's position and
 * size from them. Awake sets up the plane, the distance and the camera copy that the other methods
 * rely on. Whenever the touch starts anew, OnFocusPointChanged refreshes the copy and stores the
 * starting values; OnDrag then works out each focus from those, not from the previous event, so
 * errors don't add up.
 */
#include "ui/controls/scrolling/CameraScrollArea.h"

#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"
#include "framework/extensions/ScreenSpace.h"

#include <cmath>

namespace ui {

REGISTER_TYPE(CameraScrollArea)

using engine::Vector2;
using engine::Vector3;

void CameraScrollArea::Awake() {
    ScrollArea::Awake();
    engine::SceneObject& copy = engine::SceneObject::New("CachedCamera", Owner());
    // The copy only computes rays; while inactive it draws nothing.
    copy.SetActive(false);
    _cachedCamera = &copy.Add<engine::Camera>();
    _cachedCamera->CopyFrom(*_camera);

    const engine::Transform& view = _camera->GetTransform();
    const engine::Ray axis{view.Position(), view.Forward()};
    _plane = engine::Plane::Through(GetTransform().Position(), GetTransform().Up());
    // Measured along the view direction. ShowFocusPoint steps back from the focus by the same
    // distance, which keeps the focus at the centre of the view.
    _cameraDistance = _plane.Raycast(axis).Distance;
    _focusPoint = axis.At(_cameraDistance);
    _defaultCameraSize = _camera->OrthographicSize;
}

void CameraScrollArea::SetDefaultCameraSize(float size) {
    _defaultCameraSize = size;
    ShowZoom(_zoom);
    SetFocusPoint(_focusPoint);
}

void CameraScrollArea::ShowFocusPoint(const Vector3& point) {
    _focusPoint = point;
    engine::Transform& view = _camera->GetTransform();
    view.SetPosition(point - view.Forward() * _cameraDistance);
}
void CameraScrollArea::ShowZoom(float zoom) {
    _zoom = zoom;
    // A default size of 10 at zoom 2 becomes 5, so the map looks twice as large. The zoom must not
    // be 0.
    _camera->OrthographicSize = _defaultCameraSize / zoom;
}

Vector3 CameraScrollArea::ScreenPointToScroll(Vector2 screenPoint) const {
    const engine::Ray ray = _cachedCamera->ScreenRay(screenPoint);
    return ray.At(_plane.Raycast(ray).Distance);
}
Vector3 CameraScrollArea::WorldPointToScroll(const Vector3& point) const {
    // Follows the view direction down to the map, so a point above it yields the map point seen at
    // the same place on the screen. If the ray misses the plane, the point is returned as it is.
    const engine::Ray ray{point, _cachedCamera->GetTransform().Forward()};
    const auto meeting = _plane.Raycast(ray);
    return meeting ? ray.At(meeting.Distance) : point;
}

Vector3 CameraScrollArea::ClampFocusPoint(const Vector3& point) const {
    const Vector3 local = GetTransform().PointToLocal(point);
    // The y of the limits runs along local z. A centre of 10 and a size of 40 allow -10 to 30; the
    // local height of 0 puts the result on the plane.
    const Vector2 low = _areaCenter - AreaSize() / 2, high = _areaCenter + AreaSize() / 2;
    return GetTransform().PointToWorld(
        {engine::Clamp(local.x, low.x, high.x), 0, engine::Clamp(local.z, low.y, high.y)});
}

void CameraScrollArea::OnFocusPointChanged(Vector2 finger) {
    _cachedCamera->CopyFrom(*_camera);
    _startFinger = finger;
    // A locked axis becomes 0 here and in OnDrag, so it cancels out of the difference between the
    // two points.
    _touchedPoint = ScreenPointToScroll(finger * _scrollDirections);
    _startFocusPoint = _focusPoint;
    Grip(finger);
}

void CameraScrollArea::OnDrag(Vector2 finger) {
    // The camera moves opposite to the finger.
    const Vector2 mirrored = (_startFinger * 2 - finger) * _scrollDirections;
    // A finger that went from 100 to 130 is mirrored to 70, so the focus moves by the stretch of
    // map from 100 to 70.
    const Vector3 focus = _startFocusPoint + ScreenPointToScroll(mirrored) - _touchedPoint;
    // Zooms around the touched point.
    const float ratio = _camera->OrthographicSize / _cachedCamera->OrthographicSize;
    // If the size has halved since the touch, the ratio is 0.5 and the focus ends up half as far
    // from the touched point.
    Follow(mirrored, _touchedPoint + (focus - _touchedPoint) * ratio);
}

void CameraScrollArea::OnScaleChanged(float scale) {
    ScrollArea::OnScaleChanged(scale);
    ShowZoom(Zoom());
}

void CameraScrollArea::MoveCameraIfNeededWhileDragStuff(Vector2 finger, float edge, float speed) {
    const Vector2 step = framework::PullAtEdge(finger, edge) * (speed * engine::Time::Delta());
    // The step is added to the current focus, so a value that isn't finite would carry over into
    // later frames.
    if (!std::isfinite(step.x) || !std::isfinite(step.y) || step == Vector2::Zero) return;
    // Turns screen directions into map diagonals: (1, 0) gives 0.5 in x and -0.5 in z, and (0, 1)
    // gives 0.5 in both.
    SetFocusPoint(FocusPoint() + Vector3{step.x + step.y, 0, step.y - step.x} / 2);
}

}  // namespace ui
