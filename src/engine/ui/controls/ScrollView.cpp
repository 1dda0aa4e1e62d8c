/*
 * Moves a content rectangle under a viewport, by dragging, by inertia and through two optional
 * scrollbars. The drag handlers place the content by the finger; LateUpdate measures its speed
 * meanwhile, and after the release runs that speed down or springs overscroll back. PositionRange
 * gives the limits that these steps and the normalized position share. Report hands the position
 * to the bars and to Changed, and FollowBars turns the bars' values back into a position.
 */
#include "engine/ui/controls/ScrollView.h"

#include "engine/data/Types.h"
#include "engine/time/Time.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/controls/Scrollbar.h"

#include <cmath>

namespace engine {

constexpr float runOutHalfTime = 0.25f;  ///< seconds in which the speed of a flick halves
constexpr float returnHalfTime = 0.06f;  ///< seconds in which the overscroll halves
constexpr float stillSpeed = 1;          ///< units per second below which scrolling stops

RectTransform* ScrollView::Content() const {
    return dynamic_cast<RectTransform*>(_content ? &_content->GetTransform() : nullptr);
}
void ScrollView::SetContent(RectTransform* content) { _content = content ? &content->Owner() : nullptr; }
// A viewport that is set must have a RectTransform, since the cast to a reference throws
// otherwise.
RectTransform& ScrollView::Viewport() const {
    return _viewport ? dynamic_cast<RectTransform&>(_viewport->GetTransform()) : Rect();
}

// Needs content, which the callers check. With a view from 0 to 100 and content from 0 to 300 at
// position 0, Low is 100 - 300 = -200 and High is 0.
ScrollView::Range ScrollView::PositionRange() const {
    const RectTransform& content = *Content();
    const engine::Rect view = Viewport().Rect();
    const Bounds bounds = content.BoundsInParent();
    const Vector2 present = content.AnchoredPosition();
    // At the high position the lower and left edges meet, at the low one the upper and right edges.
    Range range{present + view.Max() - bounds.Max().XY(), present + view.Min() - bounds.Min().XY()};
    // Content from 0 to 60 in that view would give Low 40 and High 0, so both become 0 on x, but
    // 40 on y, where the upper edges meet.
    if (range.Low.x > range.High.x) range.Low.x = range.High.x;  // what fits stands at the left
    if (range.Low.y > range.High.y) range.High.y = range.Low.y;  // and at the top
    return range;
}

Vector2 ScrollView::NormalizedPosition() const {
    if (!Content()) return {};
    const Range range = PositionRange();
    const Vector2 position = Content()->AnchoredPosition();
    return {InverseLerp(range.High.x, range.Low.x, position.x), InverseLerp(range.High.y, range.Low.y, position.y)};
}

void ScrollView::SetNormalizedPosition(Vector2 normalized) {
    if (!Content()) return;
    const Range range = PositionRange();
    StopMovement();
    MoveTo({LerpUnclamped(range.High.x, range.Low.x, normalized.x),
            LerpUnclamped(range.High.y, range.Low.y, normalized.y)});
    Report();
}

// An axis that doesn't scroll keeps its present position, whatever the caller asks for.
void ScrollView::MoveTo(Vector2 position) {
    const Vector2 present = Content()->AnchoredPosition();
    if (!_horizontal) position.x = present.x;
    if (!_vertical) position.y = present.y;
    if (position.x != present.x || position.y != present.y) Content()->SetAnchoredPosition(position);
}

// Dragging.

void ScrollView::OnPotentialDrag(PointerData&) { StopMovement(); }

// The grip keeps the content from jumping to the finger: with content at -50 and the finger at 30
// it is -80, so a finger at 40 gives -40.
void ScrollView::OnBeginDrag(PointerData& pointer) {
    const auto point = ScreenToLocal(Viewport(), pointer.Position, pointer.PressCamera.Get());
    if (!point || !Content() || !IsInteractableInHierarchy()) return;
    _grip = Content()->AnchoredPosition() - *point;
    _isDragging = true;
}

void ScrollView::OnDrag(PointerData& pointer) {
    const auto point = ScreenToLocal(Viewport(), pointer.Position, pointer.PressCamera.Get());
    if (!point || !_isDragging || !Content()) return;
    Vector2 position = *point + _grip;
    if (_edges == ScrollEdges::Elastic) {
        // Resistance grows with the overscroll.
        const Range range = PositionRange();
        const Vector2 size = Viewport().Size();
        for (int axis = 0; axis < 2; ++axis) {
            const float inside = Clamp(position[axis], range.Low[axis], range.High[axis]);
            const float beyond = position[axis] - inside;
            // In a view of 100, 50 units beyond the edge become 50 / (1 + 1) = 25; however far the
            // finger goes, the overscroll stays below half the view.
            if (size[axis] > 0) position[axis] = inside + beyond / (1 + std::abs(beyond) / size[axis] * 2);
        }
    }
    MoveTo(position);
}

void ScrollView::OnEndDrag(PointerData&) { _isDragging = false; }

// Every frame.

void ScrollView::Start() {
    if (_horizontalBar) _horizontalBar->Changed.Add(this, [this](float) { FollowBars(); });
    if (_verticalBar) _verticalBar->Changed.Add(this, [this](float) { FollowBars(); });
    if (Content()) _lastPosition = Content()->AnchoredPosition();
    Report();
}

void ScrollView::OnDisable() {
    _isDragging = false;
    StopMovement();
}

// Works in unscaled time, so the game's time scale doesn't slow scrolling. A frame without time is
// skipped, as the speed is a division by it.
void ScrollView::LateUpdate() {
    const float seconds = Time::UnscaledDelta();
    if (!Content() || seconds <= 0) return;
    const Vector2 present = Content()->AnchoredPosition();
    if (_isDragging) {
        // A finger that rests before it lifts gives no inertia.
        const Vector2 speed = (present - _lastPosition) / seconds;
        _velocity = Lerp(_velocity, speed, seconds * 40);
    } else {
        const Range range = PositionRange();
        Vector2 position = present;
        for (int axis = 0; axis < 2; ++axis) {
            const float inside = Clamp(position[axis], range.Low[axis], range.High[axis]);
            const float beyond = position[axis] - inside;
            // Overscroll ends the inertia on its axis. Halving by elapsed time doesn't depend on
            // the frame rate: 8 units beyond become 4 after 0.06 seconds, and what is below 0.1
            // snaps to the edge.
            if (_edges == ScrollEdges::Elastic && std::abs(beyond) > 0.01f) {
                _velocity[axis] = 0;
                const float left = beyond * std::exp2(-seconds / returnHalfTime);
                position[axis] = inside + (std::abs(left) < 0.1f ? 0 : left);
            } else if (_inertia && _velocity[axis] != 0) {
                _velocity[axis] *= std::exp2(-seconds / runOutHalfTime);
                if (std::abs(_velocity[axis]) < stillSpeed) _velocity[axis] = 0;
                position[axis] += _velocity[axis] * seconds;
            } else {
                _velocity[axis] = 0;
            }
        }
        MoveTo(position);
    }
    // Read back, since MoveTo may have kept an axis; the next drag frame measures its speed from
    // here.
    _lastPosition = Content()->AnchoredPosition();
    Report();
}

void ScrollView::Report() {
    const Vector2 size = Content() ? Content()->Size() : Vector2();
    const Vector2 view = Viewport().Size();
    const Vector2 position = NormalizedPosition();
    // Sizes are sent before the early return, because the content can grow while its normalized
    // position stays the same.
    if (_horizontalBar && size.x > 0) _horizontalBar->SetSize(view.x / size.x);
    if (_verticalBar && size.y > 0) _verticalBar->SetSize(view.y / size.y);
    if (position.x == _reported.x && position.y == _reported.y) return;
    _reported = position;
    if (_horizontalBar) _horizontalBar->SetValue(position.x);
    if (_verticalBar) _verticalBar->SetValue(position.y);
    Changed(position);
}

void ScrollView::FollowBars() {
    Vector2 wanted = _reported;
    if (_horizontalBar) wanted.x = _horizontalBar->Value();
    if (_verticalBar) wanted.y = _verticalBar->Value();
    if (wanted.x != _reported.x || wanted.y != _reported.y) SetNormalizedPosition(wanted);
}

REGISTER_TYPE(ScrollView)

}  // namespace engine
