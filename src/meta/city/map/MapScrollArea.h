#pragma once

#include "engine/tween/Tween.h"
#include "ui/controls/scrolling/CameraScrollArea.h"

#include <optional>

namespace city {

/// The city's scroll area, with camera moves that the game starts. A drag ends them all. They run in unscaled time.
class MapScrollArea final : public ui::CameraScrollArea {
public:
    static constexpr float ZoomTolerance = 0.001f;

    void SnapTo(const engine::Vector3& point, bool animate, float delay);
    void ZoomTo(float value, bool animate);
    /// Catches up with the target within `duration` seconds, and then sticks to it.
    void Follow(const engine::Transform& target, float duration);
    void CancelFollowing() { _followAction.reset(); }
    void ResetAllActions() override;

protected:
    void LateUpdate() override;

private:
    struct FollowAction {
        engine::Ref<const engine::Transform> Target;
        float Duration = 0;
        float Time = 0;
        engine::Vector3 StartPos;
    };

    void StopPanning();

    engine::Tween _snapTween;
    engine::Tween _zoomTween;
    std::optional<FollowAction> _followAction;
};

}  // namespace city
