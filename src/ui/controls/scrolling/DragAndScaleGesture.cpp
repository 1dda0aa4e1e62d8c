/*
 * Tracks up to two pointers and reports their midpoint as a drag and, while there are two, their
 * distance as a scale. The number of entries in _fingers decides which events are raised: the
 * first finger begins the drag and the second the scale, and lifting them ends the two in reverse
 * order. When a finger joins or leaves and others remain, FocusPointChanged announces the new
 * midpoint, so that listeners can measure from there.
 */
#include "ui/controls/scrolling/DragAndScaleGesture.h"

#include "engine/data/Types.h"

#include <algorithm>

namespace ui {

REGISTER_TYPE(DragAndScaleGesture)

using engine::PointerData;
using engine::Vector2;

DragAndScaleGesture::Finger* DragAndScaleGesture::Find(int id) {
    const auto found = std::ranges::find(_fingers, id, &Finger::Id);
    return found == _fingers.end() ? nullptr : &*found;
}

Vector2 DragAndScaleGesture::FocusPoint() const {
    Vector2 sum;
    for (const Finger& finger : _fingers) sum += finger.Position;
    // Fingers at x 100 and 300 give 200; with none, the division is skipped.
    return _fingers.empty() ? sum : sum / static_cast<float>(_fingers.size());
}

float DragAndScaleGesture::Distance() const {
    // A lower bound, since fingers that nearly touch would turn every tremble into a jump.
    constexpr float least = 100;
    // Needs exactly two tracked fingers, which the callers check.
    return std::max(least, engine::Distance(_fingers[0].Position, _fingers[1].Position));
}

void DragAndScaleGesture::AddPointer(const PointerData& pointer) {
    // A third finger gets no entry, so its later drags and its release are ignored, too.
    if (!_isInteractable || _fingers.size() == 2 || Find(pointer.PointerId)) return;
    _isPerformed = true;
    _fingers.push_back({pointer.PointerId, pointer.Position});
    // Comes before the begin events, so listeners know the new starting point when these arrive.
    FocusPointChanged(FocusPoint());
    if (_fingers.size() == 1) {
        BeginDrag(FocusPoint());
    } else if (_fingers.size() == 2) {
        _startDistance = Distance();
        BeginScale(_scale);
    }
}

void DragAndScaleGesture::OnDrag(PointerData& pointer) {
    Finger* finger = Find(pointer.PointerId);
    if (!finger) return;
    finger->Position = pointer.Position;
    // A start of 200 and a distance of 300 now give 1.5. The scale goes out before the drag, so
    // that a drag handler can already use the new zoom.
    if (_fingers.size() == 2) ScaleChanged(_scale = Distance() / _startDistance);
    if (!_fingers.empty()) Drag(FocusPoint());
}

void DragAndScaleGesture::RemovePointer(const PointerData& pointer) {
    if (!Find(pointer.PointerId)) return;
    if (_fingers.size() == 2) {
        // Passes on the final scale and resets it to 1 for the next pinch.
        EndScale(std::exchange(_scale, 1));
    } else {
        // The finger is erased only after this, since the midpoint still needs its position.
        EndDrag(FocusPoint());
        _isPerformed = false;
    }
    std::erase_if(_fingers, [&](const Finger& finger) { return finger.Id == pointer.PointerId; });
    if (!_fingers.empty()) FocusPointChanged(FocusPoint());
}

void DragAndScaleGesture::Cancel() {
    const Vector2 focus = FocusPoint();
    // The midpoint is taken first, while there are fingers. The list is emptied before the events
    // go out, so a Cancel called from one of their handlers finds nothing left to end.
    const auto fingers = std::exchange(_fingers, {}).size();
    if (fingers == 2) EndScale(std::exchange(_scale, 1));
    if (fingers > 0) EndDrag(focus);
}

void DragAndScaleGesture::SetInteractable(bool interactable) {
    _isInteractable = interactable;
    // Fingers still on the screen are forgotten, so dragging them on has no effect.
    if (!interactable) Cancel();
}

void DragAndScaleGesture::OnPointerClick(PointerData& pointer) {
    if (!pointer.Dragged) Click(pointer);
}

void DragAndScaleGesture::OnApplicationPause(bool paused) {
    if (paused) Cancel();
}

void DragAndScaleGesture::LateUpdate() {
    if (_isInteractable) CompleteGestureFrame();
}

}  // namespace ui
