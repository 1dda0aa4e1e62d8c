/*
 * Builds small elements from descriptions and runs frames of fixed length to see how effects
 * behave over time. Each test reads transforms or particle settings after a known number of steps.
 * Two tests stop game time, which shows that their effects run on real time.
 */
#include "engine/render/ParticleSystem.h"
#include "engine/time/Time.h"
#include "engine/ui/layout/RectTransform.h"
#include "support/Described.h"
#include "support/ProgramTest.h"
#include "ui/animation/Confetti.h"
#include "ui/animation/ShiningRaysController.h"
#include "ui/animation/UIFlareFx.h"
#include "ui/animation/UIScaleFitter.h"
#include "ui/animation/UiFloater.h"
#include "ui/splash/OverlayLoadingController.h"

namespace ui {
namespace {

namespace Engine = engine::Engine;
using engine::Find;
using engine::MakeDescribed;

class UiEffectsTest : public ProgramTest {};

TEST_F(UiEffectsTest, AShineSweepsAgainAndAgain) {
    auto& button = MakeDescribed(R"({"rect": {"size": [200, 80]}, "UIFlareFx": {"_targetTransform": ".",
        "_flareTransform": "Shine"}, "children": [{"name": "Shine", "rect": {"size": [40, 80]}}]})");
    auto place = [&] { return Find<engine::RectTransform>(button, "Shine").AnchoredPosition().x; };
    // The shine waits just outside the button: half of 200 plus half of 40 is 120 to either side
    // of the middle.
    constexpr float left = -120, right = 120;
    Engine::Steps(9, 0.1f);
    EXPECT_EQ(place(), left) << "not yet";
    Engine::Steps(3, 0.1f);
    EXPECT_GT(place(), left);
    EXPECT_GT(button.GetTransform().LocalScale().x, 1);

    // Switching the button off puts shine and scale back immediately, with no frame in between, so
    // it never stays frozen in the middle of a sweep.
    button.SetActive(false);
    EXPECT_EQ(place(), left);
    EXPECT_EQ(button.GetTransform().LocalScale(), engine::Vector3::One);
    button.SetActive(true);
    // After 0.6 seconds the shine has already crossed, whereas the first time it had not moved
    // after 0.9. The first delay is not repeated.
    Engine::Steps(6, 0.1f);
    EXPECT_EQ(place(), right) << "it goes on at once";
    Find<UIFlareFx>(button).StopFx();
    // Four seconds are long enough for another sweep to begin, had the effect not been stopped.
    Engine::Steps(40, 0.1f);
    EXPECT_EQ(place(), left);
}

TEST_F(UiEffectsTest, ConfettiSweepsInward) {
    auto& burst = MakeDescribed(R"({"ParticleSystem": {"Duration": 1, "PlaysOnEnable": false},
        "Confetti": {"_rootParticle": ".", "_leftParticle": "Left", "_rightParticle": "Right", "_leftEndAngle": -40,
                     "_rightEndAngle": 40, "_endVelocity": 9},
        "children": [{"name": "Left", "ParticleSystem": {"PlaysOnEnable": false}},
                     {"name": "Right", "ParticleSystem": {"PlaysOnEnable": false}}]})");
    Find<Confetti>(burst).Show();
    EXPECT_TRUE(Find<engine::ParticleSystem>(burst).IsPlaying());
    // 1.1 seconds, just past the duration of 1, so angle and speed have reached their end values.
    Engine::Steps(11, 0.1f);
    EXPECT_FLOAT_EQ(Find<engine::ParticleSystem>(burst, "Left").ShapeRotation, -40);
    EXPECT_FLOAT_EQ(Find<engine::ParticleSystem>(burst, "Right").StartSpeed.Min, 9);
}

TEST_F(UiEffectsTest, RaysTurnWhileTheGameStandsStill) {
    auto& light =
        MakeDescribed(R"({"rect": {}, "ShiningRaysController": {"_raysImage": "Rays", "_backgroundSpot": "Back",
        "_foregroundSpot": "Front", "_spotMinScale": 3, "_spotMaxScale": 3}, "children": [
            {"name": "Back", "rect": {}, "Image": {}}, {"name": "Rays", "rect": {}, "RaysImage": {}},
            {"name": "Front", "rect": {}, "Image": {}}]})");
    engine::Time::SetScale(0);
    Engine::Steps(10, 0.1f);
    const auto& rays = *light.GetTransform().FindChild("Rays");
    // One second of real time turns the rays by 30 degrees. They were described as the second
    // child but must have moved to the front of the order.
    EXPECT_NEAR(rays.LocalEulerAngles().z, 30, 0.01f);
    EXPECT_EQ(rays.SiblingIndex(), 0);
    // Smallest and largest scale are both 3, so the result does not depend on where the pulse
    // stands.
    EXPECT_NEAR(light.GetTransform().FindChild("Front")->LocalScale().x, 3, 0.001f);
}

TEST_F(UiEffectsTest, ASignOfLoadingStaysAWhileAndTurnsInSteps) {
    auto& sign = MakeDescribed(R"({"turn": [0, 0, 30], "OverlayLoadingController": {},
        "DiscreteRotator": {"_angularSpeed": 45, "_discreteAngle": 90}})");
    auto& overlay = Find<OverlayLoadingController>(sign);
    engine::Time::SetScale(0);
    overlay.Activate();
    std::vector<int> angles;
    for (int i = 0; i < 5; ++i) {
        Engine::Step(1.1f);
        angles.push_back(engine::RoundToInt(sign.GetTransform().LocalEulerAngles().z));
    }
    // A step of 1.1 seconds at 45 degrees a second is 49.5 degrees. The first adds nothing, then
    // the sums are 49.5, 99, 148.5 and 198; only whole 90s are shown, added to the starting 30.
    EXPECT_THAT(angles, testing::ElementsAre(30, 30, 120, 120, 210));

    int closed = 0;
    auto close = [&] { ++closed; };
    overlay.Deactivate(close);
    EXPECT_FALSE(sign.IsActive()) << "it was seen for long enough";
    overlay.Activate();
    // Seen for only half a second, the sign has to stay: it is still there 1.9 seconds after
    // Activate and gone at 2.1. The callback runs once for each Deactivate.
    Engine::Step(0.5f);
    overlay.Deactivate(close);
    Engine::Step(1.4f);
    EXPECT_TRUE(sign.IsActive());
    Engine::Step(0.2f);
    EXPECT_FALSE(sign.IsActive());
    EXPECT_EQ(closed, 2);
}

TEST_F(UiEffectsTest, AFloaterStaysAroundTheOrigin) {
    auto& thing = MakeDescribed(R"({"rect": {}, "UiFloater": {"_radius": 5, "_time": 0.5}})");
    engine::Vector3 last;
    float way = 0;
    for (int i = 0; i < 50; ++i) {
        Engine::Step(0.1f);
        const engine::Vector3 place = thing.GetTransform().LocalPosition();
        EXPECT_LE(std::abs(place.x), 5.001f);
        EXPECT_LE(std::abs(place.y), 5.001f);
        // Adds up the distance between frames, because a floater that never left the origin would
        // pass the two limits above.
        way += Distance(std::exchange(last, place), place);
    }
    EXPECT_GT(way, 5);
}

TEST_F(UiEffectsTest, AnElementFitsTheWidthAboveIt) {
    auto& area = MakeDescribed(R"({"rect": {"size": [300, 50]}, "children": [
        {"name": "Wide", "rect": {"size": [600, 50]}, "UIScaleFitter": {}},
        {"name": "Empty", "rect": {"size": [0, 50]}, "UIScaleFitter": {}}]})");
    Engine::Step(0.1f);
    EXPECT_EQ(area.GetTransform().FindChild("Wide")->LocalScale().x, 0.5f);
    EXPECT_EQ(area.GetTransform().FindChild("Empty")->LocalScale().x, 1);
    Find<engine::RectTransform>(area).SetWidth(1200);
    Engine::Step(0.1f);
    EXPECT_EQ(area.GetTransform().FindChild("Wide")->LocalScale().x, 2);
}

}  // namespace
}  // namespace ui
