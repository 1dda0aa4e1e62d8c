#pragma once

#include "engine/tween/Tween.h"
#include "ui/controls/scrolling/CameraScrollArea.h"

#include <optional>

namespace home {

/// The home's camera scroll area, with the moves that the game drives: snapping to a point, zooming, and following a
/// target. Each move cancels the player's gesture and the moves that it conflicts with. All run in unscaled time.
class MapScrollArea final : public ui::CameraScrollArea {
public:
    static constexpr float ZoomTolerance = 0.001f;

    /// Brings a world point to the middle of the view, as far as the limits allow. Ends following.
    void SnapTo(const engine::Vector3& point, bool animate, float delay = 0);
    void ZoomTo(float value, bool animate);
    /// Catches up with the target in `duration` seconds, then stays on it. Ends a snap.
    void Follow(engine::Transform& target, const engine::Vector3& offset, float duration);
    void Follow(engine::Transform& target, float duration) { Follow(target, {}, duration); }

    void CancelFollowing() { _followAction.reset(); }
    void ResetSnapping() { _snapTween.Kill(); }
    void ResetZooming() { _zoomTween.Kill(); }
    void ResetAllActions() override;

protected:
    void LateUpdate() override;

private:
    struct FollowAction {
        engine::Ref<engine::Transform> Target;
        engine::Vector3 Offset;
        float Duration = 0;
        float Time = 0;
        engine::Vector3 Start;  ///< the focus point when following began
    };

    void StopFocusMoves();

    engine::Tween _snapTween, _zoomTween;
    std::optional<FollowAction> _followAction;

    FIELDS(MapScrollArea)
};

}  // namespace home
