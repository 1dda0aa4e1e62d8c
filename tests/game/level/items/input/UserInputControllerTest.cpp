/*
 * Feeds made-up touches, mouse buttons, keys and wheel turns to the input controller of a small
 * level and checks who reacts to them. A touch goes from the device input through engine frames to
 * the controller, which hands it to the toy, to an item or to the camera. The toy notes the calls
 * it gets, the mug tells whether it is dragged, and the camera shows whether the view has moved or
 * zoomed. Input takes effect only in the frames that follow it, so the tests step the engine after
 * each change and end a touch before they begin the next.
 */
#include "game/level/items/input/UserInputController.h"

#include "engine/data/Types.h"
#include "engine/input/Devices.h"
#include "engine/input/WheelTouches.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Transform.h"
#include "game/core/start/DeferredComponent.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/items/input/TouchInterfaces.h"
#include "game/level/items/stuff/Stuff.h"
#include "support/Described.h"
#include "support/ProgramTest.h"

namespace game {
namespace {

using engine::Vector2;
using engine::DeviceInput::BeginTouch;
using engine::DeviceInput::EndTouch;
using engine::DeviceInput::MoveTouch;
using engine::DeviceInput::PressKey;
using testing::ElementsAre;
using testing::IsEmpty;
using Type = UserInputController::UserInputType;

/// Reacts to fingers in every way that it is told to.
class Toy final : public engine::Component, public ITappable, public IClickable, public IRoomButton {
public:
    // These flags are the toy's answers to the controller's questions, so a test can switch each
    // kind of reaction on by itself. Heard keeps the calls in the order in which they came.
    bool IsTappable = false, IsButton = false, IsClickable = false;
    std::vector<std::string> Heard;

    void OnTap(Vector2) override { Heard.emplace_back("tap"); }
    bool CanBeTapped() const override { return IsTappable; }
    void OnPointerDown(Vector2) override { Heard.emplace_back("down"); }
    void OnPointerUp(Vector2) override { Heard.emplace_back("up"); }
    void OnClick(Vector2) override { Heard.emplace_back("click"); }
    bool CanBeClicked() const override { return IsClickable; }
    engine::Transform& ClickableTransform() const override { return GetTransform(); }
    bool IsInteractable() const override { return IsButton; }
};
// The level below is built from a description that names this type, so it has to be registered.
REGISTER_TYPE(Toy)

/// A large room with a toy, and a mug right beside it.
class UserInputControllerTest : public ProgramTest {
protected:
    // The toy is a cube of size 1 at the origin and the mug stands at x 0.9, near enough for a
    // touch on the toy to reach it. The point on the screen is taken only after two frames have
    // run.
    UserInputControllerTest() {
        DeferredComponent::InvokeDeferredEvents();
        const engine::SceneObject& level = engine::MakeDescribed(R"({
            "Level": {}, "UserInputController": {}, "children": [
            {"name": "View", "at": [0, 10, -10], "turn": [45, 0, 0], "RoomCamera": {"RealCamera": "."},
             "Camera": {"IsMain": true, "IsOrthographic": true, "NearClip": -20, "FarClip": 60}},
            {"name": "Room", "Room": {}, "BoxCollider": {"Size": [60, 6, 60]}, "children": [
                {"name": "Toy", "layer": "RoomButtons", "BoxCollider": {"Size": [1, 1, 1]}, "Toy": {}},
                {"use": "items/Mug", "name": "mug", "at": [0.9, 0.45, 0]}]}]})");
        input = level.Get<UserInputController>();
        toy = &engine::Find<Toy>(level, "Room/Toy");
        mug = &engine::Find<Stuff>(level, "Room/mug");
        camera = engine::Camera::Main();
        engine::Engine::Steps(2);
        point = camera->WorldToScreen(toy->GetTransform().Position()).XY();
    }
    static void Frames(int count = 2) { engine::Engine::Steps(count); }
    // The frames between down and up let the controller see both; without them the touch could
    // begin and end unnoticed.
    void TapAt(Vector2 at) const {
        BeginTouch(0, at);
        Frames();
        EndTouch(0, at);
        Frames();
    }

    UserInputController* input;
    Toy* toy;
    Stuff* mug;
    engine::Camera* camera;
    Vector2 point;  ///< of the toy on the screen
};

// From row to row, the taker that came first drops out, which shows the order: tap, room button,
// click, item, camera. In the fourth row the finger is on the toy, which wants nothing, so the mug
// beside it is dragged. A tap or a button uses up the touch at once, so its type is None although
// the finger is still down.
TEST_F(UserInputControllerTest, TheFirstThatWantsATouchGetsIt) {
    struct {
        bool taps, isButton, clicks, drags;
        Type type;
        std::vector<std::string> heard;
    } cases[] = {{true, true, true, true, Type::None, {"tap"}},
                 {false, true, true, true, Type::None, {}},
                 {false, false, true, true, Type::DragCameraOrClick, {"down"}},
                 {false, false, false, true, Type::DragStuff, {}},
                 {false, false, false, false, Type::DragCameraOrClick, {}}};
    for (const auto& [taps, isButton, clicks, drags, type, heard] : cases) {
        toy->IsTappable = taps;
        toy->IsButton = isButton;
        toy->IsClickable = clicks;
        toy->Heard.clear();
        input->SetStuffDragEnabled(drags);
        BeginTouch(0, point);
        Frames();
        EXPECT_EQ(input->TouchType(), type);
        EXPECT_EQ(mug->IsDragged(), type == Type::DragStuff) << "a finger is thick: the nearest item will do";
        // Read while the finger is down, so neither "up" nor "click" can be in it yet.
        EXPECT_EQ(toy->Heard, heard);
        EndTouch(0, point);
        Frames();
        EXPECT_EQ(input->TouchType(), Type::None);
    }
}

TEST_F(UserInputControllerTest, TheMouseWheelZoomsAndTouchesNothing) {
    toy->IsTappable = true;
    // A wheel turn is played as two fingers around the given point. Shifting that point right by
    // 0.15 of the width, 162 pixels at 1080, puts the left one on the tappable toy, where a real
    // finger would be heard.
    const Vector2 leftFingerOnTheToy = point + Vector2{0.15f * static_cast<float>(engine::Screen::Width()), 0};
    for (const float notches : {2.0f, -2.0f}) {
        const float before = camera->OrthographicSize;
        engine::WheelTouches::Turn(leftFingerOnTheToy, notches);
        // Enough frames for the turn to play out and for its fingers to be lifted again, as the
        // check for remaining touches needs.
        Frames(40);
        // Turning forward has to make the size smaller and turning back has to make it larger; one
        // comparison covers both.
        EXPECT_EQ(camera->OrthographicSize < before, notches > 0);
        EXPECT_GT(std::abs(camera->OrthographicSize - before), 1);
        EXPECT_THAT(engine::Touches::All(), IsEmpty());
    }
    EXPECT_THAT(toy->Heard, IsEmpty());
}

TEST_F(UserInputControllerTest, AFingerThatIsStillDownWhenTheInputEndsClicksNothing) {
    toy->IsClickable = true;
    BeginTouch(0, point);
    Frames();
    input->SetEnabled(false);
    // Disabling the input releases the toy with "up", so it is not left pressed, but leaves out
    // the click.
    EXPECT_THAT(toy->Heard, ElementsAre("down", "up"));
}

// The limits for a click and for a drag differ. After 19 pixels it is still a click, at 20 it no
// longer is but the view stands still, and at 40 the view has moved.
TEST_F(UserInputControllerTest, AClickEndsWhereItBegan) {
    toy->IsClickable = true;
    struct {
        float pixels;
        const char* end;
        bool movesCamera;
    } cases[] = {{19, "click", false}, {20, "up", false}, {40, "up", true}};
    for (const auto& [pixels, end, movesCamera] : cases) {
        toy->Heard.clear();
        const engine::Vector3 before = camera->GetTransform().Position();
        BeginTouch(0, point);
        Frames();
        MoveTouch(0, point + Vector2{pixels, 0});
        Frames();
        EXPECT_EQ(camera->GetTransform().Position() != before, movesCamera) << pixels;
        MoveTouch(0, point + Vector2{pixels, 0});
        EndTouch(0, point + Vector2{pixels, 0});
        Frames();
        EXPECT_THAT(toy->Heard, ElementsAre("down", end)) << pixels;
        // The view may have moved, so the toy is looked up again before the next case touches it.
        point = camera->WorldToScreen(toy->GetTransform().Position()).XY();
    }
}

TEST_F(UserInputControllerTest, ASmallWindowIsPlayedLikeALargeScreen) {
    // Picks up the mug in a window of this width, moves it a little and returns how many pixels
    // above the finger it is held. It lets go at the end, so it can be called again.
    const auto pixelsAboveFinger = [this](int width) {
        engine::Screen::SetSize(width, width * 16 / 9);
        Frames();
        const auto place = [this] { return camera->WorldToScreen(mug->GetVisibleBounds().Center).XY(); };
        Vector2 finger = place();
        BeginTouch(0, finger);
        Frames(30);
        const Vector2 held = place();
        const float height = (held - finger).y;
        // This is 23.76 pixels at a width of 1080 but 11.88 at 540, so a limit fixed in pixels
        // between the two would hold the item back in the small window.
        finger.x += 0.022f * static_cast<float>(width);
        MoveTouch(0, finger);
        Frames(30);
        EXPECT_GT(place().x, held.x) << "a short way at a width of " << width;
        EndTouch(0, finger);
        Frames();
        return height;
    };
    const float large = pixelsAboveFinger(1080);
    EXPECT_GT(large, 100);
    // Half the width has to give half the height, so that the item seems equally far from the
    // finger in both windows.
    EXPECT_NEAR(pixelsAboveFinger(540), large / 2, 1);
}

TEST_F(UserInputControllerTest, TwoTapsZoomUnlessTheViewIsFixed) {
    int doubleTaps = 0;
    input->DoubleTap.Add([&](Vector2) { ++doubleTaps; });
    const Vector2 free{200, 300};
    // The event is raised in both rounds, hence the count of 2 below, but the view zooms only in
    // the second.
    for (const bool isFree : {false, true}) {
        input->SetCameraDragAndZoomEnabled(isFree);
        const float size = camera->OrthographicSize;
        TapAt(free);
        TapAt(free);
        Frames(30);
        EXPECT_EQ(camera->OrthographicSize != size, isFree);
    }
    // The next two taps are 30 pixels apart and make no pair, nor does the first of them pair up
    // with the taps before.
    EXPECT_EQ(doubleTaps, 2);
    TapAt(free);
    TapAt(free + Vector2{30, 0});
    EXPECT_EQ(doubleTaps, 2) << "too far apart";
}

TEST_F(UserInputControllerTest, WhatStandsWrongCanComeFirst) {
    // In this mode an item shown as invalid can be dragged although dragging is switched off. The
    // first round proves that the mug stays put without that mark.
    input->EnableInvalidStuffMode = true;
    input->SetStuffDragEnabled(false);
    const Vector2 onMug = camera->WorldToScreen(mug->GetVisibleBounds().Center).XY();
    for (const bool isWrong : {false, true}) {
        if (isWrong) mug->ShowAsInvalid();
        BeginTouch(0, onMug);
        Frames();
        EXPECT_EQ(mug->IsDragged(), isWrong);
        EndTouch(0, onMug);
        Frames();
    }
}

TEST_F(UserInputControllerTest, AnItemComesAlongWhenTheViewScrollsUnderAStillFinger) {
    // So near the right side that the view scrolls by itself. No further touch event follows, so
    // the item has to be moved along with the camera and not only when the finger moves.
    const Vector2 edge{1000, 900};
    BeginTouch(0, camera->WorldToScreen(mug->GetVisibleBounds().Center).XY());
    Frames();
    MoveTouch(0, edge);
    Frames();
    const auto onScreen = [this] { return camera->WorldToScreen(mug->GetVisibleBounds().Center).XY(); };
    // Measured with the finger already at the edge, so that the long way there does not count as
    // drift.
    const Vector2 before = onScreen();
    const float view = camera->GetTransform().Position().x;
    Frames(30);
    EXPECT_GT(camera->GetTransform().Position().x, view + 1);
    EXPECT_LT(Distance(onScreen(), before), 20);
}

TEST_F(UserInputControllerTest, AFingerTakesTheItemThatIsSeenThere) {
    // In front of the mug are the colliders of a shelf, of a stand and of a bowl, but none of their meshes.
    const engine::SceneObject& others = engine::MakeDescribed(R"({"children": [
        {"name": "shelf", "layer": "Shelf", "at": [0.9, 3, -2], "BoxCollider": {"Size": [2, 1, 2]}},
        {"name": "stand", "layer": "Furniture", "at": [0.9, 2, -1], "BoxCollider": {"Size": [2, 1, 2]}},
        {"use": "items/Mug", "name": "bowl", "at": [3, 0.45, -0.5], "BoxCollider": {"Size": [6, 1, 1]}}]})");
    Frames();
    // The bowl's collider is 6 wide around x 3 and so reaches from 0 to 6, across the mug at 0.9.
    // A ray that stopped at the first collider would take the bowl for the mug.
    Stuff* const items[] = {mug, &engine::Find<Stuff>(others, "bowl")};
    for (const bool areWrong : {false, true}) {
        input->EnableInvalidStuffMode = areWrong;
        for (const Stuff* item : items) {
            // Both are marked before each touch, so the mark cannot tell them apart and what is
            // seen under the finger has to decide.
            if (areWrong) std::ranges::for_each(items, &Stuff::ShowAsInvalid);
            const Vector2 finger = camera->WorldToScreen(item->GetVisibleBounds().Center).XY();
            BeginTouch(0, finger);
            Frames();
            EXPECT_TRUE(item->IsDragged()) << item->Name() << areWrong;
            EndTouch(0, finger);
            Frames();
        }
    }
}

TEST_F(UserInputControllerTest, AnItemThatBelongsToAnotherTakesThatAlong) {
    // The spoon is a copy of the mug placed under the mug itself, which makes the mug its root.
    const engine::SceneObject& spoon = Clone(mug->Owner(), &mug->Owner());
    spoon.GetTransform().SetLocalPosition({0, 0.5f, 0});
    spoon.Get<Stuff>()->DraggedWithRootStuff = true;
    Frames();
    const Vector2 onSpoon = camera->WorldToScreen(spoon.Get<Stuff>()->GetVisibleBounds().Center).XY();
    BeginTouch(0, onSpoon);
    Frames();
    EXPECT_TRUE(mug->IsDragged());
    EXPECT_FALSE(spoon.Get<Stuff>()->IsDragged());
    EndTouch(0, onSpoon);
    Frames();
    // The spoon asks its root, so a root that may not be dragged leaves the touch to the camera.
    mug->DisableDrag = true;
    BeginTouch(0, onSpoon);
    Frames();
    EXPECT_EQ(input->TouchType(), Type::DragCameraOrClick);
}

TEST_F(UserInputControllerTest, AMouseHasASecondFingerToo) {
    engine::DeviceInput::MoveMouse({200, 300});
    engine::DeviceInput::PressMouse(true);
    Frames();
    EXPECT_EQ(input->TouchType(), Type::DragCameraOrClick);
    // While the mouse button is held, this key stands in for the second finger and turns the drag
    // into a zoom.
    PressKey('z', true);
    Frames();
    EXPECT_EQ(input->TouchType(), Type::ZoomCamera);
    PressKey('z', false);
    engine::DeviceInput::PressMouse(false);
    Frames();
    EXPECT_EQ(input->TouchType(), Type::None);
}

}  // namespace
}  // namespace game
