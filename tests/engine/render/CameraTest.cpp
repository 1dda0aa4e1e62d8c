/*
 * Checks how a camera turns pixels into places and back, which camera is the main one, and how its
 * settings are read from JSON and copied. The tests share a camera at (1, 2, 3) on a screen of
 * 1000 by 2000 pixels, and the expected numbers follow from those. A pixel's third coordinate is
 * its depth ahead of the camera, in units.
 */
#include "engine/render/Camera.h"

#include "engine/Engine.h"
#include "engine/assets/SceneFile.h"
#include "engine/data/Json.h"
#include "engine/render/Screen.h"
#include "engine/scene/Transform.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

class CameraTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Start({});
        Screen::SetSize(1000, 2000);
        camera = &SceneObject::New("Camera").Add<Camera>();
        camera->IsOrthographic = true;
        // Half the height of the view: 20 units fill 2000 pixels, so one unit is 100 pixels, and
        // the width shows 10 units.
        camera->OrthographicSize = 10;
        camera->GetTransform().SetPosition({1, 2, 3});
    }
    void TearDown() override { Engine::Stop(); }

    Camera* camera = nullptr;
};

void ExpectNear(const Vector3& found, const Vector3& expected) {
    EXPECT_LT(Distance(found, expected), 1e-3f) << found.ToString() << " instead of " << expected.ToString();
}

TEST_F(CameraTest, TurnsPixelsIntoPlacesAndBack) {
    // Pixel (0, 2000) is 500 left of the middle and 1000 above it, that is 5 and 10 units, which
    // leads from (1, 2) to (-4, 12). In the last case the camera looks along x: at depth 10 half
    // the height is 10 and half the width 5, and right is towards negative z, so z is 3 - 5 = -2.
    struct {
        bool isOrthographic;
        Vector3 angles, pixel, world;
    } cases[] = {
        {true, {0, 0, 0}, {500, 1000, 4}, {1, 2, 7}},
        {true, {0, 0, 0}, {0, 2000, 0}, {-4, 12, 3}},  // depth 0 is the camera's own plane
        {true, {0, 0, 0}, {500, 1000, -5}, {1, 2, -2}},
        {true, {90, 0, 0}, {500, 1100, 1}, {1, 1, 4}},
        {false, {0, 0, 0}, {500, 2000, 10}, {1, 12, 13}},  // at 90 degrees one sees as far up as away
        {false, {0, 90, 0}, {1000, 1000, 10}, {11, 2, -2}},
    };
    camera->VerticalFov = 90;
    for (const auto& c : cases) {
        camera->IsOrthographic = c.isOrthographic;
        camera->GetTransform().SetEulerAngles(c.angles);
        ExpectNear(camera->WorldToScreen(c.world), c.pixel);
        ExpectNear(camera->ScreenToWorld(c.pixel.XY(), c.pixel.z), c.world);
        // What is drawn agrees with what is computed.
        if (c.pixel.z <= camera->NearClip) continue;
        // The drawn position runs from -1 to 1 across the screen; adding 1 and multiplying by half
        // the screen's size gives pixels. Places not beyond the near plane are skipped, since they
        // aren't drawn.
        Vector3 drawn = (camera->Projection() * camera->WorldToCamera()).Projected(c.world);
        ExpectNear({(drawn.x + 1) * 500, (drawn.y + 1) * 1000, 0}, {c.pixel.x, c.pixel.y, 0});
    }
}

TEST_F(CameraTest, ConvertsOnAnInactiveObjectToo) {
    camera->Owner().SetActive(false);
    ExpectNear(camera->ScreenToWorld({500, 1000}, 0), {1, 2, 3});
}

TEST_F(CameraTest, RaysStartOnTheNearPlane) {
    // A near plane may lie behind an orthographic camera: the ray starts at z = 3 - 20 = -17.
    camera->NearClip = -20;
    Ray ray = camera->ScreenRay({500, 1000});
    ExpectNear(ray.Origin, {1, 2, -17});
    ExpectNear(ray.Direction, {0, 0, 1});

    camera->IsOrthographic = false;
    camera->NearClip = 1;
    camera->VerticalFov = 90;
    // At 90 degrees the top of the near plane, 1 ahead, is also 1 up, so the ray starts at (1, 3,
    // 4) and climbs at 45 degrees.
    ray = camera->ScreenRay({500, 2000});
    ExpectNear(ray.Origin, {1, 3, 4});
    ExpectNear(ray.Direction, Vector3{0, 1, 1}.Normalized());
}

TEST_F(CameraTest, AspectFollowsTheTarget) {
    EXPECT_FLOAT_EQ(camera->Aspect(), 0.5f);
    camera->Target = &RenderTexture::New(512, 512);
    EXPECT_FLOAT_EQ(camera->Aspect(), 1);
    // The middle of the right edge of a square target. Half the width is now 10 units like half
    // the height, so x is 1 + 10; on the screen it would be 1 + 5.
    ExpectNear(camera->ScreenToWorld({512, 256}, 0), {11, 2, 3});
    camera->Target = nullptr;
    EXPECT_FLOAT_EQ(camera->Aspect(), 0.5f);
}

TEST_F(CameraTest, TheMainOneIsTheFirstThatWorks) {
    // The camera works but isn't marked as main, and no other takes its place.
    EXPECT_EQ(Camera::Main(), nullptr);
    Camera& second = SceneObject::New("Second").Add<Camera>();
    camera->IsMain = second.IsMain = true;
    EXPECT_EQ(Camera::Main(), camera);
    camera->SetEnabled(false);
    EXPECT_EQ(Camera::Main(), &second);
}

TEST_F(CameraTest, ContentNamesTheLayersThatItSees) {
    // Layers may be given as a list, a single name, a name with a minus for all but that one, or
    // the mask as a number. An empty list sees nothing, whereas an unknown name ends in every
    // layer.
    const struct {
        const char* text;
        std::uint32_t layers;
    } cases[] = {
        {R"(["Stuff", "UI"])", Layer::Mask(Layer::Stuff) | Layer::Mask(Layer::UI)},
        {R"("UI")", Layer::Mask(Layer::UI)},
        {R"(["-UI"])", ~Layer::Mask(Layer::UI)},
        {"[]", 0},
        {"32", 32},
        {R"(["NoSuchLayer"])", ~0u},
    };
    for (const auto& c : cases) {
        auto objects =
            MakeObjects(ReadJson(R"({"Camera": {"CullingMask": )" + std::string(c.text) + "}}"), "Test.json");
        EXPECT_EQ(objects.at(0)->Get<Camera>()->CullingMask, c.layers) << c.text;
        DestroyNow(objects[0]);
    }
}

TEST_F(CameraTest, CopiesSettingsAndPlacement) {
    camera->Background = Color::Red;
    camera->GetTransform().SetEulerAngles({30, 45, 0});
    Camera& copy = SceneObject::New("Copy").Add<Camera>();
    copy.CopyFrom(*camera);
    EXPECT_EQ(copy.Background, Color::Red);
    // The copy was made at another place and angle, so the pixels agree only if the placement was
    // copied along with the settings.
    ExpectNear(copy.WorldToScreen({3, 4, 5}), camera->WorldToScreen({3, 4, 5}));
}

}  // namespace
}  // namespace engine
