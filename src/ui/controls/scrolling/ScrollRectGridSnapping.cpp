/*
 * Brings a scroll view to rest on a grid cell. While a finger drags, this code only notes the
 * touch point; at the release it picks a target, and LateUpdate then moves the content there.
 * SnapToCell and SnapToPosition can start the same glide from code. A glide runs while
 * _glideProgress is below 1, so setting it to 1 stops it. SnapToCell depends on the counts from
 * UpdateGridDimensions, while a release works from the current sizes.
 */
#include "ui/controls/scrolling/ScrollRectGridSnapping.h"

#include "engine/data/Types.h"
#include "engine/time/Time.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/layout/LayoutGroup.h"

#include <cmath>

namespace ui {

REGISTER_TYPE(ScrollRectGridSnapping)

using engine::PointerData;
using engine::Vector2;
using engine::Vector2Int;

constexpr Vector2Int noCell{-1, -1};

// The grid. Columns count from the left and rows from the bottom: the content moves the other way.

engine::ScrollView& ScrollRectGridSnapping::Scroll() const { return *_scroll; }
engine::GridLayout& ScrollRectGridSnapping::Grid() const { return *_grid; }

Vector2 ScrollRectGridSnapping::ViewportSize() const { return _scroll->Viewport().Size(); }
Vector2 ScrollRectGridSnapping::ContentSize() const { return _scroll->Content()->Size(); }
Vector2 ScrollRectGridSnapping::CellSize() const { return _grid->CellSize(); }
Vector2 ScrollRectGridSnapping::CellSizeWithSpacing() const { return _grid->CellSize() + _grid->Spacing(); }

bool ScrollRectGridSnapping::HasCells() const {
    const Vector2 step = CellSizeWithSpacing();
    return step.x > 0 && step.y > 0;
}

float ScrollRectGridSnapping::FirstColumnPosition() const {
    // The content's x that centres column 0. With viewport 500, cell 100 and left padding 20 it is
    // 200 - 20 = 180; with a step of 120, column 2 is centred at 180 - 240 = -60.
    return (ViewportSize().x - CellSize().x) / 2 - static_cast<float>(std::as_const(*_grid).Padding().Left);
}

void ScrollRectGridSnapping::UpdateGridDimensions() {
    _gridDimensions = {};
    if (!HasCells()) return;
    const engine::Padding& padding = std::as_const(*_grid).Padding();
    const Vector2 step = CellSizeWithSpacing();
    const float width = ContentSize().x - static_cast<float>(padding.Horizontal());
    const float height = ContentSize().y - static_cast<float>(padding.Vertical());
    const float columns = engine::Floor(width / step.x);
    // The last column needs no spacing behind it, and a rounding error must not lose it.
    const bool hasLast = width - columns * step.x >= CellSize().x - 0.01f;
    // For a width of 340, step 120 and cell 100, two steps leave 100, which holds one more column:
    // 3. Rows round up instead, so a height of 340 also gives 3.
    _gridDimensions = {engine::ToInt(columns) + (hasLast ? 1 : 0), engine::CeilToInt(height / step.y)};
}

Vector2 ScrollRectGridSnapping::GetNearestContentPosition(Vector2 position) const {
    if (!HasCells()) return position;
    const Vector2 step = CellSizeWithSpacing();
    const float first = FirstColumnPosition();
    // May lie beyond the first or last cell; GlideToCellNear clamps it.
    return {first + engine::Round((position.x - first) / step.x) * step.x, engine::Round(position.y / step.y) * step.y};
}

Vector2Int ScrollRectGridSnapping::GetCellIndex(Vector2 contentPosition) const {
    if (!HasCells()) return noCell;
    const Vector2 step = CellSizeWithSpacing();
    return {engine::RoundToInt((FirstColumnPosition() - contentPosition.x) / step.x),
            engine::RoundToInt(-contentPosition.y / step.y)};
}

// Movements.

Vector2 ScrollRectGridSnapping::ContentPosition() const { return _scroll->Content()->AnchoredPosition(); }
void ScrollRectGridSnapping::SetContentPosition(Vector2 position, bool resetActions) {
    if (resetActions) _glideProgress = 1;
    _scroll->Content()->SetAnchoredPosition(position);
}

void ScrollRectGridSnapping::GlideTo(Vector2 position, float speed) {
    // Starting from the current position lets a new glide replace a running one without a jump.
    _glideStart = ContentPosition();
    _glideWay = position - _glideStart;
    _glideProgress = 0;
    _glideSpeed = speed;
}

Vector2Int ScrollRectGridSnapping::SnapToCell(Vector2Int index, bool animate) {
    constexpr float overshoot = 50;
    if (!HasCells() || _gridDimensions.x < 1 || _gridDimensions.y < 1) return noCell;
    const Vector2Int cell{engine::Clamp(index.x, 0, _gridDimensions.x - 1),
                          engine::Clamp(index.y, 0, _gridDimensions.y - 1)};
    const auto beyond = [](int wanted, int possible) {
        return wanted < possible ? overshoot : wanted > possible ? -overshoot : 0;
    };
    const Vector2 extra{beyond(index.x, cell.x), beyond(index.y, cell.y)};
    // With a first position of 180, step 120 and 3 columns, index 5 becomes cell 2 and the target
    // 180 - 50 - 240 = -110, reached in a third of the usual time.
    const Vector2 position = Vector2{FirstColumnPosition(), 0} + extra -
                             Vector2{static_cast<float>(cell.x), static_cast<float>(cell.y)} * CellSizeWithSpacing();
    SnapToPosition(position, cell == index ? _speed : 3 * _speed, animate);
    return cell;
}

void ScrollRectGridSnapping::SnapToPosition(Vector2 position, float speed, bool animate) {
    if (animate)
        GlideTo(position, speed > 0 ? speed : _speed);
    else
        SetContentPosition(position);
}

void ScrollRectGridSnapping::Start() {
    // GlideToCellNear supplies the momentum and the limits, so those of the scroll view are turned
    // off.
    _scroll->SetInertia(false);
    _scroll->SetEdges(engine::ScrollEdges::Free);
}

void ScrollRectGridSnapping::OnEnable() {
    // A list that was hidden under a dragging finger has missed the end of the drag.
    if (std::exchange(_isDragged, false)) GlideToCellNear(ContentPosition());
}

Vector2 ScrollRectGridSnapping::LocalPoint(const PointerData& pointer) const {
    return ScreenToLocal(engine::RectOf(*this), pointer.Position, pointer.PressCamera.Get()).value_or(Vector2());
}

void ScrollRectGridSnapping::OnBeginDrag(PointerData& pointer) {
    _isDragged = true;
    _glideProgress = 1;
    _lastTouchPoint = LocalPoint(pointer);
}
void ScrollRectGridSnapping::OnDrag(PointerData& pointer) { _lastTouchPoint = LocalPoint(pointer); }

void ScrollRectGridSnapping::OnEndDrag(PointerData& pointer) {
    _isDragged = false;
    // The movement since the last OnDrag, times _inertia, is how far ahead the target is sought:
    // 30 units to the left at 5 look 150 units further left.
    GlideToCellNear(ContentPosition() + (LocalPoint(pointer) - _lastTouchPoint) * _inertia);
}

void ScrollRectGridSnapping::GlideToCellNear(Vector2 position) {
    const Vector2 nearest = GetNearestContentPosition(position);
    const Vector2 content = ContentSize(), viewport = ViewportSize();
    // The x that centres the last column: viewport 500, content 380, right padding 20 and cell 100
    // give 500 - 380 + 20 - 200 = -60.
    const float last = viewport.x - content.x + static_cast<float>(std::as_const(*_grid).Padding().Right) -
                       (viewport.x - CellSize().x) / 2;
    GlideTo(
        {engine::Clamp(nearest.x, last, FirstColumnPosition()), engine::Clamp(nearest.y, viewport.y - content.y, 0)},
        _speed);
}

void ScrollRectGridSnapping::LateUpdate() {
    if (_glideProgress < 1) {
        _glideProgress += engine::Time::UnscaledDelta() * _glideSpeed;
        // Fast at first, then slow: progress 0.1 covers half the way and 0.5 about 97 percent. The
        // exact 1 at the end makes it land on the target.
        const float way = _glideProgress >= 1 ? 1 : 1 - std::exp2(-10 * _glideProgress);
        // Resetting the actions here would end the glide after its first step.
        SetContentPosition(_glideStart + _glideWay * way, false);
    }
    if (ContentPosition() == _lastContentPosition) return;
    // Stored before the event, so that a listener's own move is noticed in the next frame.
    _lastContentPosition = ContentPosition();
    ContentPositionChanged();
}

}  // namespace ui
