/*
 * Checks canvases that stand in front of a camera, the search for what a touch hits, and canvas
 * groups, whose state reaches down to the objects below them. The camera tests share a fixture
 * that sets up a small screen, a flat camera and the canvas before each test body. Both tables of
 * cases run from top to bottom on the same objects, so a case starts from what the earlier ones
 * left behind and cannot be moved alone.
 */
#include "engine/data/Types.h"
#include "engine/input/WorldRaycaster.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/UiTest.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

/// Remembers the size that it found when it woke up.
class SizeAtAwake : public Component {
public:
    Vector2 Size;

protected:
    // The size is read just once, so one that is put right only after waking up still shows as
    // wrong.
    void Awake() override { Size = RectOf(*this).Size(); }
};
REGISTER_TYPE(SizeAtAwake)

/// A canvas seen by a camera that looks along +z from (0, 0, -10).
class CameraCanvasTest : public UiTest {
protected:
    void SetUp() override {
        UiTest::SetUp();
        Screen::SetSize(540, 960);
        SceneObject& eye = SceneObject::New("Camera");
        eye.GetTransform().SetPosition({0, 0, -10});
        camera = &eye.Add<Camera>();
        camera->IsOrthographic = true;
        // Half the height of the view: 960 pixels span 10 world units, so one unit is 96 pixels.
        camera->OrthographicSize = 5;
        canvas->SetWorldCamera(camera);
        canvas->SetPlaneDistance(900);
        canvas->SetMode(CanvasMode::Camera);
    }
    Camera* camera = nullptr;
};

TEST_F(CameraCanvasTest, FillsTheViewAtItsDistance) {
    const auto corners = [this] { return canvas->Rect().WorldCorners(); };
    // Corner 2 is the upper right one. Half the width is 5 * 540 / 960 = 2.8125, and the plane
    // lies at -10 + 900 = 890.
    EXPECT_EQ(corners()[2], Vector3(2.8125f, 5, 890));
    auto& scaler = canvas->Owner().Add<CanvasScaler>();
    // From here the camera adapts to the canvas. The scale is 540 / 1080 = 0.5, which makes the
    // canvas 960 / 0.5 = 1920 units high, and the camera takes half of that as its size.
    scaler.SetFitsCamera(true);
    EXPECT_EQ(canvas->ScaleFactor(), 0.5f);
    EXPECT_EQ(camera->OrthographicSize, 960);
    EXPECT_EQ(corners()[2], Vector3(540, 960, 890));

    camera->GetTransform().SetPosition({100, 0, -10});
    // The width still decides the scale, so it stays 0.5 and the canvas grows to 2400 units. Its
    // corner is at 100 + 540 and 2400 / 2.
    Screen::SetSize(540, 1200);
    Engine::Step(0.02f);
    EXPECT_EQ(corners()[2], Vector3(640, 1200, 890));

    // A template brings its canvas and all that stands on it, and both know their size from the beginning.
    SceneObject& screen = SceneObject::NewTemplate("screen", true);
    screen.Add<Canvas>().SetWorldCamera(camera);
    screen.Add<CanvasScaler>();
    RectTransform& content = RectTransform::New("content", screen);
    content.Fill();
    content.Owner().Add<SizeAtAwake>();
    EXPECT_EQ(Clone(screen).Below<SizeAtAwake>()->Size, Vector2(1080, 2400));
    DestroyNow(&screen);
}

TEST_F(CameraCanvasTest, ScreenPointsAreFoundOnAnyPlaneThatIsNotEdgeOn) {
    RectTransform& rect = Box("rect", 0, 0, 100, 100);
    // With the rect at x = -4, the middle of the screen is 4 units to its right, which is 4 * 96 =
    // 384 in its own units. A quarter turn makes that (0, -384). The last case takes the turn back
    // first, so that only the missing width can be the reason for finding nothing.
    struct {
        const char* what;
        std::function<void()> change;
        std::optional<Vector2> found;  // for the middle of the screen
    } const cases[] = {
        {"in its middle", [&] { rect.SetPosition({0, 0, 5}); }, Vector2(0, 0)},
        {"outside", [&] { rect.SetPosition({-4, 0, 5}); }, Vector2(384, 0)},
        {"turned", [&] { rect.SetLocalEulerAngles({0, 0, 90}); }, Vector2(0, -384)},
        {"seen from an object that is off", [&] { camera->Owner().SetActive(false); }, Vector2(0, -384)},
        {"edge-on", [&] { rect.SetLocalEulerAngles({0, 90, 0}); }, std::nullopt},
        {"without size", [&] { rect.SetLocalEulerAngles({}), rect.SetLocalScale({0, 1, 1}); }, std::nullopt},
    };
    for (const auto& c : cases) {
        c.change();
        const std::optional<Vector2> found = ScreenToLocal(rect, {270, 480}, camera);
        // Stops the test on a mismatch, so below this line a found point also has an expected one
        // to compare with.
        ASSERT_EQ(found.has_value(), c.found.has_value()) << c.what;
        if (found) {
            EXPECT_NEAR(found->x, c.found->x, 0.01f) << c.what;
            EXPECT_NEAR(found->y, c.found->y, 0.01f) << c.what;
        }
    }
}

TEST_F(CameraCanvasTest, TouchesReachOverlaysThenNearCanvasesThenTheWorld) {
    auto nameAt = [] {
        const EventSystem::Hit hit = EventSystem::HitAt({270, 480});
        return hit ? hit.Object->Name() : "";
    };
    SceneObject& ball = SceneObject::New("ball");
    ball.Add<SphereCollider>();
    // A collider alone is not touched; the camera needs a raycaster for the world.
    EXPECT_EQ(nameAt(), "");
    camera->Owner().Add<WorldRaycaster>();
    EXPECT_EQ(nameAt(), "ball");

    // All these canvas objects have the same name. The hit is the area that fills them, so that is
    // what carries the name to look for.
    auto add = [this](const char* name, CanvasMode mode, float distance) -> Canvas& {
        SceneObject& object = SceneObject::New("canvas");
        object.Add<RectTransform>();
        auto& added = object.Add<Canvas>();
        added.SetMode(mode);
        added.SetWorldCamera(camera);
        added.SetPlaneDistance(distance);
        object.Add<CanvasRaycaster>();
        RectTransform& area = RectTransform::New(name, object);
        area.Fill();
        area.Owner().Add<Image>();
        return added;
    };
    add("near", CanvasMode::Camera, 500);
    add("far", CanvasMode::Camera, 1000);
    // The canvas wins although the ball is much closer to the camera, and the nearer canvas wins
    // although the other was added later.
    EXPECT_EQ(nameAt(), "near");
    Canvas& raised = add("raised", CanvasMode::Camera, 2000);
    // The sorting order counts before the distance: 2000 with order 1 beats 500 without one.
    raised.SetSortingOrder(1);
    EXPECT_EQ(nameAt(), "raised");
    camera->CullingMask = 0;  // what is hidden by its camera alone is still touched
    EXPECT_EQ(nameAt(), "raised");
    add("overlay", CanvasMode::Overlay, 0);
    EXPECT_EQ(nameAt(), "overlay");
}

// Shared by all watchers, so it has to be set to 0 before each step that is counted.
int groupChanges = 0;

class GroupWatcher : public Component {
protected:
    void OnCanvasGroupChanged() override { ++groupChanges; }
};
REGISTER_TYPE(GroupWatcher)

TEST_F(UiTest, GroupsCountUpToTheOneThatIgnoresItsParents) {
    RectTransform& outer = Box("outer", 0, 0, 100, 100);
    RectTransform& middle = Box("middle", 0, 0, 100, 100, &outer);
    RectTransform& inner = Box("inner", 0, 0, 100, 100, &middle);
    auto& first = outer.Owner().Add<CanvasGroup>();
    auto& second = middle.Owner().Add<CanvasGroup>();
    auto& third = middle.Owner().Add<CanvasGroup>();
    inner.Owner().Add<GroupWatcher>();
    // Alphas multiply, also those of two groups on one object: 0.5 * 0.5 = 0.25. When the third
    // group ignores its parents, the outer one drops out, but the second, on the same object,
    // still blocks no touches. Once the third is disabled, the outer one counts again.
    struct {
        std::function<void()> change;
        float alpha;
        bool isInteractable, blocksTouches;
    } const cases[] = {
        {[&] { first.SetAlpha(0.5f); }, 0.5f, true, true},
        {[&] { third.SetAlpha(0.5f); }, 0.25f, true, true},
        {[&] { first.SetInteractable(false); }, 0.25f, false, true},
        {[&] { second.SetBlocksTouches(false); }, 0.25f, false, false},
        {[&] { third.SetIgnoresParents(true); }, 0.5f, true, false},
        {[&] { third.SetEnabled(false); }, 0.5f, false, false},
    };
    for (std::size_t i = 0; i < std::size(cases); ++i) {
        groupChanges = 0;
        cases[i].change();
        EXPECT_EQ(groupChanges, 1) << i;
        const CanvasGroup::State state = CanvasGroup::At(inner.Owner());
        EXPECT_EQ(state.Alpha, cases[i].alpha) << i;
        EXPECT_EQ(state.IsInteractable, cases[i].isInteractable) << i;
        EXPECT_EQ(state.BlocksTouches, cases[i].blocksTouches) << i;
    }
    groupChanges = 0;
    first.SetAlpha(0.5f);  // as before
    EXPECT_EQ(groupChanges, 0);
    // The new parent leaves out the middle groups, so the watcher has to hear of it.
    inner.SetParent(&outer);
    EXPECT_EQ(groupChanges, 1);
    groupChanges = 0;
    // Nothing is reported while the watcher goes off; it catches up when it comes back.
    outer.Owner().SetActive(false);
    EXPECT_EQ(groupChanges, 0);
    outer.Owner().SetActive(true);
    EXPECT_GT(groupChanges, 0);
}

}  // namespace
}  // namespace engine
