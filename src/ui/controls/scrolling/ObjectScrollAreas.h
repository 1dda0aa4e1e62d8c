#pragma once

#include "engine/maths/Geometry.h"
#include "ui/controls/scrolling/ScrollArea.h"

namespace engine {
class Camera;
}

namespace ui {

/// A scroll area that moves its own object and changes its size.
class ObjectScrollArea : public ScrollArea {
    float ShownZoom() const override;
    void ShowZoom(float zoom) override;
};

/// Moves a panel within its parent.
class ScrollArea2D final : public ObjectScrollArea {  ///< unused
    engine::Vector3 ShownFocusPoint() const override;
    void ShowFocusPoint(const engine::Vector3& point) override;
    engine::Vector3 ScreenPointToScroll(engine::Vector2 screenPoint) const override;

    FIELDS(ScrollArea2D)
};

/// Moves an object in the horizontal plane in which it starts.
class ScrollArea3D final : public ObjectScrollArea {  ///< unused
    void Awake() override;
    engine::Vector3 ShownFocusPoint() const override;
    void ShowFocusPoint(const engine::Vector3& point) override;
    engine::Vector3 ScreenPointToScroll(engine::Vector2 screenPoint) const override;

    engine::Ref<engine::Camera> _camera;
    engine::Plane _plane;

    FIELDS(ScrollArea3D, _camera)
};

}  // namespace ui
