#pragma once

#include "engine/core/Event.h"
#include "engine/data/FieldMacros.h"
#include "engine/input/Pointer.h"
#include "engine/maths/Vector.h"
#include "engine/scene/Component.h"

namespace engine {
class GridLayout;
class ScrollView;
}  // namespace engine

namespace ui {

/// Turns a scroll view with grid content into a carousel that comes to rest with a cell centred. Put it beside the
/// ScrollView.
class ScrollRectGridSnapping : public engine::Component,
                               public engine::IBeginDrag,
                               public engine::IDrag,
                               public engine::IEndDrag {
public:
    /// Raised for moves by a finger and by code.
    engine::Event<> ContentPositionChanged;

    engine::Vector2 ViewportSize() const;
    engine::Vector2 ContentSize() const;
    engine::Vector2 CellSize() const;
    engine::Vector2 CellSizeWithSpacing() const;
    /// Columns and rows, as of the last UpdateGridDimensions.
    engine::Vector2Int GridDimensions() const { return _gridDimensions; }  ///< unused
    /// Call after cells were added or removed, once the layout is up to date.
    void UpdateGridDimensions();

    engine::Vector2 ContentPosition() const;
    /// Without `resetActions` a running snap animation continues.
    void SetContentPosition(engine::Vector2 position, bool resetActions = true);
    /// The content position closest to `position` that centres a cell.
    engine::Vector2 GetNearestContentPosition(engine::Vector2 position) const;

    /// The column and row in the middle at that position, or (-1, -1) when cells have no size.
    engine::Vector2Int GetCellIndex(engine::Vector2 contentPosition) const;
    /// Returns the cell that it moves to. Beyond the ends that is the last cell, with a small overshoot. (-1, -1)
    /// before the grid was counted.
    engine::Vector2Int SnapToCell(engine::Vector2Int index, bool animate = true);
    /// `speed` is in glides per second; one that is not positive means the configured speed.
    void SnapToPosition(engine::Vector2 position, float speed, bool animate);
    void CancelSnapping() { _glideProgress = 1; }  ///< unused

    void OnBeginDrag(engine::PointerData& pointer) override;
    void OnDrag(engine::PointerData& pointer) override;
    void OnEndDrag(engine::PointerData& pointer) override;

protected:
    engine::ScrollView& Scroll() const;
    engine::GridLayout& Grid() const;

    void OnEnable() override;
    void Start() override;
    void LateUpdate() override;

private:
    bool HasCells() const;
    float FirstColumnPosition() const;
    engine::Vector2 LocalPoint(const engine::PointerData& pointer) const;
    void GlideTo(engine::Vector2 position, float speed);
    void GlideToCellNear(engine::Vector2 position);

    engine::Ref<engine::ScrollView> _scroll;
    engine::Ref<engine::GridLayout> _grid;
    float _inertia = 5;  ///< times the finger's last movement
    float _speed = 2;    ///< glides per second

    engine::Vector2Int _gridDimensions;
    engine::Vector2 _lastContentPosition;
    engine::Vector2 _lastTouchPoint;
    bool _isDragged = false;
    engine::Vector2 _glideStart, _glideWay;
    float _glideProgress = 1;
    float _glideSpeed = 1;

    FIELDS(ScrollRectGridSnapping, _scroll, _grid, _inertia, _speed)
};

}  // namespace ui
