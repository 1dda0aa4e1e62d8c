/*
 * Checks what a shelf made of cells accepts, which cells it gives away and how it measures itself.
 * Most tests put items or boxes on the floor and the table of the base fixture or on a desk made
 * here, and then read the grid or the snap that results. A surface is split into cells of 0.25,
 * and areas name their first and last cell, both included. Parts and holes are marked by child
 * objects whose mesh bounds tell the columns they cover.
 */
#include "game/level/items/shelves/GridShelf.h"

#include "game/level/items/ItemsTest.h"
#include "game/level/items/grid/SnapSettings.h"
#include "game/level/items/shelves/ShelfParts.h"
#include "game/level/items/stuff/PredefinedStuffSnap.h"
#include "game/level/items/stuff/StuffTargetPlaces.h"
#include "support/Described.h"

namespace game {
namespace {

class GridShelfTest : public ItemsTest {
protected:
    /// A shelf of 8 x 4 cells.
    template <class Prepare>
    static GridShelf& MakeDesk(Prepare prepare) {
        // Gives the desk its surface of 2 x 1 before the caller's changes run, so that marks can
        // be placed on it while it is being made.
        return MakePlace<GridShelf>("desk", {0, 1, -1.5f}, [&](GridShelf& shelf) {
            GiveBody(shelf.Owner(), {2, 0, 1}, "surface");
            prepare(shelf.Owner());
        });
    }
    /// Something that marks a number of columns of it.
    template <class Part>
    static Part& Mark(SceneObject& desk, int firstColumn, int columns) {
        SceneObject& object = SceneObject::New("part", desk);
        // The desk's left edge is at -1. Three columns from column 1 on have their middle at 2.5
        // cells, so at 2.5 * 0.25 - 1 = -0.375.
        const float middle = static_cast<float>(firstColumn) + static_cast<float>(columns) / 2;
        object.GetTransform().SetLocalPosition({middle * cell - 1, 0, 0});
        engine::Mesh& mesh = engine::Mesh::New("part");
        // Slightly smaller than the cells, 0.73 instead of 0.75 for three columns, so that the
        // edges do not reach into the neighbouring ones. The depth of 0.98 covers all four rows.
        mesh.SetBounds({{}, {static_cast<float>(columns) * cell - 0.02f, 0, 0.98f}});
        object.Add<engine::MeshFilter>().SharedMesh = &mesh;
        return object.Add<Part>();
    }
};

TEST_F(GridShelfTest, ItemsMayBelongOnAPartOfIt) {
    for (const bool isWall : {false, true}) {
        ShelfArea* part = nullptr;
        GridShelf& desk = MakeDesk([&](SceneObject& object) {
            // Turned by -90 degrees the desk stands upright and serves as a wall, which is why the
            // item has to be meant for walls in that round.
            object.GetTransform().SetEulerAngles({isWall ? -90.0f : 0, 0, 0});
            part = &Mark<ShelfArea>(object, 1, 3);
        });
        Stuff& item = MakeItem("item", {5, 3, 0});
        item.ForWall = isWall;
        item.TargetPlaces().AddTargetShelf(part);
        for (const auto& [column, isRight] : {std::pair(0, false), {1, true}, {2, true}, {3, false}}) {
            SnapResult snap;
            // The area is two columns wide and the part covers columns 1 to 3. Starting at 1 or 2
            // it fits, while starting at 0 or 3 one column sticks out.
            snap.cellsArea = {{column, 0}, {column + 1, 1}};
            EXPECT_EQ(desk.IsValidShelfForStuff(item, snap), isRight) << isWall << column;
        }
    }
}

TEST_F(GridShelfTest, ThingsFaceTheWayItDoes) {
    for (const float turn : {0.0f, -90.0f}) {
        GridShelf& desk = MakeDesk([&](SceneObject& object) { object.GetTransform().SetEulerAngles({0, turn, 0}); });
        Stuff& radio = MakeItem("radio", {5, 3, 0});
        ASSERT_TRUE(Put(radio, desk, desk.GetTransform().Position()));
        EXPECT_LT(Angle(radio.GetTransform().Rotation(), desk.GetTransform().Rotation()), 0.1f) << turn;
        // Both desks are made at the same place, so the first has to be gone at once or it would
        // be in the way of the second.
        engine::DestroyNow(&desk.Owner());
    }
}

TEST_F(GridShelfTest, WhatWasAHoleStaysOne) {
    ShelfHole *early = nullptr, *late = nullptr;
    GridShelf& desk = MakeDesk([&](SceneObject& object) {
        early = &Mark<ShelfHole>(object, 0, 2);
        late = &Mark<ShelfHole>(object, 6, 1);
        // Inactive while the desk is made, so at first only the early hole counts.
        late->Owner().SetActive(false);
    });
    // Writes the last row as text, a digit for each column from 0 to 7, with 1 for a free cell.
    const auto free = [&] {
        std::string columns;
        for (int wi = 0; wi < 8; ++wi) columns += desk.Grid()->CellIsFree({wi, 3}) ? '1' : '0';
        return columns;
    };
    EXPECT_EQ(free(), "00111111");
    early->Owner().SetActive(false);
    late->Owner().SetActive(true);
    // Applying the holes again adds column 6 but does not give back columns 0 and 1, although
    // their mark is now inactive.
    desk.ApplyHoles();
    EXPECT_EQ(free(), "00111101");
}

TEST_F(GridShelfTest, ItsNameTellsAFloor) {
    // The word may stand anywhere in the name, but its case matters.
    EXPECT_TRUE(MakeShelf("bathfloor2", {9, 0, 0}, Vector3::One).IsFloorShelf());
    EXPECT_FALSE(MakeShelf("Floor", {9, 0, 0}, Vector3::One).IsFloorShelf());
}

TEST_F(GridShelfTest, SomeWantOneKindOfThing) {
    const struct {
        bool mesh, prefix;
        std::string valid;
    } cases[] = {{false, false, "0000"}, {true, false, "0110"}, {false, true, "1110"}, {true, true, "0110"}};
    // The items belong on the floor and lie on the table, so without a rule of its own the table
    // makes none of them valid. By mesh the two cups are the largest group; by prefix it is the
    // three with [A]. With both rules only the cups satisfy each.
    std::vector<Stuff*> items;
    for (const char* name : {"[A]jar", "[A]cup", "[A]cup", "[B]jar"}) {
        items.push_back(&MakeItem(name, {5, 3, 0}));
        items.back()->TargetPlaces().AddTargetShelf(floor);
        ASSERT_TRUE(Put(*items.back(), *table, {0, 1, 1}));
    }
    for (const auto& [mesh, prefix, valid] : cases) {
        table->Quality_SameMesh = mesh;
        table->Quality_SamePrefix = prefix;
        // Taking the last item away and putting it back is the change that makes the table count
        // again under its new rules.
        items.back()->RemoveFromLevel();
        ASSERT_TRUE(Put(*items.back(), *table, {0, 1, 1}));  // they are counted when something has changed
        std::string result;
        for (Stuff* item : items) result += item->CalculateIsOnValidPlace() ? '1' : '0';
        EXPECT_EQ(result, valid) << mesh << prefix;
    }
}

TEST_F(GridShelfTest, SomeAreNotForEverybody) {
    const SceneObject& room = engine::MakeDescribed(R"({"children": [
        {"use": "items/Mug", "name": "mine"}, {"use": "items/Mug", "name": "yours"},
        {"name": "open", "at": [3, 0, 0], "Door": {"openPosition": [3, 0, 0], "_autoAddLockDoors": false}},
        {"name": "closed", "Door": {"openPosition": [3, 0, 0], "_autoAddLockDoors": false}},
        {"name": "only mine", "model": "showcase/surfaces/Board", "GridShelf": {"dedicatedTo": ["mine"], "lockDoors": ["closed"]}},
        {"name": "not mine", "model": "showcase/surfaces/Board", "GridShelf": {"notDedicatedTo": ["mine"], "lockDoors": ["closed", "open"]}}]})");
    Stuff &mine = engine::Find<Stuff>(room, "mine"), &yours = engine::Find<Stuff>(room, "yours");
    auto &first = engine::Find<GridShelf>(room, "only mine"), &second = engine::Find<GridShelf>(room, "not mine");
    EXPECT_TRUE(first.CanReceiveStuff(mine) && !first.CanReceiveStuff(yours));
    EXPECT_TRUE(!second.CanReceiveStuff(mine) && second.CanReceiveStuff(yours));
    EXPECT_TRUE(first.LockedByDoors());
    EXPECT_FALSE(second.LockedByDoors()) << "one open door is enough";
    SnapSettings settings;
    // This shelf would receive the item, so it is the closed door that leaves it without a snap.
    EXPECT_FALSE(first.LookForSnap({}, mine, settings));
    EXPECT_TRUE(second.LookForSnap({}, yours, settings));
}

TEST_F(GridShelfTest, MeasuresTheRoomAboveIt) {
    auto& board = SceneObject::New("board").Add<engine::BoxCollider>();
    board.SetSize({1, 0.1f, 1});
    for (const auto& [gap, height] : {std::pair(0.6f, 0.6f), {0.2f, cell + 0.001f}}) {
        // The board is 0.1 thick, so its lower side is exactly at the gap. A gap of 0.6 is taken
        // as it is, while 0.2 is less than one cell and is raised to just over a cell, 0.251.
        board.GetTransform().SetPosition({0, gap + 0.05f, 0});
        floor->CalculateMaxHeight();
        EXPECT_NEAR(floor->MaxHeight, height, 1e-5f);
        EXPECT_EQ(floor->Grid()->MaxHeight(), floor->MaxHeight);
    }
}

TEST_F(GridShelfTest, BoxesAndFurnitureTakeTheCellsUnderThem) {
    const engine::Transform& box = SceneObject::New("box").GetTransform();
    // Bounds are given as centre and size. In x they reach from -1.24 to -0.76, which is columns 3
    // and 4, and in z from -1.49 to -0.51, which is rows 2 to 5.
    const engine::Bounds bounds{{-1, 0.3f, -1}, {0.48f, 0.6f, 0.98f}};
    auto taken = GridShelf::TryToOccupyAreaInCloseShelf(box, bounds, 0.5f);
    ASSERT_TRUE(taken);
    EXPECT_EQ(taken->cellsArea, (CellsArea{{3, 2}, {4, 5}}));
    EXPECT_FALSE(GridShelf::TryToOccupyAreaInCloseShelf(box, {{0, 9, 0}, Vector3::One}, 0.5f)) << "there is none";
    EXPECT_TRUE(floor->Grid()->HasOccupiedCells());
    GridShelf::TryToFreeArea(taken);
    EXPECT_FALSE(floor->Grid()->HasOccupiedCells());

    // Single columns on both sides of column 4. The box overlaps column 3, so it can take only
    // column 4 and must give back only that; freeing its whole area would also free the
    // neighbour's cells.
    for (const int column : {3, 5}) floor->Grid()->OccupyCells({{column, 2}, {column, 5}}, false);
    taken = GridShelf::TryToOccupyAreaInCloseShelf(box, bounds, 0.5f);
    EXPECT_FALSE(floor->Grid()->CellIsFree({4, 2})) << "a neighbour already covers a part";
    GridShelf::TryToFreeArea(taken);
    EXPECT_TRUE(floor->Grid()->CellIsFree({4, 2}));
    EXPECT_FALSE(floor->Grid()->CellIsFree({3, 2})) << "the neighbour is still there";

    EXPECT_EQ(GridShelf::OccupyClosestShelfInRadius({0, 1.1f, 1}, 0.5f, bounds, table->GetTransform()).size(), 0);
    // From -0.05 to 2.05 in height, so it cuts through both the floor at 0 and the table at 1, and
    // each loses cells.
    const engine::Bounds wardrobe{{0, 1, 1}, {0.48f, 2.1f, 0.48f}};
    const auto both = GridShelf::OccupyShelfsInBounds(wardrobe, box);
    ASSERT_EQ(both.size(), 2);
    for (const auto& [shelf, area] : both) EXPECT_FALSE(shelf->Grid()->CellsAreFree(area)) << shelf->Name();
}

TEST_F(GridShelfTest, ABoxFindsTheNearestOneWithRoom) {
    const engine::Transform& box = SceneObject::New("box").GetTransform();
    const Vector3 size = Vector3::One * (2 * cell);
    const Vector3 overTable{0, 1.2f, 1};
    // Returns the name of the shelf that was found, or nothing if there is none. A radius of 0
    // chooses the search without a limit.
    const auto find = [&](float radius) {
        const auto snap = radius > 0 ? GridShelf::LookForClosestValidSnapInRadius(box, overTable, size, radius,
                                                                                  ShelfOrientation::Floor,
                                                                                  SnapSettings::LookForPredefinedSnap())
                                     : GridShelf::LookForClosestValidSnap(overTable, {}, size);
        return snap ? snap->shelf->ShelfTransform().Name() : "";
    };
    EXPECT_EQ(find(0.5f), "table");
    EXPECT_EQ(find(0), "table") << "on any shelf";
    // With the table full, the floor is the next candidate. It lies 1.2 below the point, out of
    // reach for a radius of 0.5 but not for 2.
    table->Grid()->OccupyCells(table->Grid()->AllCellsArea(), false);
    EXPECT_EQ(find(0.5f), "");
    EXPECT_EQ(find(2), "floor");
    EXPECT_EQ(find(0), "floor");
}

TEST_F(GridShelfTest, ItsCellsAreAsLargeAsTheLevelSays) {
    const SceneObject& level = engine::MakeDescribed(
        R"({"Level": {"CellSize": 0.5}, "children": [{"name": "shelf", "model": "showcase/surfaces/Board", "GridShelf": {}}]})");
    EXPECT_EQ(engine::Find<GridShelf>(level, "shelf").SizeInCells(), (CellAddress{7, 2}));
    // The size set by a level is shared by shelves made later, so it has to be put back. A shelf
    // of 1 x 1 then has 4 x 4 cells of 0.25 again.
    AbstractShelf::RestoreDefaultCellSize();
    EXPECT_EQ(MakeShelf("after", {9, 0, 0}, Vector3::One).SizeInCells(), (CellAddress{4, 4}));
}

TEST_F(GridShelfTest, AtHomeItIsSeenThroughTheCameraOfTheHome) {
    // The fixture's own camera must not be the main one, so that the direction can come only from
    // the home's camera. That one is turned by 90 degrees to look straight down, so the way to it
    // is straight up.
    camera->IsMain = false;
    const SceneObject& home = engine::MakeDescribed(R"({"HomeMap": {"_camera": "eye"}, "children": [
        {"name": "eye", "turn": [90, 0, 0], "Camera": {}}, {"name": "shelf", "GridShelf": {}}]})");
    EXPECT_LT(Distance(engine::Find<GridShelf>(home, "shelf").DirectionToCamera(), Vector3::Up), 1e-5f);
}

TEST_F(GridShelfTest, ADesignersPlacingCanBeNoted) {
    Stuff& mug = MakeItem("mug", {5, 3, 0});
    auto& note = mug.Owner().Add<PredefinedStuffSnap>();
    EXPECT_FALSE(note.IsValid());
    ASSERT_TRUE(Put(mug, *table, {0, 1, 1}));
    // The note is invalid until it is filled, and filling takes the cells from the snap and the
    // position from where the mug now stands, so the mug has to be placed first.
    note.Fill(mug, *mug.CurrentSnap());
    EXPECT_TRUE(note.IsValid());
    EXPECT_EQ(note.snapArea, mug.CurrentSnap()->cellsArea);
    EXPECT_EQ(note.snapPosition, mug.GetTransform().Position());
}

}  // namespace
}  // namespace game
