#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/scene/Component.h"
#include "engine/ui/layout/Alignment.h"
#include "engine/ui/layout/LayoutParts.h"
#include "engine/ui/layout/Padding.h"
#include "engine/ui/layout/RectTransform.h"

#include <array>
#include <vector>

namespace engine {

/// Places the active children of its object. A group of the game's own overrides Measure and Place; both are called for
/// the widths first, then for the heights.
class LayoutGroup : public Component, public ILayoutElement {
public:
    static constexpr bool OnePerObject = true;

    /// It can be changed in place: the group notices before the next drawing.
    engine::Padding& Padding();
    const engine::Padding& Padding() const { return _padding; }
    engine::Alignment Alignment() const { return _alignment; }
    void SetAlignment(enum Alignment alignment);

    /// The children that it places, in order.
    std::vector<RectTransform*> Members() const;
    RectTransform& Rect() const { return RectOf(*this); }
    void MarkDirty();
    /// Marks the groups whose padding has changed as dirty; called before each layout pass.
    static void MarkChangedPaddings();

    LayoutSizes Sizes(LayoutAxis axis) const override { return _sizes[static_cast<int>(axis)]; }

protected:
    /// The group's own sizes, from those of its members.
    virtual LayoutSizes Measure(LayoutAxis axis) = 0;
    /// Places the members; the group's own size on that axis is final by now.
    virtual void Place(LayoutAxis axis) = 0;

    /// The own size less the padding.
    float InnerSize(LayoutAxis axis) const;
    /// Padding on both sides.
    float PaddingAlong(LayoutAxis axis) const;
    /// Where something of that size begins, from the left or from the top, by padding and alignment.
    float AlignedStart(LayoutAxis axis, float size) const;

    void OnEnable() override;
    void OnDisable() override;
    void OnRectChanged() override;

private:
    friend class LayoutRun;

    engine::Padding _padding;
    enum Alignment _alignment = Alignment::UpperLeft;

    std::array<LayoutSizes, 2> _sizes;
    engine::Padding _placedPadding;
    bool _isPaddingWatched = false;

    FIELDS(LayoutGroup, _padding, _alignment)
};

/// A row or a column.
class LinearLayout : public LayoutGroup {
public:
    float Spacing() const { return _spacing; }
    void SetSpacing(float spacing);
    /// Whether the members take the size that the group gives them, per axis. Others keep their own.
    bool ControlsSize(LayoutAxis axis) const {
        return axis == LayoutAxis::Horizontal ? _controlsWidth : _controlsHeight;
    }
    void SetControlsSize(bool width, bool height);
    /// Whether the members expand to share the spare space, per axis.
    bool ForcesExpand(LayoutAxis axis) const { return axis == LayoutAxis::Horizontal ? _expandsWidth : _expandsHeight; }
    void SetForcesExpand(bool width, bool height);

protected:
    explicit LinearLayout(LayoutAxis along) : _along(along) {}

    LayoutSizes Measure(LayoutAxis axis) override;
    void Place(LayoutAxis axis) override;

private:
    LayoutSizes SizesOf(const RectTransform& member, LayoutAxis axis) const;
    void PlaceAlong(const std::vector<RectTransform*>& members);
    void PlaceAcross(const std::vector<RectTransform*>& members);

    LayoutAxis _along;
    float _spacing = 0;
    bool _controlsWidth = false, _controlsHeight = false;
    bool _expandsWidth = false, _expandsHeight = false;

    FIELDS(LinearLayout, _spacing, _controlsWidth, _controlsHeight, _expandsWidth, _expandsHeight)
};

class HorizontalLayout final : public LinearLayout {
public:
    HorizontalLayout() : LinearLayout(LayoutAxis::Horizontal) {}
};
class VerticalLayout final : public LinearLayout {
public:
    VerticalLayout() : LinearLayout(LayoutAxis::Vertical) {}
};

/// Cells of one size, in rows from the upper left.
class GridLayout : public LayoutGroup {
public:
    Vector2 CellSize() const { return _cellSize; }
    void SetCellSize(Vector2 size);
    Vector2 Spacing() const { return _spacing; }
    void SetSpacing(Vector2 spacing);
    /// 0: as many as fit. Fixed rows count only while the columns are free.
    int Columns() const { return _columns; }
    void SetColumns(int columns);
    void SetRows(int rows);

protected:
    LayoutSizes Measure(LayoutAxis axis) override;
    void Place(LayoutAxis axis) override;

private:
    int ColumnsFor(int members) const;

    Vector2 _cellSize{100, 100};
    Vector2 _spacing;
    int _columns = 0;
    int _rows = 0;

    FIELDS(GridLayout, _cellSize, _spacing, _columns, _rows)
};

}  // namespace engine
