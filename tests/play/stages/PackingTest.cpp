/*
 * Tests the stage in which old items are packed into boxes and old furniture is removed
 * afterwards. Items are dragged with simulated fingers or packed through a debug call, and the
 * tests then check the boxes, the progress, the floor's grid and the active room. Several tests
 * restart the game with Resume to see what the save has kept. Objects have to be looked up by name
 * again after that, because the level is loaded anew.
 */
#include "play/stages/LevelPlayTest.h"

namespace game {
namespace {

using testing::IsEmpty;

/// The demo level has two books for the book box, a teddy for the toy box, and two old armchairs.
class PackingTest : public LevelPlayTest {
protected:
    // Also true for an item that lies in the wrong box, so it doesn't tell whether the item
    // belongs there.
    static bool Pack(const char* item, const char* box) {
        return ItemCarrier::CarryTo(Named<Stuff>(item), Named<PackBox>(box));
    }
    /// A hall and a study, each with a mug to pack and an armchair to remove.
    void StartTwoRooms() {
        WithoutGraphics();
        // The scene is kept by the test and added to the content at each start, so it is still
        // there after Resume. Each box names the node whose items it has to take, and the stage
        // names the old things of both rooms.
        AddScene("TwoRooms", R"([{"use": "rooms/Level", "children": [
        {"name": "Packing", "PackingStage": {"contentNodes": ["Hall/Old", "Study/Old"]}},
        {"use": "rooms/TwoRoomButtons"},
        {"use": "showcase/rooms/Corner", "name": "Hall", "children": [{"name": "Old", "children": [
            {"use": "stages/PackBox", "name": "hall box", "PackBox": {"contentContainer": "for hall"}},
            {"name": "for hall", "children": [{"use": "items/Mug", "name": "hall mug", "at": [-2, 0, 2]}]},
            {"use": "furniture/old/SaggingArmchair", "name": "hall chair", "at": [3, 0, 3]}]}]},
        {"use": "showcase/rooms/Corner", "name": "Study", "children": [{"name": "Old", "children": [
            {"use": "stages/PackBox", "name": "study box", "PackBox": {"contentContainer": "for study"}},
            {"name": "for study", "children": [{"use": "items/Mug", "name": "study mug"}]},
            {"use": "furniture/old/SaggingArmchair", "name": "study chair", "at": [3, 0, 3]}]}]}]}])");
        StartLevel("TwoRooms");
        ASSERT_TRUE(IsIn("Hall"));
    }
    static bool IsIn(const char* room) { return Level::Current()->ActiveRoom()->Name() == room; }
};

TEST_F(PackingTest, BoxesFillCloseAndLeaveThenTheFurnitureGoes) {
    StartLevel("DemoLevel");
    PackBox& books = Named<PackBox>("book box");
    Fingers::Wait(1.6f);
    Fingers::Picture("stages/packing 1 start");
    ItemCarrier::Tap(books.Owner());
    EXPECT_FALSE(books.AllCoversAreClosed()) << "it isn't full";

    ASSERT_TRUE(Pack("old atlas", "book box"));
    // Two books, a teddy and two boxes make five steps, of which the first book is one. Both books
    // and the removed book box make the 3/5 below.
    EXPECT_FLOAT_EQ(Progress(), 1 / 5.0f);
    ASSERT_TRUE(Pack("old novel", "book box"));
    Fingers::Wait(0.6f);
    Fingers::Picture("stages/packing 2 covers");
    Fingers::Wait(1);
    // Tapping again while the box is being closed must neither stop it nor count twice.
    for (int impatience = 0; impatience < 3; ++impatience) ItemCarrier::Tap(books.Owner());
    Fingers::Wait(0.5f);
    Fingers::Picture("stages/packing 3 tape");
    ASSERT_TRUE(Fingers::WaitUntil([&] { return books.IsPackedAndRemoved; }));
    EXPECT_FLOAT_EQ(Progress(), 3 / 5.0f);

    RemovableFurniture& armchair = Named<RemovableFurniture>("old armchair");
    EXPECT_FALSE(armchair.CanBeTapped()) << "a box is left";
    ASSERT_TRUE(Pack("old teddy", "toy box"));
    Fingers::Wait(1.8f);
    ASSERT_TRUE(ItemCarrier::Tap(engine::FindFirst<Pin>()->Owner()));
    ASSERT_TRUE(Fingers::WaitUntil([&] { return armchair.CanBeTapped(); }));
    // The furniture is counted on its own, from 0 again, so each of the two armchairs is worth a
    // half.
    EXPECT_EQ(Progress(), 0);
    Fingers::Wait(1.2f);
    // The point is found once, before the first tap, because the armchair may no longer be there
    // to be found for the second.
    const engine::Vector2 point = *ItemCarrier::FindTouchPoint(armchair.Owner());
    for (int impatience = 0; impatience < 2; ++impatience) Fingers::Tap(point);
    Fingers::Wait(1);
    EXPECT_EQ(Progress(), 0.5f) << "two taps remove it once";
    ItemCarrier::Tap(Named<RemovableFurniture>("old seat").Owner());
    ASSERT_TRUE(Fingers::WaitUntil([] { return StageName() == "floor_walls"; }));
    EXPECT_FALSE(Named<GridShelf>("floor").Grid()->HasOccupiedCells());
    // Each step has to be reported exactly once. The quotes around first_object keep longer names
    // that contain it from being counted.
    for (const char* step : {"first_room", "\"first_object\"", "finish_first_packing", "floor_walls_second_obj"})
        EXPECT_EQ(Reported(step), 1) << step;
}

TEST_F(PackingTest, AWrongItemLiesOnTopAndBlocksTheBox) {
    StartLevel("DemoLevel");
    ASSERT_TRUE(Pack("old teddy", "book box"));
    EXPECT_TRUE(Named<Stuff>("old teddy").ShownAsInvalid());
    EXPECT_TRUE(Fingers::Find("InvalidStuffBadge"));
    Fingers::Picture("stages/packing 4 wrong box");
    // The atlas belongs in this box, but the teddy on top keeps it out until it is moved to its
    // own box.
    EXPECT_FALSE(Named<PackBox>("book box").CanReceiveStuff(Named<Stuff>("old atlas")));

    ASSERT_TRUE(Pack("old teddy", "toy box"));
    EXPECT_TRUE(Pack("old atlas", "book box"));
}

TEST_F(PackingTest, NoItemFitsUnderBuiltInFurniture) {
    WithoutGraphics();
    StartLevel("Bathroom");
    const SnappingGrid& floor = *Named<GridShelf>("floor").Grid();
    const engine::Bounds washer = Fingers::Find("Washer")->Get<engine::Collider>()->Bounds();
    // The centre of each cell is raised by one unit, so that it is compared with the body of the
    // washer and not with the floor below it. A cell whose raised centre lies inside must not be
    // free.
    for (int column = 0; column < floor.GridSize().wi; ++column)
        for (int row = 0; row < floor.GridSize().hi; ++row)
            if (washer.Contains(floor.GetCellWorldCenter({column, row}) + engine::Vector3::Up))
                ASSERT_FALSE(floor.CellIsFree({column, row}));
}

TEST_F(PackingTest, AnItemCantBeTakenBackWhileItIsSwallowed) {
    WithoutGraphics();
    StartLevel("DemoLevel");
    Stuff& teddy = Named<Stuff>("old teddy");
    ASSERT_TRUE(teddy.Debug_TryPackToTheBox(Named<PackBox>("toy box")));
    // Short enough for the packing to be still under way when the finger grabs the teddy. The drag
    // must not pull it out, so it still ends up inactive below its box, and the box closes.
    Fingers::Wait(0.05f);
    Fingers::Drag(ItemCarrier::PixelOf(teddy.GetVisibleBounds().Center), ItemCarrier::PixelOf({}));
    Fingers::Wait(0.5f);
    EXPECT_FALSE(teddy.Owner().IsActive());
    EXPECT_EQ(teddy.GetTransform().Parent()->Name(), "toy box");
    EXPECT_TRUE(Named<PackBox>("toy box").AllCoversAreClosed());
}

TEST_F(PackingTest, APackedStackIsStillPackedAfterARestart) {
    // The lower and the middle mug belong in the left box, and the upper one in the right box.
    WithoutGraphics();
    AddScene("Stack", R"([{"use": "rooms/Level", "children": [{"use": "showcase/rooms/Corner", "children": [
        {"name": "Packing", "PackingStage": {}, "children": [
            {"use": "stages/PackBox", "name": "left", "at": [-2, 0, -2], "PackBox": {"contentContainer": "for left"}},
            {"use": "stages/PackBox", "name": "right", "at": [2, 0, -2], "PackBox": {"contentContainer": "for right"}},
            {"name": "for left", "children": [{"use": "items/Mug", "name": "lower"}, {"use": "items/Mug", "name": "middle"}]},
            {"name": "for right", "children": [{"use": "items/Mug", "name": "upper"}]}]}]}]}])");
    StartLevel("Stack");
    ASSERT_TRUE(Named<Stuff>("lower").SnapToClosestPossibleShelf());
    // The stack is built from the bottom up, because each mug needs the one below it in place.
    for (const auto& [item, below] : {std::pair("middle", "lower"), {"upper", "middle"}})
        ASSERT_TRUE(Named<Stuff>(item).SnapToResult(
            Named<Stuff>(item).TryGetSnap(&Named<StackableStuff>(below), SnapSettings::LookForPredefinedSnap())));
    // Only the lowest mug is packed by the test. The two above it have to follow, each into its
    // own box.
    ASSERT_TRUE(Named<Stuff>("lower").Debug_TryPackToTheBox(Named<PackBox>("left")));
    Fingers::Wait(0.5f);

    // The first round checks the running level, the second what comes back from the save.
    for (const bool isResumed : {false, true}) {
        if (isResumed) Resume();
        for (const char* box : {"left", "right"}) {
            EXPECT_THAT(Named<PackBox>(box).TargetStuff(), IsEmpty()) << box << isResumed;
            EXPECT_TRUE(Named<PackBox>(box).AllCoversAreClosed()) << box << isResumed;
        }
    }
}

TEST_F(PackingTest, TheSkipClearsItemsAndBoxesForGood) {
    WithoutGraphics();
    StartLevel("DemoLevel");
    // Gives the skip something to clear that lies outside of its box and occupies cells of the
    // floor.
    ASSERT_TRUE(ItemCarrier::CarryTo(Named<Stuff>("old teddy"), Named<GridShelf>("floor")));
    LevelPlayer::TapButton("Level/Skip");
    EXPECT_FALSE(Level::Current()->CurrentStage()->CanSkipStage());
    ASSERT_TRUE(Fingers::WaitUntil([] { return Named<RemovableFurniture>("old seat").CanBeTapped(); }));
    EXPECT_EQ(StageName(), "packing") << "the furniture is left to the player";

    LevelPlayer{}.PlayUpTo("floor_walls");
    Resume();
    EXPECT_FALSE(Fingers::Find("old teddy"));
    EXPECT_FALSE(Named<GridShelf>("floor").Grid()->HasOccupiedCells());
}

TEST_F(PackingTest, ASkipCountsFromTheMomentItWasPaidFor) {
    WithoutGraphics();
    StartLevel("DemoLevel");
    ASSERT_TRUE(ItemCarrier::CarryTo(Named<Stuff>("old teddy"), Named<GridShelf>("floor")));
    LevelPlayer::TapButton("Level/Skip");
    // There is no wait after the tap, so the skip has to be in the save before the clearing is
    // done.
    Resume();
    EXPECT_FALSE(Fingers::Find("old teddy") || Fingers::Find("toy box"));
    EXPECT_TRUE(Named<RemovableFurniture>("old seat").CanBeTapped());
    LevelPlayer{}.PlayUpTo("floor_walls");
    EXPECT_FALSE(Named<GridShelf>("floor").Grid()->HasOccupiedCells());
}

TEST_F(PackingTest, AClearedRoomLeadsToTheNextOne) {
    StartTwoRooms();
    for (const std::string room : {"hall", "study"}) {
        PackBox& box = Named<PackBox>(room + " box");
        ASSERT_TRUE(Named<Stuff>(room + " mug").Debug_TryPackToTheBox(box));
        Fingers::Wait(2);
        EXPECT_TRUE(IsIn(room == "hall" ? "Hall" : "Study")) << "the box is still there";
        ItemCarrier::Tap(box.Owner());
        ASSERT_TRUE(Fingers::WaitUntil([&] { return box.IsPackedAndRemoved; })) << room;
        // After the hall's box the game moves on to the study, where a mug is still to be packed.
        // After the study's box it stays there.
        EXPECT_TRUE(IsIn("Study")) << "where the old furniture is next";
    }
    // The hall's armchair is now the only thing left, so the game has to go back for it.
    ItemCarrier::Tap(Named<RemovableFurniture>("study chair").Owner());
    EXPECT_TRUE(Fingers::WaitUntil([&] { return IsIn("Hall"); }));
}

TEST_F(PackingTest, NoItemIsCarriedToAnotherRoom) {
    StartTwoRooms();
    Stuff& mug = Named<Stuff>("hall mug");
    Fingers::Wait(1);
    const engine::Vector2 finger = *ItemCarrier::FindTouchPoint(mug.Owner());
    const engine::Vector2 button = Fingers::PlaceOf(*Fingers::Find("RoomButtons/Second"));
    engine::DeviceInput::BeginTouch(0, finger);
    // The first finger rests long enough to pick up the mug and keeps holding it while a second
    // finger taps the button of the other room.
    Fingers::Wait(0.7f);
    engine::DeviceInput::BeginTouch(1, button);
    Fingers::Wait(0.1f);
    engine::DeviceInput::EndTouch(1, button);
    Fingers::Wait(0.3f);
    EXPECT_TRUE(mug.IsDragged() && IsIn("Hall"));
    // This changes the room without the button, so the drag has to end by itself and the mug has
    // to stay in the hall.
    Level::Current()->ShowRoom(Named<Room>("Study"));  // as a hint does
    EXPECT_FALSE(mug.IsDragged());
    engine::DeviceInput::EndTouch(0, finger);
    Fingers::Wait(0.1f);
    EXPECT_EQ(mug.Owner().InParents<Room>(), &Named<Room>("Hall"));

    // A save in which the mug was left in the study.
    ASSERT_TRUE(mug.SnapToResult(Named<Room>("Study").Owner().Below<GridShelf>()->FindHintSnapping(mug, false, true)));
    // Loading must bring the mug back to the room it belongs to, even though the save has it in
    // the study.
    Resume();
    EXPECT_EQ(Named<Stuff>("hall mug").Owner().InParents<Room>(), &Named<Room>("Hall"));
}

TEST_F(PackingTest, TheSkipAlsoClearsAnItemThatAFingerHolds) {
    WithoutGraphics();
    StartLevel("DemoLevel");
    Fingers::Wait(1);
    Stuff& teddy = Named<Stuff>("old teddy");
    const engine::Vector2 floor = ItemCarrier::PixelOf({-2.5f, 0, 0});
    engine::DeviceInput::BeginTouch(0, *ItemCarrier::FindTouchPoint(teddy.Owner()));
    Fingers::Wait(0.1f);
    engine::DeviceInput::MoveTouch(0, ItemCarrier::PixelOf({-2.5f, 0, 2}));
    Fingers::Wait(0.3f);
    ASSERT_TRUE(teddy.IsDragged());
    Level::Current()->SkipCurrentStage();
    Fingers::Wait(2);
    // The finger moves and lifts only after the skip. If the drag were still going on, this would
    // drop the teddy back onto the floor.
    engine::DeviceInput::MoveTouch(0, floor);
    Fingers::Wait(0.3f);
    engine::DeviceInput::EndTouch(0, floor);
    Fingers::Wait(0.1f);

    ASSERT_TRUE(Fingers::WaitUntil([] { return Named<RemovableFurniture>("old seat").CanBeTapped(); }));
    LevelPlayer{}.PlayUpTo("floor_walls");
    // Nothing may be left in the save either, or the teddy would return with the next start.
    EXPECT_THAT(Record().Stuff, IsEmpty());
    EXPECT_FALSE(Named<GridShelf>("floor").Grid()->HasOccupiedCells());
}

}  // namespace
}  // namespace game
