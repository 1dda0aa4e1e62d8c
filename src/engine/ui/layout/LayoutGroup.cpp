/*
 * Measures and places the children of rows, columns and grids. The setters store their value and
 * mark the layout dirty; Measure later derives the group's own sizes from its members, and Place
 * reads the group's final size and writes the members' rectangles. Widths have to be settled
 * before heights, because the number of rows in a grid can depend on its width. Positions count
 * from the left and from the top, with padding and alignment entering through AlignedStart. Groups
 * whose padding was handed out for writing share one list, which is checked for differences before
 * a layout pass.
 */
#include "engine/ui/layout/LayoutGroup.h"

#include "engine/core/StaticState.h"
#include "engine/data/Types.h"
#include "engine/ui/UiNode.h"
#include "engine/ui/layout/Layout.h"

#include <algorithm>

namespace engine {

// All groups.

/// Groups whose padding was handed out by reference, and so may have changed.
static StaticState<std::vector<Ref<LayoutGroup>>> watched;

// The first call enters the group in the watch list, and the flag keeps later calls from entering
// it again. The const overload doesn't watch, since it gives no write access.
Padding& LayoutGroup::Padding() {
    if (!std::exchange(_isPaddingWatched, true)) watched->push_back(this);
    return _padding;
}

void LayoutGroup::MarkChangedPaddings() {
    // Groups that are gone must leave the list first, because the loop below dereferences its
    // entries.
    std::erase_if(*watched, [](const Ref<LayoutGroup>& group) { return !group; });
    for (const Ref<LayoutGroup>& group : *watched)
        if (group->_padding != group->_placedPadding) group->MarkDirty();
}

void LayoutGroup::SetAlignment(enum Alignment alignment) {
    _alignment = alignment;
    MarkDirty();
}

void LayoutGroup::MarkDirty() { Layout::MarkDirty(Rect()); }

std::vector<RectTransform*> LayoutGroup::Members() const {
    std::vector<RectTransform*> members;
    members.reserve(GetTransform().Children().size());
    for (Transform* child : GetTransform().Children()) {
        auto* rect = dynamic_cast<RectTransform*>(child);
        // Whatever is skipped here takes up no gap and no grid cell, since the callers count
        // members and not children.
        if (rect && rect->Owner().IsActive() && !rect->Node().IsIgnoredByLayout) members.push_back(rect);
    }
    return members;
}

float LayoutGroup::PaddingAlong(LayoutAxis axis) const {
    return static_cast<float>(axis == LayoutAxis::Horizontal ? _padding.Horizontal() : _padding.Vertical());
}

float LayoutGroup::InnerSize(LayoutAxis axis) const {
    return Rect().Size()[static_cast<int>(axis)] - PaddingAlong(axis);
}

// Splits the free space by the alignment's fraction. With an inner width of 180, a left padding of
// 10, a size of 80 and a fraction of 0.5, the start is 10 + 100 * 0.5 = 60. The vertical fraction
// counts upwards, so it is reversed for a distance from the top. Content larger than the inner
// size makes the free space negative and runs past the inner area.
float LayoutGroup::AlignedStart(LayoutAxis axis, float size) const {
    const Vector2 fraction = FractionOf(_alignment);
    const float free = InnerSize(axis) - size;
    if (axis == LayoutAxis::Horizontal) return static_cast<float>(_padding.Left) + free * fraction.x;
    return static_cast<float>(_padding.Top) + free * (1 - fraction.y);
}

void LayoutGroup::OnEnable() {
    Rect().Node().LayoutGroup = this;
    MarkDirty();
}

void LayoutGroup::OnDisable() {
    MarkDirty();
    Rect().Node().LayoutGroup = nullptr;
}

void LayoutGroup::OnRectChanged() {
    const Vector2 placed = Rect().Node().InnerSize, size = Rect().Size();
    // A size that still equals the one kept in the node doesn't call for another layout.
    if (placed.x != size.x || placed.y != size.y) MarkDirty();
}

// Rows and columns.

void LinearLayout::SetSpacing(float spacing) {
    _spacing = spacing;
    MarkDirty();
}

void LinearLayout::SetControlsSize(bool width, bool height) {
    _controlsWidth = width;
    _controlsHeight = height;
    MarkDirty();
}

void LinearLayout::SetForcesExpand(bool width, bool height) {
    _expandsWidth = width;
    _expandsHeight = height;
    MarkDirty();
}

// Gives the sizes that measuring and placing both calculate with, so that they agree. A member
// that keeps its own size counts with its current size as minimum and preferred. The clamps turn
// unset values of -1 into 0 and keep Preferred from falling below Minimum, which the interpolation
// in PlaceAlong relies on.
LayoutSizes LinearLayout::SizesOf(const RectTransform& member, LayoutAxis axis) const {
    const int i = static_cast<int>(axis);
    LayoutSizes wish = member.Node().MeasuredSizes[i];
    if (!ControlsSize(axis)) wish = {member.Size()[i], member.Size()[i], 0};
    wish.Minimum = std::max(wish.Minimum, 0.0f);
    wish.Preferred = std::max(wish.Preferred, wish.Minimum);
    wish.Flexible = std::max(wish.Flexible, ForcesExpand(axis) ? 1.0f : 0.0f);
    return wish;
}

LayoutSizes LinearLayout::Measure(LayoutAxis axis) {
    const std::vector<RectTransform*> members = Members();
    LayoutSizes total{0, 0, 0};
    for (const RectTransform* member : members) {
        const LayoutSizes wish = SizesOf(*member, axis);
        // Along the row or column the members' sizes add up; across it the largest one decides.
        if (axis == _along) {
            total.Minimum += wish.Minimum;
            total.Preferred += wish.Preferred;
            total.Flexible += wish.Flexible;
        } else {
            total.Minimum = std::max(total.Minimum, wish.Minimum);
            total.Preferred = std::max(total.Preferred, wish.Preferred);
            total.Flexible = std::max(total.Flexible, wish.Flexible);
        }
    }
    float frame = PaddingAlong(axis);
    // The count is unsigned, so without the check for members, size() - 1 would wrap around to a
    // huge number.
    if (axis == _along && !members.empty()) frame += _spacing * static_cast<float>(members.size() - 1);
    total.Minimum += frame;
    total.Preferred += frame;
    return total;
}

void LinearLayout::Place(LayoutAxis axis) {
    if (axis == _along)
        PlaceAlong(Members());
    else
        PlaceAcross(Members());
}

// Gives each member a slot between its minimum and preferred size, plus its share of any spare
// room. Two members of minimum 50 and preferred 100 in a room of 150 are covered halfway, so each
// slot is 75. In a room of 260 with a flexible size of 1 each, the rest of 60 gives 30 per share.
void LinearLayout::PlaceAlong(const std::vector<RectTransform*>& members) {
    if (members.empty()) return;
    const int i = static_cast<int>(_along);
    LayoutSizes total{0, 0, 0};
    for (const RectTransform* member : members) {
        const LayoutSizes wish = SizesOf(*member, _along);
        total.Minimum += wish.Minimum;
        total.Preferred += wish.Preferred;
        total.Flexible += wish.Flexible;
    }
    const float gaps = _spacing * static_cast<float>(members.size() - 1);
    const float room = InnerSize(_along) - gaps;
    // How far the available space reaches from the minimum towards the preferred sizes, and what is left after that.
    const float covered = InverseLerp(total.Minimum, total.Preferred, room);
    const float rest = std::max(room - total.Preferred, 0.0f);
    const float perShare = total.Flexible > 0 ? rest / total.Flexible : 0;

    // Once spare room is shared out, the slots fill the inner size and alignment has nothing left
    // to shift. Otherwise the block of slots and gaps is aligned as a whole.
    float position =
        AlignedStart(_along, perShare > 0 ? InnerSize(_along) : Clamp(room, total.Minimum, total.Preferred) + gaps);
    for (RectTransform* member : members) {
        const LayoutSizes wish = SizesOf(*member, _along);
        const float slot = LerpUnclamped(wish.Minimum, wish.Preferred, covered) + perShare * wish.Flexible;
        const float size = ControlsSize(_along) ? slot : member->Size()[i];
        const Vector2 fraction = FractionOf(Alignment());
        // A member that keeps its own size may differ from its slot, and is then aligned within
        // it. For controlled members the difference is 0.
        const float inSlot = (slot - size) * (_along == LayoutAxis::Horizontal ? fraction.x : 1 - fraction.y);
        member->PlaceFromUpperLeft(_along, position + inSlot, size);
        position += slot + _spacing;
    }
}

void LinearLayout::PlaceAcross(const std::vector<RectTransform*>& members) {
    const LayoutAxis across = _along == LayoutAxis::Horizontal ? LayoutAxis::Vertical : LayoutAxis::Horizontal;
    const float inner = InnerSize(across);
    for (RectTransform* member : members) {
        const LayoutSizes wish = SizesOf(*member, across);
        // A flexible member may grow to the full inner size, others stop at their preferred size.
        // With an inner size of 120, a minimum of 40 and a preferred size of 80, that is 120 or
        // 80.
        const float size = ControlsSize(across) ? Clamp(inner, wish.Minimum, wish.Flexible > 0 ? inner : wish.Preferred)
                                                : member->Size()[static_cast<int>(across)];
        member->PlaceFromUpperLeft(across, AlignedStart(across, size), size);
    }
}

// Grids.

void GridLayout::SetCellSize(Vector2 size) {
    _cellSize = size;
    MarkDirty();
}

void GridLayout::SetSpacing(Vector2 spacing) {
    _spacing = spacing;
    MarkDirty();
}

void GridLayout::SetColumns(int columns) {
    _columns = columns;
    MarkDirty();
}

void GridLayout::SetRows(int rows) {
    _rows = rows;
    MarkDirty();
}

// The result is at least 1, so callers can divide by it. Fixed rows round up: 7 members in 3 rows
// need (7 + 2) / 3 = 3 columns. With both free, n cells have only n - 1 gaps, so one spacing is
// added to the width before dividing: (320 + 10) / 110 = 3 columns for cells of 100 and a spacing
// of 10.
int GridLayout::ColumnsFor(int members) const {
    if (_columns > 0) return _columns;
    if (_rows > 0) return std::max((members + _rows - 1) / _rows, 1);
    const float step = _cellSize.x + _spacing.x;
    if (step <= 0) return std::max(members, 1);
    // A sum that falls short of a whole cell by a rounding error counts as one.
    return std::max(FloorToInt((InnerSize(LayoutAxis::Horizontal) + _spacing.x) / step + 1e-4f), 1);
}

LayoutSizes GridLayout::Measure(LayoutAxis axis) {
    const int count = static_cast<int>(Members().size());
    const int i = static_cast<int>(axis);
    auto sizeOf = [&](int cells) {
        const float gaps = _spacing[i] * static_cast<float>(std::max(cells - 1, 0));
        return PaddingAlong(axis) + _cellSize[i] * static_cast<float>(cells) + gaps;
    };
    if (axis == LayoutAxis::Vertical) {
        // With free columns and rows this reads the group's current width, which is why widths
        // must be placed before heights are measured.
        const int columns = ColumnsFor(count);
        const float height = sizeOf((count + columns - 1) / columns);
        return {height, height, 0};
    }
    if (_columns > 0 || _rows > 0) return {sizeOf(ColumnsFor(count)), sizeOf(ColumnsFor(count)), 0};
    // With nothing fixed, one column is the minimum, and the preferred width aims at a square
    // number of cells: 7 members ask for 3 columns.
    return {sizeOf(1), sizeOf(CeilToInt(std::sqrt(static_cast<float>(count)))), 0};
}

void GridLayout::Place(LayoutAxis axis) {
    const std::vector<RectTransform*> members = Members();
    const int count = static_cast<int>(members.size());
    if (count == 0) return;
    const int i = static_cast<int>(axis);
    const int columns = ColumnsFor(count);
    // Fewer members than columns are aligned as the narrower block they fill, not as a full row.
    const int cells = axis == LayoutAxis::Horizontal ? std::min(columns, count) : (count + columns - 1) / columns;
    const float step = _cellSize[i] + _spacing[i];
    // Each step includes a gap, so the one after the last cell is taken off again.
    const float start = AlignedStart(axis, step * static_cast<float>(cells) - _spacing[i]);
    for (int n = 0; n < count; ++n) {
        const int cell = axis == LayoutAxis::Horizontal ? n % columns : n / columns;
        members[n]->PlaceFromUpperLeft(axis, start + step * static_cast<float>(cell), _cellSize[i]);
    }
}

REGISTER_TYPE(HorizontalLayout)
REGISTER_TYPE(VerticalLayout)
REGISTER_TYPE(GridLayout)

}  // namespace engine
