#include "meta/home/map/MapScrollArea.h"

#include "engine/core/Time.h"
#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"

#include <cmath>

namespace home {

using engine::Vector3;

void MapScrollArea::StopFocusMoves() {
    CancelGesture();
    ResetSnapping();
    ResetInertia();
    CancelFollowing();
}

void MapScrollArea::SnapTo(const Vector3& point, bool animate, float delay) {
    const Vector3 focus = ClampFocusPoint(WorldPointToScroll(point));
    StopFocusMoves();
    if (!animate) return SetFocusPoint(focus);
    _snapTween =
        engine::Tweens::To(
            this, [this] { return FocusPoint(); }, [this](const Vector3& now) { SetFocusPoint(now); }, focus, 0.7f)
            .SetDelay(delay)
            .SetEase(engine::Ease::OutExpo)
            .SetUnscaled();
}

void MapScrollArea::ZoomTo(float value, bool animate) {
    CancelGesture();
    ResetZooming();
    const float zoom = ClampZoom(value);
    if (std::abs(zoom - Zoom()) < ZoomTolerance) return;
    if (!animate) return SetZoom(zoom);
    _zoomTween = engine::Tweens::To(
                     this, [this] { return Zoom(); }, [this](float now) { SetZoom(now); }, zoom, 0.5f)
                     .SetEase(engine::Ease::OutCubic)
                     .SetUnscaled();
}

void MapScrollArea::Follow(engine::Transform& target, const Vector3& offset, float duration) {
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
    if (!follow.Target) return CancelFollowing();
    const Vector3 goal = follow.Target->Position() + follow.Offset;
    if (follow.Time >= follow.Duration) return SetFocusPoint(goal);
    if (follow.Time == 0) follow.Start = FocusPoint();
    SetFocusPoint(Lerp(follow.Start, goal, 1 - std::exp2(-10 * follow.Time / follow.Duration)));
    follow.Time += engine::Time::UnscaledDelta();
}

REGISTER_TYPE(MapScrollArea)

}  // namespace home
