/*
 * Plays the unpacking stage by touch and checks how boxes hand out items, how misplaced items are
 * pointed out, how premium boxes are opened and how a couple on a date reacts. Tests reach the
 * stage through StartUnpacking or PlayUpTo, draw items with LevelPlayer::TakeOut and put them down
 * with ItemCarrier. The game moves on while Fingers waits, so the lengths of the waits decide
 * which moment of an animation a step meets. Resume builds the level anew from the save, so boxes
 * and items are looked up by name again after it.
 */
#include "engine/render/SpriteRenderer.h"
#include "game/core/effects/EmojiManager.h"
#include "game/level/items/shelves/PhysicsContainerShelf.h"
#include "game/level/stages/boxes/BoxButton.h"
#include "game/level/stages/dating/OneFromSelection.h"
#include "meta/city/characters/PredefinedCustomerController.h"
#include "play/stages/LevelPlayTest.h"

namespace game {
namespace {

class UnpackingTest : public LevelPlayTest {
protected:
    // Ends in a comma, so that a test can append further settings.
    static inline const std::string onlyUnpacking = R"("_onlyUnpackingMode": true,)";

    void StartUnpacking(const std::string& scene = "DemoLevel") {
        StartLevel(scene, onlyUnpacking);
        Fingers::Wait(1.8f);
    }
    /// Empties the box onto the floor, where nothing belongs, and taps it away.
    static void TipOut(const char* box) {
        // TakeOut gives null once the box is empty, which ends the loop. A failed assertion leaves
        // only this helper, and the calling test goes on.
        while (Stuff* stuff = LevelPlayer::TakeOut(Named<Box>(box)))
            ASSERT_TRUE(ItemCarrier::CarryTo(*stuff, Named<GridShelf>("floor"))) << stuff->Name();
    }
    // Counts the sprites below the manager at this moment, not the emojis shown so far.
    static auto Emojis() {
        return GameManager::Instance()->EmojiManager().Owner().AllBelow<engine::SpriteRenderer>().size();
    }
};

TEST_F(UnpackingTest, ABoxIsCutOpenAndHandsOutOneItemAtATime) {
    StartUnpacking();
    Box& box = Named<Box>("kitchen box");
    int unpacked = 0;
    // The counter outlives the box. The box built by Resume gets a handler of its own further
    // down, and both add to the same number, so the final 1 covers the time before and after the
    // restart.
    box.Unpacked.Add([&unpacked](Box&) { ++unpacked; });
    // Each tap does one step: the knife, the opening, the first item. The picture is taken 0.42
    // seconds into the step, and the rest of the wait lets it end before the next tap.
    for (const char* step : {"1 knife", "2 open", "3 item"}) {
        ASSERT_TRUE(ItemCarrier::Tap(box.Owner()));
        Fingers::Wait(0.42f);
        Fingers::Picture(std::string("stages/box ") + step);
        Fingers::Wait(0.3f);
    }
    ASSERT_EQ(box.LastShownStuff(), &Named<Stuff>("teapot"));
    // The box gives out nothing more while its last item is still waiting to be taken.
    EXPECT_FALSE(box.CanBeClicked());
    EXPECT_TRUE(ItemCarrier::CarryToValidPlace(Named<Stuff>("teapot")));
    // One of four items is in its place.
    EXPECT_EQ(Progress(), 0.25f);

    Resume(onlyUnpacking);
    Box& again = Named<Box>("kitchen box");
    again.Unpacked.Add([&unpacked](Box&) { ++unpacked; });
    Fingers::Wait(1.3f);
    Fingers::Picture("stages/box 4 resumed");
    // Both the opening steps and the item already taken come back from the save, so the box is
    // open and holds one item instead of two.
    EXPECT_TRUE(again.AllOpenStepsComplete());
    EXPECT_EQ(again.CurrentStuffCount(), 1);
    EXPECT_TRUE(ItemCarrier::CarryToValidPlace(*LevelPlayer::TakeOut(again)));
    Fingers::Wait(1);
    EXPECT_TRUE(again.Owner().IsActive()) << "it waits for a tap";
    // Repeated taps on the empty box must not report it as unpacked more than once.
    for (int impatience = 0; impatience < 3; ++impatience) ItemCarrier::Tap(again.Owner());
    Fingers::Wait(1);
    EXPECT_EQ(unpacked, 1);
}

TEST_F(UnpackingTest, EveryFewItemsBringAnInterstitial) {
    WithoutGraphics();
    StartLevel("DemoLevel",
               onlyUnpacking + R"("_minimumSnapsBeforeAds": 2, "_noAdsScreenSettings": {"_enabled": false},)");
    Fingers::Wait(1.8f);
    engine::DesktopPublisher::Current().HasShownRating = true;
    Stuff& teapot = *LevelPlayer::TakeOut(Named<Box>("kitchen box"));
    // With a minimum of two snaps, the second and the fourth bring an ad: the count starts again
    // after each one. A snap counts even on the floor, where the teapot doesn't belong.
    for (const int expected : {0, 1, 1, 2}) {
        ASSERT_TRUE(ItemCarrier::CarryTo(teapot, Named<GridShelf>("floor")));
        EXPECT_EQ(Reported(R"(ShowInterstitial("ad_interstitial_stuff_snap"))"), expected);
    }
}

TEST_F(UnpackingTest, AnItemGrabbedWhileItPopsOutLandsOnItsPlace) {
    WithoutGraphics();
    StartUnpacking();
    Box& box = Named<Box>("kitchen box");
    Stuff& teapot = Named<Stuff>("teapot");
    int shown = 0;
    box.StuffShown.Add([&shown](Box&, Stuff&) { ++shown; });
    box.OpenWithoutAnimation();
    Fingers::Wait(0.1f);
    ItemCarrier::Tap(box.Owner());
    Fingers::Wait(0.08f);
    // Makes sure that the item is still on its way out. If it had already been shown, the drag
    // below would test an ordinary grab.
    ASSERT_EQ(shown, 0);
    Fingers::Drag(ItemCarrier::PixelOf(teapot.GetVisibleBounds().Center), ItemCarrier::PixelOf({3, 0, 0.5f}), 0.05f);
    Fingers::Wait(0.6f);
    ASSERT_TRUE(teapot.IsSnapped());
    // The pop moves and scales the item. If it ran on after the grab, it would pull the item off
    // its place or leave it at a wrong size.
    EXPECT_LT(Distance(teapot.GetTransform().Position(), teapot.GetRestingPosition()), 0.01f);
    EXPECT_EQ(teapot.GetTransform().Scale(), teapot.DefaultScale());
    // The interrupted pop still reports the item, and only once.
    EXPECT_EQ(shown, 1);
    // Looks the teapot up at each call, because Resume replaces the object that the reference
    // above points to.
    const auto colliderBounds = [] { return Named<Stuff>("teapot").Get<engine::BoxCollider>()->Bounds(); };
    const engine::Bounds before = colliderBounds();
    Resume(onlyUnpacking);
    EXPECT_LT(Distance(colliderBounds().Center, before.Center), 0.01f);
    EXPECT_LT(Distance(colliderBounds().Size, before.Size), 0.01f);
}

TEST_F(UnpackingTest, MistakesArePointedOutOnceTheBoxesAreGoneAndCostStars) {
    StartUnpacking();
    TipOut("kitchen box");
    Stuff& teapot = Named<Stuff>("teapot");
    // As long as the study box holds items, the teapot on the floor is not marked, and neither
    // button is there.
    EXPECT_FALSE(teapot.ShownAsInvalid() || Fingers::Find("Level/Hint") || Fingers::Find("Level/Complete"));
    while (Stuff* stuff = LevelPlayer::TakeOut(Named<Box>("study box"))) ItemCarrier::CarryToValidPlace(*stuff);
    Fingers::Wait(0.5f);
    EXPECT_TRUE(teapot.ShownAsInvalid());
    // One emoji for each of the two items on the floor. The two from the study box are right,
    // which makes half of the four.
    EXPECT_EQ(Emojis(), 2);
    EXPECT_EQ(Progress(), 0.5f);
    Fingers::Picture("stages/unpacking 1 mistakes");

    LevelPlayer::TapButton("Level/Hint");
    EXPECT_TRUE(Named<Stuff>("mug").HintIsShownRightNow) << "it was put down last";
    Fingers::Wait(1);
    ASSERT_TRUE(ItemCarrier::CarryToValidPlace(teapot));
    EXPECT_FALSE(teapot.ShownAsInvalid());
    EXPECT_FALSE(Fingers::Find("Level/PaidHint")) << "the last misplaced item has its hint";
    Fingers::Picture("stages/unpacking 2 hint");

    // While the stage ends, a further move neither brings the button back nor changes the result.
    LevelPlayer::TapButton("Level/Complete");
    ItemCarrier::CarryToValidPlace(Named<Stuff>("mug"));
    EXPECT_FALSE(Fingers::Find("Level/Complete"));
    // The mug was still misplaced when the button was tapped, and its later move doesn't win the
    // star back.
    EXPECT_EQ(Stars(), 2);
}

TEST_F(UnpackingTest, ARoomButtonWarnsOfMistakesInItsRoom) {
    StartUnpacking("DemoDate");
    for (const char* box : {"upper box", "lower box"}) TipOut(box);
    Box& last = Named<Box>("study box");
    LevelPlayer::GoToRoomOf(last);
    ASSERT_TRUE(ItemCarrier::CarryToValidPlace(*LevelPlayer::TakeOut(last)));
    // This call is more than a check: on an empty box it is also what taps the box away, and
    // mistakes are pointed out only when no box is left.
    ASSERT_FALSE(LevelPlayer::TakeOut(last));
    Fingers::Wait(1);
    EXPECT_TRUE(Fingers::Find("Level/Complete"));
    // The items of both tipped boxes lie in the room that the player has left.
    EXPECT_EQ(Named<Room>("Lounge").InvalidStuffCount(), 4);
    Fingers::Picture("stages/unpacking 3 mistakes in the other room");
}

TEST_F(UnpackingTest, AToyThatFallsOutOfTheRoomComesBack) {
    WithoutGraphics();
    StartUnpacking("ChildRoom");
    Stuff* toy = LevelPlayer::TakeOut(Named<Box>("Toys"));
    ASSERT_TRUE(toy);
    ASSERT_TRUE(ItemCarrier::CarryTo(*toy, Named<PhysicsContainerShelf>("inside")));
    // Puts the toy two units below the floor, as if it had slipped through.
    toy->GetTransform().SetPosition({0, -2, 0});
    Fingers::Wait(0.1f);
    EXPECT_TRUE(toy->IsValidPlaceForAnalytics());
    EXPECT_GE(toy->GetVisibleBounds().Min().y, 0);
    // The name is copied, because the toy doesn't survive Resume. The place to compare with is the
    // one after the return, not the one below the floor.
    const std::string name = toy->Name();
    const engine::Vector3 place = toy->GetTransform().Position();
    Resume(onlyUnpacking);
    EXPECT_LT(Distance(Named<Stuff>(name).GetTransform().Position(), place), 0.01f);
}

TEST_F(UnpackingTest, APremiumBoxOpensForAVideoAndGoesByItself) {
    StartUnpacking();
    // Does all the work but the premium box, which the stage doesn't need for its end.
    LevelPlayer{}.DoStageWork();
    ASSERT_TRUE(Fingers::Find("Level/Complete"));
    Box& gift = Named<Box>("gift box");
    ASSERT_TRUE(ItemCarrier::Tap(gift.Owner()));
    Fingers::Wait(1);
    // The tap only offers the video; the box opens after it.
    EXPECT_FALSE(gift.IsOpened);
    LevelPlayer::TapButton("Video");
    ASSERT_TRUE(Fingers::WaitUntil([&] { return gift.IsOpened; }));
    // Once opened, the box has to be emptied as well, so the button goes until the radio is put
    // down.
    EXPECT_FALSE(Fingers::Find("Level/Complete"));

    Stuff* radio = LevelPlayer::TakeOut(gift);
    ASSERT_TRUE(radio);
    Fingers::Picture("stages/box 5 premium");
    ASSERT_TRUE(ItemCarrier::CarryTo(*radio, Named<GridShelf>("floor")));
    LevelPlayer::TapButton("Level/Complete");
    EXPECT_EQ(Stars(), 3) << "its items are right anywhere";
}

TEST_F(UnpackingTest, APremiumBoxStaysOpenAfterARestart) {
    StartUnpacking();
    ASSERT_TRUE(ItemCarrier::Tap(Named<Box>("gift box").Owner()));
    Fingers::Wait(1);
    LevelPlayer::TapButton("Video");
    ASSERT_TRUE(Fingers::WaitUntil([] { return Named<Box>("gift box").IsOpened; }));
    Resume(onlyUnpacking);
    Fingers::Wait(1.3f);
    // An item comes out without a second video, so the opening was saved.
    EXPECT_TRUE(LevelPlayer::TakeOut(Named<Box>("gift box")));
}

TEST_F(UnpackingTest, APremiumBoxCantBePaidForOnceTheStageEnds) {
    StartUnpacking();
    LevelPlayer{}.DoStageWork();
    LevelPlayer::TapButton("Level/Complete");
    // The stage is already ending here, so the tap must not bring up the offer.
    ItemCarrier::Tap(Named<Box>("gift box").Owner());
    EXPECT_FALSE(Fingers::Find("Premium/Popup"));
    EXPECT_EQ(Stars(), 3);
}

TEST_F(UnpackingTest, BoxesFindTheFloorInEveryRoomAndKeepTheirLocks) {
    WithoutGraphics();
    StartUnpacking("DemoDate");
    const engine::Vector3 studyBox = Named<Box>("study box").GetTransform().Position();
    EXPECT_LT(studyBox.z, 2.3f) << "the scene has it inside the bookcase";
    Box &lower = Named<Box>("lower box"), &upper = Named<Box>("upper box");
    // The upper box stands straight on the lower one, with no shift to the side, after both have
    // been set on the floor.
    EXPECT_EQ(upper.GetTransform().Position() - lower.GetTransform().Position(), engine::Vector3(0, 1.32f, 0));
    // The lower box stays locked as long as the upper one is there, so the tap does nothing.
    ItemCarrier::Tap(lower.Owner());
    EXPECT_FALSE(lower.IsOpened);

    // Leaves the study as the active room, so that the restart has to bring it back. The box must
    // not be moved a second time when the level loads.
    LevelPlayer::GoToRoomOf(Named<Box>("study box"));
    Resume(onlyUnpacking);
    Fingers::Wait(1.3f);
    EXPECT_EQ(Level::Current()->ActiveRoom()->Name(), "Study");
    EXPECT_EQ(Named<Box>("study box").GetTransform().Position(), studyBox);
}

TEST_F(UnpackingTest, ACoupleTalksWhileThePlayerUnpacks) {
    // Equal limits take the chance out of the interval, which is counted in moves of the player:
    // here a reaction is due after two.
    StartLevel("DemoDate", R"("_datingReactionIntervalMin": 2, "_datingReactionIntervalMax": 2,)");
    EXPECT_FALSE(Fingers::Find("First/Player"));
    LevelPlayer player;
    player.PlayUpTo("unpacking");
    Fingers::Wait(3);
    const auto* date = Named<OneFromSelection>("Candidates").SelectedCharacter();
    EXPECT_EQ(date->Id(), "noah");
    EXPECT_EQ(date->ActiveState(), city::CustomerState::DatingIdleStand);

    for (int move = 0; move < 2; ++move) {
        // Checked before each move, so this also proves that the first move alone brings no
        // bubble.
        EXPECT_FALSE(Fingers::Find("Conversations/Bubble"));
        ItemCarrier::CarryToValidPlace(*LevelPlayer::TakeOut(Named<Box>("upper box")));
    }
    Fingers::Wait(0.6f);
    EXPECT_TRUE(Fingers::Find("Conversations/Bubble"));
    Fingers::Picture("stages/date");
    player.PlayLevel();
    EXPECT_FALSE(Fingers::Find("Conversations/Bubble"));
}

TEST_F(UnpackingTest, ThePartnerWhoHasMovedInComesToTheDate) {
    WithoutGraphics();
    StartUnpacking("DemoDate");
    // The partner is read from the save when the level loads, so the change needs the Resume
    // below. Without a partner the date is noah.
    Save().PartnerID = "maya";
    Resume(onlyUnpacking);
    Fingers::Wait(1.8f);
    EXPECT_EQ(Named<OneFromSelection>("Candidates").SelectedCharacter()->Id(), "maya");
}

TEST_F(UnpackingTest, TheCoupleStaysSilentDuringAPause) {
    WithoutGraphics();
    // With an interval of one, the single action sent during the pause is enough to make a
    // reaction due.
    StartLevel("DemoDate", R"("_datingReactionIntervalMin": 1, "_datingReactionIntervalMax": 1,)");
    LevelPlayer{}.PlayUpTo("unpacking");
    Fingers::Wait(3);
    LevelPlayer::TapButton("Corner/Pause");
    ASSERT_TRUE(Fingers::Sees("Settings/Safe"));
    Fingers::Wait(0.5f);
    AbstractStage& stage = *Level::Current()->CurrentStage();
    stage.PlayerAction(stage, true, false, {});  // another finger has dropped an item
    Fingers::Wait(0.5f);
    Fingers::Back();
    EXPECT_TRUE(Fingers::WaitUntil([] { return !Fingers::Find("Settings/Safe"); }, 2));
    // The reaction isn't lost to the pause: the bubble shows up within two seconds after the
    // settings have closed.
    EXPECT_TRUE(Fingers::Sees("Conversations/Bubble", 2));
}

TEST_F(UnpackingTest, ABoxOnTheHudHandsItsItemIntoTheRoom) {
    AddScene("HudBox", R"([{"use": "rooms/Level", "children": [
        {"name": "Unpacking", "UnpackingStage": {}},
        {"use": "showcase/rooms/Corner", "children": [{"name": "Bag", "children": [{"use": "items/Teddy", "name": "teddy"}]}]},
        {"name": "Layer", "layer": "UI", "rect": {}, "Canvas": {}, "CanvasScaler": {}, "CanvasRaycaster": {}, "children": [
            {"name": "Button", "rect": {"anchor": "bottom left", "at": [100, 220], "size": [300, 420]},
             "BoxButton": {}, "RaycastTargetArea": {}, "GameplayTouchesBlocker": {}, "children": [
                {"use": "stages/Box", "at": [150, 60, -300], "turn": [-20, 25, -8], "scale": 100}]}]}]}])");
    StartLevel("HudBox");
    // The canvas needs its camera before the first tap, since touches on the button are found
    // through it.
    Named<engine::Canvas>("Layer").SetWorldCamera(&GameManager::Instance()->UiCamera());
    BoxButton& button = Named<BoxButton>("Button");
    button.InitWithContent(Named<engine::Transform>("Bag"));
    button.Box().InitBox();
    // The same three steps as for a box in the room, but the taps go to the button.
    for (int tap = 0; tap < 3; ++tap) {
        Fingers::Tap(button.Owner());
        Fingers::Wait(0.8f);
    }
    Fingers::Picture("stages/box 6 on the HUD");
    Stuff& teddy = Named<Stuff>("teddy");
    ASSERT_EQ(button.Box().LastShownStuff(), &teddy);

    // The drag starts on the button, not on the teddy, and must still take the item along.
    Fingers::Drag(Fingers::PlaceOf(button.Owner()), ItemCarrier::PixelOf({}));
    Fingers::Wait(0.5f);
    // The teddy has left the HUD for the room, and nothing of the box's scale of 100 stays with
    // it.
    EXPECT_EQ(teddy.GetTransform().Parent()->Name(), "floor");
    EXPECT_EQ(teddy.GetTransform().Scale(), teddy.DefaultScale());
    Fingers::Tap(button.Owner());
    EXPECT_TRUE(Fingers::WaitUntil([&] { return !button.Owner().IsActive(); }, 1));
}

}  // namespace
}  // namespace game
