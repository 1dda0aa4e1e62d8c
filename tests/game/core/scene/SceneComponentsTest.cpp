/*
 * Runs small scene components in a stepped engine and compares what they do with worked-out
 * numbers: camera, fog, dragging, motions, animation events, particles and the view of walkable
 * ground. Objects are mostly built from short JSON descriptions, then driven by steps, calls or
 * sent events. Two helper types defined here make inner behaviour visible: Lamp reveals a flag of
 * Draggable, and Note writes the time of its sending into the shared list sentAt. Tests that use
 * this list must clear it first. The last test starts and stops the engine by itself, because it
 * needs a picture.
 */
#include "engine/animation/AnimationCall.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Resources.h"
#include "engine/data/Json.h"
#include "engine/data/Types.h"
#include "engine/navigation/NavSurface.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Quality.h"
#include "engine/render/Screen.h"
#include "engine/time/Time.h"
#include "game/core/scene/AnimationEvents.h"
#include "game/core/scene/CameraFogModule.h"
#include "game/core/scene/Draggable.h"
#include "game/core/scene/GameCamera.h"
#include "game/core/scene/Motions.h"
#include "support/Described.h"
#include "support/Pictures.h"
#include "support/ProgramTest.h"

namespace game {
namespace {

using engine::Find;
using engine::MakeDescribed;
using engine::SceneObject;
using engine::Vector3;
using engine::Engine::Step;
using engine::Engine::Steps;
using testing::ElementsAre;

class Lamp final : public Draggable {
public:
    // The flag is out of reach for the tests, so this subclass passes it on.
    bool Stays() const { return IsDragBeganCancelled; }
    FIELDS(Lamp)
};
REGISTER_TYPE(Lamp)

std::vector<float> sentAt;
// Each sending adds the current time, so the list tells both how often and when an event came.
class Note final : public AnimationStateEventSender {
    void Send() override { sentAt.push_back(engine::Time::Now()); }
    FIELDS(Note)
};
REGISTER_TYPE(Note)

class SceneComponentsTest : public ProgramTest {
protected:
    // Checked at the end of each test of this fixture, so an unexpected message fails a test whose
    // own checks passed.
    ~SceneComponentsTest() override { EXPECT_THAT(logged, testing::IsEmpty()); }
};

TEST_F(SceneComponentsTest, TheCameraFitsEveryScreen) {
    const struct {
        int width, height;
        // Tall screens keep the width of the view. 60 degrees at 1080 x 1920 gives tan(30) * 1080
        // / 1920 = 0.325 for half the width; at 1080 x 2340 the same width needs 2 * atan(0.325 *
        // 2340 / 1080) = 70.26 degrees. The two wider screens keep the described 50.
        float fov, size;
    } phones[] = {{1080, 1920, 60, 960}, {1080, 2340, 70.26f, 960}, {1536, 2048, 50, 720}, {2560, 1080, 50, 720}};
    for (const auto& phone : phones) {
        SCOPED_TRACE(phone.height);
        engine::Screen::SetSize(phone.width, phone.height);
        SceneObject& object = MakeDescribed(R"({ "Camera": { "VerticalFov": 50 }, "GameCamera": {} })");
        const engine::Camera& camera = GameCamera::Instance()->Camera();
        EXPECT_NEAR(camera.VerticalFov, phone.fov, 0.01f);
        EXPECT_NEAR(camera.OrthographicSize, phone.size, 0.01f);
        EXPECT_NEAR(GameCamera::CalculateHorizontalFov(GameCamera::CalculateVerticalFov(40, 0.7f), 0.7f), 40, 0.01f);
        GameCamera::Instance()->Camera().VerticalFov = 40;
        // Takes the horizontal angle from the 40 just set. ApplyFov then turns it back into 40 on
        // tall screens, while the wider ones leave the 90 alone.
        GameCamera::Instance()->RecalculateHorizontalFov();
        GameCamera::Instance()->Camera().VerticalFov = 90;
        GameCamera::Instance()->ApplyFov();
        EXPECT_NEAR(camera.VerticalFov, phone.size < 960 ? 90 : 40, 0.01f);
        engine::Screen::SetSize(1080, 1920);
        // Nothing is called on the camera here: one step must be enough for it to notice the new
        // size.
        Step(0.01f);
        EXPECT_NEAR(camera.OrthographicSize, 960, 0.01f) << "the window has another shape";
        engine::DestroyNow(&object);
    }
}

TEST_F(SceneComponentsTest, OneCameraSeesWithoutFog) {
    bool isFoggy = true;
    for (auto [mode, there] : {std::pair("DoNotChange", true), {"Disabled", false}, {"Enabled", true}}) {
        SceneObject& object =
            MakeDescribed(std::string(R"({ "Camera": {}, "CameraFogModule": { "_fogMode": ")") + mode + "\" } }");
        auto& camera = Find<engine::Camera>(object);
        // The setting is global, so it is read in the middle of Render. Afterwards it must be on
        // again, or other cameras would lose their fog too.
        camera.BeforeRender.Add([&](engine::Camera&) { isFoggy = engine::Quality().Fog; });
        camera.Render();
        EXPECT_EQ(isFoggy, there) << mode;
        EXPECT_TRUE(engine::Quality().Fog);
        engine::DestroyNow(&object);
    }
}

TEST_F(SceneComponentsTest, ADragIsToldToAllAndEndsWithAPause) {
    Lamp& lamp = SceneObject::New("Lamp").Add<Lamp>();
    lamp.Add<DraggableMobile>();
    int asked = 0, ended = 0;
    // One listener in the middle says yes. The other two must neither keep the third from being
    // asked nor overrule that answer with their no.
    for (bool answer : {false, true, false})
        lamp.DragBegan.Add([&asked, answer](engine::PointerData&) { return ++asked, answer; });
    lamp.DragEnded.Add([&](engine::PointerData&) { return ++ended, false; });
    engine::PointerData pointer;
    // No drag has begun, so this pause must not report an end.
    engine::Engine::Pause(true);
    engine::Engine::Pause(false);
    engine::Pointer::Send(lamp.Owner(), engine::Pointer::Kind::BeginDrag, pointer);
    EXPECT_EQ(asked, 3);
    EXPECT_TRUE(lamp.Stays());
    EXPECT_EQ(ended, 0);
    engine::Engine::Pause(true);
    engine::Engine::Pause(false);
    // The first pause has ended the drag, so the second finds nothing to end and the count stays
    // at 1.
    engine::Engine::Pause(true);
    EXPECT_EQ(ended, 1);
    engine::Engine::Pause(false);
}

TEST_F(SceneComponentsTest, ThingsMoveByThemselves) {
    // The parent stands at x = 10 while the checks read local positions, so a motion that mixed up
    // local and world space would miss its numbers.
    SceneObject& all = MakeDescribed(R"({ "at": [10, 0, 0], "children": [
        { "name": "Globe", "turn": [0, 30, 0], "Rotator3D": { "_angularSpeed": 90 } },
        { "name": "Gleam", "at": [5, 1, 0], "Sparkable": { "_from": -2, "_to": 2, "_ease": "Linear" } },
        { "name": "Moth", "SpiralFollower": { "_target": "Lamp", "_radius": 3, "_height": [1, 4], "_followingEase": 1 } },
        { "name": "Lamp", "PullJoint": { "_pulledObject": "Leaf" } },
        { "name": "Leaf", "at": [8, 0, 0] } ] })");
    auto place = [&](const char* name) { return Find<engine::Transform>(all, name).LocalPosition(); };

    auto& globe = Find<Rotator3D>(all, "Globe");
    // With time standing still the globe must turn all the same. Ten steps of 0.1 s at 90 degrees
    // per second lead from 30 to 120; a second StartRotation that added its own turning would lead
    // to 210. The tolerance of 10 allows for one step of 9 degrees.
    engine::Time::SetScale(0);
    globe.StartRotation();
    globe.StartRotation();
    Steps(10, 0.1f);
    EXPECT_NEAR(globe.GetTransform().LocalEulerAngles().y, 120, 10);
    globe.StopRotation(true);
    Step(0.1f);
    EXPECT_NEAR(globe.GetTransform().LocalEulerAngles().y, 30, 0.01f);
    engine::Time::SetScale(1);

    // The described x of 5 has already given way to _from, while y keeps its 1.
    EXPECT_EQ(place("Gleam"), (Vector3{-2, 1, 0}));
    Find<Sparkable>(all, "Gleam").Sparkle();
    Steps(5, 0.1f);
    // Half a second at an even pace from -2 to 2 lies near 0, give or take a step of 0.4.
    EXPECT_NEAR(place("Gleam").x, 0, 0.5f);
    Steps(6, 0.1f);
    // The first run has ended at x = 2, which becomes the new start, and 7 becomes the new end.
    // The order matters, as both calls store the place where the object is at that moment.
    Find<Sparkable>(all, "Gleam").SaveFromPosition();
    Find<engine::Transform>(all, "Gleam").SetLocalPosition({7, 1, 0});
    Find<Sparkable>(all, "Gleam").SaveToPosition();
    Find<Sparkable>(all, "Gleam").SimulatePlay();
    EXPECT_EQ(place("Gleam"), (Vector3{2, 1, 0}));
    Steps(11, 0.1f);
    EXPECT_EQ(place("Gleam"), (Vector3{7, 1, 0}));

    // Both begin outside the range of 1 to 4, so the first frame replaces them.
    float lowest = 9, highest = 0;
    for (int frame = 0; frame < 100; ++frame) {
        Step(0.05f);
        const Vector3 moth = place("Moth");
        // Measured at the moth's own height, so this is the radius around the lamp, which stands
        // at the parent's origin.
        EXPECT_NEAR(engine::Distance(moth, Vector3{0, moth.y, 0}), 3, 0.01f);
        lowest = std::min(lowest, moth.y);
        highest = std::max(highest, moth.y);
    }
    EXPECT_NEAR(lowest, 1, 0.1f);
    EXPECT_NEAR(highest, 4, 0.1f);

    auto& joint = Find<PullJoint>(all, "Lamp");
    // The leaf has been pulled during the steps above, without any call.
    EXPECT_LT(place("Leaf").x, 8);
    joint.SetSpeed(0);
    EXPECT_EQ(joint.Speed(), 0.01f);
    joint.SetSpeed(5);
    EXPECT_EQ(joint.Speed(), 1);
    // At the highest speed of 1, a single step brings the leaf all the way to the lamp.
    Step(0.1f);
    EXPECT_EQ(place("Leaf"), Vector3::Zero);
}

TEST_F(SceneComponentsTest, StatesSendTheirEventsInTime) {
    const struct {
        const char* mode;
        // OnExit comes at 3 because 60 steps of 0.05 s pass before Rest is played. A negative
        // delay counts back from the clip's end, 2.1 - 0.25 = 1.85, and one that is too long, such
        // as 9, is cut to that end.
        float delay, sentAfter;
    } cases[] = {{"OnEnter", 0, 0},    {"OnExit", 0, 3},       {"AfterDelay", 0, 0}, {"AfterDelay", -0.25f, 1.85f},
                 {"AfterDelay", 1, 1}, {"AfterDelay", 9, 2.1f}};
    for (const auto& [mode, delay, sentAfter] : cases) {
        SCOPED_TRACE(std::string(mode) + " " + std::to_string(delay));
        engine::AnimatorState greeting{.Name = "Greeting",
                                       .Clip = engine::Resources::Load<engine::AnimationClip>("showcase/person/Wave")};
        greeting.Behaviours = engine::ReadJson(std::string(R"({ "Note": { "_mode": ")") + mode + R"(", "_delay": )" +
                                               std::to_string(delay) + "} }");
        auto& table = *new engine::StateTable;
        table.Layers = {{.Start = "Greeting", .States = {greeting, {.Name = "Rest"}}}};
        auto& animator =
            Find<engine::Animator>(MakeDescribed(R"({ "model": "showcase/figures/Person", "Animator": {} })"));
        animator.SetTable(&table);
        sentAt.clear();
        const float start = engine::Time::Now();
        Steps(60, 0.05f);
        animator.Play("Rest");
        Steps(2, 0.05f);
        // The state has run past its clip and has been left by now, so a second sending would show
        // here.
        ASSERT_EQ(sentAt.size(), 1u);
        // The tolerance is a little more than two steps, since an event can come no finer than the
        // frames.
        EXPECT_NEAR(sentAt[0] - start, sentAfter, 0.11f);
        engine::DestroyNow(&animator.Owner());
    }
}

TEST_F(SceneComponentsTest, AGroupOfStatesIsLeftAsAWhole) {
    engine::AnimatorState wave{.Name = "Wave", .Group = "Greeting"}, bow{.Name = "Bow", .Group = "Greeting"};
    wave.Behaviours = bow.Behaviours = engine::ReadJson(R"({ "Note": { "_mode": "OnExit" } })");
    auto& table = *new engine::StateTable;
    table.Layers = {{.Start = "Wave", .States = {wave, bow, {.Name = "Rest"}}}};
    auto& animator = Find<engine::Animator>(MakeDescribed(R"({ "Animator": {} })"));
    animator.SetTable(&table);
    sentAt.clear();
    Step(0.1f);
    // Wave and Bow share a group, so going from one to the other doesn't count as an exit. Rest
    // lies outside it, and leaving for it sends once, although both states carry a Note.
    animator.Play("Bow");
    Steps(2, 0.1f);
    EXPECT_THAT(sentAt, testing::IsEmpty());
    animator.Play("Rest");
    Steps(2, 0.1f);
    EXPECT_EQ(sentAt.size(), 1u);
}

TEST_F(SceneComponentsTest, ClipsPlayParticles) {
    // The system doesn't start by itself, so if it plays, the call did it.
    SceneObject& object = MakeDescribed(R"({ "AnimationVfxInvoker": { "_vfx": "Dust" }, "children": [
        { "name": "Dust", "ParticleSystem": { "PlaysOnEnable": false } } ] })");
    engine::AnimationCalls::Run(object, "VFX");
    EXPECT_TRUE(Find<engine::ParticleSystem>(object, "Dust").IsPlaying());
}

TEST(NavMeshViewerTest, ShowsWhereOneCanWalk) {
    engine::StartOptions options;
    options.Display = engine::Display::OffScreen;
    options.Width = options.Height = 100;
    engine::Engine::Start(options);
    SceneObject::New("Floor").Add<engine::NavSurface>().Outline = {{0, 0, 0}, {0, 0, 20}, {20, 0, 20}, {20, 0, 0}};
    // The camera looks down from above x = 0 and sees 20 units across 100 pixels, so x runs from
    // -10 to 10.
    MakeDescribed(
        R"({ "at": [0, 10, 10], "turn": [90, 0, 0], "Camera": { "IsOrthographic": true, "OrthographicSize": 10 },
        "NavMeshViewer": { "_material": "Sprite", "_walkableColor": "#00ff00" } })");
    Steps(2);
    const auto pixels = TakePicture().Pixels();
    // Column 25 is at x = (25 - 50) * 0.2 = -5, beside the floor; column 75 is at x = 5, on it.
    EXPECT_EQ(pixels[50 * 100 + 25], (engine::Color32{0, 0, 0, 255}));
    EXPECT_EQ(pixels[50 * 100 + 75], (engine::Color32{0, 255, 0, 255}));
    engine::Engine::Stop();
}

}  // namespace
}  // namespace game
