/*
 * Drives the camera of a room directly, without an input controller, and reads the position and
 * orthographic size that result. The fixture builds a level of three rooms from a description, and
 * its helpers play a pinch or let frames pass without input. Gestures change the view at once,
 * while springing back, running out and following need idle frames, so most checks come after a
 * call to Idle.
 */
#include "game/level/items/input/RoomCamera.h"

#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Transform.h"
#include "game/level/stages/Level.h"
#include "game/level/stages/room/Room.h"
#include "support/Described.h"
#include "support/ProgramTest.h"

#include <cmath>

namespace game {
namespace {

using engine::Vector2;
using engine::Vector3;

/// Two large rooms side by side, and a small one.
class RoomCameraTest : public ProgramTest {
protected:
    RoomCameraTest() { Open(R"({"RealCamera": "."})"); }
    // Builds a new level and points the members at it, so a test can call this again for a camera
    // with other fields. From (0, 10, -10), turned down by 45 degrees, the view looks at the
    // origin, where the kitchen stands; the other rooms are 100 and 200 further along x.
    void Open(const std::string& fields) {
        DeferredComponent::InvokeDeferredEvents();
        engine::SceneObject& object = engine::MakeDescribed(R"({"Level": {}, "children": [
            {"name": "View", "at": [0, 10, -10], "turn": [45, 0, 0],
             "Camera": {"IsMain": true, "IsOrthographic": true, "NearClip": -20, "FarClip": 60, "OrthographicSize": 8},
             "RoomCamera": )" + fields + R"(},
            {"name": "Kitchen", "Room": {}, "BoxCollider": {"Size": [40, 6, 40]}},
            {"name": "Hall", "at": [100, 0, 0], "Room": {}, "BoxCollider": {"Size": [40, 6, 40]}},
            {"name": "Closet", "at": [200, 0, 0], "Room": {}, "BoxCollider": {"Size": [9, 6, 9]}}]})");
        level = object.Get<Level>();
        view = &engine::Find<RoomCamera>(object, "View");
        camera = view->Get<engine::Camera>();
        engine::Engine::Step(0.01f);
    }
    Vector3 Position() const { return view->GetTransform().Position(); }
    // Moves two fingers that lie evenly to both sides of x 540, so that only their gap changes.
    // Pinch(300, 380) widens it from 600 to 760 pixels and makes the orthographic size smaller; a
    // closing gap makes it larger.
    void Pinch(float from, float to) const {
        view->ZoomCameraStart({540 - from, 960}, {540 + from, 960});
        view->ZoomCameraUpdate({540 - to, 960}, {540 + to, 960});
    }
    // The level has no input controller, so the update for frames without touches has to be called
    // by hand after each step.
    void Idle(int frames) const {
        for (int i = 0; i < frames; ++i) {
            engine::Engine::Step(1 / 60.0f);
            view->UpdateWhileNoUserInput();
        }
    }

    Level* level;
    RoomCamera* view;
    engine::Camera* camera;
};

TEST_F(RoomCameraTest, EachRoomIsSeenAsItWasLeft) {
    Pinch(300, 380);
    view->LookAt({3, 0, 2}, true);
    const Vector3 position = Position();
    const float size = camera->OrthographicSize;
    level->ShowRoom(*level->Rooms()[1]);
    // The hall stands at x 100, so the camera has really gone there.
    EXPECT_GT(Position().x, 90);
    EXPECT_EQ(camera->OrthographicSize, size) << "a room that was never seen keeps the size of the last one";
    // Gives the hall a size of its own, or the check after the return could pass without anything
    // being remembered.
    Pinch(300, 200);
    level->ShowRoom(*level->Rooms()[0]);
    EXPECT_EQ(Position(), position);
    EXPECT_EQ(camera->OrthographicSize, size);

    // The last size is portrait again, so it is the change itself that brings the view back to the
    // middle. Each size gets a frame of its own in which it can be noticed.
    for (const auto& [width, height] : {std::pair(1920, 1080), {1080, 1920}}) {
        engine::Screen::SetSize(width, height);
        Idle(1);
    }
    EXPECT_LT(std::abs(Position().x), 0.01f) << "a resized window shows the middle of the room";
}

TEST_F(RoomCameraTest, GivesALittleAtTheEndsOfItsRange) {
    // The gap grows a thousandfold, so the limit decides the size and not the pinch: a tenth below
    // the minimum, until idle frames bring it back.
    Pinch(1, 1000);
    EXPECT_FLOAT_EQ(camera->OrthographicSize, 0.9f * RoomCamera::DefaultMinOrtoSize);
    Idle(20);
    EXPECT_EQ(camera->OrthographicSize, RoomCamera::DefaultMinOrtoSize);
    // Closing the gap to nothing goes to the other end, a tenth beyond the room's own maximum.
    // That maximum is above the default one here, since the room is 40 wide.
    Pinch(400, 0);
    const float widest = camera->OrthographicSize;
    EXPECT_GT(widest, 1.1f * RoomCamera::DefaultMaxOrtoSize) << "all of a large room is to be seen";
    Idle(30);
    EXPECT_FLOAT_EQ(camera->OrthographicSize, widest / 1.1f);
    // With no gap at the start, the ratio of the gaps would be 0 / 0, and the size has to survive
    // that.
    Pinch(0, 0);
    EXPECT_FLOAT_EQ(camera->OrthographicSize, widest / 1.1f) << "fingers on one point say nothing";
}

TEST_F(RoomCameraTest, ADoubleTapComesNearerAndGoesBack) {
    for (const auto& room : level->Rooms()) {
        level->ShowRoom(*room);
        view->ZoomToFitRoomBounds(0);
        Idle(1);
        const float whole = camera->OrthographicSize;
        view->ToggleMaxMinScale({500, 900});
        Idle(20);
        EXPECT_FLOAT_EQ(camera->OrthographicSize, RoomCamera::DefaultMinOrtoSize) << room->Name();
        const Vector3 place = Position();
        // A drag of 9000 pixels is far more than the room allows. In a 9:16 window, whole * 9 / 16
        // is half the width of the view that shows the whole room, and the camera may not get that
        // far from its place.
        view->DragCameraStart({0, 900});
        view->DragCamera({9000, 900});
        EXPECT_LT(Distance(Position(), place), whole * 9 / 16) << "the room has left the screen";
        view->ToggleMaxMinScale({500, 900});
        Idle(20);
        EXPECT_FLOAT_EQ(camera->OrthographicSize, whole) << room->Name();
    }
}

TEST_F(RoomCameraTest, AZoomGrantsNoExtraAreaInTheNextRoom) {
    // Fitting with a margin of 0.25 may show an area around this room, which has to be gone once
    // the next one is shown.
    view->ZoomToFitRoomBounds(0.25f);
    level->ShowRoom(*level->Rooms()[1]);
    Idle(20);
    EXPECT_EQ(view->ExtraVisibleArea, Vector2::Zero);
}

TEST_F(RoomCameraTest, RunsOutAfterAFlick) {
    view->DragCameraStart({500, 900});
    // This frame gives the drag a duration, from which a speed can follow. The finger goes right,
    // so the camera goes left and its x falls.
    engine::Engine::Step(1 / 60.0f);
    view->DragCamera({560, 900});
    const float released = Position().x;
    Idle(10);
    const float after = Position().x;
    EXPECT_LT(after, released - 0.5f);
    Idle(120);
    const float end = Position().x;
    Idle(10);
    // Compared exactly: the view has come to a full stop and does not creep on.
    EXPECT_EQ(Position().x, end);

    view->DragCameraStart({500, 900});
    view->DragCamera({560, 900});  // within the same frame
    // No time has passed between start and drag, so a speed gained by dividing by it would be
    // infinite and spoil the position.
    EXPECT_TRUE(std::isfinite(Position().x));
    Idle(5);
    EXPECT_TRUE(std::isfinite(Position().x));
}

TEST_F(RoomCameraTest, FollowsWhatItIsTold) {
    engine::SceneObject& cat = engine::SceneObject::New("cat");
    cat.GetTransform().SetPosition({4, 0, 0});
    view->StartFollowTransformMode(cat.GetTransform(), {1, 0, 0});
    Idle(120);
    // The cat's 4 plus the offset of 1. Once following has stopped, the cat's jump to -4 would
    // otherwise pull the view towards -3.
    EXPECT_NEAR(Position().x, 5, 0.1f);
    view->StopFollowTransformMode();
    cat.GetTransform().SetPosition({-4, 0, 0});
    Idle(10);
    EXPECT_NEAR(Position().x, 5, 0.1f);
}

TEST_F(RoomCameraTest, APhotoLeavesTheViewAlone) {
    int updates = 0;
    view->CameraUpdated.Add([&](engine::Camera&) { ++updates; });
    const Vector3 position = Position();
    const float size = camera->OrthographicSize;
    const engine::Texture& photo = view->MakeRoomPhoto({1, 2, 3});
    EXPECT_EQ(photo.Width(), 1024);
    EXPECT_EQ(photo.Height(), 1024);
    EXPECT_EQ(Position(), position);
    EXPECT_EQ(camera->OrthographicSize, size);
    EXPECT_FALSE(camera->Target);
    EXPECT_EQ(updates, 0);
}

TEST_F(RoomCameraTest, TheRoomFillsItsPhotoInAnyWindow) {
    float pictured = 0;
    // The size is read during rendering, because the camera has its old one back when
    // MakeRoomPhoto returns. The photo is rendered last, so its value is the one that remains.
    camera->BeforeRender.Add([&](engine::Camera& taking) { pictured = taking.OrthographicSize; });
    for (const auto& [width, height] : {std::pair(1080, 1920), {1536, 2048}, {2560, 1080}}) {
        engine::Screen::SetSize(width, height);
        level->ShowRoom(*level->Rooms()[2]);
        view->ZoomToFitRoomBounds(0);
        Idle(1);
        view->MakeRoomPhoto({});
        // Half the closet's width of 9, times 1.2, is 5.4. The photo is square, so the shape of
        // the window must not matter.
        EXPECT_NEAR(pictured, 1.2f * 4.5f, 0.01f) << width;
    }
}

TEST_F(RoomCameraTest, AStaticOneOnlyAdaptsToNarrowScreens) {
    engine::Screen::SetSize(1080, 2400);
    Open(R"({"StaticCamera": true, "AdaptToFixWidth": true, "RealCamera": "."})");
    // The screen is 0.45 as wide as high, narrower than 9:16, so the size grows from 8 to 8 *
    // 0.5625 / 0.45 = 10. Half the visible width stays 4.5 that way.
    EXPECT_FLOAT_EQ(camera->OrthographicSize, 8 * (9 / 16.0f) / (1080 / 2400.0f));
    const Vector3 position = Position();
    const float size = camera->OrthographicSize;
    Pinch(300, 600);
    view->DragCameraStart({500, 900});
    view->DragCamera({700, 900});
    view->ToggleMaxMinScale({500, 900});
    view->ZoomToFitRoomBounds(0.1f);
    view->LookAt({3, 0, 0}, false);
    view->MoveCameraIfNeededWhileDragStuff({0, 0});
    Idle(20);
    EXPECT_EQ(Position(), position);
    EXPECT_EQ(camera->OrthographicSize, size);
}

}  // namespace
}  // namespace game
