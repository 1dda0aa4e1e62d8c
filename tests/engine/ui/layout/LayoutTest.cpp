/*
 * Checks how rows, columns, grids and fitters size and place their children. The tests build a
 * group from boxes, run the layout and compare where each child begins and how long it is with
 * numbers worked out by hand. Some run the layout directly, others through an engine step, which
 * shows that changes are picked up before a frame ends. The helpers measure from the left and from
 * the top, whereas the rectangles themselves have y growing upwards.
 */
#include "engine/data/Types.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/LayoutElement.h"
#include "engine/ui/layout/LayoutFitter.h"
#include "engine/ui/layout/LayoutGroup.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::Pair;

class LayoutTest : public UiTest {
protected:
    /// Where each child begins, from the left or from the top, and how long it is.
    static std::vector<std::pair<float, float>> Spans(const RectTransform& parent, LayoutAxis axis) {
        std::vector<std::pair<float, float>> spans;
        for (Transform* child : parent.Children()) {
            // The cast throws if a child has no rectangle, which ends the test instead of skipping
            // that child.
            const Bounds bounds = dynamic_cast<RectTransform&>(*child).BoundsInParent();
            const Rect area = parent.Rect();
            // Both starts are counted from the edge where a layout begins. For the vertical axis
            // that is the distance between the two upper edges, so a child that sticks out at the
            // top has a negative start.
            spans.emplace_back(axis == LayoutAxis::Horizontal ? bounds.Min().x - area.x : area.Max().y - bounds.Max().y,
                               bounds.Size[static_cast<int>(axis)]);
        }
        return spans;
    }

    RectTransform& Member(RectTransform& group, LayoutSizes width, LayoutSizes height = {}) {
        // 40 x 30 is the member's own size, which shows in the results where the group does not
        // control sizes. The three wishes go to the layout element; -1 stands for no wish.
        RectTransform& rect = Box("member", 0, 0, 40, 30, &group);
        auto& element = rect.Owner().Add<LayoutElement>();
        element.SetMinimum({width.Minimum, height.Minimum});
        element.SetPreferred({width.Preferred, height.Preferred});
        element.SetFlexible({width.Flexible, height.Flexible});
        return rect;
    }
};

// With padding and spacing taken off, 200 leaves 170. The minimums need 100 and the preferred
// sizes 240, so each member gets half of what it lacks: 75 and 95. At 400 there are 370, and the
// 130 beyond the preferred sizes go to the flexible member, or 65 to each when all expand. At 100
// the members keep their minimums and stick out.
TEST_F(LayoutTest, RowsShareTheirRoomByMinimumThenPreferredThenFlexible) {
    struct {
        const char* what;
        float width;
        bool controls, expands;
        Alignment alignment;
        std::vector<std::pair<float, float>> spans;
    } const cases[] = {
        {"less than all minimums", 100, true, false, Alignment::UpperLeft, {{10, 50}, {70, 50}}},
        {"half way to the preferred sizes", 200, true, false, Alignment::UpperLeft, {{10, 75}, {95, 95}}},
        {"more than enough", 400, true, false, Alignment::UpperLeft, {{10, 100}, {120, 270}}},
        {"shared by all", 400, true, true, Alignment::UpperLeft, {{10, 165}, {185, 205}}},
        {"own sizes", 400, false, false, Alignment::UpperCenter, {{155, 40}, {205, 40}}},
        {"own sizes in equal slots", 400, false, true, Alignment::UpperRight, {{155, 40}, {350, 40}}},
    };
    // Own sizes are placed by the alignment. Centred, 90 of 380 are used, so the row begins at 10
    // + 145. With expansion the two slots are 185 wide and each member stands at the right end of
    // its slot: 10 + 185 - 40 is 155.
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        RectTransform& row = Box("row", 0, 0, c.width, 100);
        auto& layout = row.Owner().Add<HorizontalLayout>();
        layout.Padding() = {.Left = 10, .Right = 10, .Top = 0, .Bottom = 0};
        layout.SetSpacing(10);
        layout.SetControlsSize(c.controls, false);
        layout.SetForcesExpand(c.expands, false);
        layout.SetAlignment(c.alignment);
        // When the row forces expansion, the members state no flexible size of their own, so the
        // sharing comes from the row alone.
        Member(row, {50, 100, c.expands ? -1.0f : 0.0f});
        Member(row, {50, 140, c.expands ? -1.0f : 1.0f});
        // Works off the waiting layouts at once, without a frame.
        Layout::UpdateAll();
        EXPECT_EQ(Spans(row, LayoutAxis::Horizontal), c.spans);
    }
}

TEST_F(LayoutTest, AcrossARowEachMemberIsAsHighAsItLikes) {
    struct {
        LayoutSizes wish;
        std::pair<float, float> span;
    } const cases[] = {
        {{20, 60, 0}, {20, 60}},      // preferred, in the middle
        {{20, 60, 1}, {0, 100}},      // flexible: all there is
        {{130, 150, 0}, {-15, 130}},  // more than there is: its minimum
        {{80, -1, 0}, {10, 80}},
    };
    // The row is 100 high and has no padding. A member 60 high leaves 40, so it begins at 20; one
    // that needs at least 130 begins at -15 and sticks out equally at both ends. Without a
    // preferred height the minimum of 80 counts.
    RectTransform& row = Box("row", 0, 0, 400, 100);
    auto& layout = row.Owner().Add<HorizontalLayout>();
    layout.SetControlsSize(true, true);
    layout.SetAlignment(Alignment::MiddleLeft);
    for (const auto& c : cases) Member(row, {10, 10, 0}, c.wish);
    Layout::UpdateAll();
    for (std::size_t i = 0; i < std::size(cases); ++i)
        EXPECT_EQ(Spans(row, LayoutAxis::Vertical)[i], cases[i].span) << i;
}

TEST_F(LayoutTest, GridsFillRowsFromTheUpperLeft) {
    struct {
        float width;
        // Zero leaves the number open. With both at zero, the width decides how many columns fit.
        int columns, rows;
        std::vector<std::pair<float, float>> across, down;
    } const cases[] = {
        {430,
         0,
         0,
         {{0, 100}, {110, 100}, {220, 100}, {330, 100}, {0, 100}},
         {{0, 50}, {0, 50}, {0, 50}, {0, 50}, {70, 50}}},
        {429,
         0,
         0,
         {{0, 100}, {110, 100}, {220, 100}, {0, 100}, {110, 100}},
         {{0, 50}, {0, 50}, {0, 50}, {70, 50}, {70, 50}}},
        {50,
         0,
         0,
         {{0, 100}, {0, 100}, {0, 100}, {0, 100}, {0, 100}},
         {{0, 50}, {70, 50}, {140, 50}, {210, 50}, {280, 50}}},
        {430,
         2,
         0,
         {{0, 100}, {110, 100}, {0, 100}, {110, 100}, {0, 100}},
         {{0, 50}, {0, 50}, {70, 50}, {70, 50}, {140, 50}}},
        {430,
         0,
         2,
         {{0, 100}, {110, 100}, {220, 100}, {0, 100}, {110, 100}},
         {{0, 50}, {0, 50}, {0, 50}, {70, 50}, {70, 50}}},
    };
    // Four cells and three gaps need exactly 430, so at 429 only three fit, and at 50 there is
    // still one column. Two fixed rows for five cells make three columns. Rows begin 70 apart, 50
    // for the cell and 20 for the gap.
    for (const auto& c : cases) {
        RectTransform& grid = Box("grid", 0, 0, c.width, 300);
        auto& layout = grid.Owner().Add<GridLayout>();
        layout.SetCellSize({100, 50});
        layout.SetSpacing({10, 20});
        layout.SetColumns(c.columns);
        layout.SetRows(c.rows);
        // The cells begin as 1 x 1, so the sizes compared below come from the grid.
        for (int i = 0; i < 5; ++i) Box("cell", 0, 0, 1, 1, &grid);
        Layout::UpdateAll();
        EXPECT_EQ(Spans(grid, LayoutAxis::Horizontal), c.across) << c.width;
        EXPECT_EQ(Spans(grid, LayoutAxis::Vertical), c.down) << c.width;
    }
}

TEST_F(LayoutTest, FollowsWhateverChangesBeforeTheFrameIsDrawn) {
    RectTransform& column = Box("column", 0, 0, 100, 0);
    auto& layout = column.Owner().Add<VerticalLayout>();
    // The fitter takes its height from what the column prefers, so the column's height shows
    // whether the layout has noticed a change.
    column.Owner().Add<SizeFitter>().SetRules(SizeFitter::Rule::Free, SizeFitter::Rule::Preferred);
    RectTransform* members[] = {&Box("a", 0, 0, 50, 20, &column), &Box("b", 0, 0, 50, 30, &column),
                                &Box("c", 0, 0, 50, 40, &column)};
    // Makes one change, runs one frame and returns the new height. The changes add up from call to
    // call, so their order matters.
    auto heightAfter = [&](auto&& change) {
        change();
        Engine::Step(0.01f);
        return column.Height();
    };
    EXPECT_EQ(heightAfter([] {}), 90);
    EXPECT_EQ(heightAfter([&] { members[1]->Owner().SetActive(false); }), 60);
    // The padding is written through a reference, with no setter to announce it, and must still
    // count in the same frame.
    EXPECT_EQ(heightAfter([&] { layout.Padding().Top = 5; }), 65);
    EXPECT_EQ(heightAfter([&] { members[0]->SetHeight(120); }), 165);
    EXPECT_EQ(heightAfter([&] { members[2]->Owner().Add<LayoutElement>().SetIgnored(true); }), 125);
    // From here on members[0] points to a destroyed object and must not be used. The other two are
    // hidden or ignored, so the padding of 5 is all that is left.
    EXPECT_EQ(heightAfter([&] { DestroyNow(&members[0]->Owner()); }), 5);
    EXPECT_EQ(heightAfter([&] { members[1]->Owner().SetActive(true); }), 35);

    // Frames in which nothing changes must not place anything again.
    const auto placed = Layout::PlaceCount();
    Engine::Steps(5);
    EXPECT_EQ(Layout::PlaceCount(), placed);
}

/// Keeps its cells square, as wide as the grid allows.
class SquareCells : public Component {
protected:
    // Changes the grid while a layout is giving it its width. It needs a GridLayout on the same
    // object, since the result of Get is used unchecked.
    void OnRectChanged() override { Get<GridLayout>()->SetCellSize(Vector2::One * (RectOf(*this).Width() / 4)); }
};
REGISTER_TYPE(SquareCells)

TEST_F(LayoutTest, WhatHooksChangeIsLaidOutInTheSameCall) {
    RectTransform& outer = Box("outer", 0, 0, 400, 100);
    outer.Owner().Add<HorizontalLayout>().SetControlsSize(true, true);
    RectTransform& grid = Box("grid", 0, 0, 10, 10, &outer);
    grid.Owner().Add<GridLayout>();
    grid.Owner().Add<SquareCells>();
    // Being flexible both ways, the grid takes the whole of the outer row in place of its own 10 x
    // 10.
    grid.Owner().Add<LayoutElement>().SetFlexible({1, 1});
    RectTransform& cell = Box("cell", 0, 0, 1, 1, &grid);
    // The row widens the grid to 400, the hook then sets cells of 100, and the grid has to place
    // its cell with that size before the call returns. A width of 800 gives 200 in the same way.
    Layout::Rebuild(outer);
    EXPECT_EQ(cell.Size(), Vector2(100, 100));
    outer.SetWidth(800);
    Layout::Rebuild(outer);
    EXPECT_EQ(cell.Size(), Vector2(200, 200));
}

TEST_F(LayoutTest, CoversTheParentWithoutDistortion) {
    RectTransform& parent = Box("parent", 0, 0, 200, 100);
    RectTransform& picture = RectTransform::New("picture", parent.Owner());
    auto& fitter = picture.Owner().Add<AspectFitter>();
    fitter.SetRatio(1);
    Layout::UpdateAll();
    // The longer side of the parent decides: 200 x 100 needs a square of 200 to be covered, and
    // 200 x 400 one of 400.
    EXPECT_EQ(picture.Size(), Vector2(200, 200));
    parent.SetSize({200, 400});
    Layout::UpdateAll();
    EXPECT_EQ(picture.Size(), Vector2(400, 400));
    // A ratio of 0 gives no usable shape, so the last size stays.
    fitter.SetRatio(0);
    Layout::UpdateAll();
    EXPECT_EQ(picture.Size(), Vector2(400, 400));
}

}  // namespace
}  // namespace engine
