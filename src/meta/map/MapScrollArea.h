#pragma once

#include "engine/tween/Tween.h"
#include "ui/controls/scrolling/CameraScrollArea.h"

#include <optional>

namespace meta {

/// Base of the scroll areas of the home and the city, with the camera moves that the game starts: snapping to a point,
/// zooming, and following a target. Each move cancels the player's gesture and the moves that it conflicts with. All
/// run in unscaled time.
class MapScrollArea : public ui::CameraScrollArea {
public:
    static constexpr float ZoomTolerance = 0.001f;

    void ZoomTo(float value, bool animate);
    /// Catches up with the target in `duration` seconds, then stays on it. Ends a snap.
    void Follow(const engine::Transform& target, const engine::Vector3& offset, float duration);
    void Follow(const engine::Transform& target, float duration) { Follow(target, {}, duration); }

    void CancelFollowing() { _followAction.reset(); }
    void ResetSnapping() { _snapTween.Kill(); }
    void ResetZooming() { _zoomTween.Kill(); }
    void ResetAllActions() override;

protected:
    void Awake() override;
    /// Moves the focus to a point, as far as the limits allow. Ends following.
    void SnapFocusTo(const engine::Vector3& focus, bool animate, float delay);
    void LateUpdate() override;

private:
    struct FollowAction {
        engine::Ref<const engine::Transform> Target;
        engine::Vector3 Offset;
        float Duration = 0;
        float Time = 0;
        engine::Vector3 Start;  ///< the focus point when following began
    };

    void StopFocusMoves();

    engine::Tween _snapTween, _zoomTween;
    std::optional<FollowAction> _followAction;
};

}  // namespace meta
