/*
 * Drags single items about with a simulated finger and checks where they land, which grid cells
 * they hold and what they report, save and load again. DragTo leaves the drag going, so a test can
 * look at the place found so far; StopDrag then commits to it or sends the item back. The engine
 * is stepped before a resting pose is compared, because the item settles over several frames.
 * Other tests skip the finger and place items with Put or the item's own snapping methods. Floor
 * and table come from the fixture, so switching one off or taking its cells changes what later
 * calls in that test can find.
 */
#include "engine/assets/Resources.h"
#include "engine/input/Devices.h"
#include "engine/render/Screen.h"
#include "game/level/items/ItemsTest.h"
#include "game/level/items/input/TouchInterfaces.h"
#include "game/level/items/stuff/ContainerStuff.h"
#include "game/level/items/stuff/StackableStuff.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/items/stuff/StuffWrapper.h"
#include "game/level/stages/boxes/Box.h"
#include "game/level/stages/data/LevelData.h"
#include "support/Described.h"
#include "ui/controls/scrolling/CameraScrollArea.h"

namespace game {
namespace {

using StuffTest = ItemsTest;

TEST_F(StuffTest, FindsItsPlaceUnderTheFingerAndStaysThere) {
    Stuff& mug = MakeItem("mug", {5, 3, 0});
    // All three handlers write to one list, so the order across the events is checked and not just
    // that each was raised.
    std::vector<std::string> heard;
    mug.DragStarted.Add([&](Stuff&) { heard.push_back("lifted"); });
    mug.Snapped.Add([&](Stuff&, bool loud) { heard.push_back(loud ? "snapped" : "placed"); });
    mug.ShouldSave.Add([&](ISaveable&) { heard.push_back("saved"); });

    // The point is not the middle of a cell. With cells of 0.25, x = 1.1 lies between 1.0 and 1.25
    // and z = -0.6 between -0.75 and -0.5, which gives the middle (1.125, -0.625) expected below.
    DragTo(mug, {1.1f, 0, -0.6f});
    ASSERT_TRUE(mug.IsSnapped());
    EXPECT_EQ(mug.CurrentSnap()->shelf, engine::Ref<IShelf>(floor));
    mug.StopDrag();
    engine::Engine::Steps(30);
    // The match is exact: a second save, a quiet snap or a save before the snap would fail here.
    EXPECT_THAT(heard, testing::ElementsAre("lifted", "snapped", "saved"));
    EXPECT_EQ(mug.GetParentBeforeDragID(), "");
    EXPECT_EQ(mug.GetTransform().Parent(), &floor->GetTransform());
    EXPECT_EQ(mug.GetTransform().Position(), (Vector3{1.125f, 0.25f, -0.625f}));
    EXPECT_EQ(mug.GetTransform().LocalScale(), Vector3::One);
    // Position alone is not enough. The grid must know that the cells are taken, or another item
    // could be put into the same place.
    EXPECT_FALSE(floor->Grid()->CellIsFree(mug.CurrentSnap()->cellsArea.bl));

    DragTo(mug, {0, 1, 1});
    EXPECT_EQ(mug.CurrentSnap()->shelf, engine::Ref<IShelf>(table));
    // The old cells are free as soon as the drag has found another shelf, while the finger is
    // still down.
    EXPECT_FALSE(floor->Grid()->HasOccupiedCells());
    mug.StopDrag();
    EXPECT_EQ(mug.GetParentBeforeDragID(), floor->ID()) << "who follows the moves asks when it is over";
}

// A failed drop is tried three times: without any earlier place, with a place whose shelf was
// raised, and with one whose shelf was turned.
TEST_F(StuffTest, GoesBackWhenThereIsNoPlace) {
    Stuff& mug = MakeItem("mug", {5, 3, 0});
    bool failed = false;
    mug.FailedToSnap.Add([&](Stuff&) { failed = true; });
    DragTo(mug, {9, 0, 0});
    EXPECT_EQ(mug.CurrentView().CurrentViewState(), StuffView::ViewState::NoSnap);
    mug.StopDrag();
    engine::Engine::Steps(30);
    EXPECT_TRUE(failed);
    // It never had a shelf, so it returns to the point in the air where the drag began.
    EXPECT_EQ(mug.GetTransform().Position(), (Vector3{5, 3, 0}));

    // One that had a place keeps it, even if the place has moved meanwhile.
    DragTo(mug, {1.1f, 0, -0.6f});
    mug.StopDrag();
    // The floor rises by 0.5 after the drop, so the way back has to end at 0.25 + 0.5 = 0.75. A
    // world position remembered from the drop would leave the mug sunk in the floor.
    floor->GetTransform().SetPosition({0, 0.5f, 0});
    DragTo(mug, {9, 0, 0});
    mug.StopDrag();
    engine::Engine::Steps(30);
    EXPECT_EQ(mug.GetTransform().Position(), (Vector3{1.125f, 0.75f, -0.625f}));
    // Going back must also leave the cells taken, since the drag could have released them.
    EXPECT_TRUE(floor->Grid()->HasOccupiedCells());

    // Kept relative to the floor, because the quarter turn that follows changes the world position
    // of the same place.
    const Vector3 onFloor = mug.GetTransform().LocalPosition();
    floor->GetTransform().SetEulerAngles({0, 90, 0});
    DragTo(mug, {9, 0, 0});
    mug.StopDrag();
    engine::Engine::Steps(30);
    EXPECT_LT(Distance(mug.GetTransform().LocalPosition(), onFloor), 1e-4f) << "as a tray that was turned with it";
    // No rotation relative to the floor means that the mug has turned with it in the world.
    EXPECT_LT(Angle(mug.GetTransform().LocalRotation(), {}), 0.1f);
}

TEST_F(StuffTest, MostOfItStaysInSight) {
    constexpr float edge = 0.1f;
    // Centred on x = -0.9 and 2 wide, the cupboard reaches from -1.9 to 0.1, so its right side is
    // exactly at the edge.
    AddCupboard({edge - 1, 1.5f, -1.2f}, {2, 3, 0.1f});
    Stuff& cake = MakeItem("cake", {5, 3, 0}, {1, 0.5f, 1});
    DragTo(cake, {0, 0, 0});
    ASSERT_TRUE(cake.IsSnapped());
    // The finger points at x = 0, still behind the cupboard, so the place has to be moved to the
    // right of the finger to pass.
    EXPECT_GT(cake.CurrentSnap()->snapPosition.x, edge);
}

TEST_F(StuffTest, NothingVanishesBehindTheFlapsOfAnOpenBox) {
    engine::MakeDescribed(R"({"use": "stages/Box", "at": [0, 0, -1.2]})").Get<Box>()->OpenWithoutAnimation();
    Stuff& mug = MakeItem("mug", {5, 3, 0});
    // Without this the table could offer a place near the finger and the refusal would not show.
    table->Owner().SetActive(false);
    DragTo(mug, {0, 0, 0.6f});
    EXPECT_FALSE(mug.IsSnapped());
    // Same depth, but to the side of the box: this shows that the box was the reason for the
    // refusal and not the distance from the camera.
    DragTo(mug, {1.5f, 0, 0.6f});
    EXPECT_TRUE(mug.IsSnapped());
}

TEST_F(StuffTest, MayBeHeldALittleBesideItsPlace) {
    // With the floor active, a mug that misses the table could find a place there and look just as
    // normal.
    floor->Owner().SetActive(false);
    Stuff& mug = MakeItem("mug", {5, 3, 0});
    const struct {
        Vector3 besideEdge;  // of the table, which is 1 wide
        bool isAccepted;
    } cases[] = {{{0.65f, 1, 1}, true}, {{-0.65f, 1, 1}, true}, {{0, 1, 1.7f}, true}, {{0.9f, 1, 1}, false}};
    // The table's side is at x = 0.5, so 0.65 is 0.15 beside it and accepted, while 0.9 is 0.4
    // beside it and refused. The drag isn't stopped between the points, so the refusal also shows
    // that an earlier place doesn't linger in the view.
    for (const auto& [point, isAccepted] : cases) {
        DragTo(mug, point);
        EXPECT_EQ(mug.CurrentView().CurrentViewState() == StuffView::ViewState::Normal, isAccepted) << point.ToString();
    }
}

TEST_F(StuffTest, StacksInACorner) {
    const auto makePlate = [](std::string name) -> Stuff& {
        // StackableStuff turns a plate into a shelf for other items; it is what the upper plate is
        // expected to snap to.
        return MakeItem(std::move(name), {5, 3, 0}, {1, 0.25f, 1},
                        [](Stuff& plate) { plate.Owner().Add<StackableStuff>(); });
    };
    Stuff &below = makePlate("below"), &above = makePlate("above");
    ASSERT_TRUE(Put(below, *floor));
    // The cupboards come after the lower plate has been placed. They fill z from 0.65 to 0.75 and
    // x from -0.85 to -0.65, close to two sides of the stack, and must not keep the second plate
    // from its place.
    AddCupboard({0, 1.5f, 0.7f}, {4, 3, 0.1f});
    AddCupboard({-0.75f, 2, 0}, {0.2f, 3, 4});
    DragTo(above, below.GetVisibleBounds().Center);
    ASSERT_TRUE(above.IsSnapped());
    EXPECT_EQ(above.CurrentSnap()->shelf, engine::Ref<IShelf>(below.Get<StackableStuff>()));
}

TEST_F(StuffTest, SmallMovesOfTheFingerDoNothing) {
    Stuff& mug = MakeItem("mug", {5, 3, 0});
    mug.StartDrag({900, 100}, fingerOffset, *camera);
    // This update sets the position that the next ones are measured from, so the comparison starts
    // after it.
    mug.DragUpdate({900, 100}, fingerOffset, *camera);
    const Vector3 before = mug.GetTransform().Position();
    mug.DragUpdate({900.5f, 100}, fingerOffset, *camera);
    EXPECT_EQ(mug.GetTransform().Position(), before);
    // Half a pixel from the last event, but a whole one from the last position that moved the mug.
    // Measured from event to event, a slowly creeping finger would never move anything.
    mug.DragUpdate({901, 100}, fingerOffset, *camera);
    EXPECT_NE(mug.GetTransform().Position().x, before.x);
}

TEST_F(StuffTest, BouncesOnItsBottom) {
    Stuff& mug = MakeItem("mug", {5, 3, 0});
    DragTo(mug, {1.1f, 0, -0.6f});
    mug.StopDrag();
    // The bounce starts at its largest scale in the very call that ends the drag, before any frame
    // has passed.
    EXPECT_NEAR(mug.GetTransform().LocalScale().x, 1.3f, 1e-4f);
    for (int i = 0; i < 15; ++i) {
        // The mug's origin is 0.25 above its bottom, so scaling by 1.3 around the origin alone
        // would push the bottom down by 0.25 * 0.3 = 0.075. The position has to make up for that
        // in each of the 15 frames.
        EXPECT_NEAR(mug.GetVisibleBounds().Min().y, 0, 0.03f);
        engine::Engine::Step(1 / 60.0f);
    }
    EXPECT_EQ(mug.GetTransform().LocalScale(), Vector3::One);
}

TEST_F(StuffTest, TurnedByAPlaceItStillHangsByItsMiddle) {
    const Vector3 size{1, 0.25f, 0.25f};
    Stuff& ruler = MakeItem("ruler", {5, 3, 0}, size, [&](Stuff& stuff) {
        // The bounds now reach from 0 to 1 along x, so the ruler's middle is half a unit away from
        // its origin.
        stuff.Get<engine::MeshFilter>()->SharedMesh->SetBounds({{0.5f, 0, 0}, size});
    });
    // Without its first rotation the ruler only fits turned by a quarter, which brings its length
    // of 1 from x to z.
    ruler.PossibleRotations()[0]->enabled = false;
    DragTo(ruler, {1, 0, -1});
    ASSERT_NEAR(ruler.GetVisibleBounds().Size.z, 1, 0.01f);
    const Vector2 finger = FingerFor(ruler, {9, 0, 0});
    ruler.DragUpdate(finger, fingerOffset, *camera);
    // The drag holds the item beside the finger by fingerOffset, so this is taken off before going
    // back to the screen. Hanging by the origin would be half a unit out, far more than the one
    // pixel allowed.
    const Vector2 middle = camera->WorldToScreen(ruler.GetVisibleBounds().Center - fingerOffset).XY();
    EXPECT_LT(Distance(middle, finger), 1);
}

TEST_F(StuffTest, AStageThatMovesItLeavesNothingBehind) {
    Stuff& mug = MakeItem("mug", {1, 1, -1});
    ASSERT_TRUE(Put(mug, *floor, {1, 0, -1}));
    // Naming a target shelf makes all other shelves invalid, so the floor no longer counts and the
    // table is the one place left to try.
    mug.TargetPlaces().AddTargetShelf(table);
    EXPECT_TRUE(mug.Debug_TrySnapToAnyValidPlace());
    EXPECT_FALSE(floor->Grid()->HasOccupiedCells());
    ASSERT_TRUE(table->Grid()->HasOccupiedCells());

    table->Owner().SetActive(false);
    // The search must find its new place before it gives up the old one; otherwise a failed try
    // would leave the mug without any.
    EXPECT_FALSE(mug.Debug_TrySnapToAnyValidPlace());
    EXPECT_TRUE(mug.IsSnapped()) << "without a better place it keeps its own";

    const auto makePlate = [] {
        return &MakeItem("plate", {5, 3, 0}, {cell, 0.1f, cell},
                         [](Stuff& plate) { plate.Owner().Add<StackableStuff>(); });
    };
    Stuff &below = *makePlate(), &above = *makePlate();
    // The order matters: the lower plate needs its own place before it can serve as a shelf.
    ASSERT_TRUE(Put(below, *floor) && Put(above, *below.Get<StackableStuff>()));
    ASSERT_TRUE(Put(above, *floor, {1, 0, 1}));
    // While it carried a plate its height for the overlap check had to cover the stack. Now it is
    // back to the plate's own 0.1, although the upper one was moved without a drag.
    EXPECT_FLOAT_EQ(below.SearchSnapSettings.OverlapCheckHeight, 0.1f) << "it carries nothing any more";
}

TEST_F(StuffTest, KnowsInWhichWaysItMayStand) {
    // Lying down gives two rotations, a quarter turn apart. Standing on its side adds two and
    // hanging on a wall adds one, which comes last: 2 + 2 + 1 = 5, with the wall at index 4.
    struct {
        bool side, wall;
        std::size_t count;
        int wallIndex;
    } cases[] = {{false, false, 2, -1}, {true, false, 4, -1}, {false, true, 3, 2}, {true, true, 5, 4}};
    for (const auto& [side, wall, count, wallIndex] : cases) {
        // In cells of 0.25 the book is 1.5 by 3.5, which round to 2 and 4 and so to 0.5 and 1. Its
        // height of 0.1 stays unrounded.
        const Stuff& book = MakeItem("book", {5, 3, 0}, {0.375f, 0.1f, 0.875f}, [&](Stuff& stuff) {
            stuff.AllowSideRotation = side;
            stuff.ForWall = wall;
        });
        ASSERT_EQ(book.PossibleRotations().size(), count);
        // Whole cells, halves to the even number; only what stands upright is as high as it is.
        EXPECT_EQ(book.PossibleRotations()[0]->selfSize, (Vector3{0.5f, 0.1f, 1}));
        EXPECT_EQ(book.PossibleRotations()[1]->selfSize, (Vector3{1, 0.1f, 0.5f}));
        if (wallIndex >= 0) EXPECT_TRUE(book.PossibleRotations()[wallIndex]->IsOnWall());
    }
}

TEST_F(StuffTest, TouchesWhatItLeansOrHangsOn) {
    GridShelf& wall = MakePlace<GridShelf>("wall", {0, 2, 3}, [](GridShelf& shelf) {
        GiveBody(shelf.Owner(), {2, 0, 2}, "surface");
        // The shelf's surface is laid out flat, so a quarter turn around x is what makes it an
        // upright wall.
        shelf.GetTransform().SetEulerAngles({-90, 0, 0});
    });
    Stuff& picture = MakeItem("picture", {5, 3, 0}, {0.5f, 0.1f, 0.5f}, [](Stuff& stuff) { stuff.ForWall = true; });
    ASSERT_TRUE(Put(picture, wall, {0, 2, 3}));
    // The wall stands at z = 3, so the back of the picture must end there, neither sunk in nor
    // floating before it.
    EXPECT_NEAR(picture.GetVisibleBounds().Max().z, 3, 1e-4f);

    GridShelf& board = MakePlace<GridShelf>("board", {0, 1, -1.5f}, [](GridShelf& shelf) {
        GiveBody(shelf.Owner(), {1, 0, 0.5f}, "surface");
        shelf.SideOrientation = ShelfOrientation::Auto;
    });
    Stuff& book = MakeItem("book", {5, 3, 0}, {0.7f, 0.2f, 0.5f}, [](Stuff& stuff) { stuff.AllowSideRotation = true; });
    ASSERT_TRUE(Put(book, board, {-0.5f, 1, -1.5f}));
    ASSERT_TRUE(book.IsSideOriented());
    // On its side the book is no longer 0.2 high, so the height above the board has to come from
    // the turned bounds.
    EXPECT_NEAR(book.GetVisibleBounds().Min().y, 1, 1e-4f);
}

TEST_F(StuffTest, StandsWhereItStoodAfterALoad) {
    Stuff& mug = MakeItem("mug", {5, 3, 0});
    DragTo(mug, {0, 1, 1});
    mug.StopDrag();
    engine::Engine::Steps(30);
    const Vector3 place = mug.GetTransform().Position();
    LevelData record;
    mug.SaveToSaveData(record);

    const LevelObjects objects{{table->ID(), table}};
    // The second item bears the same name because the record keeps its entry under "mug".
    Stuff& again = MakeItem("mug", {5, 3, 0});
    // The first mug still holds these cells, and they must be free for the second to be put there.
    // Its own snap stays as it was and serves for the comparison below.
    table->Grid()->FreeCells(mug.CurrentSnap()->cellsArea);
    ASSERT_TRUE(again.SaveDataIsValid(record, objects));
    again.LoadFromSaveData(record, objects);
    EXPECT_EQ(again.GetTransform().Position(), place);
    EXPECT_EQ(again.CurrentSnap()->cellsArea, mug.CurrentSnap()->cellsArea);

    // A reference into the record, so each edit below is seen by the next load or check.
    StuffData& entry = record.Stuff.at("mug");
    entry.locRot = {0, 270, 0};
    // The index no longer matches the saved angle, and the angle is what has to win.
    entry.rotationIndex = 1;
    again.LoadFromSaveData(record, objects);
    EXPECT_NEAR(again.GetTransform().EulerAngles().y, 270, 0.1f) << "whichever way the shelf turns things now";
    entry.rotationIndex = 7;
    again.LoadFromSaveData(record, objects);
    // A mug has only two rotations, so 7 is out of range. The load falls back to the first and
    // writes that into the record itself.
    EXPECT_EQ(entry.rotationIndex, 0);
    // No cell of the table has this index, so the saved area doesn't fit on the shelf.
    entry.area.tr.wi = 99;
    EXPECT_FALSE(again.SaveDataIsValid(record, objects));
    entry.parentID = "gone";
    EXPECT_FALSE(again.SaveDataIsValid(record, objects));
}

TEST_F(StuffTest, ComesBackIntoItsSlotOnATrayThatIsStackableToo) {
    // The tray is a shelf in two ways, as a stackable item and as a container, and both belong to
    // the same object. The parent's ID alone therefore doesn't say which of them held the plate.
    Stuff& tray = *engine::MakeDescribed(R"({"name": "tray", "model": "items/Bowl", "BoxCollider": {}, "Stuff": {},
        "StackableStuff": {"StackableType": "Bowls"}, "ContainerStuff": {},
        "children": [{"name": "slot", "MeshFilter": {"SharedMesh": "items/Plate"}}]})")
                       .Get<Stuff>();
    tray.InitID();
    const auto makePlate = []() -> Stuff& {
        Stuff& plate = *engine::MakeDescribed(R"({"use": "items/Plate", "name": "plate"})").Get<Stuff>();
        plate.InitID();
        return plate;
    };
    auto& slots = *tray.Get<ContainerStuff>();
    Stuff& plate = makePlate();
    ASSERT_TRUE(Put(tray, *floor) && Put(plate, slots));
    LevelData record;
    plate.SaveToSaveData(record);
    // Empties the slot, so that the plate loaded next can take it.
    plate.RemoveFromLevel();

    const LevelObjects objects{{tray.ID(), &tray}};
    Stuff& again = makePlate();
    EXPECT_TRUE(again.SaveDataIsValid(record, objects));
    again.LoadFromSaveData(record, objects);
    ASSERT_TRUE(again.IsSnapped());
    // Being snapped proves little here, as a plate lying on the tray's StackableStuff would be
    // too; the shelf itself has to be the container.
    EXPECT_EQ(again.CurrentSnap()->shelf.Get(), static_cast<IShelf*>(&slots));
}

TEST_F(StuffTest, ItsRulesSayWhereItBelongs) {
    Stuff& mug = MakeItem("mug", {5, 3, 0});
    StuffTargetPlaces& rules = mug.TargetPlaces();
    EXPECT_TRUE(rules.IsValidPlace(*floor, mug));
    mug.Quality_AllowFloor = false;
    EXPECT_FALSE(rules.IsValidPlace(*floor, mug));
    EXPECT_TRUE(rules.IsValidPlace(*table, mug));
    // The first target turns the rules into a list: the table was valid just before and is refused
    // now because it isn't on it.
    rules.AddTargetShelf(floor);
    EXPECT_FALSE(rules.IsValidPlace(*table, mug));
    rules.AddTargetShelf(table);
    EXPECT_TRUE(rules.IsValidPlace(*table, mug));
}

TEST_F(StuffTest, ACatalogueItemComesToThePlaceThatIsKeptForIt) {
    const std::string guid = engine::Resources::Load<Stuff>("items/Frame")->GuidString();
    // The box is inactive while the items are made, so they start up only when it is switched on,
    // already in their final place and scale. That is why the photo measures a default scale of 2.
    SceneObject& box = engine::MakeDescribed(
        R"({"active": false, "children": [
            {"name": "1", "at": [1, 2, 3], "turn": [0, 90, 0], "scale": 2, "StuffWrapper": {"Guid": ")" +
        guid +
        R"(", "Name": "photo"}},
            {"name": "2", "StuffWrapper": {"Guid": "00000000-0000-0000-0000-000000000000", "Name": "unknown"}},
            {"name": "3", "StuffWrapper": {}}]})");
    std::vector<Stuff*> made;
    // The argument includes inactive objects; without it nothing would be found in the box. The
    // last two wrappers lead to no item and return null instead of failing.
    for (StuffWrapper* wrapper : box.AllBelow<StuffWrapper>(true)) made.push_back(wrapper->CreateOriginalObject());
    box.SetActive(true);
    // The emptied wrappers leave the hierarchy only once a frame has passed.
    engine::Engine::Step(0.01f);
    ASSERT_EQ(box.GetTransform().ChildCount(), 1) << "what kept the places is gone";
    const Stuff& photo = *box.InChildren<Stuff>().at(0);
    EXPECT_THAT(made, testing::ElementsAre(&photo, nullptr, nullptr));
    EXPECT_EQ(photo.Name(), "photo");
    EXPECT_EQ(photo.GetTransform().LocalPosition(), (Vector3{1, 2, 3}));
    EXPECT_EQ(photo.DefaultScale(), Vector3::One * 2) << "it has measured itself there";
    EXPECT_LT(Angle(photo.StartLevelRotation(), engine::Quaternion::Euler({0, 90, 0})), 0.1f);
}

TEST_F(StuffTest, OverARoomButtonItOnlyFollowsTheFinger) {
    struct Button : IRoomButton {
        bool IsInteractable() const override { return true; }
    } button;
    Stuff& mug = MakeItem("mug", {5, 3, 0});
    DragTo(mug, {1.1f, 0, -0.6f});
    const Vector2 finger = FingerFor(mug, {0, 1, 1});
    mug.DragUpdate(finger, fingerOffset, *camera, &button);
    // No finger offset and no snapping: the mug is exactly under the finger.
    EXPECT_EQ(mug.GetTransform().Position(), camera->ScreenToWorld(finger, 0));
    // The finger is above the table by now, but the snap found before the button was reached
    // stays.
    EXPECT_EQ(mug.CurrentSnap()->shelf, engine::Ref<IShelf>(floor)) << "no place is looked for";
}

TEST_F(StuffTest, AtHomeTheMapStandsStillUnderAnItemAndFollowsItAtTheEdge) {
    const SceneObject& home = engine::MakeDescribed(R"({"children": [
        {"name": "Touch", "rect": {}, "Canvas": {"Mode": "Overlay"}, "DragAndScaleGesture": {}},
        {"name": "Camera", "at": [0, 10, -10], "turn": [45, 0, 0], "Camera": {"IsOrthographic": true, "NearClip": -20}},
        {"name": "Map", "CameraScrollArea": {"_gesture": "Touch", "_camera": "Camera", "_areaSize": [40, 40]},
         "UserInputController": {"_camera": "Camera", "_homeScreenScrollArea": "."}}]})");
    const auto& map = engine::Find<ui::CameraScrollArea>(home, "Map");
    const Stuff& mug = MakeItem("mug", {0, 3, 0});
    const Vector2 finger = map.Camera().WorldToScreen(mug.GetVisibleBounds().Center).XY();

    // The touch goes through the device input instead of StartDrag, so that the item and the map
    // compete for the same finger.
    engine::DeviceInput::BeginTouch(0, finger);
    engine::Engine::Steps(2);
    EXPECT_TRUE(mug.IsDragged());
    // The map must be locked while an item is held, or the touch would scroll it as well.
    EXPECT_FALSE(map.IsInteractable());
    EXPECT_EQ(map.FocusPoint(), Vector3::Zero);
    // Only x changes, towards the right edge of the screen, so the map has to move to greater x.
    engine::DeviceInput::MoveTouch(0, {1079, finger.y});
    engine::Engine::Steps(2);
    EXPECT_GT(map.FocusPoint().x, 0);
    engine::DeviceInput::EndTouch(0, {1079, finger.y});
    engine::Engine::Steps(2);
    EXPECT_FALSE(mug.IsDragged());
    EXPECT_TRUE(map.IsInteractable());
}

TEST_F(StuffTest, TakesThePlaceOfAnItemOfAnotherHeight) {
    table->Owner().SetActive(false);
    Stuff& mug = MakeItem("mug", {5, 3, 0});
    ASSERT_TRUE(Put(mug, *floor, {1, 0, -1}));
    Stuff& vase = MakeItem("vase", {-5, 3, 0}, {cell, 2, cell});
    vase.MoveToTheSamePlace(mug);
    // The corners of the bounds are compared and not the positions: at different heights, equal
    // origins would put one of the two bottoms too low or too high.
    EXPECT_LT(Distance(vase.GetVisibleBounds().Min(), mug.GetVisibleBounds().Min()), 1e-4f);
    // The mug still holds its cell, so the vase has to settle for the closest free one.
    ASSERT_TRUE(vase.SnapToClosestPossibleShelfAndKeepRotation(false));
    engine::Engine::Steps(30);
    EXPECT_NEAR(Distance(vase.GetVisibleBounds().Min(), mug.GetVisibleBounds().Min()), cell, 0.01f) << "the next cell";
}

}  // namespace
}  // namespace game
