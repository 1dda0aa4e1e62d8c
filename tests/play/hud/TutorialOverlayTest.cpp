/*
 * Checks the tutorial overlay, with its shade and pointing hands, and how it shares touches and
 * the back button with screens opened above the level. The fixture's constructor starts the level
 * and hands the overlay its camera, so a test can use the controller at once. Hands are compared
 * with their targets in pixels, after both have been projected to the screen.
 */
#include "engine/ui/Image.h"
#include "game/core/data/GameSettings.h"
#include "game/hud/screens/NewHomePopupScreen.h"
#include "game/hud/tutorials/ClickTutorial.h"
#include "game/hud/tutorials/HandForCreatives.h"
#include "game/hud/tutorials/SlideTutorial.h"
#include "game/hud/tutorials/TutorialController.h"
#include "game/hud/tutorials/TutorialShade.h"
#include "play/hud/ScreenTest.h"

namespace game {
namespace {

using engine::Fingers;
using engine::Vector3;

class TutorialOverlayTest : public ScreenTest {
protected:
    TutorialOverlayTest() {
        // GoogleTest builds a new fixture for each test, so this runs every time. The flag is set
        // before the level starts, and the main camera is fetched after it.
        GameSettings::Instance().IsDevelopmentBuild = true;
        StartInLevel();
        Overlay().GameCamera = engine::Camera::Main();
    }
    static TutorialController& Overlay() { return TutorialController::Current(); }
    /// Pixels between a hand's fingertip and a point of the room.
    static float Miss(const engine::Component& hand, const Vector3& point) {
        // The hand belongs to the overlay's canvas and the point to the room, so each goes through
        // its own camera. Only the resulting pixels can be compared.
        return Distance(Overlay().Canvas().WorldCamera()->WorldToScreen(hand.GetTransform().Position()).XY(),
                        engine::Camera::Main()->WorldToScreen(point).XY());
    }
};

TEST_F(TutorialOverlayTest, TheShadeTakesTouchesAndTheBackButtonBeforeItIsSeen) {
    NewHomePopupScreen::Show();
    ASSERT_TRUE(Fingers::Sees("NewHome/Content"));
    Fingers::Wait(0.6f);
    const engine::SceneObject& button = *Fingers::Find("Panel/Start");
    // The shade is bound to the house, not to the button. It is still at alpha 0 when the tap and
    // the back press arrive, yet it must swallow both, so the screen is still open a second later.
    Overlay().Shade().ShowBindedToRectTransform(Fingers::Find("Panel/House")->GetTransform(), 0.8f);
    Fingers::Tap(button);
    Fingers::Back();
    EXPECT_EQ(Overlay().Shade().Alpha(), 0);
    Fingers::Wait(1);
    ASSERT_TRUE(Fingers::Find("NewHome/Content"));

    // The shade is now bound to the button itself, which makes the same tap reach it.
    Overlay().Shade().ShowBindedToRectTransform(button.GetTransform());
    Overlay().ClickTutorial().ShowBindedToUiObject(button.GetTransform(), {120, 50, 0});
    PictureAfter(1.6f, "tutorial shade and hand");
    Fingers::Tap(button);
    EXPECT_TRUE(SeesNoMore("NewHome/Content")) << "the hole lets the tap through";

    NewHomePopupScreen::Show();
    ASSERT_TRUE(Fingers::Sees("NewHome/Content"));
    Overlay().Shade().ShowBindedToRectTransform(Fingers::Find("Panel/House")->GetTransform());
    Overlay().HideAll();
    // Pressed straight after HideAll without a wait, so the shade must give up the button as soon
    // as it starts to go.
    Fingers::Back();
    EXPECT_TRUE(SeesNoMore("NewHome/Content")) << "a fading shade frees the back button";
}

TEST_F(TutorialOverlayTest, ATutorialWaitsForAScreenThatCoversItsTarget) {
    for (const bool isClosedByTap : {true, false}) {
        NewHomePopupScreen::Show();
        ASSERT_TRUE(Fingers::Sees("NewHome/Content"));
        // The target lies under the open screen. Until that screen closes, its own button and the
        // back button must work as if there were no shade.
        Overlay().Shade().ShowBindedToRectTransform(Fingers::Find("Corner/Pause")->GetTransform());
        Fingers::Wait(1);
        isClosedByTap ? Fingers::Tap(*Fingers::Find("Panel/Start")) : Fingers::Back();
        ASSERT_TRUE(SeesNoMore("NewHome/Content"));
        // With the screen gone the shade is active: a touch away from the target lands on it.
        EXPECT_EQ(engine::EventSystem::HitAt({500, 900}).Object, &Overlay().Shade().Owner());
    }
}

TEST_F(TutorialOverlayTest, AHandInTheRoomIsNotSeenAboveAScreen) {
    const engine::Transform& target = engine::SceneObject::New("Target").GetTransform();
    for (const bool isSliding : {false, true}) {
        // Removes the hand of the previous round, so each round tests one kind alone.
        Overlay().HideAll();
        isSliding ? Overlay().SlideTutorial().ShowBindedToObjectPair(target, target)
                  : Overlay().ClickTutorial().ShowBindedToObject(target);
        NewHomePopupScreen::Show();
        ASSERT_TRUE(Fingers::Sees("NewHome/Content"));
        // The whole canvas is switched off while a screen is open, and must be on again after the
        // screen closes.
        EXPECT_FALSE(Overlay().Canvas().IsEnabled());
        Fingers::Wait(0.6f);
        Fingers::Back();
        ASSERT_TRUE(SeesNoMore("NewHome/Content"));
        EXPECT_TRUE(Overlay().Canvas().IsEnabled());
    }
}

TEST_F(TutorialOverlayTest, TheTappingHandFollowsItsTargetAndOutlivesIt) {
    ClickTutorial& hand = Overlay().ClickTutorial();
    engine::Transform& target = engine::SceneObject::New("Target").GetTransform();
    // The 0.5 is a delay. HideAll comes before it has passed, and a second later the hand must
    // still be inactive.
    hand.ShowBindedToObject(target, {}, 0.5f);
    Overlay().HideAll();
    Fingers::Wait(1);
    EXPECT_FALSE(hand.Owner().IsActive()) << "hiding cancels a delayed show";

    const Vector3 moved{2, 1, 0};
    // Without tracking, the hand stays at the origin, where the target was when it was shown. With
    // tracking, it follows to 2, 1, 0. In both cases it may be less than one pixel off.
    for (const bool tracking : {false, true}) {
        target.SetPosition({});
        hand.ShowBindedToObject(target, {}, 0, tracking);
        target.SetPosition(moved);
        Fingers::Wait(0.1f);
        EXPECT_LT(Miss(hand, tracking ? moved : Vector3{}), 1);
    }
    // The last round was the tracking one, so the hand loses a target it is following and must
    // stay at the last known place.
    DestroyNow(&target.Owner());
    Fingers::Wait(0.1f);
    EXPECT_LT(Miss(hand, moved), 1);
}

TEST_F(TutorialOverlayTest, TheSlidingHandRepeatsItsWayDuringAPause) {
    SlideTutorial& hand = Overlay().SlideTutorial();
    const Vector3 from{-2, 0, 0}, to{2, 3, 0};
    // The hand has to move although the game's time stands still.
    engine::Time::SetScale(0);
    hand.ShowBindedToWorldPosition(from, to);
    // Two full passes, to prove the repetition. A point counts only while the hand is nearly
    // opaque, so passing it faded out is not enough.
    for (const Vector3& point : {from, to, from, to})
        EXPECT_TRUE(
            Fingers::WaitUntil([&] { return hand.Get<engine::Image>()->Alpha() > 0.9f && Miss(hand, point) < 1; }));
}

TEST_F(TutorialOverlayTest, TheHandForFootageStaysUnderTheFinger) {
    HandForCreatives::EnableHand(static_cast<int>(HandForCreatives::HandType::RedNail1));
    engine::DeviceInput::BeginTouch(0, {300, 300});
    Fingers::Wait(0.05f);
    // The touch began elsewhere, so the hand must have followed the move to end up within a pixel
    // of the finger.
    engine::DeviceInput::MoveTouch(0, {700, 420});
    PictureAfter(0.4f, "hand for footage");
    const engine::SceneObject* hand = Fingers::Find("Footage/RedNail1");
    ASSERT_TRUE(hand);
    const Vector3 tip = Overlay().Canvas().WorldCamera()->WorldToScreen(hand->GetTransform().Position());
    EXPECT_LT(Distance(tip.XY(), {700, 420}), 1);
    engine::DeviceInput::EndTouch(0, {700, 420});
    EXPECT_TRUE(SeesNoMore("Footage/RedNail1"));
}

}  // namespace
}  // namespace game
