/*
 * Moves simulated fingers over gestures, a map seen by a camera, panels and a carousel, and checks
 * what follows them. Touches are queued through DeviceInput and take effect in the next frame, so
 * a test alternates between moving fingers and calling Frame, Told or one of the Fingers helpers.
 * DragAndScaleGesture turns touches into drag and scale events; the scroll areas listen to it and
 * move a camera, a panel or an object. The carousel instead builds on a ScrollView and comes to
 * rest on whole cells.
 */
#include "engine/Engine.h"
#include "engine/input/EventSystem.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Transform.h"
#include "engine/ui/layout/RectTransform.h"
#include "play/Fingers.h"
#include "support/Described.h"
#include "support/ProgramTest.h"
#include "ui/controls/scrolling/CameraScrollArea.h"
#include "ui/controls/scrolling/ScrollRectGridSnapping.h"

namespace ui {
namespace {

using engine::Fingers;
using engine::Vector2;
using engine::Vector2Int;
using engine::Vector3;
using engine::DeviceInput::BeginTouch;
using engine::DeviceInput::EndTouch;
using engine::DeviceInput::MoveTouch;
using testing::ElementsAre;
using testing::IsEmpty;

class ScrollAreasTest : public ProgramTest {
protected:
    // A square screen of 1000 pixels keeps the sums simple. The fixtures derived from this one
    // build their scenes afterwards, so the screen size and the event system are already there.
    ScrollAreasTest() {
        engine::Screen::SetSize(1000, 1000);
        engine::SceneObject::New("Events").Add<engine::EventSystem>();
    }
    static void Frame() { engine::Engine::Step(1.0f / 60); }
};

// Gestures.

class GestureTest : public ScrollAreasTest {
protected:
    // Writes each event down as a word and a number: the x of a point cut to a whole number, or a
    // scale in percent. The y is left out, so these tests move fingers sideways.
    GestureTest() {
        auto point = [this](const char* name) {
            return [this, name](Vector2 focus) { told.push_back(name + std::to_string(static_cast<int>(focus.x))); };
        };
        auto scale = [this](const char* name) {
            return [this, name](float value) {
                told.push_back(name + std::to_string(engine::RoundToInt(value * 100)) + "%");
            };
        };
        gesture.FocusPointChanged.Add(point("focus "));
        gesture.BeginDrag.Add(point("begin "));
        gesture.Drag.Add(point("drag "));
        gesture.EndDrag.Add(point("end "));
        gesture.BeginScale.Add(scale("begin "));
        gesture.ScaleChanged.Add(scale("scale "));
        gesture.EndScale.Add(scale("end "));
        gesture.Click.Add([this](engine::PointerData&) { told.emplace_back("click"); });
    }
    // Runs one frame, so that waiting touches are handled, and hands over the events since the
    // last call. Calling it just to drop the result clears the list.
    std::vector<std::string> Told() {
        Frame();
        return std::exchange(told, {});
    }

    std::vector<std::string> told;
    engine::SceneObject& canvas = engine::MakeDescribed(
        R"({"name": "Canvas", "rect": {}, "Canvas": {"Mode": "Overlay"}, "CanvasRaycaster": {}, "children": [
            {"name": "Map", "rect": "fill", "RaycastTargetArea": {}, "DragAndScaleGesture": {}}]})");
    DragAndScaleGesture& gesture = engine::Find<DragAndScaleGesture>(canvas, "Map");
};

TEST_F(GestureTest, TwoFingersDragAndScale) {
    BeginTouch(0, {400, 500});
    EXPECT_THAT(Told(), ElementsAre("focus 400", "begin 400"));
    MoveTouch(0, {300, 500});
    EXPECT_THAT(Told(), ElementsAre("drag 300"));
    BeginTouch(1, {500, 500});
    // The second finger moves the focus to the middle between both, (300 + 500) / 2 = 400, and
    // their distance of 200 becomes 100%.
    EXPECT_THAT(Told(), ElementsAre("focus 400", "begin 100%"));
    BeginTouch(2, {900, 900});
    EXPECT_THAT(Told(), IsEmpty()) << "a third finger counts for nothing";
    MoveTouch(1, {700, 500});
    // The fingers are now 400 apart, twice the 200 they began with, and their middle is at 500.
    EXPECT_THAT(Told(), ElementsAre("scale 200%", "drag 500"));
    MoveTouch(1, {310, 500});
    // The real distance is 10, but it counts as 100, so the scale is 100 / 200 = 50%. The middle
    // still follows the real positions: (300 + 310) / 2 = 305.
    EXPECT_THAT(Told(), ElementsAre("scale 50%", "drag 305")) << "fingers that touch are still 100 apart";
    EndTouch(1, {310, 500});
    EXPECT_THAT(Told(), ElementsAre("end 50%", "focus 300")) << "one finger drags on";
    EndTouch(2, {900, 900});
    EndTouch(0, {300, 500});
    EXPECT_THAT(Told(), ElementsAre("click", "end 300"));
    EXPECT_FALSE(gesture.IsPerformed());
}

TEST_F(GestureTest, IsBrokenOffWithAllThatIsGoingOn) {
    // The ways run one after another on the same gesture, so each must leave it fit for the next.
    // Switching it on again or ending the pause must not revive the gesture that was broken off.
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"cancel", [&] { gesture.Cancel(); }},
        {"switched off",
         [&] {
             gesture.SetInteractable(false);
             gesture.SetInteractable(true);
         }},
        {"pause",
         [&] {
             engine::Engine::Pause(true);
             engine::Engine::Pause(false);
         }},
    };
    for (const auto& [name, breakOff] : ways) {
        SCOPED_TRACE(name);
        BeginTouch(0, {300, 500});
        BeginTouch(1, {700, 500});
        (void)Told();
        MoveTouch(0, {280, 500});
        (void)Told();
        breakOff();
        MoveTouch(0, {200, 500});
        // The fingers went from 400 to 420 apart, which is 105%, with their middle at 490. Both
        // ends carry these last values; the move to 200 came after the break and no longer counts.
        EXPECT_THAT(Told(), ElementsAre("end 105%", "end 490"));
        EXPECT_TRUE(gesture.IsPerformed()) << "what it moved must not glide on";
        // Both fingers have to leave and the events be dropped, or the next way would start in the
        // middle of this one.
        EndTouch(0, {200, 500});
        EndTouch(1, {700, 500});
        (void)Told();
    }
}

// A map of 40 x 40 that is seen straight from above, 10 units high.

class MapTest : public ScrollAreasTest {
protected:
    MapTest() {
        const engine::SceneObject& world = engine::MakeDescribed(R"({"children": [
                {"name": "Touch", "rect": {}, "Canvas": {"Mode": "Overlay"}, "CanvasRaycaster": {}, "RaycastTargetArea": {}, "DragAndScaleGesture": {}},
                {"name": "Camera", "at": [0, 50, 0], "turn": [90, 0, 0], "Camera": {"IsOrthographic": true, "OrthographicSize": 5}},
                {"name": "Map", "CameraScrollArea": {"_gesture": "Touch", "_camera": "Camera", "_areaSize": [40, 40], "_maxZoom": 4}}]})");
        area = &engine::Find<CameraScrollArea>(world, "Map");
        Frame();
    }
    /// Which point of the map lies there.
    Vector3 Under(Vector2 pixel) const {
        // The camera hangs 50 above the map, so a depth of 50 gives the point on the ground.
        // Rounding to hundredths lets points be compared exactly in spite of float error.
        const Vector3 point = area->Camera().ScreenToWorld(pixel, 50);
        return {engine::Round(point.x * 100) / 100, 0, engine::Round(point.z * 100) / 100};
    }

    CameraScrollArea* area;
};

TEST_F(MapTest, WhatIsTouchedStaysUnderTheFingers) {
    BeginTouch(0, {300, 500});
    Frame();
    const Vector3 touched = Under({300, 500});
    MoveTouch(0, {500, 600});
    Frame();
    EXPECT_EQ(Under({500, 600}), touched);
    // Ten units fill 1000 pixels, so 200 to the right and 100 up are 2 and 1 units. The focus goes
    // the opposite way, as the map has to follow the finger.
    EXPECT_EQ(area->FocusPoint(), (Vector3{-2, 0, -1}));

    BeginTouch(1, {700, 600});
    Frame();
    const Vector3 between = Under({600, 600});
    // The fingers go from 200 to 400 apart around the same middle, so the zoom doubles and the
    // point between them must not shift.
    MoveTouch(0, {400, 600});
    MoveTouch(1, {800, 600});
    Frame();
    EXPECT_EQ(area->Zoom(), 2);
    EXPECT_EQ(Under({600, 600}), between);
}

TEST_F(MapTest, APinchBeyondTheLimitTurnsBackAtOnce) {
    BeginTouch(0, {450, 500});
    BeginTouch(1, {550, 500});
    Frame();
    // Starting 100 apart, these distances ask for a zoom of 2, 4 and 8, and the last is held at 4.
    for (float distance : {200, 400, 800}) {
        MoveTouch(1, {450 + distance, 500});
        Frame();
    }
    EXPECT_EQ(area->Zoom(), 4);
    MoveTouch(1, {450 + 400, 500});
    Frame();
    // Half the distance halves the zoom from the limit, 4 * 400 / 800 = 2. Measured from the start
    // of the pinch it would still be 400 / 100 = 4, and the map would seem stuck.
    EXPECT_EQ(area->Zoom(), 2);
}

TEST_F(MapTest, AFlickGlidesOnAndARestingFingerDoesNot) {
    // Returns how far the focus travels in the two seconds after the finger has gone. It starts
    // from the middle each time, so one run can't affect the other.
    const auto drag = [&](bool isFlick) {
        area->SetFocusPoint({});
        Fingers::Drag({700, 500}, {400, 500}, 0.1f, isFlick);
        const float released = area->FocusPoint().x;
        Fingers::Wait(2);
        return area->FocusPoint().x - released;
    };
    EXPECT_GT(drag(true), 1);
    EXPECT_EQ(drag(false), 0);
}

TEST_F(MapTest, TheFocusStaysOnTheMap) {
    area->SetFocusPoint({100, 0, -100});
    // A map of 40 x 40 around the origin reaches 20 to each side. Passing false lifts that limit,
    // and the camera goes to the point itself while keeping its height of 50.
    EXPECT_EQ(area->FocusPoint(), (Vector3{20, 0, -20}));
    area->SetFocusPoint({100, 0, -100}, false);
    EXPECT_EQ(area->Camera().GetTransform().Position(), (Vector3{100, 50, -100}));
}

TEST_F(MapTest, TheMapComesAlongWhenSomethingIsDraggedToTheEdge) {
    const struct {
        Vector2 finger;
        Vector3 moved;
    } cases[] = {
        {{500, 500}, {0, 0, 0}},
        {{50, 500}, {-1.5f, 0, 1.5f}},
        {{500, 850}, {0.5f, 0, 0.5f}},
        {{0, 500}, {0, 0, 0}},
    };
    for (const auto& [finger, moved] : cases) {
        // Back to the origin, so that the focus after the call equals the distance moved.
        area->SetFocusPoint({});
        area->MoveCameraIfNeededWhileDragStuff(finger, 0.15f, 60);
        EXPECT_LT(Distance(area->FocusPoint(), moved), 0.001f) << finger.ToString() << area->FocusPoint().ToString();
    }
}

TEST_F(ScrollAreasTest, PanelsAndThingsFollowTheFingers) {
    const engine::SceneObject& world = engine::MakeDescribed(R"({"children": [
            {"name": "Canvas", "rect": {}, "Canvas": {"Mode": "Overlay"}, "CanvasRaycaster": {}, "children": [
                {"name": "Touch", "rect": "fill", "RaycastTargetArea": {}, "DragAndScaleGesture": {}},
                {"name": "Panel", "rect": {}, "ScrollArea2D": {"_gesture": "Touch"}}]},
            {"name": "Camera", "at": [0, 50, 0], "turn": [90, 0, 0], "Camera": {"IsOrthographic": true, "OrthographicSize": 5}},
            {"name": "Thing", "at": [1, 2, 0], "ScrollArea3D": {"_gesture": "Canvas/Touch", "_camera": "Camera"}}]})");
    const auto& panel = engine::Find<engine::RectTransform>(world, "Canvas/Panel");
    const auto& thing = engine::Find<engine::Transform>(world, "Thing");
    Frame();
    BeginTouch(0, {400, 500});
    Frame();
    MoveTouch(0, {500, 550});
    Frame();
    // The finger went 100 right and 50 up. The panel moves by these pixels, the thing by 1 and 0.5
    // units, since 100 pixels are one unit here; its height of 2 stays.
    EXPECT_LT(Distance(panel.AnchoredPosition(), {100, 50}), 0.01f) << panel.AnchoredPosition().ToString();
    EXPECT_LT(Distance(thing.Position(), {2, 2, 0.5f}), 0.01f) << thing.Position().ToString();

    BeginTouch(1, {600, 550});
    Frame();
    MoveTouch(1, {650, 550});
    Frame();
    // The fingers went from 100 to 150 apart.
    EXPECT_NEAR(panel.LocalScale().x, 1.5f, 0.01f);
    EXPECT_NEAR(thing.LocalScale().x, 1.5f, 0.01f);
}

// Ten cells of 100 with 10 between them, in a view of 300.

class CarouselTest : public ScrollAreasTest {
protected:
    CarouselTest() {
        std::string cells;
        // A comma goes before every cell but the first, as JSON allows none at the end.
        for (int i = 0; i < 10; ++i) cells += std::string(i ? "," : "") + R"({"rect": {}})";
        engine::SceneObject& canvas = engine::MakeDescribed(
            R"({"name": "Canvas", "rect": {}, "Canvas": {"Mode": "Overlay"}, "CanvasRaycaster": {}, "children": [
                {"name": "List", "rect": {"size": [300, 100]}, "RaycastTargetArea": {}, "ScrollView": {"Content": "Content", "Vertical": false},
                 "ScrollRectGridSnapping": {"_scroll": ".", "_grid": "Content"}, "children": [
                    {"name": "Content", "rect": {"anchor": "left", "size": [1090, 100]},
                     "GridLayout": {"Spacing": [10, 10], "Rows": 1}, "children": [)" +
            cells + "]}]}]}");
        carousel = &engine::Find<ScrollRectGridSnapping>(canvas, "List");
        Frame();
        // In a view of 300 a cell of 100 is centred with 100 free on each side, so this puts cell
        // 0 in the middle. Cells follow every 110, which puts cell n there at 100 - 110 * n.
        carousel->SetContentPosition({100, 0});
    }
    Vector2Int Shown() const { return carousel->GetCellIndex(carousel->ContentPosition()); }

    ScrollRectGridSnapping* carousel;
};

TEST_F(CarouselTest, ComesToRestWithACellInTheMiddle) {
    const struct {
        Vector2 to;
        bool isFlick;
        int cell;
    } drags[] = {{{340, 500}, false, 1}, {{380, 500}, true, 3}, {{640, 500}, false, 2}, {{900, 500}, true, 0}};
    // Each drag starts where the last one came to rest. The first takes 100 to about -60, nearer
    // to cell 1 at -10 than to cell 2 at -120. The second, from -10 to about -130, is nearest to
    // cell 2, but the flick carries it on to cell 3. The last would go beyond the first cell and
    // stops at 0.
    for (const auto& [to, isFlick, cell] : drags) {
        Fingers::Drag({500, 500}, to, 0.1f, isFlick);
        Fingers::Wait(0.6f);
        EXPECT_EQ(Shown().x, cell) << to.x;
        EXPECT_FLOAT_EQ(carousel->ContentPosition().x, 100 - 110.0f * static_cast<float>(cell));
    }
}

TEST_F(CarouselTest, GoesToACell) {
    // Until UpdateGridDimensions has run, SnapToCell answers (-1, -1) instead of a cell.
    EXPECT_EQ(carousel->SnapToCell({3, 0}), (Vector2Int{-1, -1})) << "nobody has counted them";
    carousel->UpdateGridDimensions();
    EXPECT_EQ(carousel->GridDimensions(), (Vector2Int{10, 1}));
    int moves = 0;
    carousel->ContentPositionChanged.Add([&] { ++moves; });
    EXPECT_EQ(carousel->SnapToCell({3, 0}), (Vector2Int{3, 0}));
    Fingers::Wait(0.6f);
    EXPECT_EQ(carousel->ContentPosition().x, -230);
    // Listeners hear of the position all along the way, not just on arrival at 100 - 330 = -230.
    EXPECT_GT(moves, 20);
    EXPECT_EQ(carousel->SnapToCell({12, 0}), (Vector2Int{9, 0}));
    Fingers::Wait(0.3f);
    // Cell 12 is cut to 9, the last, whose place is 100 - 990 = -890; asking for more than there
    // is pushes the content 50 beyond it. At the other end it is the same, 100 + 50 = 150, and
    // false gets there without waiting.
    EXPECT_EQ(carousel->ContentPosition().x, -890 - 50) << "a little too far";
    EXPECT_EQ(carousel->SnapToCell({-1, 0}, false), (Vector2Int{0, 0}));
    EXPECT_EQ(carousel->ContentPosition().x, 150);
}

}  // namespace
}  // namespace ui
