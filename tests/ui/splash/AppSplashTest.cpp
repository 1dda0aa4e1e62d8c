/*
 * Follows the application splash from showing to fading out, driving the controller's tasks with
 * fixed engine steps of 0.1 s. ShowAndHide brings each test to the point where hiding has been
 * asked for, and the test then counts steps to see when the task ends and when the splash object
 * goes. The sources covered are a scene object, a template, the built-in splash and none at all.
 */
#include "ui/splash/AppSplashController.h"

#include "engine/assets/Resources.h"
#include "engine/scene/Scene.h"
#include "engine/time/Time.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/layout/RectTransform.h"
#include "support/Pictures.h"
#include "support/ProgramTest.h"
#include "ui/screens/UICamera.h"

namespace ui {
namespace {

namespace Engine = engine::Engine;
using testing::Contains;

class AppSplashTest : public ProgramTest {
protected:
    engine::Ref<ZephraAppSplash> NewSplash(engine::SceneObject& object) {
        object.Add<engine::RectTransform>();
        object.Add<engine::CanvasGroup>();
        return &object.Add<ZephraAppSplash>();
    }
    /// Shows the splash, and asks 0.3 s later to hide it.
    engine::Task<> ShowAndHide(AppSplashConfig config) {
        // Held by the fixture so that the controller outlives this function while the returned
        // task is still running.
        _controller = std::make_shared<AppSplashController>(std::move(config));
        auto shown = _controller->ShowAsync({});
        Engine::Steps(3, 0.1f);
        EXPECT_TRUE(shown.IsDone());
        return _controller->HideAsync({});
    }

private:
    std::shared_ptr<AppSplashController> _controller;
};

TEST_F(AppSplashTest, StaysLongEnoughToBeSeenAndFadesWhateverTheTimeScale) {
    UICamera& camera = engine::SceneObject::New("Camera").Add<UICamera>();
    camera.Camera().ClearMode = engine::ClearMode::DepthOnly;
    auto splash = NewSplash(engine::SceneObject::New("Splash"));
    auto group = engine::Ref(splash->Get<engine::CanvasGroup>());
    // With the scale at 0 scaled time stands still, so the wait and the fade can finish only if
    // they run on unscaled time.
    engine::Time::SetScale(0);

    auto hidden = ShowAndHide({.Splash = splash});
    EXPECT_EQ(camera.Camera().ClearMode, engine::ClearMode::SolidColor);
    int frames = 0;
    for (; !hidden.IsDone(); ++frames) Engine::Step(0.1f);
    // About 0.9 s after the 0.3 s spent in ShowAndHide, so the splash stays for roughly 1.2 s even
    // when hiding is asked for early. One frame either way is allowed for rounding.
    EXPECT_NEAR(frames, 9, 1);
    // The camera clears to a solid colour only while the splash is up; its former mode must be
    // back once the task ends.
    EXPECT_EQ(camera.Camera().ClearMode, engine::ClearMode::DepthOnly);
    // The task ends before the fade does. The splash is still there after 0.4 s and gone by 0.7 s.
    Engine::Steps(4, 0.1f);
    EXPECT_TRUE(splash) << "it is still fading";
    Engine::Steps(3, 0.1f);
    EXPECT_FALSE(splash);
}

TEST_F(AppSplashTest, ATemplateIsCopied) {
    auto splash = NewSplash(engine::SceneObject::NewTemplate("Splash"));
    auto hidden = ShowAndHide({.Splash = splash});
    EXPECT_TRUE(engine::FindFirst<ZephraAppSplash>());
    Engine::Steps(30, 0.1f);
    EXPECT_FALSE(engine::FindFirst<ZephraAppSplash>());
    // Only the copy is destroyed. The template remains the caller's, so the test removes it
    // itself.
    EXPECT_TRUE(splash);
    engine::DestroyNow(&splash->Owner());
}

TEST_F(AppSplashTest, ThereIsOneForGamesWithoutTheirOwn) {
    // Set before Start(), as the pictures below need a display to draw to.
    display = engine::Display::OffScreen;
    Start();
    // No splash is found under this name, so the built-in one appears and shows the game's name.
    auto hidden = ShowAndHide({.Resource = "AppSplash/Nobody"});
    TakePicture("Splash with a name");
    const auto* name = engine::FindFirst<engine::Text>();
    ASSERT_TRUE(name);
    EXPECT_EQ(name->Value(), "Dwellory");

    Start();
    const auto picture = engine::Resources::Load<engine::Sprite>("Logo");
    hidden = ShowAndHide({.Picture = picture});
    TakePicture("Splash with a picture");
    const auto images = engine::FindAll<engine::Image>();
    ASSERT_FALSE(images.empty());
    const engine::Image* image = images.back();
    EXPECT_EQ(image->Sprite(), picture.Get());
    const engine::Vector2 size = image->Rect().Rect().Size();
    // The proportions must survive while the height reaches the full screen, so the picture is
    // scaled and not stretched.
    EXPECT_NEAR(size.x / size.y, picture->Size().x / picture->Size().y, 0.01f);
    EXPECT_GE(size.y, 1919) << "it fills the screen";
}

TEST_F(AppSplashTest, AStartWithoutAnySplashOnlyWaits) {
    // Content is pointed at the test's folder before the start, which leaves even the built-in
    // splash out of reach.
    content = folder;
    Start();
    auto hidden = ShowAndHide({});
    EXPECT_THAT(logged, Contains("Failed to create application splash"));
    // 1.2 s covers the usual wait of about 0.9 s, so a missing splash must neither block the start
    // nor fail the task's completion.
    Engine::Steps(12, 0.1f);
    EXPECT_TRUE(hidden.IsDone());
}

}  // namespace
}  // namespace ui
