/*
 * Plays the loading splash from its real prefab and checks when it covers, clears and calls back,
 * and what its bar, wheel and hint show. The fixture stops scaled time, so progress in these tests
 * has to come from unscaled time. Steps of 0.1 s move the fades on, and the tests look between
 * them at the cover's Fade and at the alpha of the groups. Texts and the bar's filling are read
 * without a step, so they must change during the call itself.
 */
#include "game/core/splash/SplashTransition.h"

#include "engine/assets/Resources.h"
#include "engine/scene/SceneObject.h"
#include "engine/time/Time.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/splash/SplashTransitionBackground.h"
#include "support/Described.h"
#include "support/ProgramTest.h"

namespace game {
namespace {

using engine::Find;

class SplashTransitionTest : public ProgramTest {
protected:
    SplashTransitionTest() {
        Start();
        object = &engine::Clone(*engine::Resources::Load<engine::SceneObject>("ui/LoadingSplash"));
        splash = object->Get<SplashTransition>();
        engine::Time::SetScale(0);  // it covers a game that stands still
    }
    /// Of one of the things on the splash, from 0 to 1.
    float Seen(const char* element) const {
        const auto& group = Find<engine::CanvasGroup>(*object, element);
        // A group that is switched off may still hold an alpha above 0, so its own value isn't
        // enough.
        return group.Owner().IsActive() ? group.Alpha() : 0;
    }
    std::string Percent() const { return Find<engine::Text>(*object, "Bar/Value").Value(); }
    float Fill() const { return Find<engine::Image>(*object, "Bar/Fill").FillAmount(); }

    engine::Ref<engine::SceneObject> object;
    engine::Ref<SplashTransition> splash;
};

TEST_F(SplashTransitionTest, CallsBackWhenAllIsCoveredAndWhenAllIsClear) {
    const auto& cover = Find<SplashTransitionBackground>(*object, "Pattern");
    bool isCovered = false, isClear = false;
    splash->Show([&] { isCovered = true; }, 0.1f, 0.2f);
    engine::Engine::Steps(7, 0.1f);
    EXPECT_EQ(cover.Fade(), 1);
    // The cover is shut after 0.7 s, but the callback waits a little longer and has come by 0.9 s.
    // Whoever swaps scenes in it does so behind a cover that is already closed.
    EXPECT_FALSE(isCovered);
    engine::Engine::Steps(2, 0.1f);
    EXPECT_TRUE(isCovered);

    splash->ShowError("No way", "", false);
    splash->Hide([&] { isClear = true; });
    engine::Engine::Steps(3, 0.1f);
    // After 0.3 s the error is gone while the cover is still clearing, so the message leaves
    // before the game is in full view.
    EXPECT_EQ(Seen("Error"), 0);
    EXPECT_FALSE(isClear);
    engine::Engine::Steps(3, 0.1f);
    EXPECT_TRUE(isClear);
    // Once clear, the cover is switched off and doesn't merely stay transparent.
    EXPECT_FALSE(cover.IsEnabled());
}

TEST_F(SplashTransitionTest, CanCoverAgainWhileItClears) {
    const auto& cover = Find<SplashTransitionBackground>(*object, "Pattern");
    bool isClear = false;
    splash->Show({});
    engine::Engine::Steps(7, 0.1f);
    splash->Hide([&] { isClear = true; }, 0.1f);
    engine::Engine::Steps(2, 0.1f);
    // Show interrupts a Hide that has run for 0.2 s. The callback of that Hide must still come, or
    // its caller would wait for good, and it must not switch off the cover that is closing again.
    splash->Show({});
    engine::Engine::Steps(10, 0.1f);
    EXPECT_TRUE(isClear) << "whoever waited for it goes on";
    EXPECT_TRUE(cover.IsEnabled());
    EXPECT_EQ(cover.Fade(), 1);
}

TEST_F(SplashTransitionTest, StaysClosedWhenItIsShownAgain) {
    const auto& cover = Find<SplashTransitionBackground>(*object, "Pattern");
    splash->Show({});
    engine::Engine::Steps(7, 0.1f);
    splash->Show({});
    for (int frame = 0; frame < 7; ++frame) {
        engine::Engine::Step(0.1f);
        // Looked at in each frame, since a fade that began anew from 0 would uncover the scene for
        // a moment and be closed again at the end.
        EXPECT_TRUE(cover.IsEnabled() && cover.Fade() == 1);
    }
}

TEST_F(SplashTransitionTest, TilesItsPattern) {
    auto& cover = Find<SplashTransitionBackground>(
        engine::MakeDescribed(R"({"rect": {"size": [640, 320]}, "SplashTransitionBackground": {}})"));
    cover.SetPatternResolution({64, 64});
    const auto& corners = cover.PaintedMesh().Vertices;
    // Orders corners by the sum of their coordinates, so the greatest is the one opposite the
    // origin, in whatever order the mesh lists them.
    const auto isFarther = [](const auto& a, const auto& b) { return a.Uv.x + a.Uv.y < b.Uv.x + b.Uv.y; };
    // 640 / 64 = 10 tiles across and 320 / 64 = 5 up.
    EXPECT_EQ(std::ranges::max_element(corners, isFarther)->Uv, (engine::Vector2{10, 5}));
}

TEST_F(SplashTransitionTest, TheBarShowsWhatComesWhileItIsSeen) {
    splash->Show({});
    splash->SetProgress(0.5f);
    splash->ShowProgressBar(true);
    // The 0.5 came before the bar was shown and is dropped, so the bar doesn't open with an old
    // value.
    EXPECT_EQ(Percent(), "0%");
    splash->SetProgress(0.25f);
    EXPECT_EQ(Percent(), "25%");
    // Values above 1 are cut to 1, for the text and the filling alike.
    splash->SetProgress(7);
    EXPECT_EQ(Percent(), "100%");
    EXPECT_EQ(Fill(), 1);
    // Showing the splash again takes both back to zero, so a second loading doesn't begin with a
    // full bar.
    splash->Show({});
    EXPECT_EQ(Percent(), "0%");
    EXPECT_EQ(Fill(), 0);
}

TEST_F(SplashTransitionTest, TheBarGivesWayToTheWheel) {
    splash->ShowProgressBar(true);
    engine::Engine::Steps(3, 0.1f);
    EXPECT_EQ(Seen("Bar"), 1);
    EXPECT_EQ(Seen("Hint"), 1);
    // Nobody hides the bar here: asking for the wheel has to do it.
    splash->ShowLoadingIndicator(true);
    engine::Engine::Steps(3, 0.1f);
    EXPECT_EQ(Seen("Bar"), 0);
    EXPECT_EQ(Seen("Icon"), 1);
    splash->HideLoadingIndicator(true);
    engine::Engine::Steps(3, 0.1f);
    EXPECT_EQ(Seen("Icon"), 0);
    EXPECT_EQ(Seen("Hint"), 0);
}

}  // namespace
}  // namespace game
