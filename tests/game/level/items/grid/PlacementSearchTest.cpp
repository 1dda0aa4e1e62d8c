/*
 * Checks how a grid of cells on a surface is laid out and occupied, and how a place for an item is
 * searched and judged on it. The tests go from the grid itself to PlacementCheck, which accepts or
 * refuses one area, and to PlacementSearch, which tries areas and rotations and returns the chosen
 * one. Between them stand the physics questions both depend on, about overlap, sight and
 * neighbours. Colliders are put straight into the scene, and no engine step runs between setting
 * things up and asking.
 */
#include "game/level/items/grid/PlacementSearch.h"

#include "engine/Engine.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "game/level/items/grid/PhysicsHelper.h"
#include "game/level/items/grid/PlacementCheck.h"
#include "game/level/items/grid/SnapSettings.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using engine::Vector3;

constexpr float cell = 0.25f;

class GridTest : public testing::Test {
protected:
    void SetUp() override {
        engine::Engine::Start({});
        // It stays at the origin unturned unless a test moves it, so local and world positions are
        // the same.
        shelf = &engine::SceneObject::New("shelf").GetTransform();
    }
    void TearDown() override { engine::Engine::Stop(); }

    /// A floor whose low corner lies at the origin.
    SnappingGrid Floor(float columns, float rows, SnappingGrid::Surface surface = {}) const {
        // The size may be a fraction of cells, which shows how the rest is dealt with.
        surface.LocalMax = {columns * cell, 0, rows * cell};
        // Fills in a normal only where the test gave none, so that a slope can be passed in.
        if (surface.WorldNormal == Vector3::Zero) surface.WorldNormal = Vector3::Up;
        return {*shelf, surface, cell};
    }
    // Takes fractions too: column 4 gives 1.125, and 3.8 gives 1.075, still in column 4 but nearer
    // to column 3.
    static Vector3 Middle(float column, float row) { return {(column + 0.5f) * cell, 0, (row + 0.5f) * cell}; }

    /// Standing in two ways, then on its side in two.
    static Rotations Item(int width, int depth, float height = cell) {
        const auto add = [](Rotations& all, Vector3 size, ShelfOrientation side, float angle) {
            auto rotation = std::make_shared<PossibleRotation>();
            rotation->selfSize = rotation->fullSize = size;
            rotation->sideOrientation = side;
            rotation->angles.y = angle;
            // Read before the push, so the index equals the position in the list.
            rotation->index = static_cast<int>(all.size());
            all.push_back(rotation);
        };
        const float w = width * cell, d = depth * cell;
        Rotations all;
        add(all, {w, height, d}, ShelfOrientation::None, 0);
        add(all, {d, height, w}, ShelfOrientation::None, 270);
        // On its side the item is one cell wide, and what was its width becomes its height.
        add(all, {cell, w, d}, ShelfOrientation::Wall_XY, 0);
        return all;
    }
    static engine::BoxCollider& Block(Vector3 center, Vector3 size) {
        auto& object = engine::SceneObject::New("block");
        object.GetTransform().SetPosition(center);
        auto& box = object.Add<engine::BoxCollider>();
        box.SetSize(size);
        return box;
    }

    engine::Transform* shelf = nullptr;
    std::vector<std::string> log;
};

TEST_F(GridTest, CellsFillTheSurfaceAndShareTheRest) {
    struct {
        float width;
        SnappingGrid::GridSizeRoundType rounding;
        int columns;
        // In cells, measured from the low edge of the surface.
        float firstCenter;
    } cases[] = {{1.9f, SnappingGrid::GridSizeRoundType::Floor, 1, 0.95f},
                 {1.9f, SnappingGrid::GridSizeRoundType::Round, 2, 0.45f}};
    for (const auto& [width, rounding, columns, firstCenter] : cases) {
        // Rounded down, 1.9 gives one column, and the 0.9 left over is split between both sides,
        // so its centre is at 0.45 + 0.5 = 0.95. Rounded to the nearest it gives two, which stick
        // out by 0.05 at each end and put the first centre at 0.45.
        const SnappingGrid grid = Floor(width, 1, {.Rounding = rounding});
        EXPECT_EQ(grid.GridSize().wi, columns);
        EXPECT_NEAR(grid.GetCellWorldCenter({0, 0}).x, firstCenter * cell, 1e-5f);
    }
}

TEST_F(GridTest, ItsShapeDecidesHowItemsStand) {
    // The longer side decides. A square has none, so its items are left to Auto.
    struct {
        float columns, rows;
        ShelfOrientation side;
        StuffOrientation stuff;
    } cases[] = {{6, 4, ShelfOrientation::Wall_ZY, StuffOrientation::Rotation_90},
                 {4, 6, ShelfOrientation::Wall_XY, StuffOrientation::Rotation_0},
                 {5, 5, ShelfOrientation::Wall_XY, StuffOrientation::Auto}};
    for (const auto& [columns, rows, side, stuff] : cases) {
        const SnappingGrid grid = Floor(columns, rows, {.Side = ShelfOrientation::Auto});
        EXPECT_EQ(grid.SideOrientation(), side);
        EXPECT_EQ(grid.StuffOrientation(), stuff);
    }
    // A normal at exactly 45 degrees still belongs to a floor; a little more tilt, about 46
    // degrees, makes a wall.
    EXPECT_FALSE(Floor(2, 2, {.WorldNormal = {0, 1, 1}}).IsWall());
    EXPECT_TRUE(Floor(2, 2, {.WorldNormal = {0, 1, 1.05f}}).IsWall());
}

TEST_F(GridTest, AreasPastTheEdgeAreCutButRemembered) {
    SnappingGrid grid = Floor(4, 3);
    // The columns end at 3, so only (3, 0) and (3, 1) are really taken.
    grid.OccupyCells({{3, 0}, {5, 1}}, false);
    EXPECT_FALSE(grid.CellIsFree({3, 1}));
    EXPECT_FALSE(grid.CellsAreFree2({{4, 0}, {4, 0}}));
    EXPECT_TRUE(grid.HasOccupiedCells());
    // A second holder of (3, 0). Freeing the first area, given with its uncut size, leaves the
    // cell taken until this one goes too.
    grid.OccupyCells({{3, 0}, {3, 0}}, false);
    grid.FreeCells({{3, 0}, {5, 1}});
    EXPECT_FALSE(grid.CellsAreFree2({{3, 0}, {3, 0}}));
    grid.FreeCells({{3, 0}, {3, 0}});
    grid.InactivateCells({{0, 0}, {0, 0}});
    EXPECT_FALSE(grid.HasOccupiedCells());
    // The result counts free cells on each side and is no area of addresses. To the left there are
    // 0, as (0, 0) is inactive, below 0 because of the edge, to the right 2 and above 1.
    EXPECT_EQ(grid.CalculatePadding({{1, 0}, {1, 1}}), (CellsArea{{0, 0}, {2, 1}}));
}

TEST_F(GridTest, NearestOfTheNineThenTheFirstOfTheRing) {
    const Rotations item = Item(1, 1);
    const SnapSettings settings;
    SnappingGrid grid = Floor(9, 9);
    const PlacementSearch search(grid, settings);
    // Reads the result without a look, so it is for positions that have a place; the last check
    // asks the search directly.
    const auto find = [&](Vector3 position) {
        return search.LookForRotationClosestSnap(position, item[0])->cellsArea.bl;
    };

    EXPECT_EQ(find(Middle(4, 4)), (CellAddress{4, 4}));
    // The search was made before this and still notices it, so it looks at the grid as it is now.
    grid.OccupyCells({{4, 4}, {4, 4}}, false);
    EXPECT_EQ(find(Middle(4, 4)), (CellAddress{5, 4}));  // as near as the others, but first
    EXPECT_EQ(find(Middle(3.8f, 4)), (CellAddress{3, 4}));
    grid.OccupyCells({{3, 3}, {5, 5}}, false);
    // From 3.6, column 2 would be 1.6 away and column 6 is 2.4. Outside the nine the search takes
    // the first that fits and no longer compares distances.
    EXPECT_EQ(find(Middle(3.6f, 4)), (CellAddress{6, 4}));  // not the nearest any more
    grid.OccupyCells({{2, 2}, {6, 6}}, false);
    // The outer cells are still free, but the search goes no further than two cells from the
    // middle.
    EXPECT_FALSE(search.LookForRotationClosestSnap(Middle(4, 4), item[0]));
}

TEST_F(GridTest, RotationsCompete) {
    struct {
        std::string what;
        float columns, rows;
        ShelfOrientation side;
        int current;
        int expected;
    } cases[] = {{"a wide shelf likes the second", 8, 5, ShelfOrientation::None, -1, 1},
                 {"a deep one the first", 5, 8, ShelfOrientation::None, -1, 0},
                 {"a square one what the item had", 8, 8, ShelfOrientation::None, 1, 1},
                 {"on its side, if it can lean", 4, 8, ShelfOrientation::Wall_XY, -1, 2}};
    for (const auto& [what, columns, rows, side, current, expected] : cases) {
        // One cell by three, so the first rotation is long in depth and the second in width.
        const Rotations item = Item(1, 3);
        const SnappingGrid grid = Floor(columns, rows, {.Side = side});
        SnapResult now;
        // The pointer passed below stays null for -1, which stands for an item that has had no
        // place yet.
        if (current >= 0) now.rotation = item[current];
        const SnapSettings settings;
        const auto found =
            PlacementSearch(grid, settings).LookForSnap(Middle(1, 3), {item, true, current >= 0 ? &now : nullptr});
        ASSERT_TRUE(found) << what;
        EXPECT_EQ(found->rotation->index, expected) << what;
    }
}

TEST_F(GridTest, WhatLiesOnItsSideLeansWithAWholeSide) {
    SnappingGrid grid = Floor(6, 5);
    const SnapSettings settings;
    const PlacementCheck test(grid, settings);
    // One column wide and three rows deep, so a neighbour has to cover rows 1 to 3 to be leaned
    // on.
    const CellsArea middle{{2, 1}, {2, 3}};
    EXPECT_FALSE(test.CanBeSideSnaped(middle));
    EXPECT_TRUE(test.CanBeSideSnaped({{0, 1}, {0, 3}}));
    // Covers two of the three rows. Half a support is worse than none: it also spoils the place at
    // the edge, which was good before.
    grid.OccupyCells({{1, 1}, {1, 2}}, true);
    EXPECT_FALSE(test.CanBeSideSnaped(middle));
    EXPECT_FALSE(test.CanBeSideSnaped({{0, 1}, {0, 3}}));  // not even at the edge
    grid.OccupyCells({{1, 1}, {1, 3}}, true);
    EXPECT_TRUE(test.CanBeSideSnaped(middle));
}

TEST_F(GridTest, ThingsInTheWayMayReachIntoTheEdge) {
    const SnappingGrid grid = Floor(8, 8);
    const SnapSettings settings;
    const PlacementCheck test(grid, settings);
    // The right face of the block is at -0.35 + 0.5 = 0.15, and the footprint runs from 0 to 1.
    auto& block = Block({-0.35f, 0.5f, 0.5f}, {1, 1, 1});  // 0.15 into a footprint of 1
    EXPECT_TRUE(test.WillNotOvelapOtherThings({0.5f, 0, 0.5f}, Vector3::One));
    // Now it reaches in by 0.2, which is too much. The block is moved without a step in between,
    // and the check has to see it at its new place.
    block.GetTransform().SetPosition({-0.3f, 0.5f, 0.5f});
    EXPECT_FALSE(test.WillNotOvelapOtherThings({0.5f, 0, 0.5f}, Vector3::One));
    block.Owner().SetActive(false);
    // The block is switched off, and the height of 100.5 is refused all the same.
    EXPECT_FALSE(test.WillNotOvelapOtherThings({0.5f, 0, 0.5f}, {1, 100.5f, 1}));
}

TEST_F(GridTest, SightPassesThreePanes) {
    auto glass = engine::Asset<engine::PhysicsMaterial>(new engine::PhysicsMaterial());
    // A collider without friction counts as glass.
    glass->DynamicFriction = glass->StaticFriction = 0;
    for (int panes = 0; panes <= 4; ++panes) {
        // The next pane is added after the check, so each round looks through as many panes as its
        // number says.
        EXPECT_EQ(PhysicsHelper::IsPointVisibleToUser({}, Vector3::Up), panes <= 3) << panes;
        Block({0, 1.0f + panes, 0}, {1, 0.05f, 1}).Material = glass;
    }
    // Has no such material, so this one alone is enough to stop the sight.
    Block({5, 1, 0}, {1, 0.05f, 1});
    EXPECT_FALSE(PhysicsHelper::IsPointVisibleToUser({5, 0, 0}, Vector3::Up));
}

TEST_F(GridTest, TellsWhatHidesAPlace) {
    // Covers the middle and three corners, and leaves the corner at (-1, -1) open.
    for (const Vector3& corner : {Vector3{}, {1, 0, 1}, {1, 0, -1}, {-1, 0, 1}})
        Block(corner + Vector3::Up, Vector3::One);
    std::vector<PhysicsHelper::RayHit> stopped;
    EXPECT_TRUE(PhysicsHelper::IsVisibleToUser({}, Vector3::One * 2, Vector3::Up, 0.5f, stopped));
    // The last argument asks for two open corners here, while the call above was content with one.
    EXPECT_FALSE(PhysicsHelper::IsVisibleToUser({}, 2, 2, Vector3::Up, 0.5f, 2)) << "only one corner";
    Block({-1, 1, -1}, Vector3::One);
    EXPECT_FALSE(PhysicsHelper::IsVisibleToUser({}, Vector3::One * 2, Vector3::Up, 0.5f, stopped));
    // The middle and the four corners. The list was already used by the first call, and nothing
    // from there has piled up in it.
    ASSERT_EQ(stopped.size(), 5);
    EXPECT_EQ(stopped[1].origin, (Vector3{1, 0, 1}));
    // The ray goes straight up from the corner and meets the underside of the block, at 1 - 0.5.
    EXPECT_EQ(stopped[1].hit, (Vector3{1, 0.5f, 1}));
}

TEST_F(GridTest, NeighboursStandRightBeside) {
    const engine::Bounds mug{{}, Vector3::One};
    engine::Transform& other = engine::SceneObject::New("other").GetTransform();
    engine::Transform& child = engine::SceneObject::New("child", other.Owner()).GetTransform();
    engine::Transform& grandchild = engine::SceneObject::New("grandchild", child.Owner()).GetTransform();
    // A collider counts on the object itself and on its children, but not one level deeper.
    for (const auto& [part, counts] : {std::pair(&other, true), {&child, true}, {&grandchild, false}}) {
        auto& body = part->Owner().Add<engine::BoxCollider>();
        body.SetSize(Vector3::One * 0.2f);
        // The body begins at z = 0.9, which is 0.4 from the mug's face at 0.5. At 1.5 the gap is
        // 0.9 and too wide.
        other.SetPosition({0, 0, 1});
        EXPECT_EQ(PhysicsHelper::StuffIsNearBounds(mug, other), counts) << part->Name();
        other.SetPosition({0, 0, 1.5f});
        EXPECT_FALSE(PhysicsHelper::StuffIsNearBounds(mug, other)) << part->Name();
        // Leaves the next round with the collider of its own part alone.
        body.SetEnabled(false);
    }
}

TEST_F(GridTest, ThingsThatStandOnCellsTakeThem) {
    SnappingGrid grid = Floor(8, 1);
    // Centred on the line between columns 1 and 2, so it stands on both.
    Block({2 * cell, cell, cell / 2}, Vector3::One * 0.1f);
    Block({6 * cell, cell, cell / 2}, Vector3::One * 0.1f).SetTrigger(true);
    grid.InactiveCellsIfNeeded(grid.AllCellsArea());
    // Going left from column 7, the cells 6, 5, 4 and 3 are free and column 2 stops the count. The
    // trigger over columns 5 and 6 does not.
    EXPECT_EQ(grid.CalculatePadding(CellAddress{7, 0}).bl.wi, 4) << "its own, and those beside them";
}

TEST_F(GridTest, ItemsArePulledToANearEdge) {
    const Rotations item = Item(1, 1);
    const SnappingGrid grid = Floor(9, 9);
    // Two cells lie between column 2 and the edge, so a reach of 1 is too short and a reach of 2
    // pulls the item to column 0. Row 4 is too far from both ends to move.
    for (const auto& [reach, column] : {std::pair(0, 2), {1, 2}, {2, 0}}) {
        SnapSettings settings;
        settings.SnapToEdgeDistanceInCells = reach;
        const auto found = PlacementSearch(grid, settings).LookForSnap(Middle(2, 4), {item});
        EXPECT_EQ(found->cellsArea.bl, (CellAddress{column, 4})) << reach;
        EXPECT_EQ(found->positionForHint, Middle(static_cast<float>(column), 4)) << reach;
    }
}

TEST_F(GridTest, SaysWhyItRefuses) {
    SnappingGrid grid = Floor(4, 4);
    // The reasons are written only for the log, and the test reads them there.
    grid.EnableDebugLog = true;
    engine::Log::Message.Add(
        [&](std::string_view text, std::string_view, engine::LogLevel) { log.emplace_back(text); });
    SnapSettings settings;
    const Rotations item = Item(2, 2, 0.5f);
    const auto test = [&](CellAddress at, int rotation = 0) {
        const CellsArea area{at, {at.wi + 1, at.hi + 1}};
        // A new check each time, so it works with the settings as they have been changed by then.
        return PlacementCheck(grid, settings).CanBeSnaped(area, *item[rotation]).has_value();
    };
    EXPECT_FALSE(test({3, 1}));
    EXPECT_FALSE(test({1, 1}, 2));
    settings.MaxAllowedHeight = 0.25f;
    EXPECT_FALSE(test({1, 1}));
    settings.MaxAllowedHeight = 1;
    // Earlier obstacles stay in place from here on. That each new one changes the message shows
    // the order of the checks: occupied cells first, then sight, then overlap.
    Block({0.5f, 0.5f, 0.5f}, Vector3::One);
    EXPECT_FALSE(test({1, 1}));
    settings.SetDirectionToCamera(Vector3::Up);
    Block({0.5f, 2, 0.5f}, Vector3::One);
    // One refusal with two lines in the log, which is why seven attempts give eight lines.
    EXPECT_FALSE(test({1, 1}));
    grid.OccupyCells({{2, 2}, {2, 2}}, false);
    EXPECT_FALSE(test({1, 1}));
    EXPECT_FALSE(PlacementSearch(grid, settings).LookForRotationClosestSnap({}, Item(5, 2)[0]));
    // A line without that mark would make resize throw, so a changed format does not slip through.
    for (std::string& line : log) line.resize(line.find(" ["));  // the name of the shelf follows
    EXPECT_THAT(log, testing::ElementsAre("reaches past the edge 3x1 - 4x2", "will have nothing to lean on 1x1 - 2x2",
                                          "height 0.500000, max allowed 0.250000", "will overlap: block",
                                          "will be not visible", "will be invisible 1x1 - 2x2", "is occupied 1x1 - 2x2",
                                          "needs more cells than there are: 5x2"));
}

TEST_F(GridTest, OnATurnedFloorItemsFaceTheSameWay) {
    const SnapSettings settings;
    const Rotations item = Item(1, 2);
    const SnappingGrid straight = Floor(6, 8);
    // Worked out before the shelf is turned, because both grids lie on the same shelf.
    const auto expected = PlacementSearch(straight, settings).LookForSnap(Middle(3, 3), {item})->snapRotation;
    engine::Transform& parent = engine::SceneObject::New("room").GetTransform();
    shelf->SetParent(&parent);
    shelf->SetEulerAngles({0, 180, 0});
    const SnappingGrid turned = Floor(6, 8);
    // The same cell as before, but given in world space, where the turn has moved it.
    const auto found = PlacementSearch(turned, settings).LookForSnap(shelf->PointToWorld(Middle(3, 3)), {item});
    EXPECT_EQ(found->snapRotation, expected);
}

TEST_F(GridTest, HandPlacedItemsGetTheirCellsOrAnError) {
    SnappingGrid grid = Floor(4, 4);
    const Rotations item = Item(2, 1, 0.5f);
    // The middle of an item two cells wide on columns 0 and 1 of row 0, raised by half its height
    // of 0.5.
    const Vector3 onFirstCells{cell, 0.25f, cell / 2};
    auto snap = GetPredefinedSnap(grid, {"mug", onFirstCells, {}, item[0]});
    ASSERT_TRUE(snap);
    EXPECT_EQ(snap->cellsArea, (CellsArea{{0, 0}, {1, 0}}));
    EXPECT_EQ(snap->snapPosition, onFirstCells);
    grid.OccupyCells(snap->cellsArea, false);
    // The same spot is refused once its cells are taken, so of two items placed by hand on one
    // spot the second gets nothing.
    EXPECT_FALSE(GetPredefinedSnap(grid, {"mug", onFirstCells, {}, item[0]}));
    // One cell to the left, the item would need column -1.
    EXPECT_FALSE(GetPredefinedSnap(grid, {"mug", onFirstCells - Vector3{cell, 0, 0}, {}, item[0]}));
}

TEST_F(GridTest, HintsStartInTheMiddle) {
    SnappingGrid grid = Floor(5, 5);
    SnapSettings settings = SnapSettings::LookForHint();
    // No position is given, so the search chooses where to begin: on an empty grid of 5 by 5 that
    // is (2, 2).
    const auto found = PlacementSearch(grid, settings).FindAnySnapping({Item(1, 1)});
    EXPECT_EQ(found->cellsArea.bl, (CellAddress{2, 2}));
}

}  // namespace
}  // namespace game
