/*
 * Moves the camera's focus and zoom by tween or by following a target. Snapping and following both
 * drive the focus, so each start ends the other through StopFocusMoves. Zooming is separate and
 * may run alongside them.
 */
#include "meta/map/MapScrollArea.h"

#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"
#include "engine/time/Time.h"
#include "game/core/scene/GameCamera.h"

#include <cmath>

namespace meta {

using engine::Vector3;

void MapScrollArea::Awake() {
    CameraScrollArea::Awake();
    if (auto* fitting = Camera().Get<game::GameCamera>())
        fitting->OrthographicSizeChanged.Add(this, &MapScrollArea::SetDefaultCameraSize);
}

void MapScrollArea::StopFocusMoves() {
    CancelGesture();
    ResetSnapping();
    ResetInertia();
    CancelFollowing();
}

void MapScrollArea::SnapFocusTo(const Vector3& focus, bool animate, float delay) {
    // Clamped up front, so the tween eases towards a point that can be reached.
    const Vector3 end = ClampFocusPoint(focus);
    StopFocusMoves();
    if (!animate) return SetFocusPoint(end, false);
    _snapTween =
        engine::Tweens::To(
            this, [this] { return FocusPoint(); }, [this](const Vector3& now) { SetFocusPoint(now, false); }, end, 0.7f)
            .SetDelay(delay)
            .SetEase(engine::Ease::OutExpo)
            .SetUnscaled();
}

void MapScrollArea::ZoomTo(float value, bool animate) {
    CancelGesture();
    ResetZooming();
    const float zoom = ClampZoom(value);
    // The running zoom has already been stopped, so a request for the current zoom also serves to
    // halt it.
    if (std::abs(zoom - Zoom()) < ZoomTolerance) return;
    if (!animate) return SetZoom(zoom, false);
    _zoomTween = engine::Tweens::To(
                     this, [this] { return Zoom(); }, [this](float now) { SetZoom(now, false); }, zoom, 0.5f)
                     .SetEase(engine::Ease::OutCubic)
                     .SetUnscaled();
}

void MapScrollArea::Follow(const engine::Transform& target, const Vector3& offset, float duration) {
    StopFocusMoves();
    _followAction = FollowAction{.Target = &target, .Offset = offset, .Duration = duration};
}

void MapScrollArea::ResetAllActions() {
    CameraScrollArea::ResetAllActions();
    ResetSnapping();
    ResetZooming();
    CancelFollowing();
}

void MapScrollArea::LateUpdate() {
    if (!_followAction) return;
    FollowAction& follow = *_followAction;
    // The target may be destroyed while it is followed.
    if (!follow.Target) return CancelFollowing();
    const Vector3 goal = follow.Target->Position() + follow.Offset;
    // Also catches a duration of 0 before the division below. From here on the focus sticks to the
    // target.
    if (follow.Time >= follow.Duration) return SetFocusPoint(goal);
    // Taken on the first update, not in Follow.
    if (follow.Time == 0) follow.Start = FocusPoint();
    // The goal is recomputed each frame, so a moving target is still met. Halfway through, 1 -
    // 2^-5 is about 0.97 of the way; the branch above covers the small rest at the end.
    SetFocusPoint(Lerp(follow.Start, goal, 1 - std::exp2(-10 * follow.Time / follow.Duration)));
    follow.Time += engine::Time::UnscaledDelta();
}

}  // namespace meta
