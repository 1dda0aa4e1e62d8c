/*
 * Tests the stage in which items arrive on a line and are sorted onto shelves. The tests carry
 * items off the line and back onto it, and check the progress, the button that completes the
 * stage, the stars, the belt and a bag that has been emptied.
 */
#include "game/level/stages/sorting/StuffLineBelt.h"
#include "play/stages/LevelPlayTest.h"

namespace game {
namespace {

using SortingTest = LevelPlayTest;

TEST_F(SortingTest, TheButtonFollowsTheLineAndMistakesCostStars) {
    StartLevel("DemoSorting");
    EXPECT_TRUE(Named<Stuff>("clock").IsSnapped());
    Stuff& jam = Named<Stuff>("jam");
    ASSERT_TRUE(ItemCarrier::CarryTo(jam, Named<GridShelf>("floor")));
    // The clock already has its place at the start, so the jam is one of four items still to be
    // sorted.
    EXPECT_EQ(Progress(), 0.25f);
    EXPECT_FALSE(jam.ShownAsInvalid()) << "nothing is judged while the line has items";

    Resume();
    EXPECT_EQ(Progress(), 0.25f);
    for (const char* name : {"cactus", "candle", "honey"}) {
        EXPECT_FALSE(Fingers::Find("Level/Complete"));
        ASSERT_TRUE(ItemCarrier::CarryToValidPlace(Named<Stuff>(name))) << name;
    }
    // With the last item off the line the places are judged, and the jam on the floor is a
    // mistake.
    EXPECT_TRUE(Named<Stuff>("jam").ShownAsInvalid());
    Fingers::Wait(0.4f);
    Fingers::Picture("stages/sorting mistake");

    Named<Stuff>("honey").InvokeLostEvent();
    EXPECT_FALSE(Fingers::Find("Level/Complete")) << "what falls out of the room comes back onto the line";
    Fingers::Wait(0.5f);
    ASSERT_TRUE(ItemCarrier::CarryToValidPlace(Named<Stuff>("honey")));
    LevelPlayer::TapButton("Level/Complete");
    // The jam was left where it is, which costs one of the three stars.
    EXPECT_EQ(Stars(), 2);
}

TEST_F(SortingTest, TheEmptyBeltLeavesAndComesBackForAnItem) {
    WithoutGraphics();
    StartLevel("DemoSorting");
    const engine::Transform& belt = Named<StuffLineBelt>("Belt").GetTransform();
    // A copy of the position, since the belt itself moves away.
    const engine::Vector3 home = belt.Position();
    LevelPlayer{}.DoStageWork();
    Fingers::Wait(1);
    EXPECT_GT(Distance(belt.Position(), home), 10);

    ASSERT_TRUE(ItemCarrier::CarryTo(Named<Stuff>("jam"), Named<GridShelf>("belt")));
    Fingers::Wait(1);
    // The belt has to be back exactly where it started, not just near it.
    EXPECT_EQ(belt.Position(), home);
}

TEST_F(SortingTest, AnEmptiedBagIsThrownAway) {
    WithoutGraphics();
    // The candle is all that the bag holds, so taking it out empties the bag.
    AddScene("Bag", R"([{"use": "rooms/Level", "children": [{"use": "showcase/rooms/Corner", "children": [
        {"name": "Sorting", "SortingStage": {"_stuffLine": "Line"}, "children": [
            {"name": "Line", "StuffLine": {}, "children": [
                {"name": "belt", "model": "showcase/surfaces/Line", "at": [0, 0.35, 0], "BoxCollider": {}, "GridShelf": {}},
                {"use": "items/Bowl", "name": "bag", "at": [0, 0.36, 0], "children": [
                    {"name": "inside", "BoxCollider": {"Size": [0.1, 0.1, 0.1]}, "PhysicsContainerShelf": {}, "children": [
                        {"use": "items/Candle", "name": "candle"}]}]}]}]}]}]}])");
    StartLevel("Bag");
    EXPECT_TRUE(Fingers::Find("bag"));
    ASSERT_TRUE(ItemCarrier::CarryTo(Named<Stuff>("candle"), Named<GridShelf>("floor")));
    EXPECT_FALSE(Fingers::Find("bag"));
    EXPECT_TRUE(Fingers::Find("Level/Complete"));
    // The bag is part of the scene, so the save has to remember that it was thrown away.
    Resume();
    EXPECT_FALSE(Fingers::Find("bag"));
}

}  // namespace
}  // namespace game
