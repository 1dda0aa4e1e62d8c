/*
 * Plays small levels to check what hints and skips cost: free ones are used up first, then a
 * ticket or a video watched to its end pays. The save passed at the start decides which case
 * applies, and the counters in Save() show afterwards what was charged. Several tests tap twice or
 * lift two fingers in one frame, since that is where a use could be charged double or for nothing.
 */
#include "engine/services/desktop/PhoneLog.h"
#include "play/hud/LessonTest.h"

namespace game {
namespace {

using engine::Fingers;

class HintAndSkipTest : public LessonTest {
protected:
    // The tutorials are saved as done, so that no hand or shade joins in. Two skips are free in
    // all: with 1 used the badge shows 1, and with 2 used the paid button takes its place.
    void StartPacking(int freeSkipsUsed) {
        Play("PackingLesson", "",
             R"(, "_tutorials": { "PackBoxCount": 2, "SkipTrashButton": false }, "FreeSkipsUsed": )" +
                 std::to_string(freeSkipsUsed));
    }
    static Stuff* HintedItem() {
        for (Stuff* stuff : Level::Current()->Owner().AllBelow<Stuff>())
            if (stuff->HintIsShownRightNow) return stuff;
        return nullptr;
    }
    // Assertions in here end only the helper, so callers wrap it in ASSERT_NO_FATAL_FAILURE to
    // stop as well.
    static void FollowHint() {
        ASSERT_TRUE(HintedItem());
        ASSERT_TRUE(HintedItem()->Debug_TrySnapToAnyValidPlace());
        Fingers::Wait(2);
        ASSERT_FALSE(HintedItem());
    }
    /// With two fingers that are lifted in the same frame, the one on `first` before the other.
    static void TapTogether(std::string_view first, std::string_view second) {
        // Both places are looked up before the first touch, so nothing that the touches change can
        // move or hide the second target.
        const std::array buttons{Fingers::PlaceOf(*Fingers::Find(first)), Fingers::PlaceOf(*Fingers::Find(second))};
        for (const int finger : {0, 1}) engine::DeviceInput::BeginTouch(finger, buttons.at(finger));
        Fingers::Wait(0.1f);
        // No frame passes between the two lifts, so the game gets both at once, in finger order.
        for (const int finger : {0, 1}) engine::DeviceInput::EndTouch(finger, buttons.at(finger));
        Fingers::Wait(0.1f);
    }
    // The outcome of the video is set before the tap that starts it; `false` stands for a player
    // who closes it early and earns nothing.
    static void Watch(std::string_view button, bool toTheEnd) {
        engine::DesktopAdverts::Current().AreWatched = toTheEnd;
        TapWhenReady(button);
        Fingers::Wait(2);
    }
};

TEST_F(HintAndSkipTest, TheFirstHintIsFreeAndLaterOnesCostATicketOrAWatchedVideo) {
    StartInLevel();
    Save().Set(Currency::Tickets, 1, "test");
    EXPECT_FALSE(Fingers::Find("Level/PaidHint"));
    TapWhenReady("Level/Hint");
    PictureAfter(1, "hint free");
    ASSERT_NO_FATAL_FAILURE(FollowHint());
    EXPECT_EQ(Save().Get(Currency::Tickets), 1);
    EXPECT_FALSE(Fingers::Find("Level/Hint"));

    TapWhenReady("PaidHint/Ticket");
    ASSERT_NO_FATAL_FAILURE(FollowHint());
    EXPECT_EQ(Save().Get(Currency::Tickets), 0);

    Watch("PaidHint/Video", false);
    EXPECT_FALSE(HintedItem());
    Watch("PaidHint/Video", true);
    EXPECT_TRUE(HintedItem());
    // Paid hints leave this count alone: one free hint was used, then one by ticket and one by
    // video.
    EXPECT_EQ(Save().FreeHintsUsed, 1);
}

TEST_F(HintAndSkipTest, TheLastFreeSkipIsCountedOnceAndThenAVideoIsAskedFor) {
    StartPacking(1);
    EXPECT_EQ(TextOf("Skip/Badge/Value"), "1");
    // The place is kept because the first tap may take the button away. The second tap still lands
    // there, and the count must go from 1 to 2, not to 3.
    const engine::Vector2 button = Fingers::PlaceOf(*Fingers::Find("Level/Skip"));
    for (int tap = 0; tap < 2; ++tap) Fingers::Tap(button);
    EXPECT_TRUE(SeesNoMore("Old/carton"));
    EXPECT_EQ(Save().FreeSkipsUsed, 2);

    Restart();
    StartPacking(2);
    EXPECT_FALSE(Fingers::Find("Level/Skip"));
    Watch("PaidSkip/Video", false);
    PictureAfter(0, "skip for a video");
    EXPECT_TRUE(Fingers::Find("junk/teddy"));
    Watch("PaidSkip/Video", true);
    EXPECT_TRUE(SeesNoMore("Old/carton"));
    EXPECT_THAT(engine::PhoneLog::Lines(), testing::Contains(testing::HasSubstr("ad_rewarded_skip_depacking_level")));
}

TEST_F(HintAndSkipTest, TwoFingersThatAreLiftedTogetherPayForOneSkip) {
    for (const bool isFree : {true, false}) {
        // Both cases end at 1: free skips used go from 0 to 1, or tickets from 2 to 1. A double
        // charge would give 2 or 0.
        StartPacking(isFree ? 0 : 2);
        Save().Set(Currency::Tickets, 2, "test");
        if (!isFree) Fingers::Find("Level/PaidSkip")->SetActive(false);  // as it comes back, it looks for tickets
        const char* path = isFree ? "Level/Skip" : "PaidSkip/Ticket";
        ASSERT_TRUE(Fingers::Sees(path));
        TapTogether(path, path);
        EXPECT_EQ(isFree ? Save().FreeSkipsUsed : Save().Get(Currency::Tickets), 1) << isFree;
        Restart();
    }
}

TEST_F(HintAndSkipTest, AHintThatIsTappedTogetherWithDoneIsPaidForOnlyIfItIsSeen) {
    // With the hint first, the ticket is spent and the hint shows. With Done first, the level is
    // over before the hint's turn, so the ticket stays.
    for (const bool isHintFirst : {false, true}) {
        StartInLevel("", R"(, "FreeHintsUsed": 1)");
        Save().Set(Currency::Tickets, 1, "test");
        ASSERT_TRUE(Fingers::Sees("Level/PaidHint"));
        Fingers::Find("Level/PaidHint")->SetActive(false);  // as it comes back, it looks for tickets
        ASSERT_TRUE(Fingers::Sees("PaidHint/Ticket"));
        ASSERT_TRUE(Fingers::Sees("Level/Complete"));
        Fingers::Wait(1);
        if (isHintFirst)
            TapTogether("PaidHint/Ticket", "Level/Complete");
        else
            TapTogether("Level/Complete", "PaidHint/Ticket");
        EXPECT_EQ(Save().Get(Currency::Tickets), isHintFirst ? 0 : 1);
        EXPECT_EQ(HintedItem() != nullptr, isHintFirst);
        Restart();
    }
}

}  // namespace
}  // namespace game
