/*
 * Lays out children in a table of columns and rows, handling one axis at a time. `Measure` derives
 * the row count and reports the total size; `Place` measures the tracks again, shares out the real
 * space and positions each child in its cell. `Place` relies on the row count that `Measure`
 * stored, so `Measure` must run first whenever the children or the column count change.
 */
#include "devconsole/widgets/containers/ColumnsLayout.h"

#include "engine/core/Errors.h"
#include "engine/data/Types.h"
#include "engine/maths/Numbers.h"
#include "engine/maths/Vector.h"
#include "engine/ui/layout/Alignment.h"
#include "engine/ui/layout/Layout.h"

namespace devconsole {

using engine::LayoutAxis;
using engine::LayoutSizes;

static LayoutSizes Sum(const std::vector<LayoutSizes>& tracks) {
    LayoutSizes sum{0, 0, 0};
    for (const LayoutSizes& track : tracks)
        sum = {sum.Minimum + track.Minimum, sum.Preferred + track.Preferred, sum.Flexible + track.Flexible};
    return sum;
}

void ColumnsLayout::SetControlsSize(bool width, bool height) {
    Set(_controlChildWidth, width);
    Set(_controlChildHeight, height);
}

void ColumnsLayout::SetForcesExpand(bool width, bool height) {
    Set(_expandChildWidth, width);
    Set(_expandChildHeight, height);
}

// By rows with 3 columns, child 4 lands in column 1, row 1. By columns with 2 rows, child 5 lands
// in column 2, row 1.
int ColumnsLayout::TrackOf(int childIndex, LayoutAxis axis) const {
    const bool wantsColumn = axis == LayoutAxis::Horizontal;
    switch (_fillMode) {
        case ColumnsLayoutFillMode::ByRows:
            return wantsColumn ? childIndex % ColumnsCount() : childIndex / ColumnsCount();
        case ColumnsLayoutFillMode::ByColumns: return wantsColumn ? childIndex / _rowsCount : childIndex % _rowsCount;
    }
    throw engine::NotImplemented(engine::NameOf(_fillMode));
}

LayoutSizes ColumnsLayout::SizeOf(const engine::RectTransform& child, LayoutAxis axis) const {
    const float current = child.Size()[static_cast<int>(axis)];
    const LayoutSizes wish =
        ControlsSize(axis) ? engine::Layout::SizesOf(child, axis) : LayoutSizes{current, current, 0};
    // Sizes can be -1 for "not set", so negatives become 0 before they are compared or summed.
    // Forced expansion lifts the share to at least 1; a share of 3 stays 3.
    return {std::max(wish.Minimum, 0.0f), std::max(wish.Preferred, 0.0f),
            std::max(wish.Flexible, ForcesExpand(axis) ? 1.0f : 0.0f)};
}

std::vector<LayoutSizes> ColumnsLayout::MeasureTracks(LayoutAxis axis) const {
    std::vector<LayoutSizes> tracks(axis == LayoutAxis::Horizontal ? ColumnsCount() : _rowsCount, {0, 0, 0});
    int index = 0;
    for (const engine::RectTransform* child : Members()) {
        LayoutSizes& track = tracks[TrackOf(index++, axis)];
        const LayoutSizes size = SizeOf(*child, axis);
        track = {std::max(track.Minimum, size.Minimum), std::max(track.Preferred, size.Preferred),
                 std::max(track.Flexible, size.Flexible)};
    }
    return tracks;
}

float ColumnsLayout::GapsBetween(std::size_t tracks) const {
    return tracks > 1 ? _spacing * static_cast<float>(tracks - 1) : 0;
}

LayoutSizes ColumnsLayout::Measure(LayoutAxis axis) {
    // Rounds up: 7 children in 3 columns need (7 + 2) / 3 = 3 rows. This comes before
    // `MeasureTracks`, which uses the count as array size and divisor. Without children it is 0,
    // but then no child is looked up.
    _rowsCount = (static_cast<int>(Members().size()) + ColumnsCount() - 1) / ColumnsCount();
    const std::vector<LayoutSizes> tracks = MeasureTracks(axis);
    const LayoutSizes sum = Sum(tracks);
    const float fixed = PaddingAlong(axis) + GapsBetween(tracks.size());
    // Flexible is a weight and not a length, so padding and gaps are not added to it. Three
    // columns of 100 with spacing 10 and padding 10 in total prefer 330.
    return {sum.Minimum + fixed, sum.Preferred + fixed, sum.Flexible};
}

void ColumnsLayout::Place(LayoutAxis axis) {
    const std::vector<LayoutSizes> tracks = MeasureTracks(axis);
    const LayoutSizes sum = Sum(tracks);
    const float gaps = GapsBetween(tracks.size());
    const float available = InnerSize(axis) - gaps;
    // Between the two sums, all tracks grow in step: with sums 100 and 200 and 150 available, each
    // gets half of its own way from minimum to preferred.
    const float towardsPreferred = engine::InverseLerp(sum.Minimum, sum.Preferred, available);
    // Only space beyond the preferred sum is shared: 300 available, 200 preferred and a total
    // weight of 2 give 50 per unit of weight.
    const float flexUnit = sum.Flexible > 0 ? std::max(available - sum.Preferred, 0.0f) / sum.Flexible : 0;
    const engine::Vector2 fractions = engine::FractionOf(Alignment());
    const float alignment = axis == LayoutAxis::Horizontal ? fractions.x : 1 - fractions.y;

    std::vector<float> starts, sizes;
    // With a flexible track the table takes all the space; otherwise only its preferred size at
    // most, and the rest is left for alignment.
    float position = AlignedStart(axis, gaps + (sum.Flexible > 0 ? available : std::min(available, sum.Preferred)));
    for (const LayoutSizes& track : tracks) {
        starts.push_back(position);
        sizes.push_back(engine::Lerp(track.Minimum, track.Preferred, towardsPreferred) + flexUnit * track.Flexible);
        position += sizes.back() + _spacing;
    }

    int index = 0;
    for (engine::RectTransform* child : Members()) {
        const int track = TrackOf(index++, axis);
        const LayoutSizes wish = SizeOf(*child, axis);
        const float cell = sizes[track];
        // A child with a flexible share fills its cell if the group controls its size; others stop
        // at their preferred size. In a cell of 120, a child preferring 80 gets 80, and centring
        // shifts it by 20. Without size control, minimum and preferred are both the current size,
        // so that is kept.
        const float size =
            engine::Clamp(cell, wish.Minimum, wish.Flexible > 0 && ControlsSize(axis) ? cell : wish.Preferred);
        child->PlaceFromUpperLeft(axis, starts[track] + (cell - size) * alignment, size);
    }
}

REGISTER_TYPE(ColumnsLayout)

}  // namespace devconsole
