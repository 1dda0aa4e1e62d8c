/*
 * Checks that the tutorials' hand leads a player through the first level and goes away in time.
 * The tests read the hand's parameters from TutorialController, drag or tap at the place it shows,
 * and then look at the boxes, the sounds and the hand itself. TakeEffects is called once before an
 * action to drop earlier sounds, and again afterwards to get those of the action.
 */
#include "engine/audio/Sounds.h"
#include "game/hud/tutorials/ClickTutorial.h"
#include "game/hud/tutorials/SlideTutorial.h"
#include "game/hud/tutorials/TutorialController.h"
#include "play/stages/LevelPlayTest.h"

namespace game {
namespace {

using engine::Vector2;
using testing::ElementsAre;

/// Plays the first level from what the screen shows, without asking where anything belongs.
class NewcomerTest : public LevelPlayTest {
protected:
    void SetUp() override {
        LevelPlayTest::SetUp();
        // This restarts the game, so it has to come before the level is started.
        WithoutGraphics();
        StartLevel("TeaCorner_001_tutorial");
        Fingers::Wait(2);
    }

    static Vector2 PixelOf(SurfacePoint point) {
        const TutorialController& overlay = TutorialController::Current();
        const Vector2 local = point.Project();
        const engine::Vector3 world = overlay.Surface().PointToWorld({local.x, local.y, 0});
        const engine::Camera* camera = overlay.Canvas().WorldCamera();
        // Without a camera the canvas has its world coordinates in pixels already.
        return camera ? camera->WorldToScreen(world).XY() : world.XY();
    }

    static void DragWithMouse(Vector2 from, Vector2 to) {
        engine::DeviceInput::MoveMouse(from);
        engine::DeviceInput::PressMouse(true);
        // Ten moves spread over 0.3 seconds make a drag instead of a jump. From x = 100 to x = 200
        // the first move goes to 110 and the last to 200, where the button is released.
        for (int step = 1; step <= 10; ++step) {
            Fingers::Wait(0.03f);
            engine::DeviceInput::MoveMouse(Lerp(from, to, static_cast<float>(step) / 10));
        }
        Fingers::Wait(0.1f);
        engine::DeviceInput::PressMouse(false);
    }

    static std::vector<std::string> TakeEffects() {
        std::vector<std::string> clips;
        for (const auto& played : engine::Sounds::TakePlayed())
            if (played.IsOnce) clips.push_back(played.Clip);
        return clips;
    }
};

TEST_F(NewcomerTest, FollowingTheHandPacksAnItemWithFingerOrMouse) {
    const PackBox& box = *engine::FindFirst<PackBox>();
    for (const bool hasMouse : {false, true}) {
        // Read anew in each round, because after the first item the hand has to show the way for
        // another one.
        const SlideTutorialParams* hand = TutorialController::Current().SlideTutorial().CurrentParams();
        ASSERT_TRUE(hand);
        const auto itemsBefore = box.TargetStuff().size();
        const Vector2 from = PixelOf(hand->From), to = PixelOf(hand->To);
        (void)TakeEffects();
        hasMouse ? DragWithMouse(from, to) : Fingers::Drag(from, to);
        Fingers::Wait(1);
        EXPECT_EQ(box.TargetStuff().size(), itemsBefore - 1) << "mouse: " << hasMouse;
        // Exactly these two sounds, in this order.
        EXPECT_THAT(TakeEffects(), ElementsAre("PickUp", "Pack"));
    }
}

TEST_F(NewcomerTest, TheHandPointsAtAWaitingCrateUntilItIsTapped) {
    // Completes one stage after another until a crate exists. The time limit below turns a level
    // that never gets there into a failure instead of an endless loop.
    while (!engine::FindFirst<Box>()) {
        if (const engine::SceneObject* complete = Fingers::Find("Level/Complete"))
            Fingers::Tap(*complete);
        else
            Level::Current()->CurrentStage()->ForDebugConsole_TryToAutoComplete(0, false);
        Fingers::Wait(0.6f);
        ASSERT_LT(engine::Time::Now(), 60);
    }
    const ClickTutorial& hand = TutorialController::Current().ClickTutorial();
    ASSERT_TRUE(Fingers::WaitUntil([&] { return hand.CurrentParams() != nullptr; }));
    Fingers::Wait(0.5f);
    (void)TakeEffects();
    // The tap goes to the hand's own place and not to the crate, so it opens the crate only if the
    // hand really points at it.
    Fingers::Tap(Fingers::PlaceOf(hand.Owner()));
    Fingers::Wait(0.2f);
    EXPECT_THAT(TakeEffects(), ElementsAre("Plank")) << "planks that fly together share one sound";
    EXPECT_FALSE(hand.CurrentParams());
}

TEST_F(NewcomerTest, TheHandPointsAtTheEmptyBoxUntilItIsTappedAway) {
    const auto unpack = [](int leave) {
        // Looked up in each call, since a restart between two calls loads the level anew.
        Box& box = Named<Box>("Tea things");
        while (box.CurrentStuffCount() > leave) {
            Stuff* item = LevelPlayer::TakeOut(box);
            ASSERT_TRUE(item);
            ItemCarrier::CarryToValidPlace(*item);
        }
    };
    const auto isPointing = [] { return TutorialController::Current().ClickTutorial().CurrentParams() != nullptr; };
    for (const bool isRestarted : {false, true}) {
        SCOPED_TRACE(isRestarted);
        // Both rounds need a fresh level, as the first one leaves the box unpacked.
        SetUp();
        LevelPlayer().PlayUpTo("unpacking");
        unpack(2);
        if (isRestarted) Resume();  // then the stage begins without its tutorials
        unpack(0);
        ASSERT_TRUE(Fingers::WaitUntil(isPointing));
        Fingers::Wait(0.5f);
        Fingers::Tap(Fingers::PlaceOf(TutorialController::Current().ClickTutorial().Owner()));
        // The box is switched off but stays in the level. Named also finds inactive objects and
        // would throw if it were gone.
        EXPECT_TRUE(Fingers::WaitUntil([] { return !Named<Box>("Tea things").Owner().IsActive(); }));
        EXPECT_FALSE(isPointing());
    }
}

// Neither hand was followed here, so both kinds have to be gone once the result is shown.
TEST_F(NewcomerTest, AnIgnoredTutorialLeavesNoHandAboveTheResult) {
    FinishLevel();
    ASSERT_TRUE(Fingers::Sees("Result/Panel"));
    EXPECT_FALSE(TutorialController::Current().ClickTutorial().CurrentParams());
    EXPECT_FALSE(TutorialController::Current().SlideTutorial().CurrentParams());
}

}  // namespace
}  // namespace game
