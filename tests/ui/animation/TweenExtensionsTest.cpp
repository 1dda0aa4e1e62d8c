/*
 * Checks tweens by running frames of a tenth of a second and comparing place, scale and alpha at
 * chosen moments. The fixture describes one panel and remembers its place and scale before any
 * tween touches them; ExpectLook compares against these. Because the steps are fixed, the expected
 * numbers can be worked out by hand.
 */
#include "ui/animation/TweenExtensions.h"

#include "engine/scene/Transform.h"
#include "engine/ui/CanvasGroup.h"
#include "support/Described.h"
#include "support/ProgramTest.h"
#include "ui/animation/UIAnimationExtensions.h"
#include "ui/animation/UIElementActivityComponents.h"

namespace ui {
namespace {

namespace Engine = engine::Engine;
using engine::CanvasGroup;
using engine::Vector3;

class TweenExtensionsTest : public ProgramTest {
protected:
    static void ExpectLook(const CanvasGroup& group, const Vector3& place, const Vector3& scale, float alpha) {
        EXPECT_EQ(group.GetTransform().LocalPosition(), place) << group.GetTransform().LocalPosition().ToString();
        EXPECT_LT(Distance(group.GetTransform().LocalScale(), scale), 0.001f)
            << group.GetTransform().LocalScale().ToString();
        EXPECT_NEAR(group.Alpha(), alpha, 0.001f);
    }
    /// A tenth of a second at a time.
    static void Wait(float seconds) { Engine::Steps(engine::RoundToInt(seconds * 10), 0.1f); }

    // The scale is 2 and the place is off the origin, so that a preset returning to the panel's
    // own values differs from one that ends at scale 1 or at zero. The members below read from the
    // panel and must stay after it.
    engine::SceneObject& panel = engine::MakeDescribed(R"({"rect": {"at": [3, 4]}, "scale": 2, "CanvasGroup": {}})");
    CanvasGroup& group = engine::Find<CanvasGroup>(panel);
    const Vector3 place = panel.GetTransform().LocalPosition();
    const Vector3 scale = panel.GetTransform().LocalScale();
};

TEST_F(TweenExtensionsTest, EachPresetEndsWhereTheNextOneCanBegin) {
    // One panel goes through all rows, so their order matters: each starts with the scale the row
    // before left behind. ShowDrop ends at scale 1 instead of 2, which is why HideBounce begins at
    // 1.
    struct {
        const char* name;
        std::function<PresetTweens()> start;
        Vector3 firstShift, firstScale;
        float firstAlpha;
        Vector3 lastScale;
        float lastAlpha;
    } cases[] = {
        {"Show", [&] { return TweenExtensions::Show(group, {0, 9, 0}, 0.5f); }, {0, 9, 0}, scale, 0, scale, 1},
        {"Hide", [&] { return TweenExtensions::Hide(group, {0, 9, 0}, 0.5f); }, {}, scale, 1, scale, 0},
        {"ShowFrom",
         [&] { return TweenExtensions::ShowFrom(group, place + Vector3{7, 0, 0}, 0.5f); },
         {7, 0, 0},
         Vector3::One * 0.1f,
         0,
         scale,
         1},
        {"ShowBounce", [&] { return TweenExtensions::ShowBounce(group, 0.5f); }, {}, Vector3::One * 0.1f, 0, scale, 1},
        {"Shade", [&] { return TweenExtensions::Shade(group, 0.5f); }, {}, scale, 1, scale, 0},
        {"ShowDrop",
         [&] { return TweenExtensions::ShowDrop(group, 0.5f); },
         {},
         Vector3::One * 1.2f,
         0,
         Vector3::One,
         1},
        {"HideBounce",
         [&] { return TweenExtensions::HideBounce(group, 0.5f); },
         {},
         Vector3::One,
         1,
         Vector3::One * 0.1f,
         0},
    };
    for (const auto& preset : cases) {
        SCOPED_TRACE(preset.name);
        // Alpha starts opposite to where the preset ends: 0 for those that show, 1 for those that
        // hide.
        group.SetAlpha(preset.lastAlpha > 0 ? 0.0f : 1.0f);
        preset.start();
        // No frame has run yet, so the first values must be set by the call itself. Otherwise the
        // panel could be drawn once with its old look.
        ExpectLook(group, place + preset.firstShift, preset.firstScale, preset.firstAlpha);
        Wait(0.5f);
        ExpectLook(group, place, preset.lastScale, preset.lastAlpha);
    }
}

TEST_F(TweenExtensionsTest, WhatIsHalfwayStopsWithItsElement) {
    TweenExtensions::Show(group, {0, 10, 0}, 1);
    Wait(0.5f);
    engine::Tweens::Kill(group);
    Wait(1);
    // Killing neither finishes nor rewinds: of a shift of 10, half is left, and alpha stays at 0.5
    // although another second has passed.
    ExpectLook(group, place + Vector3{0, 5, 0}, scale, 0.5f);
}

TEST_F(TweenExtensionsTest, PulsesGrowAndComeBack) {
    auto scaleAfter = [&](float seconds) {
        Wait(seconds);
        return panel.GetTransform().LocalScale().x;
    };
    panel.GetTransform().SetLocalScale(Vector3::One);
    auto endless = TweenExtensions::BounceInfinite(panel.GetTransform(), 0.2f, 0.1f);
    // One round takes four steps of 0.1 seconds: up by 0.2, back, down by 0.2, back. The second
    // pass shows that it repeats without drifting.
    for (int i = 0; i < 2; ++i)
        for (float expected : {1.2f, 1.0f, 0.8f, 1.0f}) EXPECT_FLOAT_EQ(scaleAfter(0.1f), expected);
    // Must end before the next pulse, or two tweens would set the same scale.
    endless.Kill();

    // Half of the value in the first of two rounds, three quarters of it in the second.
    TweenExtensions::BounceLoops(panel.GetTransform(), 0.4f, 0.1f, 0.1f, 2, 0.5f);
    // 0.4 * 0.5 gives 0.2 for the first round, so 1.2 and 0.8; 0.4 * 0.75 gives 0.3 for the
    // second, so 1.3 and 0.7.
    for (float expected : {1.2f, 1.0f, 0.8f, 1.0f, 1.3f, 1.0f, 0.7f, 1.0f}) EXPECT_FLOAT_EQ(scaleAfter(0.1f), expected);
    // No rounds still give a valid tween, and the scale stays at 1.
    EXPECT_TRUE(TweenExtensions::BounceLoops(panel.GetTransform(), 0.4f, 0.1f, 0.1f, 0));
    EXPECT_FLOAT_EQ(scaleAfter(0.5f), 1);
}

TEST_F(TweenExtensionsTest, FliesInAnArcToItsPlace) {
    auto& coin = panel.GetTransform();
    TweenExtensions::FlyTo(coin, {3, 24, 0}, 1, 1, 5).SetEase(engine::Ease::Linear);
    Wait(0.5f);
    // Halfway between (3, 4) and (3, 24) lies (3, 14). The arc of 5 bends the path sideways, to x
    // = 3 - 5 = -2.
    EXPECT_LT(Distance(coin.Position().XY(), engine::Vector2{-2, 14}), 0.5f) << coin.Position().ToString();
    Wait(0.5f);
    EXPECT_EQ(coin.Position(), (Vector3{3, 24, 0}));
    // Start and end are the same, so the path has no length and no direction to bend from. The
    // coin must still end on its place.
    TweenExtensions::FlyTo(coin, coin.Position(), 0.2f);
    Wait(0.2f);
    EXPECT_EQ(coin.Position(), (Vector3{3, 24, 0}));
}

TEST_F(TweenExtensionsTest, PanelsFadeFirstAndThenShrink) {
    int closed = 0;
    UIAnimationExtensions::HideCanvasGroup(group).OnComplete([&] { ++closed; });
    Wait(0.2f);
    ExpectLook(group, place, scale, 0);
    Wait(0.2f);
    ExpectLook(group, place, {}, 0);
    EXPECT_EQ(closed, 1);

    UIAnimationExtensions::ShowCanvasGroup(group);
    Wait(0.1f);
    // Called while the panel has had only 0.1 seconds to show. Nothing is hidden yet at 0.2
    // seconds; at 0.3 alpha and scale are both zero, without fading first.
    UIAnimationExtensions::HideCanvasGroup(group, 0.3f, 0, false);
    Wait(0.2f);
    EXPECT_GT(group.Alpha(), 0) << "not before the delay is over";
    Wait(0.1f);
    ExpectLook(group, place, {}, 0);
}

TEST_F(TweenExtensionsTest, AnElementIsInactiveWhileItIsHidden) {
    auto& element = engine::MakeDescribed(
        R"({"rect": {}, "CanvasGroup": {}, "UICanvasGroupActivityComponent": {"_content": "."}})");
    auto& activity = engine::Find<UICanvasGroupActivityComponent>(element);
    auto& content = engine::Find<CanvasGroup>(element);
    // The element counts as hidden from the start, so this call changes nothing. The third
    // argument below forces it, and the second makes it happen without a wait.
    activity.SetActive(false);
    EXPECT_TRUE(element.IsActive()) << "it counted as hidden";
    activity.SetActive(false, false, true);
    EXPECT_FALSE(element.IsActive());
    ExpectLook(content, {}, {}, 0);

    activity.SetActive(true);
    Wait(0.4f);
    EXPECT_TRUE(element.IsActive());
    ExpectLook(content, {}, Vector3::One, 1);
    activity.SetActive(false);
    Wait(0.2f);
    // The object stays active until the hiding is over, as it has to be there to be seen fading.
    EXPECT_TRUE(element.IsActive());
    Wait(0.2f);
    EXPECT_FALSE(element.IsActive());
}

TEST_F(TweenExtensionsTest, ABounceShowsItsGroupAfterTheDelayAndSettles) {
    group.SetAlpha(0);
    UIAnimationExtensions::BounceCanvasGroup(group, 3, 0.5f, 0.5f);
    Wait(0.4f);
    ExpectLook(group, place, scale, 0);
    Wait(0.3f);
    // Beyond the panel's own scale of 2, on the way to 3. It settles at 1 afterwards, not at 2.
    EXPECT_GT(panel.GetTransform().LocalScale().x, 2);
    Wait(1);
    ExpectLook(group, place, Vector3::One, 1);
}

}  // namespace
}  // namespace ui
