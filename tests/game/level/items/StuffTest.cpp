/*
 * Follows an item through its life: it is lifted, finds cells under the finger, is released,
 * bounces, is saved and is loaded again. The fixture builds a camera, a floor and a table, and
 * DragTo moves an item by its finger without releasing it. A test therefore calls StopDrag itself
 * and then lets steps pass before it looks at the final position. The last test goes through real
 * touch input instead and shows how dragging an item and scrolling the map share one finger.
 */
#include "game/level/items/Stuff.h"

#include "engine/Engine.h"
#include "engine/input/Devices.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "game/level/items/GridShelf.h"
#include "game/level/items/StuffTargetPlaces.h"
#include "game/level/stages/LevelData.h"
#include "support/Described.h"
#include "ui/controls/CameraScrollArea.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

// Shelves are not given this number; the expected positions below hold only while their grids use
// cells of the same size.
constexpr float cell = 0.25f;

/// A floor of 16 x 16 cells and a table above it, seen from above at a slant.
class StuffTest : public testing::Test {
protected:
    void SetUp() override {
        engine::Engine::Start({});
        SceneObject& eye = SceneObject::New("camera");
        camera = &eye.Add<engine::Camera>();
        camera->IsMain = camera->IsOrthographic = true;
        // Lets the orthographic camera also see what lies behind its own position.
        camera->NearClip = -20;
        eye.GetTransform().SetPosition({0, 10, -10});
        eye.GetTransform().SetEulerAngles({45, 0, 0});
        floor = &MakeShelf("floor", {0, 0, 0}, {4, 0, 4});
        table = &MakeShelf("table", {0, 1, 1}, {1, 0, 1});
    }
    void TearDown() override { engine::Engine::Stop(); }

    static void GiveBody(SceneObject& object, Vector3 size, std::string mesh) {
        engine::Mesh& box = engine::Mesh::New(std::move(mesh));
        box.SetBounds({{}, size});
        object.GetOrAdd<engine::MeshFilter>().SharedMesh = &box;
        object.GetOrAdd<engine::MeshRenderer>();
        // The thickness of at least 0.01 is for shelves, whose height is zero.
        object.GetOrAdd<engine::BoxCollider>().SetSize({size.x, std::max(size.y, 0.01f), size.z});
    }
    static GridShelf& MakeShelf(std::string name, Vector3 position, Vector3 size) {
        SceneObject& object = SceneObject::NewTemplate(std::move(name));
        GiveBody(object, size, "surface");
        object.GetTransform().SetPosition(position);
        GridShelf& shelf = object.Add<GridShelf>();
        // The shelf enters the scene complete with body and position, and takes its first step
        // there before it gets an id.
        engine::Scenes::Add("Room", {&object});
        engine::Engine::Step(0.01f);
        shelf.InitID();
        return shelf;
    }
    template <class Prepare>
    static Stuff& MakeItem(std::string name, Vector3 position, Vector3 size, Prepare prepare) {
        SceneObject& object = SceneObject::NewTemplate(name);
        GiveBody(object, size, std::move(name));
        object.GetTransform().SetPosition(position);
        Stuff& stuff = object.Add<Stuff>();
        // Comes before prepare, so that a test can overrule it.
        stuff.Quality_AllowFloor = true;
        prepare(stuff);
        engine::Scenes::Add("Item", {&object});
        engine::Engine::Step(0.01f);
        stuff.InitID();
        return stuff;
    }
    static Stuff& MakeItem(std::string name, Vector3 position, Vector3 size = {cell, 0.5f, cell}) {
        return MakeItem(std::move(name), position, size, [](Stuff&) {});
    }

    /// The finger under which the bottom of what floats above it comes to that point.
    Vector2 FingerFor(const Stuff& stuff, Vector3 point) const {
        // Undoes what a drag adds: half the height lifts the point from the item's bottom to its
        // middle, and fingerOffset is the distance the item floats from the finger.
        const Vector3 middle = point + Vector3::Up * (stuff.GetVisibleBounds().Extents().y);
        return camera->WorldToScreen(middle - fingerOffset).XY();
    }
    void DragTo(Stuff& stuff, Vector3 point) {
        // Starts a drag only if none is going on, so two calls in a row are one drag with two
        // moves.
        if (!stuff.IsDragged()) stuff.StartDrag({540, 200}, fingerOffset, *camera);
        stuff.DragUpdate(FingerFor(stuff, point), fingerOffset, *camera);
        engine::Engine::Steps(5);
    }

    const Vector3 fingerOffset{0, 1, 0};
    engine::Camera* camera = nullptr;
    GridShelf *floor = nullptr, *table = nullptr;
};

TEST_F(StuffTest, FindsItsPlaceUnderTheFingerAndStaysThere) {
    Stuff& mug = MakeItem("mug", {5, 3, 0});
    std::vector<std::string> heard;
    mug.DragStarted.Add([&](Stuff&) { heard.push_back("lifted"); });
    mug.Snapped.Add([&](Stuff&, bool loud) { heard.push_back(loud ? "snapped" : "placed"); });
    mug.ShouldSave.Add([&](ISaveable&) { heard.push_back("saved"); });

    // The cell from 1 to 1.25 holds x = 1.1 and the one from -0.75 to -0.5 holds z = -0.6, so the
    // mug ends in their middles, at 1.125 and -0.625. Its own middle is 0.25 up, half its height.
    DragTo(mug, {1.1f, 0, -0.6f});
    ASSERT_TRUE(mug.IsSnapped());
    EXPECT_EQ(mug.CurrentSnap()->shelf, engine::Ref<IShelf>(floor));
    mug.StopDrag();
    engine::Engine::Steps(30);
    // The place was found during the drag, so the release adds the save but no second snap.
    EXPECT_THAT(heard, testing::ElementsAre("lifted", "snapped", "saved"));
    EXPECT_EQ(mug.GetTransform().Parent(), &floor->GetTransform());
    EXPECT_EQ(mug.GetTransform().Position(), (Vector3{1.125f, 0.25f, -0.625f}));
    EXPECT_EQ(mug.GetTransform().LocalScale(), Vector3::One);
    EXPECT_FALSE(floor->Grid()->CellIsFree(mug.CurrentSnap()->cellsArea.bl));

    // The mug is not released here: the cells on the floor are free again as soon as the drag has
    // found the table.
    DragTo(mug, {0, 1, 1});
    EXPECT_EQ(mug.CurrentSnap()->shelf, engine::Ref<IShelf>(table));
    EXPECT_FALSE(floor->Grid()->HasOccupiedCells());
}

TEST_F(StuffTest, GoesBackWhenThereIsNoPlace) {
    Stuff& mug = MakeItem("mug", {5, 3, 0});
    bool failed = false;
    mug.FailedToSnap.Add([&](Stuff&) { failed = true; });
    // The floor ends at x = 2, so nothing can take the mug at 9. It has never had a place and
    // flies back to where it was lifted.
    DragTo(mug, {9, 0, 0});
    EXPECT_EQ(mug.CurrentView().CurrentViewState(), StuffView::ViewState::NoSnap);
    mug.StopDrag();
    engine::Engine::Steps(30);
    EXPECT_TRUE(failed);
    EXPECT_EQ(mug.GetTransform().Position(), (Vector3{5, 3, 0}));

    // One that had a place keeps it, even if the place has moved meanwhile.
    DragTo(mug, {1.1f, 0, -0.6f});
    mug.StopDrag();
    // Moved after the mug has settled on it. The place to return to goes along with the shelf, so
    // y becomes 0.25 + 0.5 = 0.75 while x and z stay.
    floor->GetTransform().SetPosition({0, 0.5f, 0});
    DragTo(mug, {9, 0, 0});
    mug.StopDrag();
    engine::Engine::Steps(30);
    EXPECT_EQ(mug.GetTransform().Position(), (Vector3{1.125f, 0.75f, -0.625f}));
    EXPECT_TRUE(floor->Grid()->HasOccupiedCells());
}

TEST_F(StuffTest, SmallMovesOfTheFingerDoNothing) {
    Stuff& mug = MakeItem("mug", {5, 3, 0});
    mug.StartDrag({900, 100}, fingerOffset, *camera);
    // A first update at the starting point, so that the position noted next already includes
    // whatever a drag does to the item at once.
    mug.DragUpdate({900, 100}, fingerOffset, *camera);
    const Vector3 before = mug.GetTransform().Position();
    mug.DragUpdate({900.5f, 100}, fingerOffset, *camera);
    EXPECT_EQ(mug.GetTransform().Position(), before);
    // Half a pixel from the ignored position but a whole one from the last that counted. Small
    // moves thus add up instead of being lost one by one.
    mug.DragUpdate({901, 100}, fingerOffset, *camera);
    EXPECT_NE(mug.GetTransform().Position().x, before.x);
}

TEST_F(StuffTest, BouncesOnItsBottom) {
    Stuff& mug = MakeItem("mug", {5, 3, 0});
    DragTo(mug, {1.1f, 0, -0.6f});
    mug.StopDrag();
    // The bounce begins at its widest in the moment of the release, before any step.
    EXPECT_NEAR(mug.GetTransform().LocalScale().x, 1.3f, 1e-4f);
    for (int i = 0; i < 15; ++i) {
        // The item is scaled about its middle, so its position has to make up for the change in
        // height. At a height scale of 1.3 the bottom would otherwise sink by 0.25 * 0.3 = 0.075.
        EXPECT_NEAR(mug.GetVisibleBounds().Min().y, 0, 0.03f);
        engine::Engine::Step(1 / 60.0f);
    }
    EXPECT_EQ(mug.GetTransform().LocalScale(), Vector3::One);
}

TEST_F(StuffTest, KnowsInWhichWaysItMayStand) {
    // Two ways are there from the start, side rotation adds two and the wall one. The wall comes
    // last, so its index is 2 or 4, and -1 means there is none.
    struct {
        bool side, wall;
        std::size_t count;
        int wallIndex;
    } cases[] = {{false, false, 2, -1}, {true, false, 4, -1}, {false, true, 3, 2}, {true, true, 5, 4}};
    for (const auto& [side, wall, count, wallIndex] : cases) {
        const Stuff& book = MakeItem("book", {5, 3, 0}, {0.375f, 0.1f, 0.875f}, [&](Stuff& stuff) {
            stuff.AllowSideRotation = side;
            stuff.ForWall = wall;
        });
        // A width of 0.375 is 1.5 cells and becomes 2, a depth of 0.875 is 3.5 and becomes 4,
        // which gives 0.5 by 1. The height stays 0.1.
        ASSERT_EQ(book.PossibleRotations().size(), count);
        // Whole cells, halves to the even number; only what stands upright is as high as it is.
        EXPECT_EQ(book.PossibleRotations()[0]->selfSize, (Vector3{0.5f, 0.1f, 1}));
        EXPECT_EQ(book.PossibleRotations()[1]->selfSize, (Vector3{1, 0.1f, 0.5f}));
        if (wallIndex >= 0) EXPECT_TRUE(book.PossibleRotations()[wallIndex]->IsOnWall());
    }
}

TEST_F(StuffTest, StandsWhereItStoodAfterALoad) {
    Stuff& mug = MakeItem("mug", {5, 3, 0});
    DragTo(mug, {0, 1, 1});
    mug.StopDrag();
    engine::Engine::Steps(30);
    const Vector3 place = mug.GetTransform().Position();
    LevelData record;
    mug.SaveToSaveData(record);

    // A saved item names its shelf by id, and loading finds the shelf through this map.
    const LevelObjects objects{{table->ID(), table}};
    // Has the same name as the first, since the record is kept under "mug".
    Stuff& again = MakeItem("mug", {5, 3, 0});
    // The first mug still stands on these cells, so they are given up for the second one. Its own
    // snap stays as it was and serves for the comparison below.
    table->Grid()->FreeCells(mug.CurrentSnap()->cellsArea);
    ASSERT_TRUE(again.SaveDataIsValid(record, objects));
    again.LoadFromSaveData(record, objects);
    EXPECT_EQ(again.GetTransform().Position(), place);
    EXPECT_EQ(again.CurrentSnap()->cellsArea, mug.CurrentSnap()->cellsArea);

    StuffData& entry = record.Stuff.at("mug");
    // Loading does not fail on a rotation the item does not have: it takes the first and writes
    // that 0 back into the record.
    entry.rotationIndex = 7;
    again.LoadFromSaveData(record, objects);
    EXPECT_EQ(entry.rotationIndex, 0);
    // The table has columns 0 to 3, so an area that runs to 99 cannot lie on it.
    entry.area.tr.wi = 99;
    EXPECT_FALSE(again.SaveDataIsValid(record, objects));
    entry.parentID = "gone";
    EXPECT_FALSE(again.SaveDataIsValid(record, objects));
}

TEST_F(StuffTest, ItsRulesSayWhereItBelongs) {
    Stuff& mug = MakeItem("mug", {5, 3, 0});
    StuffTargetPlaces& rules = mug.TargetPlaces();
    EXPECT_TRUE(rules.IsValidPlace(*floor, mug));
    // With no target shelf named, this setting decides about the floor and leaves the table alone.
    mug.Quality_AllowFloor = false;
    EXPECT_FALSE(rules.IsValidPlace(*floor, mug));
    EXPECT_TRUE(rules.IsValidPlace(*table, mug));
    // Once a target is named, other shelves are out: the table, valid a moment ago, is refused
    // until it is named as well.
    rules.AddTargetShelf(floor);
    EXPECT_FALSE(rules.IsValidPlace(*table, mug));
    rules.AddTargetShelf(table);
    EXPECT_TRUE(rules.IsValidPlace(*table, mug));
}

TEST_F(StuffTest, AtHomeTheMapStandsStillUnderAnItemAndFollowsItAtTheEdge) {
    const SceneObject& home = engine::MakeDescribed(R"({"children": [
        {"name": "Touch", "rect": {}, "Canvas": {"Mode": "Overlay"}, "DragAndScaleGesture": {}},
        {"name": "Camera", "at": [0, 10, -10], "turn": [45, 0, 0], "Camera": {"IsOrthographic": true, "NearClip": -20}},
        {"name": "Map", "CameraScrollArea": {"_gesture": "Touch", "_camera": "Camera", "_areaSize": [40, 40]},
         "UserInputController": {"_camera": "Camera", "_homeScreenScrollArea": "."}}]})");
    const auto& map = engine::Find<ui::CameraScrollArea>(home, "Map");
    const Stuff& mug = MakeItem("mug", {0, 3, 0});
    // Taken from the map's own camera, because the touch is read through that one and has to hit
    // the mug.
    const Vector2 finger = map.Camera().WorldToScreen(mug.GetVisibleBounds().Center).XY();

    engine::DeviceInput::BeginTouch(0, finger);
    engine::Engine::Steps(2);
    EXPECT_TRUE(mug.IsDragged());
    // The item has won the finger, so the map must not scroll with it as well.
    EXPECT_FALSE(map.IsInteractable());
    EXPECT_EQ(map.FocusPoint(), Vector3::Zero);
    // Near the right edge of the screen the map moves on its own, although it does not answer to
    // the finger.
    engine::DeviceInput::MoveTouch(0, {1079, finger.y});
    engine::Engine::Steps(2);
    EXPECT_GT(map.FocusPoint().x, 0);
    engine::DeviceInput::EndTouch(0, {1079, finger.y});
    engine::Engine::Steps(2);
    EXPECT_FALSE(mug.IsDragged());
    // Releasing the item hands the finger back to the map.
    EXPECT_TRUE(map.IsInteractable());
}

}  // namespace
}  // namespace game
