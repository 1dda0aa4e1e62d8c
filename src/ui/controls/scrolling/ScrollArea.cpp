/*
 * Turns gesture events into a focus point and a zoom. The drag and scale handlers record the
 * wanted values in _frameFocusPoint and _frameZoom; CompleteFrame, raised by the gesture after
 * them, measures the finger's speed or glides on, and then shows what has changed. Awake must
 * connect the handlers, and Start must read the displayed values, before the first frame is
 * completed.
 */
#include "ui/controls/scrolling/ScrollArea.h"

#include "engine/time/Time.h"

namespace ui {

using engine::Vector2;
using engine::Vector3;

bool ScrollArea::IsInteractable() const { return _gesture->IsInteractable(); }
void ScrollArea::SetInteractable(bool interactable) { _gesture->SetInteractable(interactable); }
void ScrollArea::CancelGesture() { _gesture->Cancel(); }

void ScrollArea::SetFocusPoint(const Vector3& point, bool clamp) {
    _frameFocusPoint = clamp ? ClampFocusPoint(point) : point;
    ShowFocusPoint(_frameFocusPoint);
}
void ScrollArea::SetZoom(float zoom, bool clamp) {
    _frameZoom = clamp ? ClampZoom(zoom) : zoom;
    ShowZoom(_frameZoom);
}

void ScrollArea::Awake() {
    _gesture->FocusPointChanged.Add(this, &ScrollArea::OnFocusPointChanged);
    _gesture->BeginDrag.Add(this, [this](Vector2) { ResetAllActions(); });
    _gesture->Drag.Add(this, &ScrollArea::OnDrag);
    _gesture->EndDrag.Add(this, &ScrollArea::OnEndDrag);
    _gesture->BeginScale.Add(this, &ScrollArea::OnBeginScale);
    _gesture->ScaleChanged.Add(this, &ScrollArea::OnScaleChanged);
    _gesture->CompleteGestureFrame.Add(this, &ScrollArea::CompleteFrame);
}
void ScrollArea::Start() {
    _frameFocusPoint = ShownFocusPoint();
    _frameZoom = ShownZoom();
}

// Gesture handlers.

void ScrollArea::OnFocusPointChanged(Vector2 finger) {
    _frameFocusPoint = ShownFocusPoint();
    // Dividing by the zoom lets the offset grow with a pinch. Focus 100, finger 40 and zoom 2
    // store 30; at zoom 3 the focus goes to 40 + 30 * 3 = 130, so the same spot stays under the
    // finger.
    _startOffset = (_frameFocusPoint - ScreenPointToScroll(finger)) / _frameZoom;
    Grip(finger);
}
void ScrollArea::OnDrag(Vector2 finger) { Follow(finger, ScreenPointToScroll(finger) + _startOffset * _frameZoom); }

void ScrollArea::OnBeginScale(float) { _startZoom = _frameZoom = ClampZoom(ShownZoom()); }
void ScrollArea::OnScaleChanged(float scale) {
    // With a maximum of 2, a start of 1 and scale 2.5 give zoom 2 and rebase the start to 0.8;
    // scale 2 then gives 1.6 at once.
    _frameZoom = ClampZoom(_startZoom * scale);
    // At a zoom limit the gesture is rebased, so that the zoom follows as soon as the fingers reverse.
    _startZoom = _frameZoom / scale;
}

void ScrollArea::Grip(Vector2 finger) {
    _inertia = {};
    // Equal points make the next CompleteFrame see no movement, so a jump of the focus adds no
    // speed.
    _lastFinger = _finger = finger;
}
void ScrollArea::Follow(Vector2 finger, const Vector3& focusPoint) {
    _frameFocusPoint = ClampFocusPoint(focusPoint);
    _finger = finger;
}

// Every frame.

void ScrollArea::CompleteFrame() {
    if (_gesture->IsPerformed()) {
        _inertia = _finger == _lastFinger ? Vector3()
                                          : (ScreenPointToScroll(_finger) - ScreenPointToScroll(_lastFinger)) /
                                                engine::Time::UnscaledDelta();
        _lastFinger = _finger;
    } else if (_inertiaEnabled) {
        Glide();
    }
    if (ShownZoom() != _frameZoom) ShowZoom(_frameZoom);
    if (ShownFocusPoint() != _frameFocusPoint) ShowFocusPoint(_frameFocusPoint);
}

void ScrollArea::Glide() {
    const float speed = _inertia.Length();
    if (speed == 0) return;
    // At speed 600, resistance 10 and 0.016 s, 96 is lost and 504 remains. A frame of 0.1 s or
    // more ends the glide.
    const float slower = speed - speed * _inertiaResistance * engine::Time::UnscaledDelta();
    // A frame of zero length makes the speed infinite or NaN.
    _inertia = slower > 0 ? _inertia.Normalized() * slower : Vector3();
    _frameFocusPoint = ClampFocusPoint(_frameFocusPoint + _inertia * engine::Time::UnscaledDelta());
}

}  // namespace ui
