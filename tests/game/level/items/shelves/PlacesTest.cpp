/*
 * Checks where items may be put and where they come to rest on different kinds of places: rails,
 * points, boxes, slotted racks, trays, moving lines and stacks. The tests add their own items, and
 * mostly their own places, to the floor, table and camera of the fixture. They place items with
 * Put or a simulated drag, then read back the snap, the bounds, the parent or the saved record. A
 * refused placement makes Put return false, so many rules are shown as one accepted and one
 * refused call. Where things slide, bounce or roll, the engine has to be stepped before positions
 * are compared.
 */
#include "game/level/items/ItemsTest.h"
#include "game/level/items/shelves/ContainerShelf.h"
#include "game/level/items/shelves/LineShelf.h"
#include "game/level/items/shelves/PhysicsContainerShelf.h"
#include "game/level/items/shelves/PointShelf.h"
#include "game/level/items/shelves/StuffLine.h"
#include "game/level/items/stuff/ContainerStuff.h"
#include "game/level/items/stuff/HangableStuff.h"
#include "game/level/items/stuff/PhysicsStuff.h"
#include "game/level/items/stuff/StackableStuff.h"
#include "game/level/stages/AbstractSnapStuffStage.h"
#include "game/level/stages/data/LevelData.h"
#include "support/Described.h"

namespace game {
namespace {

// Builders shared by the tests. Their items are made in the air at {5, 3, 0} and get a place only
// when a test puts them somewhere.
class PlacesTest : public ItemsTest {
protected:
    static Stuff& MakeShirt(std::string name) {
        // The shirt asks for "rail" while the rail calls itself "Rail"; it hangs there all the
        // same, although the case differs.
        return MakeItem(std::move(name), {5, 3, 0}, {cell, 1, cell},
                        [](Stuff& stuff) { stuff.Owner().Add<HangableStuff>().WhereCanHangle = "rail"; });
    }
    static LineShelf& MakeRail() {
        return MakePlace<LineShelf>("rail", {0, 3, 0}, [](LineShelf& shelf) {
            auto& capsule = shelf.Add<engine::CapsuleCollider>();
            // Direction 0 lays the capsule along x, so its height is the length of the rail. That
            // is why two shirts end up at plus and minus half a cell in x.
            capsule.SetDirection(0);
            capsule.SetHeight(0.6f);  // room for two, and a little more
            shelf.HangleName = "Rail";
        });
    }
    static Stuff& MakeCup(std::string mesh, StackType type = StackType::Cups) {
        // The callback holds type by reference, so it has to run before this function returns.
        return MakeItem(std::move(mesh), {5, 3, 0}, {cell, cell, cell},
                        [&](Stuff& stuff) { stuff.Owner().Add<StackableStuff>().StackableType = type; });
    }
    /// Cups on the floor, the lowest first.
    std::vector<Stuff*> MakeStack(int count, Vector3 position) {
        std::vector<Stuff*> cups;
        for (int i = 0; i < count; ++i) {
            // The first cup goes on the floor and each later one on the cup before it. The cast
            // gives both branches one type, which the conditional needs.
            IShelf* below = cups.empty() ? static_cast<IShelf*>(floor) : cups.back()->GetExtension<StackableStuff>();
            cups.push_back(&MakeCup("cup"));
            // This can't be an ASSERT, which returns without a value and so doesn't compile in a
            // function that returns a vector.
            EXPECT_TRUE(Put(*cups.back(), *below, position)) << i;
        }
        return cups;
    }
};

// A shirt asked for far beyond the end gets the nearest free spot: the first lands at +cell/2, the
// second at -cell/2, and the third finds no room. Taking the first away frees only the right half,
// so the third goes there although the left was asked for.
TEST_F(PlacesTest, ARailHangsThingsSideBySide) {
    LineShelf& rail = MakeRail();
    Stuff &first = MakeShirt("first"), &second = MakeShirt("second"), &third = MakeShirt("third");
    // Asserted rather than expected, because entries 2 and 3 are read next.
    ASSERT_EQ(first.PossibleRotations().size(), 4);  // standing in two ways, hanging in two
    EXPECT_EQ(first.PossibleRotations()[2]->sideOrientation, ShelfOrientation::Wall_ZY);
    EXPECT_EQ(first.PossibleRotations()[3]->sideOrientation, ShelfOrientation::Wall_XY);
    const Vector3 farRight{9, 3, 0}, right{cell / 2, 3, 0}, left{-cell / 2, 3, 0};
    ASSERT_TRUE(Put(first, rail, farRight));
    EXPECT_EQ(first.GetVisibleBounds().Center, right);
    ASSERT_TRUE(Put(second, rail, farRight));
    EXPECT_EQ(second.GetVisibleBounds().Center, left);
    EXPECT_FALSE(Put(third, rail, farRight)) << "it is full";

    first.RemoveFromLevel();
    ASSERT_TRUE(Put(third, rail, left));
    EXPECT_EQ(third.GetVisibleBounds().Center, right);
    EXPECT_FALSE(rail.CanReceiveStuff(MakeItem("mug", {5, 3, 0}))) << "nothing to hang it by";
}

TEST_F(PlacesTest, ARailTakesOnlyTheTopOfAPile) {
    LineShelf& rail = MakeRail();
    Stuff &lower = MakeShirt("shirt"), &upper = MakeShirt("shirt");
    // MakeShirt makes the shirts hangable only. Without StackableStuff the lower one would offer
    // no shelf for the upper one.
    for (Stuff* shirt : {&lower, &upper}) shirt->AddExtension<StackableStuff>();
    ASSERT_TRUE(Put(lower, *floor) && Put(upper, *lower.GetExtension<StackableStuff>()));
    EXPECT_TRUE(rail.CanReceiveStuff(upper));
    // The lower shirt still carries the upper one. Once that hangs on the rail, the lower is the
    // top of its pile and the same question gets the opposite answer.
    EXPECT_FALSE(rail.CanReceiveStuff(lower));
    ASSERT_TRUE(Put(upper, rail));
    EXPECT_TRUE(rail.CanReceiveStuff(lower));
}

TEST_F(PlacesTest, APointHoldsOneThingThatFits) {
    PointShelf& spot = MakePlace<PointShelf>("spot", {0, 2, 0}, [](PointShelf& shelf) {
        shelf.ForOrientation = ShelfOrientation::Floor;
        shelf.PlaceOnTop = true;
        // The limit counts cells, not world units: an item 3 cells wide is refused below, and one
        // of 2 by 2 cells just fits.
        shelf.MaximumStuffSize = 2;
    });
    EXPECT_FALSE(Put(MakeItem("wide", {5, 3, 0}, {3 * cell, 0.5f, cell}), spot));
    Stuff& vase = MakeItem("vase", {5, 3, 0}, {2 * cell, 0.5f, 2 * cell});
    ASSERT_TRUE(Put(vase, spot));
    // The bottom of the vase, not its centre, is level with the point at y 2.
    EXPECT_EQ(vase.GetVisibleBounds().Min().y, 2);
    EXPECT_FALSE(Put(MakeItem("late", {5, 3, 0}), spot));
}

// Only the flag of the stand changes between the two checks of the hat. The answer for the hat
// therefore comes from what carries it, and it is worked out anew without putting the hat again.
TEST_F(PlacesTest, WhatHangsOnAMisplacedThingIsMisplaced) {
    Stuff& stand = MakeItem("stand", {5, 3, 0}, {cell, 1, cell}, [](Stuff& stuff) {
        stuff.Quality_AllowFloor = false;
        stuff.Owner().Add<PointShelf>().ForOrientation = ShelfOrientation::Floor;
    });
    Stuff& hat = MakeItem("hat", {5, 3, 0});
    ASSERT_TRUE(Put(stand, *floor));
    ASSERT_TRUE(Put(hat, *stand.Get<PointShelf>()));
    EXPECT_FALSE(hat.CalculateIsOnValidPlace());
    stand.Quality_AllowFloor = true;
    EXPECT_TRUE(hat.CalculateIsOnValidPlace());
}

TEST_F(PlacesTest, ABoxTakesThingsBetweenItsWalls) {
    auto& box = MakePlace<PhysicsContainerShelf>("box", {0.5f, 0, 0}, [](PhysicsContainerShelf& shelf) {
        shelf.Add<engine::BoxCollider>().SetSize(Vector3::One);
    });
    EXPECT_FALSE(Put(MakeItem("vase", {5, 3, 0}), box)) << "it can't fall";
    // The box is one unit wide around x 0.5, so its walls are at 0 and 1. A ball 0.4 wide reaches
    // 0.2 to each side: asked for at 0.5 it stays, asked for at 0.9 it is moved to 0.8. The last
    // ball is wider than the box and is still taken, at 0.45 when asked for at 0.55.
    const struct {
        float width, asked, found;
    } cases[] = {{0.4f, 0.5f, 0.5f}, {0.4f, 0.9f, 0.8f}, {1.2f, 0.55f, 0.45f}};
    for (const auto& [width, asked, found] : cases) {
        Stuff& ball = MakeItem("ball", {5, 3, 0}, {width, cell, cell}, [](Stuff& stuff) { stuff.AllowPhysics = true; });
        ASSERT_TRUE(Put(ball, box, {asked, 9, 0}));
        // The height asked for, 9, has no effect: the snap is at y 0.5 for all three.
        EXPECT_LT(Distance(ball.CurrentSnap()->snapPosition, {found, 0.5f, 0}), 1e-5f) << asked;
        EXPECT_TRUE(ball.GetExtension<PhysicsStuff>()->PhysicsIsEnabled());
        // The same ball goes from the box straight to the floor, so the move itself has to switch
        // physics off again.
        ASSERT_TRUE(Put(ball, *floor, {-1, 0, 0}));
        EXPECT_FALSE(ball.GetExtension<PhysicsStuff>()->PhysicsIsEnabled()) << "it stays where it was put";
        // Frees the spot on the floor for the ball of the next round.
        ball.RemoveFromLevel();
    }
}

TEST_F(PlacesTest, WhatRollsIsSavedNowAndThenAndWhatFallsIsLost) {
    Stuff& ball = MakeItem("ball", {5, 3, 0}, Vector3::One, [](Stuff& stuff) { stuff.AllowPhysics = true; });
    auto& physics = *ball.GetExtension<PhysicsStuff>();
    int saved = 0, lost = 0;
    ball.ShouldSave.Add([&](ISaveable&) { ++saved; });
    ball.Lost.Add([&](Stuff&) { ++lost; });
    // The flag belongs to no single item, so it is cleared as soon as physics is on, before
    // anything else can see it.
    Stuff::SetLoadingFromSaveIsInProgress(true);  // without the push
    physics.EnablePhysics(true);
    Stuff::SetLoadingFromSaveIsInProgress(false);
    // The distance counts from the last saved position, not from the start at 5. At 5.2 the ball
    // has moved 0.2 and isn't saved; at 5.3 it is. At 5.5 it is only 0.2 from the saved 5.3, so
    // nothing happens, and back at 5.0 it is 0.3 away and is saved again. The first pair is
    // spelled out because it fixes the type of the braces after it.
    for (const auto& [x, times] : {std::pair(5.2f, 0), {5.3f, 1}, {5.5f, 1}, {5.0f, 2}}) {
        ball.GetTransform().SetPosition({x, 3, 0});
        // With a step of a millisecond, gravity hardly moves the ball, so x decides.
        engine::Engine::Step(0.001f);
        EXPECT_EQ(saved, times) << x;
    }
    // Falling this low raises Lost once and switches physics off within the same step.
    ball.GetTransform().SetPosition({5, -1.1f, 0});
    engine::Engine::Step(0.001f);
    EXPECT_EQ(lost, 1);
    EXPECT_FALSE(physics.PhysicsIsEnabled());
}

/// A rack with a slot for a plate, turned, and one for a bowl.
static ContainerShelf& MakeRack(const std::string& fields) {
    // The fields are pasted as they are into the ContainerShelf object, so they must be a list of
    // JSON members without braces around it, or nothing. Slot 0 is the plate at the origin, turned
    // by 90 degrees about y, and slot 1 is the bowl at x 1.
    return *engine::MakeDescribed(R"({"name":"rack","ContainerShelf":{)" + fields + R"(},"children":[
        {"name":"plate","turn":[0,90,0],"model":"items/Plate","material":"Coral"},
        {"name":"bowl","at":[1,0,0],"model":"items/Bowl"}]})")
                .Get<ContainerShelf>();
}
static Stuff& MakeUsual(const std::string& kind, const std::string& more = {}) {
    // The second argument continues the object after "use", so it has to begin with a comma, as in
    // ,"material":"Sky".
    return *engine::MakeDescribed(R"({"use":"items/)" + kind + "\"" + more + "}").Get<Stuff>();
}

TEST_F(PlacesTest, ASlotTakesWhatLooksLikeIt) {
    // Each item is asked for at x 1, right at the bowl's slot. Without AllowUserChoice a plate
    // still goes to slot 0, whose mesh it shares; with it, the plate gets the nearest slot, 1.
    // Listing only "Mug" in allowMeshes lets a mug in and keeps a plate out, even though a plate
    // slot is there. A slot of -1 means that the rack refuses the item.
    const struct {
        std::string fields, item;
        int slot;  // of the result, asked for near the bowl's
    } cases[] = {{"", "Plate", 0},
                 {"", "Mug", -1},
                 {R"("AllowUserChoice":true)", "Plate", 1},
                 {R"("allowMeshes":[{"value":"Mug"}],"AllowUserChoice":true)", "Mug", 1},
                 {R"("allowMeshes":[{"value":"Mug"}])", "Plate", -1},
                 {R"("RespectContentScale":true)", "Plate", -1}};
    for (const auto& [fields, item, slot] : cases) {
        ContainerShelf& rack = MakeRack(fields);
        Stuff& stuff = MakeUsual(item);
        ASSERT_EQ(Put(stuff, rack, {1, 0, 0}), slot >= 0) << fields << item;
        if (slot < 0) continue;
        EXPECT_EQ(rack.FindContentForStuff(stuff), slot) << fields << item;
        // The closest slot is 1 whether or not it is taken. The closest free one is the other of
        // the two, hence 1 - slot: 1 when the item lies in slot 0, and 0 when it lies in slot 1.
        EXPECT_EQ(rack.GetClosestContent({1, 0, 0}), 1);
        EXPECT_EQ(rack.GetClosestFreeContent({1, 0, 0}), 1 - slot);
        // Where the player chooses, a plate still lies as it would in its own slot.
        EXPECT_NEAR(stuff.GetTransform().EulerAngles().y, item == "Plate" ? 90 : 0, 1e-3f) << fields << item;
    }
}

// The plate slot of the rack is Coral. A Sky plate has the right mesh, so it is accepted there,
// but the place doesn't count as right for it.
TEST_F(PlacesTest, ExactSlotsLookAtColours) {
    for (const auto& [material, isRight] : {std::pair("Coral", true), {"Sky", false}}) {
        ContainerShelf& rack = MakeRack(R"("qualtyGroups":[{"transforms":["plate"],"type":"ExactPlaces"}])");
        Stuff& plate = MakeUsual("Plate", R"(,"material":")" + std::string(material) + "\"");
        ASSERT_TRUE(Put(plate, rack));
        EXPECT_EQ(plate.CalculateIsOnValidPlace(), isRight) << material;
        EXPECT_EQ(rack.StuffGroupIsCompleteAndValid(plate), isRight) << material;
        // The only such group has one slot, and even a plate of the wrong colour fills it.
        EXPECT_FALSE(rack.FindFreeQualityGroup(1, ContainerShelf::QualityType::ExactPlaces));
        // The bowl's slot is still empty, so not even the right plate completes the rack.
        EXPECT_FALSE(rack.IsCompleted());
    }
}

TEST_F(PlacesTest, SlotsTakeNoStacksAndMakeNone) {
    Stuff &bowl = MakeUsual("Bowl"), &other = MakeUsual("Bowl");
    auto& top = *bowl.GetExtension<StackableStuff>();
    ASSERT_TRUE(Put(bowl, *floor));
    ASSERT_TRUE(Put(other, top));
    // Dragging the lower bowl takes the one on top along, so the rack would get both.
    bowl.StartDrag({540, 200}, fingerOffset, *camera);
    EXPECT_FALSE(Put(bowl, MakeRack(""))) << "two at once";
    bowl.StopDrag();

    // From here on the other bowl stays in the air, so the lower one can go to a rack alone.
    other.StartDrag({540, 200}, fingerOffset, *camera);
    EXPECT_TRUE(top.CanReceiveStuff(other));
    bowl.RemoveFromLevel();
    // One stay in a rack changes the bowl for good. It stands on the floor again afterwards, as it
    // did before, yet it refuses the bowl it would have taken a moment ago.
    ASSERT_TRUE(Put(bowl, MakeRack("")));
    bowl.RemoveFromLevel();
    ASSERT_TRUE(Put(bowl, *floor));
    EXPECT_FALSE(top.CanReceiveStuff(other)) << "never again";
}

TEST_F(PlacesTest, GroupsOfSlotsWantOneKind) {
    // With AllGroupValidationMode one empty slot (AAA) or one odd plate (AAAB) makes all the
    // plates wrong, and only four of a kind are right. Without it each plate gets its own answer:
    // in ABBA both of kind A are right and both of kind B are wrong.
    struct {
        std::string kinds;  // of what is in the four slots
        bool wholeGroup;
        std::string valid;
    } cases[] = {{"AAA", true, "000"}, {"AAAA", true, "1111"}, {"AAAB", true, "0000"}, {"ABBA", false, "1001"}};
    for (const auto& [kinds, wholeGroup, valid] : cases) {
        // The last brace closes the child object this is pasted into, so it has to be the last
        // member there.
        const std::string slot = R"("MeshFilter":{"SharedMesh":"items/Plate"}})";
        const SceneObject& rack = engine::MakeDescribed(
            R"({"ContainerShelf":{"AllowUserChoice":true,"qualtyGroups":[{"transforms":["a","b","c","d"],
                "type":"SameNamePrefix","AllGroupValidationMode":)" +
            std::string(wholeGroup ? "true" : "false") + R"(}]},"children":[{"name":"a",)" + slot +
            R"(,{"name":"b","at":[1,0,0],)" + slot + R"(,{"name":"c","at":[2,0,0],)" + slot +
            R"(,{"name":"d","at":[3,0,0],)" + slot + "]}");
        std::vector<Stuff*> plates;
        for (const char kind : kinds) {
            // The plates share one model, so the bracketed prefix, as in "[A]plate", is all that
            // tells the kinds apart.
            const std::string name = std::string("[") + kind + "]plate";
            plates.push_back(engine::MakeDescribed(R"({"use":"items/Plate","name":")" + name + "\"}").Get<Stuff>());
            // The plate has been added already, so its index is size() - 1, which is also the x of
            // its slot. Three letters leave slot d empty.
            const Vector3 place{static_cast<float>(plates.size() - 1), 0, 0};
            ASSERT_TRUE(Put(*plates.back(), *rack.Get<ContainerShelf>(), place));
        }
        std::string result;
        // Asked only when all the plates are in, since a later one can change the answer for those
        // before it.
        for (Stuff* plate : plates) result += plate->CalculateIsOnValidPlace() ? '1' : '0';
        EXPECT_EQ(result, valid) << kinds;
    }
}

TEST_F(PlacesTest, ATrayCarriesWhatFitsItsSlots) {
    for (const bool single : {false, true}) {
        const SceneObject& object = engine::MakeDescribed(
            R"({"name":"tray","model":"items/Bowl","BoxCollider":{},"Stuff":{},"ContainerStuff":{"SingleContentMode":)" +
            std::string(single ? "true" : "false") +
            R"(},"children":[{"name":"a","at":[0,0.2,0],"MeshFilter":{"SharedMesh":"items/Plate"}},
                             {"name":"b","at":[0.4,0.2,0],"MeshFilter":{"SharedMesh":"items/Plate"}}]})");
        Stuff& tray = *object.Get<Stuff>();
        auto& slots = *object.Get<ContainerStuff>();
        const auto makePlate = []() -> Stuff& {
            return *engine::MakeDescribed(R"({"use":"items/Plate"})").Get<Stuff>();
        };
        Stuff& first = makePlate();
        ASSERT_TRUE(Put(tray, *floor, {1, 0, 1}));
        ASSERT_TRUE(Put(first, slots));
        // In single mode the second plate is refused although slot b is free. Otherwise it takes
        // b, and it is the third that finds no slot.
        EXPECT_EQ(Put(makePlate(), slots), !single);
        EXPECT_FALSE(Put(makePlate(), slots)) << "it is full";

        // The offset between plate and tray is noted before the drag and must be exactly the same
        // once the tray has settled elsewhere.
        const Vector3 before = first.GetTransform().Position() - tray.GetTransform().Position();
        DragTo(tray, {-1, 0, -1});
        tray.StopDrag();
        engine::Engine::Steps(30);
        ASSERT_TRUE(tray.IsSnapped());
        EXPECT_EQ(first.GetTransform().Position() - tray.GetTransform().Position(), before);
        // The footprint of the tray grows with its load: 3 cells for the bowl, 4 with a plate in
        // slot a, and 6 with another in slot b, which is 0.4 to the side.
        EXPECT_EQ(tray.PossibleRotations()[0]->fullSize.x, (single ? 4 : 6) * cell) << "the bowl alone needs 3";

        PointShelf& spot = MakePlace<PointShelf>("spot", {0, 2, 0}, [](PointShelf& shelf) {
            shelf.ForOrientation = ShelfOrientation::Floor;
            shelf.PlaceOnTop = true;
        });
        ASSERT_TRUE(Put(tray, spot));
        EXPECT_NEAR(tray.GetVisibleBounds().Min().y, 2, 1e-4f) << "however high its load is";
        // Clears the tray away, as the next round puts a new one at the same positions.
        tray.RemoveFromLevel();
        tray.ExcludeFromLevel();
    }
}

// The using declaration makes the inherited function public here, so a test can call it without
// creating a stage.
struct StageWithHints : AbstractSnapStuffStage {
    using AbstractSnapStuffStage::HasHintCandidate;
};

TEST_F(PlacesTest, WhatLiesInATrayMovesWithItAndNeedsNoHint) {
    const SceneObject& level = engine::MakeDescribed(R"({"Level": {}, "children": [
        {"name": "tray", "model": "items/Bowl", "BoxCollider": {}, "Stuff": {}, "ContainerStuff": {},
            "children": [{"name": "slot", "MeshFilter": {"SharedMesh": "items/Plate"}}]},
        {"use": "items/Plate", "name": "plate"}]})");
    Stuff& plate = engine::Find<Stuff>(level, "plate");
    ASSERT_TRUE(Put(plate, engine::Find<ContainerStuff>(level, "tray")));
    // The flag follows the place: it is set while the plate lies in the tray, and moving the plate
    // to the table clears it. While it is set, the plate is no candidate for a hint.
    EXPECT_TRUE(plate.DraggedWithRootStuff);
    EXPECT_FALSE(StageWithHints::HasHintCandidate({engine::Ref(&plate)})) << "only the tray can be misplaced";
    ASSERT_TRUE(Put(plate, *table, {0, 1, 1}));
    EXPECT_FALSE(plate.DraggedWithRootStuff);
    EXPECT_TRUE(StageWithHints::HasHintCandidate({engine::Ref(&plate)}));
}

TEST_F(PlacesTest, TheLineMovesUpAndTakesBackWhatWasLost) {
    auto& line = SceneObject::New("line").Add<StuffLine>();
    GridShelf& belt = MakeShelf("belt", {4, 0, 0}, {cell, 0, 10 * cell});
    belt.GetTransform().SetParent(&line.GetTransform());
    const auto row = [](const Stuff& stuff) { return stuff.CurrentSnap()->cellsArea.bl.hi; };
    const auto middle = [&](int hi) { return belt.Grid()->GetCellWorldCenter({0, hi}); };
    std::vector<Stuff*> jars;
    // The belt has rows 0 to 9. Jars on rows 0, 1 and 3 move up to 7, 8 and 9: they keep their
    // order, and the gap at row 2 closes.
    for (int hi : {0, 1, 3}) {
        jars.push_back(&MakeItem("jar", {5, 3, 0}));
        ASSERT_TRUE(Put(*jars.back(), belt, middle(hi)));
    }
    line.MoveStuffToScreenIfPossible();
    engine::Engine::Steps(180);
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(row(*jars[i]), 7 + i);
        EXPECT_NEAR(jars[i]->GetTransform().Position().z, middle(7 + i).z, 1e-4f);
    }

    Stuff& lost = MakeItem("lost", {5, -3, 0});
    // What was lost gets the last row, 9, and the others make room by one row each, so the first
    // jar goes from 7 to 6.
    EXPECT_TRUE(line.InsertLostStuff(lost));
    EXPECT_EQ(row(lost), 9);
    EXPECT_EQ(row(*jars[0]), 6);
    // The pole needs 11 rows and the belt has 10.
    Stuff& pole = MakeItem("pole", {5, -3, 0}, {cell, cell, 11 * cell});
    EXPECT_FALSE(line.InsertLostStuff(pole));
    EXPECT_EQ(row(*jars[0]), 6) << "nobody moves for what doesn't fit";

    Stuff& late = MakeItem("late", {5, -3, 0});
    lost.StartDrag({540, 200}, fingerOffset, *camera);
    EXPECT_FALSE(line.InsertLostStuff(late)) << "what is in the air may come back to its cells";
    lost.StopDrag();
    EXPECT_TRUE(line.InsertLostStuff(late));
}

TEST_F(PlacesTest, WhatIsDroppedOnTheLineComesToRestOnItsCells) {
    auto& line = SceneObject::New("line").Add<StuffLine>();
    GridShelf& belt = MakeShelf("belt", {1, 1, -1}, {cell, 0, 10 * cell});
    belt.GetTransform().SetParent(&line.GetTransform());
    Stuff& jar = MakeItem("jar", {5, 3, 0});
    LevelData record;
    // Whenever the jar asks to be saved, the record is brought up to date, so it can be compared
    // with the jar itself.
    jar.ShouldSave.Add([&](ISaveable& one) { one.SaveToSaveData(record); });
    // The line is asked to move from within the snap, so the slide begins before the dropped jar
    // has come to rest.
    jar.Snapped.Add([&](Stuff&, bool) { line.MoveStuffToScreenIfPossible(); });
    DragTo(jar, belt.Grid()->GetCellWorldCenter({0, 2}));
    jar.StopDrag();
    ASSERT_EQ(jar.GetTransform().Parent(), &belt.GetTransform());
    // Three things must agree: the cells the jar occupies, the record, and the transform. Position
    // and scale are local to the belt, which is why the parent is asserted first.
    const auto isAtRest = [&](int row) {
        const StuffData& entry = record.Stuff["jar"];
        const engine::Transform& place = jar.GetTransform();
        return jar.CurrentSnap()->cellsArea.bl.hi == row && entry.area.bl.hi == row &&
               Distance(place.LocalPosition(), entry.pos) < 1e-4f && place.LocalScale() == Vector3::One &&
               entry.scale == Vector3::One &&
               std::abs(place.Position().z - belt.Grid()->GetCellWorldCenter({0, row}).z) < 1e-4f;
    };
    engine::Engine::Steps(30);
    EXPECT_TRUE(isAtRest(9));

    // Something comes back while it still bounces.
    DragTo(jar, belt.Grid()->GetCellWorldCenter({0, 9}));
    jar.StopDrag();
    engine::Engine::Steps(2);
    // This item is two cells long, so the jar has to give way by two rows, from 9 to 7.
    ASSERT_TRUE(line.InsertLostStuff(MakeItem("lost", {5, -3, 0}, {cell, cell, 2 * cell})));
    engine::Engine::Steps(30);
    EXPECT_TRUE(isAtRest(7));
}

TEST_F(PlacesTest, NothingOnTheLineStandsInsideSomethingElse) {
    auto& line = SceneObject::New("line").Add<StuffLine>();
    GridShelf& belt = MakeShelf("belt", {4, 0, 0}, {cell, 0, 4 * cell});
    belt.GetTransform().SetParent(&line.GetTransform());
    const auto put = [&](const char* name, int row) -> Stuff& {
        Stuff& stuff = MakeItem(name, {5, 3, 0});
        EXPECT_TRUE(Put(stuff, belt, belt.Grid()->GetCellWorldCenter({0, row}))) << name;
        line.MoveStuffToScreenIfPossible();
        engine::Engine::Steps(30);
        return stuff;
    };
    Stuff& front = put("front", 3);
    const Stuff& back = put("back", 2);
    // With front gone, the line moves back from row 2 to row 3. No frame passes before next is put
    // on row 2, so at that moment back has given up the cells there but has yet to slide away.
    front.RemoveFromLevel();
    front.ExcludeFromLevel();
    line.MoveStuffToScreenIfPossible();  // by one row
    EXPECT_NEAR(put("next", 2).GetTransform().Position().z, back.GetTransform().Position().z - cell, 1e-4f);
}

TEST_F(PlacesTest, WhatIsLeftOutOfTheLevelDoesntWaitOnTheLine) {
    auto& line = SceneObject::New("line").Add<StuffLine>();
    GridShelf& belt = MakeShelf("belt", {4, 0, 0}, {cell, 0, 4 * cell});
    belt.GetTransform().SetParent(&line.GetTransform());
    Stuff &jar = MakeItem("jar", {4, 0.25f, 0}), &leftOut = MakeItem("left out", {4, 0.25f, 0.5f});
    // The items become children of the line without a Put, so InitAfterLoadFromSave has to find
    // them by itself.
    for (Stuff* stuff : {&jar, &leftOut}) stuff->GetTransform().SetParent(&line.GetTransform());
    leftOut.ExcludeFromLevel();
    line.InitAfterLoadFromSave();
    EXPECT_EQ(line.StuffOnLineCount(), 1);
    jar.RemoveFromLevel();
    // The jar was the only one to hold cells; the item left out must have taken none.
    EXPECT_FALSE(belt.Grid()->HasOccupiedCells());
}

TEST_F(PlacesTest, APlaceOffTheLineIsNeverSaved) {
    auto& line = SceneObject::New("line").Add<StuffLine>();
    GridShelf& belt = MakeShelf("belt", {4, 0, 0}, {cell, 0, 2 * cell});
    belt.GetTransform().SetParent(&line.GetTransform());
    LevelData record;
    std::vector<Stuff*> jars;
    for (const char* name : {"back", "front"}) {
        jars.push_back(&MakeItem(name, {5, 3, 0}));
        jars.back()->ShouldSave.Add([&](ISaveable& jar) { jar.SaveToSaveData(record); });
        ASSERT_TRUE(Put(*jars.back(), belt, belt.Grid()->GetCellWorldCenter({0, static_cast<int>(jars.size()) - 1})));
    }
    // The belt has two rows and both are taken. The lost item pushes front from row 1 to row 0,
    // and back from row 0 to -1, off the belt. The record of back keeps 0, the last row it had on
    // the line.
    ASSERT_TRUE(line.InsertLostStuff(MakeItem("lost", {5, -3, 0})));
    EXPECT_EQ(jars[0]->CurrentSnap()->cellsArea.bl.hi, -1);
    EXPECT_EQ(record.Stuff["back"].area.bl.hi, 0);
    EXPECT_EQ(record.Stuff["front"].area.bl.hi, 0);
}

TEST_F(PlacesTest, OneKindStacks) {
    // The cup below has the mesh "cup" and the type Cups. Sharing either one is enough: another
    // mesh of the same type stacks, and so does the same mesh without a type. A plate shares
    // neither.
    struct {
        std::string mesh;
        StackType type;
        bool stacks;
    } cases[] = {
        {"another cup", StackType::Cups, true}, {"cup", StackType::None, true}, {"plate", StackType::Plates, false}};
    for (const auto& [mesh, type, stacks] : cases) {
        Stuff& below = *MakeStack(1, {}).front();
        EXPECT_EQ(Put(MakeCup(mesh, type), *below.GetExtension<StackableStuff>()), stacks) << mesh;
    }
    EXPECT_FALSE(MakeCup("cup").GetExtension<StackableStuff>()->CanReceiveStuff(MakeCup("cup"))) << "it lies about";
}

TEST_F(PlacesTest, ADamagedRecordMayStackThingsInACircle) {
    Stuff &first = MakeCup("first"), &second = MakeCup("second");
    const LevelObjects objects{{first.ID(), &first}, {second.ID(), &second}};
    LevelData record;
    // Each record names the other item as its parent, so following the parents never reaches a
    // shelf. Removing one record breaks the circle.
    record.Stuff[first.ID()].parentID = second.ID();
    record.Stuff[second.ID()].parentID = first.ID();
    EXPECT_FALSE(first.SaveDataIsValid(record, objects));
    first.RemoveFromSaveData(record);
    EXPECT_TRUE(second.SaveDataIsValid(record, objects)) << "one of them is enough to break it";
    record.Stuff[first.ID()].parentID = floor->ID();
    // The second item still names the first as its parent, so the first must come earlier in the
    // load order.
    EXPECT_LT(first.LoadOrder(record), second.LoadOrder(record));
}

TEST_F(PlacesTest, AStackGrowsToEight) {
    // Five cups and three more make eight, which is accepted; five and four make nine, which
    // isn't.
    for (const int added : {3, 4}) {
        const float side = added == 3 ? -1 : 1;
        Stuff& top = *MakeStack(5, {side, 0, -1}).back();
        Stuff& others = *MakeStack(added, {side, 0, 1}).front();
        // Dragging the lowest of the added cups brings those above it along, so the two stacks are
        // joined in one drop.
        DragTo(others, top.GetVisibleBounds().Center + Vector3::Up * (cell / 2));
        others.StopDrag();
        EXPECT_EQ(others.GetTransform().Parent() == &top.GetTransform(), added == 3) << added;
    }
}

TEST_F(PlacesTest, SomeThingsStandOnTheMiddleOfEachOther) {
    for (const bool isForced : {false, true}) {
        Stuff &below = MakeCup("cup"), &above = MakeCup("cup");
        auto& top = *below.GetExtension<StackableStuff>();
        top.StackToCenter = true;
        // Only a forced stack ignores the lamp above it. The other one refuses the cup until the
        // lamp is switched off.
        top.ForceToStack = isForced;
        top.YOffset = 0.5f;
        const float x = isForced ? 1 : -1;
        ASSERT_TRUE(Put(below, *floor, {x, 0, 0}));
        auto& lamp = SceneObject::New("lamp").Add<engine::BoxCollider>();  // in the way
        lamp.GetTransform().SetPosition({x, 2 * cell, 0});
        EXPECT_EQ(Put(above, top, {x, 0, 0}), isForced);
        lamp.Owner().SetActive(false);
        if (!isForced) ASSERT_TRUE(Put(above, top, {x, 0, 0}));
        // The lower cup is one cell high, and YOffset adds half a cell: 1 + 0.5 = 1.5 cells.
        EXPECT_NEAR(above.GetVisibleBounds().Min().y, 1.5f * cell, 1e-5f);
        EXPECT_FALSE(top.CanReceiveStuff(MakeCup("cup"))) << "there is one middle";
    }
}

TEST_F(PlacesTest, AStackIsAsRightAsItsBottom) {
    const std::vector<Stuff*> cups = MakeStack(3, {});
    const auto& middle = *cups[1]->GetExtension<StackableStuff>();
    // Seen from the middle of three cups: itself and the one above make 2 cells, the one above
    // alone makes 1, and itself with the one below makes 2.
    EXPECT_NEAR(middle.GetSelfPlusUpperStackHeight(), 2 * cell, 1e-5f);
    EXPECT_NEAR(middle.GetUpperStackHeightWithoutSelf(), cell, 1e-5f);
    EXPECT_NEAR(middle.GetBottomStackHeight(), 2 * cell, 1e-5f);
    EXPECT_TRUE(cups[2]->CalculateIsOnValidPlace());
    // The flag is changed on the lowest cup only, yet it is the top one that becomes wrong.
    cups[0]->Quality_AllowFloor = false;
    EXPECT_FALSE(cups[2]->CalculateIsOnValidPlace());

    Stuff &below = MakeCup("other"), &above = MakeCup("cup");
    auto& top = *below.GetExtension<StackableStuff>();
    ASSERT_TRUE(Put(below, *table, {0, 1, 1}));
    ASSERT_TRUE(Put(above, top, {0, 1, 1}));
    EXPECT_TRUE(above.CalculateIsOnValidPlace());
    // The two meshes differ. They may still stack, being of one type, but the place stops counting
    // as right.
    top.Quality_SameMeshStack = true;
    EXPECT_FALSE(above.CalculateIsOnValidPlace());
}

}  // namespace
}  // namespace game
