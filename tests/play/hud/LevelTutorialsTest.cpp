/*
 * Follows the lessons for packing, skipping, unpacking, sorting and changing rooms, by checking
 * which hand is on screen after each action of the player. What the save says about earlier
 * lessons decides which of them appear. Items are mostly put in place by debug calls, while boxes,
 * drawers and buttons are really tapped, with waits in between that give the lessons time to
 * react.
 */
#include "engine/ui/Image.h"
#include "game/core/data/GameSettings.h"
#include "game/level/items/input/RoomCamera.h"
#include "game/level/stages/packing/PackBox.h"
#include "game/level/stages/room/Door.h"
#include "game/level/stages/room/Room.h"
#include "play/ItemCarrier.h"
#include "play/hud/LessonTest.h"

namespace game {
namespace {

using engine::Fingers;

class LevelTutorialsTest : public LessonTest {
protected:
    // The still hand asks for a tap and the sliding one for a drag. The tests read the lesson's
    // current stage from which of them is there.
    static bool Taps() { return Fingers::Find("Tutorials/Hand"); }
    static bool Slides() { return Fingers::Find("Tutorials/SlidingHand"); }
    static void Pack(std::string_view item) {
        ASSERT_TRUE(The<Stuff>(item).Debug_TryPackToTheBox(The<PackBox>("Old/carton")));
        Fingers::Wait(2);
    }
    static void Place(std::string_view item) {
        ASSERT_TRUE(The<Stuff>(item).Debug_TrySnapToAnyValidPlace());
        Fingers::Wait(0.5f);
    }
};

TEST_F(LevelTutorialsTest, PackingIsTaughtUntilItWasFinishedTwice) {
    // One finished packing is saved, so this level is the second and last one with the lesson.
    Play("PackingLesson", "", R"(, "_tutorials": { "PackBoxCount": 1, "SkipTrashButton": false })");
    ASSERT_TRUE(Slides());
    // The hand fades in, so the picture waits until it is fully opaque.
    ASSERT_TRUE(Fingers::WaitUntil([] { return The<engine::Image>("Tutorials/SlidingHand").Alpha() == 1; }));
    PictureAfter(0.1f, "tutorial packing");
    Pack("junk/teddy");
    // After the teddy the hint moves on to the radio and the count stays at 1. It becomes 2 with
    // the radio, and the hand goes.
    EXPECT_TRUE(Slides() && The<Stuff>("junk/radio").HintIsShownRightNow);
    EXPECT_EQ(Save().Tutorials().PackBoxCount, 1);
    Pack("junk/radio");
    EXPECT_FALSE(Slides());
    EXPECT_EQ(Save().Tutorials().PackBoxCount, 2);

    Restart();
    Play("PackingLesson", "", R"(, "_tutorials": { "PackBoxCount": 2 })");
    EXPECT_FALSE(Slides() || Fingers::Find("Old/Lesson"));
}

TEST_F(LevelTutorialsTest, TheSkipButtonIsPointedOutAfterTheFirstPackedItem) {
    // A count of 2 keeps the packing lesson away, and leaving out `SkipTrashButton` leaves the
    // skip lesson still to come.
    Play("PackingLesson", "", R"(, "_tutorials": { "PackBoxCount": 2 })");
    Pack("junk/vase");
    ASSERT_TRUE(Taps() && Fingers::Find("Tutorials/Shade"));
    PictureAfter(0, "tutorial skip");
    // The shape changes while the hand is already shown, so the hand has to follow the button to
    // its new place.
    engine::Screen::SetSize(1920, 1080);
    Fingers::Wait(0.1f);
    const engine::Vector2 hand = Fingers::PlaceOf(*Fingers::Find("Tutorials/Hand"));
    EXPECT_LT(Distance(hand, Fingers::PlaceOf(*Fingers::Find("Level/Skip"))), 200) << "the window has another shape";
    TapWhenReady("Level/Skip");
    EXPECT_TRUE(SeesNoMore("Tutorials/Shade"));
    EXPECT_FALSE(Save().Tutorials().SkipTrashButton);
}

TEST_F(LevelTutorialsTest, TheSkipTutorialGoesWithItsButton) {
    Play("PackingLesson", "", R"(, "_tutorials": { "PackBoxCount": 2 })");
    Pack("junk/vase");
    ASSERT_TRUE(Fingers::Find("Tutorials/Shade"));
    // Switched off with the lesson on screen: the shade must go along with the button, and packing
    // by hand must still work afterwards.
    GameSettings::Instance().EnableSkipTrashStage = false;  // remote config may arrive at any time
    ASSERT_TRUE(SeesNoMore("Tutorials/Shade"));
    EXPECT_TRUE(ItemCarrier::CarryTo(The<Stuff>("junk/radio"), The<PackBox>("Old/carton")));
}

TEST_F(LevelTutorialsTest, UnpackingIsTaughtFromTheBoxToTheDrawer) {
    Play("UnpackingLesson");
    ASSERT_TRUE(Taps());
    PictureAfter(0, "tutorial box");
    TapInRoom("Boxes/carton", 1);
    EXPECT_FALSE(Taps());
    // The tap hides the hand, and TapInRoom has already waited 1.5 seconds. One more second makes
    // 2.5 without a tap, and the hand is back.
    Fingers::Wait(1);
    EXPECT_TRUE(Taps()) << "the player has stopped tapping";
    TapInRoom("Boxes/carton", 1);
    // The third tap turns the lesson from tapping to dragging. The shorter wait looks at it 0.9
    // seconds after that tap.
    TapInRoom("Boxes/carton", 1, 0.9f);
    ASSERT_TRUE(Slides() && !Taps());
    PictureAfter(0, "tutorial first item");
    Place("Content/teapot");
    EXPECT_FALSE(Slides() || Taps());

    TapInRoom("Boxes/carton", 1);
    EXPECT_TRUE(Taps() && The<Stuff>("Content/mug").HintIsShownRightNow);
    PictureAfter(0, "tutorial drawer");
    TapInRoom("Table/Drawer", 0.2f);
    EXPECT_FALSE(Taps());
}

TEST_F(LevelTutorialsTest, SortingTutorialsFollowEachOther) {
    Play("SortingLesson");
    ASSERT_TRUE(Fingers::Sees("SortingTutorial/Line"));
    Fingers::Wait(1);
    Fingers::Back();
    ASSERT_TRUE(Fingers::WaitUntil(Slides));
    PictureAfter(0.5f, "tutorial sorting drag");
    Place("honey");
    ASSERT_TRUE(Taps() && !Slides());
    PictureAfter(0, "tutorial sorting drawer");

    // While the lesson points at the table's drawer, the desk's stays shut. Once the table's has
    // been tapped, the same tap on the desk opens it.
    TapInRoom("Desk/Drawer", 0.2f);
    EXPECT_FALSE(The<Door>("Desk/Drawer").IsOpen());
    TapInRoom("Table/Drawer", 0.2f);
    EXPECT_FALSE(Taps());
    TapInRoom("Desk/Drawer", 0.2f);
    EXPECT_TRUE(The<Door>("Desk/Drawer").IsOpen());
}

TEST_F(LevelTutorialsTest, TheFirstRoomButtonVisitsEveryRoomAndWarnsOfMistakes) {
    Play("UnpackingLesson");
    for (int tap = 0; tap < 3; ++tap) TapInRoom("Boxes/carton", 1);
    Stuff& teapot = The<Stuff>("Content/teapot");
    // Kept for two uses: zooming must not shift the button, and the loop below taps this same
    // point for every room.
    const engine::Vector2 slot = Fingers::PlaceOf(*Fingers::Find("RoomButtons/Second"));
    Level::Current()->RoomCamera()->ZoomWithAnimation(7, 0.1f);
    Fingers::Wait(0.3f);
    EXPECT_LT(Distance(slot, Fingers::PlaceOf(*Fingers::Find("RoomButtons/Second"))), 1) << "zooming moves no button";

    teapot.ShowAsInvalid();
    for (const std::string room : {"Bedroom", "Bathroom", "Kitchen"}) {
        Fingers::Tap(slot);
        Fingers::Wait(0.3f);
        EXPECT_EQ(Level::Current()->ActiveRoom()->RoomID(), room);
        // The warning is checked from the bathroom only, where it belongs on the first button and
        // not on the second.
        if (room != "Bathroom") continue;
        EXPECT_TRUE(Fingers::Find("First/Warning") && !Fingers::Find("Second/Warning"));
        PictureAfter(0, "room buttons");
    }
    teapot.ShowAsValid();
    EXPECT_TRUE(SeesNoMore("First/Warning"));
}

}  // namespace
}  // namespace game
