/*
 * Checks which places count as right for an item and where the hints for it lead. The first test
 * asks IsValidPlace about a floor, a table, a wall and a rack. TogetherTest builds a small level
 * whose items form pairs and groups, and moves the partners to see the answer change. The
 * remaining tests register target shelves by hand, take a snap from FindValidSnap and check that
 * the item can really go there.
 */
#include "game/level/items/stuff/StuffTargetPlaces.h"

#include "game/core/start/DeferredComponent.h"
#include "game/level/items/ItemsTest.h"
#include "game/level/items/shelves/ContainerShelf.h"
#include "support/Described.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

using StuffTargetPlacesTest = ItemsTest;

TEST_F(StuffTargetPlacesTest, WallsAndFloorsAreForWhatBelongsThere) {
    const GridShelf& wall = MakePlace<GridShelf>("wall", {0, 3, 0}, [](GridShelf& shelf) {
        GiveBody(shelf.Owner(), {4, 0, 4}, "surface");
        // The surface is made flat, 4 by 4, and this turn stands it upright, which makes it a
        // wall.
        shelf.GetTransform().SetEulerAngles({-90, 0, 0});
    });
    const ContainerShelf& rack = MakePlace<ContainerShelf>("rack", {0, 3, 0}, [](ContainerShelf&) {});
    // Each digit is one place, in the order of the comment below. The doormat shows that
    // Quality_OnlyFloor opens the floor even without Quality_AllowFloor, and closes the rest.
    // ForWall closes the table to the picture.
    struct {
        const char* item;
        bool forWall, allowFloor, onlyFloor;
        const char* places;  // floor, table, wall, rack
    } cases[] = {{"mug", false, false, false, "0111"},
                 {"teddy", false, true, false, "1111"},
                 {"doormat", false, false, true, "1000"},
                 {"picture", true, false, false, "0011"}};
    for (const auto& [item, forWall, allowFloor, onlyFloor, places] : cases) {
        Stuff& stuff = MakeItem(item, {5, 3, 0});
        stuff.ForWall = forWall;
        stuff.Quality_AllowFloor = allowFloor;
        stuff.Quality_OnlyFloor = onlyFloor;
        std::string valid;
        // The list type is spelled out because the pointers are of different classes and no common
        // type could be deduced.
        for (const AbstractTargetPlace* place :
             std::initializer_list<const AbstractTargetPlace*>{floor, table, &wall, &rack})
            valid += stuff.TargetPlaces().IsValidPlace(*place, stuff) ? '1' : '0';
        EXPECT_EQ(valid, places) << item;
    }
}

/// A level with things that belong together.
class TogetherTest : public ItemsTest {
protected:
    static Stuff& Item(const char* name) { return engine::Find<Stuff>(*level, name); }
    static bool IsValid(const char* name) {
        const Stuff& stuff = Item(name);
        // The place asked about is the same board each time, so a changed answer comes from where
        // the items are.
        return stuff.TargetPlaces().IsValidPlace(engine::Find<GridShelf>(*level, "board"), stuff);
    }
    void SetUp() override {
        ItemsTest::SetUp();
        DeferredComponent::InvokeDeferredEvents();
        // The slippers have different models, so only their names can pair them. The plates share
        // a model but no material, and the mug shares only its material with the blue plate.
        level = &engine::MakeDescribed(R"({"Level": {}, "children": [
            {"name": "board", "model": "showcase/surfaces/Board", "BoxCollider": {}, "GridShelf": {}},
            {"use": "items/Jar", "name": "Slipper_Left", "at": [-1, 0, 0]},
            {"use": "items/Candle", "name": "slipper_R", "at": [1, 0, 0]},
            {"use": "items/Plate", "name": "white", "material": "Milk", "at": [-1, 0, 3]},
            {"use": "items/Plate", "name": "blue", "material": "Sky", "at": [1, 0, 3]},
            {"use": "items/Mug", "name": "blue mug", "material": "Sky", "at": [1, 0, 6]}]})");
    }
    void TearDown() override {
        // The pointer is static and would outlive the objects of this test.
        level = nullptr;
        ItemsTest::TearDown();
    }
    static inline const SceneObject* level = nullptr;
};

TEST_F(TogetherTest, APairStandsSideBySide) {
    // Called on one slipper, it sets the pair on both.
    Item("slipper_R").TargetPlaces().TryFindPair();
    EXPECT_EQ(Item("Slipper_Left").TargetPlaces().Pair(), &Item("slipper_R"));
    EXPECT_EQ(Item("slipper_R").TargetPlaces().Pair(), &Item("Slipper_Left"));
    EXPECT_FALSE(IsValid("Slipper_Left"));
    // The slippers were 2 units apart, which is too far; now it is 0.5.
    Item("slipper_R").GetTransform().SetPosition({-0.5f, 0, 0});
    EXPECT_TRUE(IsValid("Slipper_Left"));
    EXPECT_FALSE(Item("Slipper_Left").TargetPlaces().AllGroupIsValid()) << "the other one hasn't got a place yet";

    Item("white").TargetPlaces().TryFindPair();
    EXPECT_EQ(Item("white").TargetPlaces().Pair(), &Item("blue")) << "of the same shape, whatever it is called";
}

TEST_F(TogetherTest, OneOfAGroupBesideItIsEnough) {
    StuffTargetPlaces& rules = Item("blue").TargetPlaces();
    rules.TryFindGroupByMesh();
    EXPECT_THAT(rules.Group(), ElementsAre(engine::Ref<Stuff>(&Item("white"))));
    // The second search replaces the group found by mesh; the white plate is no longer in it.
    rules.TryFindGroupByMaterial();
    EXPECT_THAT(rules.Group(), ElementsAre(engine::Ref<Stuff>(&Item("blue mug"))));
    EXPECT_FALSE(IsValid("blue"));
    // The mug moves from 3 units away to 0.9, and this one neighbour is enough, with the white
    // plate still 2 away.
    Item("blue mug").GetTransform().SetPosition({1, 0, 3.9f});
    EXPECT_TRUE(IsValid("blue"));
}

TEST_F(TogetherTest, HintsLeadToASpotBesideThePartner) {
    auto& board = engine::Find<GridShelf>(*level, "board");
    Stuff &first = Item("white"), &second = Item("blue");
    StuffTargetPlaces& rules = second.TargetPlaces();
    rules.TryFindGroupByMesh();
    for (AbstractTargetPlace* place :
         {static_cast<AbstractTargetPlace*>(table), static_cast<AbstractTargetPlace*>(&board)})
        rules.AddTargetShelf(place);
    ASSERT_TRUE(Put(first, board));
    // Repeated, since a single hint could lead to the right spot by chance. Removing the plate
    // frees its cells for the next round.
    for (int i = 0; i < 10; ++i) {
        ASSERT_TRUE(second.SnapToResult(rules.FindValidSnap(second, false, true)));
        EXPECT_TRUE(second.CalculateIsOnValidPlace());
        second.RemoveFromLevel();
    }
}

TEST_F(StuffTargetPlacesTest, HintsLeadToAFreeSpotFirst) {
    Stuff &first = MakeItem("first", {5, 3, 0}, {1, 0.5f, 1}), &second = MakeItem("second", {5, 3, 0}, {1, 0.5f, 1});
    StuffTargetPlaces& rules = second.TargetPlaces();
    EXPECT_FALSE(rules.FindValidSnap(second, false, true)) << "without a level there is nowhere to go";
    EXPECT_FALSE(rules.GetRandomValidSuitableShelf(second));

    rules.AddTargetShelf(table);
    const auto spot = rules.FindValidSnap(second, true, false);
    ASSERT_TRUE(spot);
    // Both items have the same size, so the first can take the spot found for the second.
    ASSERT_TRUE(first.SnapToResult(spot));
    EXPECT_FALSE(rules.FindValidSnap(second, true, false)) << "the table is full";
    // With true as the last argument, a full table still gives a spot.
    EXPECT_TRUE(rules.FindValidSnap(second, true, true));

    rules.AddTargetShelf(floor);
    // Occupied spots are allowed here too, but the free floor has to win each time.
    for (int i = 0; i < 10; ++i)
        EXPECT_EQ(rules.FindValidSnap(second, true, true)->shelf, engine::Ref<IShelf>(floor)) << "whatever the order";
    // An inactive shelf is no target, and the table is still full.
    floor->Owner().SetActive(false);
    EXPECT_FALSE(rules.FindValidSnap(second, true, false));
}

TEST_F(StuffTargetPlacesTest, HintsLeadToWhereADragIsAccepted) {
    Stuff& cake = MakeItem("cake", {5, 3, 0}, {1, 0.5f, 1});
    cake.TargetPlaces().AddTargetShelf(floor);
    AddCupboard({0, 1.5f, -1.2f}, {2, 3, 0.1f});
    const auto hint = cake.TargetPlaces().FindValidSnap(cake, false, true);
    ASSERT_TRUE(hint);
    // The hint is followed the way a player would, by a drag, and the drop must end on the very
    // cells it promised.
    DragTo(cake, hint->positionForHint);
    ASSERT_TRUE(cake.IsSnapped());
    EXPECT_EQ(cake.CurrentSnap()->cellsArea, hint->cellsArea);
}

}  // namespace
}  // namespace game
