/*
 * Exercises furniture on the grid of a room: the floor cells it takes and gives back, the doors
 * and drawers that move with it, and the shelves it offers to items. Small scenes are described in
 * JSON or taken from ready templates, then driven through the components found in them. Cell
 * counts come from the floor of the shared items fixture, so a test that counts expects an empty
 * floor at its start.
 */
#include "game/level/stages/room/Furniture.h"

#include "engine/Engine.h"
#include "game/level/items/ItemsTest.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "game/level/stages/room/Door.h"
#include "game/level/stages/room/StaticFurniture.h"
#include "support/Described.h"

namespace game {
namespace {

class FurnitureTest : public ItemsTest {
protected:
    // Counts the occupied cells in the 16 by 16 square that starts at cell 0, 0. Cells outside
    // that square would go unnoticed, so furniture under test has to stand within it.
    int TakenCells() const {
        int count = 0;
        for (int wi = 0; wi < 16; ++wi)
            for (int hi = 0; hi < 16; ++hi) count += !floor->Grid()->CellIsFree({wi, hi});
        return count;
    }
};

TEST_F(FurnitureTest, NothingStandsWhereItDoes) {
    // Its open drawer reaches two cells further, and a box on it has furniture of its own.
    const SceneObject& chest = engine::MakeDescribed(R"({"at": [-1, 0, 0], "Furniture": {}, "children": [
        {"name": "body", "at": [0, 0.5, 0]},
        {"name": "drawer", "Door": {"openPosition": [0, 0, -0.5]}, "at": [0, 0, -0.5], "children": [{"name": "front"}]},
        {"name": "box", "Furniture": {"_occupyOverlapBounds": true}, "children": [{"name": "lid"}]}]})");
    // The description creates bare objects, so each part gets a mesh and a renderer here to have a
    // visible size. All three have the same footprint, 0.98 by 0.48.
    for (const char* part : {"body", "drawer/front", "box/lid"}) {
        SceneObject& object = chest.GetTransform().FindPath(part)->Owner();
        engine::Mesh& mesh = engine::Mesh::New(part);
        mesh.SetBounds({{}, {0.98f, 1, 0.48f}});
        object.Add<engine::MeshFilter>().SharedMesh = &mesh;
        object.Add<engine::MeshRenderer>();
    }
    auto& furniture = engine::Find<Furniture>(chest);
    // The box asks first, while the floor is still empty, so a count of 0 shows that its own
    // request took nothing.
    engine::Find<Furniture>(chest, "box").OccupyShelfs();
    EXPECT_EQ(TakenCells(), 0) << "it is a part of the chest";
    furniture.OccupyShelfs();
    // One footprint of 0.98 by 0.48 covers 4 by 2 cells. The total stays at that although the
    // drawer's front, of the same size, stands half a unit further out.
    EXPECT_EQ(TakenCells(), 4 * 2);
    // Taking the floor must leave the drawer as it was found.
    EXPECT_TRUE(engine::Find<Door>(chest, "drawer").IsOpen());
    furniture.FreeShelfs();
    EXPECT_EQ(TakenCells(), 0);
}

TEST_F(FurnitureTest, AFixedObjectTakesTheFloorWhileItIsShown) {
    SceneObject& stove = engine::MakeDescribed(
        R"({"at": [-1, 0.5, 0], "BoxCollider": {"Size": [0.98, 1, 0.48]}, "StaticFurniture": {}})");
    // The fixed object takes its cells by itself, without a call from the test, once the engine
    // has made a step. The switches below are checked without a step, so hiding and showing have
    // to act at once.
    engine::Engine::Steps(1);
    EXPECT_EQ(TakenCells(), 4 * 2);
    stove.SetActive(false);
    EXPECT_EQ(TakenCells(), 0);
    stove.SetActive(true);
    EXPECT_EQ(TakenCells(), 4 * 2);
}

TEST_F(FurnitureTest, ADrawerIsAuthoredByPosingIt) {
    SceneObject& object = engine::MakeDescribed(R"({"at": [0, 3, 0], "BoxCollider": {"Size": [1, 1, 1]}, "Door": {}})");
    Door& drawer = engine::Find<Door>(object);
    const Vector3 closed{0, 3, 0}, open{0, 3, -2};
    // A pose is stored by moving the object there and saving, first the open one and then the
    // closed one. The object is left closed, which the later checks count on.
    object.GetTransform().SetLocalPosition(open);
    drawer.SaveOpenState();
    object.GetTransform().SetLocalPosition(closed);
    drawer.SaveCloseState();

    EXPECT_TRUE(drawer.WillOverlapInOpenState({open, Vector3::One}));
    // The open drawer is a unit cube spanning z from -2.5 to -1.5, and this box spans -3.3 to
    // -2.3. They share a slice 0.2 deep, which is little enough to be ignored, whereas the box at
    // the very same place counts as an overlap.
    EXPECT_FALSE(drawer.WillOverlapInOpenState({{0, 3, -2.8f}, Vector3::One})) << "a fifth of a cubic unit";
    // Asking about the open state must not leave the drawer moved.
    EXPECT_EQ(object.GetTransform().LocalPosition(), closed);
    drawer.Open();
    EXPECT_EQ(object.GetTransform().LocalPosition(), open);
    drawer.Close();
    EXPECT_EQ(object.GetTransform().LocalPosition(), closed);
}

TEST_F(FurnitureTest, BothDoorsOfACupboardMoveTogether) {
    const SceneObject& cupboard =
        engine::MakeDescribed(R"({"use": "furniture/kitchen/WallCupboard", "at": [0, 5, 0]})");
    Door& left = engine::Find<Door>(cupboard, "Left door");
    Door& right = engine::Find<Door>(cupboard, "Right door");
    const auto clickAndSee = [&](Door& door) {
        door.OnClick({});
        // Gives the doors time to finish moving before their states are read.
        engine::Engine::Steps(60);
        return std::pair(left.IsOpen(), right.IsOpen());
    };
    // Fixes the starting state, since the outcome of a click depends on whether the door is open.
    left.Close();
    EXPECT_EQ(clickAndSee(right), std::pair(true, true));
    EXPECT_EQ(clickAndSee(left), std::pair(false, false));
    // The obstacle is placed only after both doors have closed. The door that is clicked has a
    // free way, yet it stays shut too, so a pair either opens as a whole or not at all.
    engine::MakeDescribed(R"({"at": [3, 6.5, -1.5], "layer": "Box", "BoxCollider": {"Size": [0.5, 3, 1]}})");
    EXPECT_EQ(clickAndSee(left), std::pair(false, false)) << "something is in the way of the right one";
}

TEST_F(FurnitureTest, StandsForAllItsShelves) {
    const SceneObject& bookcase = engine::MakeDescribed(R"({"use": "showcase/furniture/Bookcase", "at": [0, 2, 0]})");
    auto& furniture = engine::Find<Furniture>(bookcase);
    Stuff& jar = MakeItem("jar", {5, 3, 0});
    // The target is the furniture as a whole, not one of its boards. Any board inside it then has
    // to be accepted, and a shelf elsewhere, such as the table, refused.
    jar.TargetPlaces().AddTargetShelf(&furniture);
    EXPECT_TRUE(jar.TargetPlaces().IsValidPlace(engine::Find<GridShelf>(bookcase, "board 2"), jar));
    EXPECT_FALSE(jar.TargetPlaces().IsValidPlace(*table, jar));
    const auto hint = jar.TargetPlaces().FindValidSnap(jar, false, false);
    ASSERT_TRUE(hint);
    // A snap found for the jar has to name a shelf inside the bookcase, as the furniture itself is
    // only the target.
    EXPECT_TRUE(hint->shelf->ShelfTransform().IsBelow(bookcase.GetTransform()));
}

}  // namespace
}  // namespace game
