/*
 * Checks the line that leads from a floating mug to a free spot on its target shelf, the table.
 * The fixture passes the spot found by the mug's target places to a clone of the hint prefab and
 * steps the engine once, so a test starts with the line already drawn. From there the tests move,
 * drag and drop the mug and read the points back, which are empty while the hint is hidden.
 */
#include "game/level/items/hints/StuffHint.h"

#include "engine/assets/Resources.h"
#include "game/level/items/ItemsTest.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"

namespace game {
namespace {

/// A line from a mug that floats in the air to the table.
class StuffHintTest : public ItemsTest {
protected:
    void SetUp() override {
        ItemsTest::SetUp();
        mug = &MakeItem("mug", {3, 3, 0});
        mug->TargetPlaces().AddTargetShelf(table);
        hint = &Clone(*engine::Resources::Load<SceneObject>("StuffHint"));
        hint->Get<StuffHint>()->ShowHint(*mug, table->GetTransform(),
                                         mug->TargetPlaces().FindValidSnap(*mug, true, true));
        engine::Engine::Step(0.01f);
    }
    std::vector<Vector3> Line() const { return hint->Get<engine::LineRenderer>()->Points; }
    Vector2 OnScreen(const Vector3& point) const { return camera->WorldToScreen(point).XY(); }

    Stuff* mug = nullptr;
    engine::Ref<SceneObject> hint;
};

TEST_F(StuffHintTest, LeadsFromTheItemToItsPlace) {
    ASSERT_EQ(Line().size(), 10u);
    EXPECT_LT(Distance(OnScreen(Line().front()), OnScreen(mug->GetVisibleBounds().Center)), 1);
    const Vector2 end = OnScreen(Line().back());
    EXPECT_LT(Distance(end, OnScreen(table->GetTransform().Position())), 200) << "somewhere on the table";
    for (const Vector3& point : Line())
        EXPECT_NEAR(camera->WorldToScreen(point).z, 0, 1e-3f) << "in front of everything in the room";
    EXPECT_TRUE(mug->HintIsShownRightNow);

    // The start of the line is taken anew from the mug, so a single step after a jump is enough.
    mug->GetTransform().SetPosition({-3, 3, 0});
    engine::Engine::Step(0.01f);
    EXPECT_LT(Distance(OnScreen(Line().front()), OnScreen(mug->GetVisibleBounds().Center)), 1);
}

TEST_F(StuffHintTest, StepsAsideWhileTheItemShowsItselfThere) {
    DragTo(*mug, {0, 1, 1});
    EXPECT_TRUE(Line().empty());
    DragTo(*mug, {9, 0, 0});
    EXPECT_FALSE(Line().empty()) << "it has left again";
    DragTo(*mug, {0, 1, 1});
    // Dropping the mug does not end the hint. The line stays hidden until the mug is shown as
    // invalid, which brings it back, or is found to be valid, which destroys the hint.
    mug->StopDrag();
    engine::Engine::Steps(2);
    ASSERT_TRUE(hint) << "nobody has said yet that the item is right there";
    EXPECT_TRUE(Line().empty());
    mug->ShowAsInvalid();
    engine::Engine::Steps(2);
    EXPECT_FALSE(Line().empty()) << "the right spot is elsewhere on the table";
    mug->ShowAsValid();
    mug->CalculateIsOnValidPlace();
    engine::Engine::Steps(2);
    EXPECT_FALSE(hint);
    EXPECT_FALSE(mug->HintIsShownRightNow);
}

}  // namespace
}  // namespace game
