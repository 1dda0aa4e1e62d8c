#include "meta/city/map/MapScrollArea.h"

#include "engine/core/Time.h"
#include "engine/data/Types.h"
#include "engine/render/Camera.h"
#include "engine/scene/Transform.h"

#include <cmath>

namespace city {

using engine::Vector3;

void MapScrollArea::ResetAllActions() {
    CameraScrollArea::ResetAllActions();
    _snapTween.Kill();
    _zoomTween.Kill();
    CancelFollowing();
}

void MapScrollArea::StopPanning() {
    CancelGesture();
    _snapTween.Kill();
    ResetInertia();
    CancelFollowing();
}

void MapScrollArea::SnapTo(const Vector3& point, bool animate, float delay) {
    StopPanning();
    const Vector3 end = ClampFocusPoint(point);
    if (!animate) return SetFocusPoint(end, false);
    _snapTween = engine::Tweens::To(
        this, [this] { return FocusPoint(); }, [this](const Vector3& focus) { SetFocusPoint(focus, false); }, end,
        0.7f);
    _snapTween.SetDelay(delay).SetEase(engine::Ease::OutExpo).SetUnscaled();
}

void MapScrollArea::ZoomTo(float value, bool animate) {
    CancelGesture();
    _zoomTween.Kill();
    const float end = ClampZoom(value);
    if (std::abs(end - Zoom()) < ZoomTolerance) return;
    if (!animate) return SetZoom(end, false);
    _zoomTween =
        engine::Tweens::To(this, [this] { return Zoom(); }, [this](float zoom) { SetZoom(zoom, false); }, end, 0.5f);
    _zoomTween.SetEase(engine::Ease::OutCubic).SetUnscaled();
}

void MapScrollArea::Follow(const engine::Transform& target, float duration) {
    StopPanning();
    _followAction = FollowAction{.Target = &target, .Duration = duration, .StartPos = FocusPoint()};
}

void MapScrollArea::LateUpdate() {
    if (!_followAction) return;
    FollowAction& action = *_followAction;
    if (!action.Target) return CancelFollowing();
    const float covered = action.Time < action.Duration ? 1 - std::exp2(-10 * action.Time / action.Duration) : 1;
    SetFocusPoint(action.StartPos + (action.Target->Position() - action.StartPos) * covered);
    if (action.Time < action.Duration) action.Time += engine::Time::UnscaledDelta();
}

REGISTER_TYPE(MapScrollArea)

}  // namespace city
