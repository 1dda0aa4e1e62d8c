/*
 * Checks how a rectangle's place follows from anchors, pivot, position and size, and when
 * components hear of a new size. The first test sets the same rectangle in two ways, by position
 * and size and by its offsets, and expects both to agree. Others write to a parent and read the
 * notes which a small watching component leaves in a list shared by the whole file. The last ones
 * compare world corners before and after a rectangle is moved to another parent or copied.
 */
#include "engine/data/Types.h"
#include "engine/ui/UiTest.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

// Shared by all watchers and not owned by a test, so what one test leaves would reach the next if
// the fixture did not clear it.
std::vector<std::string> told;

/// Notes whose size has changed, and what it was told then.
class SizeWatcher : public Component {
protected:
    // Notes the width alone, cut to a whole number; a change of height would leave the same text.
    void OnRectChanged() override {
        told.push_back(Name() + " " + std::to_string(static_cast<int>(RectOf(*this).Width())));
    }
};
REGISTER_TYPE(SizeWatcher)

class RectTransformTest : public UiTest {
protected:
    void SetUp() override {
        UiTest::SetUp();
        told.clear();
    }
};

TEST_F(RectTransformTest, PlaceFollowsFromAnchorsPivotPositionAndSize) {
    RectTransform& parent = Box("parent", 100, 200, 400, 300);
    struct {
        const char* what;
        // The size delta is added to the span between the anchors. For "fills" that span is the
        // parent's 400 x 300, so -20 gives 380 x 280; where both anchors meet, it is the size
        // itself.
        Vector2 anchorMin, anchorMax, pivot, position, sizeDelta;
        Rect worldArea;
        Vector2 offsetMin, offsetMax;
    } const cases[] = {
        {"centre", {.5f, .5f}, {.5f, .5f}, {.5f, .5f}, {0, 0}, {100, 50}, {250, 325, 100, 50}, {-50, -25}, {50, 25}},
        {"upper right", {1, 1}, {1, 1}, {1, 1}, {-10, -20}, {100, 50}, {390, 430, 100, 50}, {-110, -70}, {-10, -20}},
        {"fills", {0, 0}, {1, 1}, {.5f, .5f}, {0, 0}, {-20, -20}, {110, 210, 380, 280}, {10, 10}, {-10, -10}},
        {"top bar", {0, 1}, {1, 1}, {0, 1}, {0, 0}, {0, 60}, {100, 440, 400, 60}, {0, -60}, {0, 0}},
        {"half, pivot left", {0, 0}, {.5f, 1}, {0, .5f}, {5, 0}, {-10, 0}, {105, 200, 190, 300}, {5, 0}, {-5, 0}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        RectTransform& rect = RectTransform::New("rect", parent.Owner());
        rect.SetAnchors(c.anchorMin, c.anchorMax);
        rect.SetPivot(c.pivot);
        rect.SetAnchoredPosition(c.position);
        rect.SetSizeDelta(c.sizeDelta);
        // Corner 0 is the lower left and corner 2 the upper right. For the second case the
        // parent's upper right is (500, 500); 10 and 20 inwards and 100 x 50 back gives (390,
        // 430).
        EXPECT_EQ(rect.WorldCorners()[0], Vector3(c.worldArea.x, c.worldArea.y, 0));
        EXPECT_EQ(rect.WorldCorners()[2], Vector3(c.worldArea.Max().x, c.worldArea.Max().y, 0));
        EXPECT_EQ(rect.OffsetMin(), c.offsetMin);
        EXPECT_EQ(rect.OffsetMax(), c.offsetMax);

        RectTransform& byOffsets = RectTransform::New("same", parent.Owner());
        byOffsets.SetPivot(c.pivot);
        byOffsets.SetAnchors(c.anchorMin, c.anchorMax);
        // The offsets are written one after the other, so setting the lower one must leave the
        // upper edge where it is. Position and size then have to come out as in the first
        // rectangle.
        byOffsets.SetOffsetMax(c.offsetMax);
        byOffsets.SetOffsetMin(c.offsetMin);
        EXPECT_EQ(byOffsets.AnchoredPosition(), c.position);
        EXPECT_EQ(byOffsets.SizeDelta(), c.sizeDelta);
    }
}

TEST_F(RectTransformTest, SizesAreToldInsideTheWriteParentsFirst) {
    RectTransform& outer = Box("outer", 0, 0, 400, 300);
    RectTransform& inner = RectTransform::New("inner", outer.Owner());
    RectTransform& fixed = Box("fixed", 0, 0, 10, 10, &outer);
    inner.Fill(50);
    // The watchers come after the boxes have their sizes, so the first note belongs to the write
    // below.
    for (RectTransform* rect : {&outer, &inner, &fixed}) rect->Owner().Add<SizeWatcher>();

    // No frame runs before the check, so the notes must be made within this call. The inner one
    // keeps 50 from every edge and goes to 400; the fixed one keeps its size and hears nothing.
    outer.SetSize({500, 300});
    EXPECT_THAT(told, testing::ElementsAre("outer 500", "inner 400"));
    told.clear();
    // Moving without resizing is not a change of size.
    outer.SetAnchoredPosition({7, 7});
    EXPECT_THAT(told, testing::IsEmpty());

    outer.Owner().SetActive(false);
    // An inactive branch hears nothing, but the new size is kept and told on activation, again
    // with the parent first.
    outer.SetSize({600, 300});
    EXPECT_THAT(told, testing::IsEmpty());
    outer.Owner().SetActive(true);
    EXPECT_THAT(told, testing::ElementsAre("outer 600", "inner 500"));
}

TEST_F(RectTransformTest, KeepsItsPlaceWhenMovedBelowAnotherOrHungElsewhere) {
    RectTransform& left = Box("left", 0, 0, 200, 200);
    RectTransform& right = Box("right", 500, 100, 300, 300);
    RectTransform& rect = Box("rect", 20, 30, 50, 50, &left);
    const Vector3 corner = rect.WorldCorners()[0];
    rect.SetParent(&right);
    EXPECT_EQ(rect.WorldCorners()[0], corner);
    // The anchors move to the parent's upper right corner, so the position has to be worked out
    // anew for the corner to stay.
    rect.SetAnchorsInPlace({1, 1}, {1, 1});
    EXPECT_EQ(rect.WorldCorners()[0], corner);
    rect.AttachToRight(10, 80);
    // Corner 3 is the lower right. The parent ends at 500 + 300, and 10 less is 790.
    EXPECT_EQ(rect.WorldCorners()[3].x, 790);
    EXPECT_EQ(rect.Width(), 80);
}

TEST_F(RectTransformTest, CopiesStandWhereTheirSourceStood) {
    RectTransform& source = Box("source", 20, 30, 50, 60);
    auto& copy = dynamic_cast<RectTransform&>(Clone(source.Owner(), &canvas->Owner()).GetTransform());
    EXPECT_EQ(copy.WorldCorners(), source.WorldCorners());
    // The copy has the source's parent, so 20 + 5 is its new left edge, and moving it shows that
    // its place can still be changed.
    copy.SetAnchoredPosition(copy.AnchoredPosition() + Vector2{5, 0});
    EXPECT_EQ(copy.WorldCorners()[0].x, 25);
}

}  // namespace
}  // namespace engine
