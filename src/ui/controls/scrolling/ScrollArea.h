#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/maths/Numbers.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"
#include "ui/controls/scrolling/DragAndScaleGesture.h"

namespace ui {

/// Base of areas that fingers pan and zoom, with inertia. Derived types define what moves; each keeps a focus point in
/// its own space, and a zoom that grows as the view gets nearer.
class ScrollArea : public engine::Component {
public:
    DragAndScaleGesture& Gesture() const { return *_gesture; }
    bool IsInteractable() const;
    void SetInteractable(bool interactable);
    void CancelGesture();

    float MinZoom() const { return _minZoom; }
    float MaxZoom() const { return _maxZoom; }

    // Both apply at once. Unclamped values hold until the next touch.
    const engine::Vector3& FocusPoint() const { return _frameFocusPoint; }
    void SetFocusPoint(const engine::Vector3& point, bool clamp = true);
    float Zoom() const { return _frameZoom; }
    void SetZoom(float zoom, bool clamp = true);

    /// Stops all movements started by code; a new touch does so too.
    virtual void ResetAllActions() {}

protected:
    // The focus and zoom that are currently displayed.
    virtual engine::Vector3 ShownFocusPoint() const = 0;
    virtual void ShowFocusPoint(const engine::Vector3& point) = 0;
    virtual float ShownZoom() const = 0;
    virtual void ShowZoom(float zoom) = 0;

    virtual engine::Vector3 ScreenPointToScroll(engine::Vector2 screenPoint) const = 0;
    virtual engine::Vector3 ClampFocusPoint(const engine::Vector3& point) const { return point; }
    virtual float ClampZoom(float zoom) const { return engine::Clamp(zoom, _minZoom, _maxZoom); }

    void Awake() override;
    void Start() override;

    // The gesture's handlers; points are its focus on the screen.
    virtual void OnFocusPointChanged(engine::Vector2 finger);
    virtual void OnDrag(engine::Vector2 finger);
    virtual void OnEndDrag(engine::Vector2 finger) { OnDrag(finger); }
    virtual void OnScaleChanged(float scale);

    /// Starts a drag from this point.
    void Grip(engine::Vector2 finger);
    /// Moves the focus with the finger, and records its speed for the inertia.
    void Follow(engine::Vector2 finger, const engine::Vector3& focusPoint);
    void ResetInertia() { Grip(_finger); }

private:
    void OnBeginScale(float scale);
    void CompleteFrame();
    void Glide();

    engine::Ref<DragAndScaleGesture> _gesture;
    bool _inertiaEnabled = true;
    float _inertiaResistance = 10;  ///< fraction of the speed lost per second
    float _minZoom = 1;
    float _maxZoom = 2;

    // Applied at the end of the frame.
    engine::Vector3 _frameFocusPoint;
    float _frameZoom = 1;

    engine::Vector3 _startOffset;  ///< from the finger to the focus, at zoom 1
    float _startZoom = 0;
    engine::Vector3 _inertia;              ///< per second
    engine::Vector2 _lastFinger, _finger;  ///< in the last frame and in this one

    FIELDS(ScrollArea, _gesture, _inertiaEnabled, _inertiaResistance, _minZoom, _maxZoom)
};

}  // namespace ui
