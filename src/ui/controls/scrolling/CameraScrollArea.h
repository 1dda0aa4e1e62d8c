#pragma once

#include "engine/maths/Geometry.h"
#include "ui/controls/scrolling/ScrollArea.h"

namespace engine {
class Camera;
}

namespace ui {

/// Pans and zooms an orthographic camera over a map, keeping the touched point under the fingers. The map is this
/// object's x-z plane; the focus is the point of it at the centre of the view.
class CameraScrollArea : public ScrollArea {
public:
    engine::Camera& Camera() const { return *_camera; }
    /// The focus that centres a world point in the view.
    engine::Vector3 WorldPointToScroll(const engine::Vector3& point) const;
    /// Edge scrolling; call while the player drags something. `edge` is the edge zone as a fraction of the screen. The
    /// map must be seen from a corner, with x to the upper right and z to the upper left.
    void MoveCameraIfNeededWhileDragStuff(engine::Vector2 finger, float edge, float speed);

protected:
    void Awake() override;
    /// The camera's orthographic size at zoom 1.
    void SetDefaultCameraSize(float size);
    /// Of the focus limits, in this object's x and z.
    virtual engine::Vector2 AreaSize() const { return _areaSize; }
    engine::Vector3 ClampFocusPoint(const engine::Vector3& point) const override;

private:
    engine::Vector3 ShownFocusPoint() const override { return _focusPoint; }
    void ShowFocusPoint(const engine::Vector3& point) override;
    float ShownZoom() const override { return _zoom; }
    void ShowZoom(float zoom) override;
    engine::Vector3 ScreenPointToScroll(engine::Vector2 screenPoint) const override;

    void OnFocusPointChanged(engine::Vector2 finger) override;
    void OnDrag(engine::Vector2 finger) override;
    void OnEndDrag(engine::Vector2) override {}  // the last drag event has already moved the camera
    void OnScaleChanged(float scale) override;

    engine::Ref<engine::Camera> _camera;
    engine::Vector2 _areaCenter;  ///< of the focus limits, in this object's x and z
    engine::Vector2 _areaSize{1, 1};
    engine::Vector2 _scrollDirections{1, 1};  ///< 0 locks an axis

    engine::Plane _plane;
    float _cameraDistance = 0;
    float _defaultCameraSize = 1;
    engine::Vector3 _focusPoint;
    float _zoom = 1;

    // The camera as it was when the number of fingers last changed. Fingers are measured with this copy, since the real
    // camera moves under them.
    engine::Ref<engine::Camera> _cachedCamera;
    engine::Vector2 _startFinger;
    engine::Vector3 _touchedPoint;
    engine::Vector3 _startFocusPoint;

    FIELDS(CameraScrollArea, _camera, _areaCenter, _areaSize, _scrollDirections)
};

}  // namespace ui
