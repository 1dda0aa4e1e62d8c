/*
 * Opens the smaller screens above a running level, presses them as a player would and checks what
 * their callbacks report and what they leave behind. The first tests share the plain ScreenTest
 * fixture under another name. The last one is parameterised: for each phone it opens a list of
 * screens in turn and compares the corners of their texts with the safe area. Development flags
 * are set before Restart, and the values of the desktop services before StartInLevel.
 */
#include "engine/services/Device.h"
#include "engine/services/desktop/DesktopSignIn.h"
#include "game/economy/gifts/GiftsScreen.h"
#include "game/economy/gifts/OpenPremiumBoxScreen.h"
#include "game/hud/GameHudManager.h"
#include "game/hud/screens/FailScreen.h"
#include "game/hud/screens/NewHomePopupScreen.h"
#include "game/hud/screens/ResultScreen.h"
#include "game/hud/screens/SettingsScreen.h"
#include "game/hud/screens/StartScreen.h"
#include "game/hud/tutorials/SortingTutorialScreen.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/hud/tutorials/ZoomTutorialScreen.h"
#include "play/hud/ScreenTest.h"
#include "ui/localization/LocalizationService.h"

namespace game {
namespace {

using engine::Fingers;
using testing::ElementsAre;

using SmallScreensTest = ScreenTest;
// A point for screens that accept a tap at any place.
constexpr engine::Vector2 anywhere{100, 600};

TEST_F(SmallScreensTest, APauseGivesTimeAndTutorialsBackHoweverItEnds) {
    StartInLevel();
    // With a scale other than 1, the test can tell a pause that restores the earlier scale from
    // one that simply sets 1.
    engine::Time::SetScale(0.5f);
    // The pause ends once by the back button and once by its scene being unloaded, where no button
    // is involved.
    for (const bool isUnloaded : {false, true}) {
        SettingsScreen::Show({.Parameters = {SettingsMode::Pause}});
        ASSERT_TRUE(Fingers::Sees("Settings/Safe"));
        PictureAfter(0.4f, "pause");
        EXPECT_EQ(engine::Time::Scale(), 0);
        EXPECT_FALSE(TutorialController::Current().Visible());
        if (isUnloaded)
            engine::Scenes::Unload(*Fingers::Find("Settings")->Scene());
        else
            Fingers::Back();
        ASSERT_TRUE(SeesNoMore("Settings/Safe"));
        EXPECT_EQ(engine::Time::Scale(), 0.5f);
        EXPECT_TRUE(TutorialController::Current().Visible());
    }
}

TEST_F(SmallScreensTest, ASignedInPlayerCopiesTheWholeIdAndSignsOut) {
    isDevelopmentBuild = true;  // which has a cloud without an address
    Restart();
    engine::DesktopSignIn::Current().UserId = "T:_123456789012";
    engine::DesktopPublisher::Current().ConsentRules = true;
    StartInLevel();
    Save().IsCloudSaveActivated = true;
    SettingsScreen::Show();
    ASSERT_TRUE(Fingers::Sees("Settings/Safe"));
    PictureAfter(0.4f, "settings");
    // The label stops after ten digits, while the clipboard below gets all twelve. The "T:_" in
    // front of the id appears in neither.
    EXPECT_EQ(TextOf("Id/Button/Top/Label"), "Copy ID: 1234567890");
    TapWhenReady("Id/Button");
    EXPECT_EQ(engine::Device::Current().Clipboard(), "123456789012");
    Fingers::Wait(2);
    TapWhenReady("Consent/Button");
    // Once tapped, the consent button must be gone from the panel.
    EXPECT_FALSE(Fingers::Find("Panel/Consent"));

    TapWhenReady("Account/Button");
    ASSERT_TRUE(SeesNoMore("Settings/Waiting"));
    // Fails if either remains after signing out: the cloud save still active or the id still
    // shown.
    EXPECT_FALSE(Save().IsCloudSaveActivated || Fingers::Find("Panel/Id"));
}

TEST_F(SmallScreensTest, TheSignInExplanationComesAndGoesDuringAPause) {
    isDevelopmentBuild = true;  // which has a cloud without an address
    Restart();
    StartInLevel();
    Save().IsCloudSaveActivated = false;
    SettingsScreen::Show({.Parameters = {SettingsMode::Pause}});
    TapWhenReady("Account/Info");
    PictureAfter(2, "pause with explanation");
    // The pause has stopped the game's time, so a bubble at full size shows that its growth runs
    // independently of the time scale.
    EXPECT_EQ(Fingers::Find("Account/Bubble")->GetTransform().LocalScale(), engine::Vector3::One);
    TapWhenReady("Account/Info");
    // More than 4.5 seconds have passed since the first tap but 2.5 since the second. The bubble
    // is still there now and gone one second later, so its time is counted from the second tap.
    Fingers::Wait(2.5f);
    EXPECT_TRUE(Fingers::Find("Account/Bubble")) << "the second tap restarted the wait";
    Fingers::Wait(1);
    EXPECT_FALSE(Fingers::Find("Account/Bubble"));
}

TEST_F(SmallScreensTest, AFailedLevelIsSkippedOnlyForAWatchedVideo) {
    StartInLevel();
    std::vector<FailScreen::ResultCode> choices;
    const auto show = [&](bool canSkip) {
        FailScreen::Show({.Parameters = {canSkip}, .Closed = [&](auto choice) { choices.push_back(choice); }});
        ASSERT_TRUE(Fingers::Sees("Fail/Restart"));
    };
    show(true);
    PictureAfter(1, "fail");
    // First the video is abandoned and the screen must stay, then it is watched and the screen
    // must go. The comparison holds when "Restart is gone" equals isWatched.
    for (const bool isWatched : {false, true}) {
        engine::DesktopAdverts::Current().AreWatched = isWatched;
        TapWhenReady("Fail/Skip");
        Fingers::Wait(2);
        EXPECT_EQ(Fingers::Find("Fail/Restart") == nullptr, isWatched);
    }
    show(false);
    EXPECT_FALSE(Fingers::Find("Fail/Skip"));
    TapWhenReady("Fail/Restart");
    ASSERT_TRUE(SeesNoMore("Fail/Restart"));
    // Exactly two entries: the abandoned video must not have reported a choice.
    EXPECT_THAT(choices, ElementsAre(FailScreen::ResultCode::Skip, FailScreen::ResultCode::Restart));
}

TEST_F(SmallScreensTest, AnnouncementsCloseOnceHoweverOftenThePlayerPresses) {
    StartInLevel();
    int closed = 0;
    const auto count = [&] { ++closed; };
    // Presses twice in a row and expects a single callback. The exchange also sets the counter
    // back to 0 for the next screen.
    const auto dismiss = [&](const char* screen, const char* picture, const std::function<void()>& press) {
        ASSERT_TRUE(Fingers::Sees(screen));
        PictureAfter(1.5f, picture);
        press();
        press();
        ASSERT_TRUE(SeesNoMore(screen));
        EXPECT_EQ(std::exchange(closed, 0), 1) << screen;
    };
    StartScreen::Show({.Parameters = {7}, .Closed = count});
    dismiss("Start/Anywhere", "start", [] { Fingers::Tap(anywhere); });
    NewHomePopupScreen::Show({.Closed = count});
    dismiss("NewHome/Content", "new home", Fingers::Back);
    ZoomTutorialScreen::Show({.Closed = count});
    dismiss("ZoomTutorial/Pointer", "tutorial zoom", [] { Fingers::Tap(anywhere); });
    // The zoom tutorial must not leave a pointing hand behind when it closes.
    EXPECT_FALSE(Fingers::Find("Tutorials/Hand"));
}

TEST_F(SmallScreensTest, TapsHurryTheSortingStepsButNotTheClosing) {
    StartInLevel();
    // Covers the types 0 to 5. The bound is written by hand, so it has to grow with the enum.
    for (int type = 0; type < 6; ++type) {
        SortingTutorialScreen::Show({.Parameters = SortingTutorialType(type)});
        ASSERT_TRUE(Fingers::Sees("SortingTutorial/Mixed"));
        Fingers::Wait(0.5f);  // an opening screen ignores taps
        // Three taps and a back press may skip steps but must not close the screen: the tidy
        // picture is looked up 1.2 seconds later. After that a single tap is enough to close.
        for (int tap = 0; tap < 3; ++tap) Fingers::Tap(anywhere);
        Fingers::Back();
        PictureAfter(1.2f, "tutorial sorting " + engine::NameOf(SortingTutorialType(type)));
        ASSERT_TRUE(Fingers::Find("Tidy/" + engine::NameOf(SortingTutorialType(type))));
        Fingers::Tap(anywhere);
        ASSERT_TRUE(SeesNoMore("SortingTutorial"));
    }
}

TEST_F(SmallScreensTest, ThePremiumOfferCanBeDeclinedOnlyAfterThreeSeconds) {
    StartInLevel();
    std::vector<bool> answers;
    const auto show = [&] {
        OpenPremiumBoxScreen::Show({.Closed = [&](const auto& output) { answers.push_back(output.ShouldOpenBox); }});
        ASSERT_TRUE(Fingers::Sees("PremiumOffer/Open"));
    };
    show();
    // Comes right after opening and must be ignored. The wait of 3.6 seconds then passes the
    // three-second limit, and the same button declines.
    Fingers::Back();
    PictureAfter(3.6f, "premium offer");
    EXPECT_TRUE(answers.empty());
    Fingers::Back();
    ASSERT_TRUE(SeesNoMore("PremiumOffer"));
    show();
    TapWhenReady("PremiumOffer/Open");
    ASSERT_TRUE(SeesNoMore("PremiumOffer"));
    // Declining reports false and opening reports true. A third entry would mean that the early
    // press had counted.
    EXPECT_THAT(answers, ElementsAre(false, true));
}

struct Phone {
    const char* Language;
    int Width, Height;
    // Height in pixels that is cut from the safe area, 0 for a screen without a notch.
    float Notch;
};
class ScreenShapesTest : public ScreenTest, public testing::WithParamInterface<Phone> {};

TEST_P(ScreenShapesTest, NoTextLeavesTheSafeArea) {
    const Phone phone = GetParam();
    // The safe area starts at 0, 0 and loses the notch from its height: 540 x 1200 with a notch of
    // 60 leaves 540 x 1140.
    const engine::Vector2 safe{static_cast<float>(phone.Width), static_cast<float>(phone.Height) - phone.Notch};
    engine::Screen::SetSize(phone.Width, phone.Height, {0, 0, safe.x, safe.y});
    StartInLevel(R"(, "_cloudSaveSettings": { "_isEnabled": true })");
    ASSERT_TRUE(ui::LocalizationService::Instance().SetCurrentCulture(phone.Language));
    const std::pair<std::string, std::function<void()>> screens[] = {
        {"Result", [] { ResultScreen::Show({.Parameters = {.Reward = 1250, .LevelSize = 2}}); }},
        {"Gifts", [] { GiftsScreen::Show(); }},
        {"Settings", [] { SettingsScreen::Show(); }},
        {"Fail", [] { FailScreen::Show({.Parameters = {true}}); }},
        {"NewHome", [] { NewHomePopupScreen::Show(); }},
        {"SortingTutorial", [] { SortingTutorialScreen::Show(); }},
        {"PremiumOffer", [] { OpenPremiumBoxScreen::Show(); }},
    };
    for (const auto& [name, show] : screens) {
        show();
        ASSERT_TRUE(Fingers::Sees(name));
        // 45 steps of 0.1 make 4.5 seconds, so controls that appear after three seconds are on the
        // picture and in the check too.
        engine::Engine::Steps(45, 0.1f);
        Fingers::Picture(std::string("economy/shapes/") + phone.Language + " " + name);
        const engine::SceneObject& screen = *Fingers::Find(name);
        for (const engine::Text* text : screen.AllBelow<engine::Text>())
            for (const engine::Vector3& corner : text->Rect().WorldCorners()) {
                // The corners are in world space, so they go through the camera of the screen's
                // own canvas to become pixels like those of the safe area.
                const engine::Vector3 pixel = engine::Canvas::Of(screen)->WorldCamera()->WorldToScreen(corner);
                EXPECT_TRUE(engine::Screen::SafeArea().Contains(pixel.XY())) << text->Owner().Path();
            }
        // Unloading ends each screen the same way, however a player would close it. The reference
        // to the screen must not be used after this line.
        engine::Scenes::Unload(*screen.Scene());
        ASSERT_TRUE(SeesNoMore(name));
    }
}

INSTANTIATE_TEST_SUITE_P(Phones, ScreenShapesTest,
                         testing::Values(Phone{"ru-RU", 540, 1200, 60}, Phone{"ar", 768, 1024, 0}));

}  // namespace
}  // namespace game
