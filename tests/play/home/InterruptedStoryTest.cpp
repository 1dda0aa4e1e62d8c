/*
 * Breaks off the story at awkward moments, by killing the game or by leaving the home, and checks
 * that it picks up again without losing or charging anything twice. PlayInterrupted does this
 * systematically: it plays on until the save or the screen shows a new state, interrupts there,
 * and repeats until the wanted step is reached, then reckons up gems and stars. The chapters run
 * it over three stretches of the story in both ways. The remaining tests aim at single gaps, such
 * as a purchase saved before its scene has ended, or start from settings and saves with entries
 * that the game doesn't know.
 */
#include "engine/data/Records.h"
#include "meta/home/actions/story/H02_PartnerArrival.h"
#include "meta/home/actions/story/H02_R01_OpenZone.h"
#include "play/home/StoryPlayer.h"

namespace home {
namespace {

using game::Currency;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

/// How a visit ends against the script's will.
enum class Interruption { Killed, Left };

class InterruptedStoryTest : public StoryPlayer {
protected:
    // The base class has already been constructed when the display is changed, so the restart has
    // to follow for the setting to count. Nothing in these tests takes a picture, and they start
    // the game many times.
    InterruptedStoryTest() {
        display = engine::Display::Headless;
        Restart();
    }

    void Interrupt(Interruption how) {
        if (how == Interruption::Killed) return KillAndRestart();
        // The reference tells this home from the next one. Find alone could return the old screen
        // while it is still closing, and the wait would end too early.
        const engine::Ref<HomeScreen> home = HomeScreen::Find();
        for (ui::BaseUIScreen* screen : ui::UIScreenLayout::Screens()) screen->Close();
        ASSERT_TRUE(PlayUntil([&] { return !home && HomeScreen::Find(); }));
    }

    /// Plays from one step to another, and interrupts the visit at every moment at which the save or the screen shows
    /// something that it has not shown before. In the end each object must have been paid for exactly once.
    void PlayInterrupted(Interruption how, const std::string& from, const std::string& to) {
        StartBefore(from);
        // A copy, because the prices are needed at the end, after the game they came from may have
        // been restarted many times.
        const HomeSettings settings = *HomeUtils::GetCurrentHomeSettings();
        const int first = Data().ProgressionStepIndex;
        // The starting state counts as seen, so the first interruption comes with the first
        // change.
        std::set<std::string> moments{Moment()};
        const auto isDone = [&] { return IsSettled() && CurrentStep() == to; };
        while (!isDone()) {
            // A state already in the set is played through. When an interruption throws the story
            // back to an earlier state, it therefore isn't interrupted there again, and the loop
            // moves forward. Without a home on screen there is no state to compare.
            ASSERT_TRUE(PlayUntil([&] { return isDone() || (HomeScreen::Find() && !moments.contains(Moment())); }))
                << "stuck at " << Moment();
            moments.insert(Moment());
            // A failed assertion inside Interrupt would merely return from it; the macro makes it
            // end this loop as well. Once the goal is reached the game is left alone, so that the
            // checks below see it undisturbed.
            if (!isDone()) ASSERT_NO_FATAL_FAILURE(Interrupt(how));
        }
        // Guards against a run in which hardly anything was interrupted and which would prove
        // nothing.
        EXPECT_GE(moments.size(), 5u);

        // The amounts that a new game in these tests starts with. An object with a base price of
        // 10 and a pin price of 1 should leave 4990 and 99; paid for twice, it would leave 4980 or
        // 98.
        int gems = 5000, stars = 100;
        for (int index = first; index < Data().ProgressionStepIndex; ++index) {
            const std::string& id = settings.Progression[static_cast<std::size_t>(index)].ObjectId;
            // Steps without an object are scenes and cost nothing.
            if (id.empty()) continue;
            EXPECT_TRUE(Map().GetObject(id)->IsComplete()) << id;
            gems -= settings.GetMapObjectPrices(index)[0];
            // An object without a button has no pin to unlock, so no star was spent on it.
            if (Map().GetObject(id)->ButtonAnchor()) stars -= settings.GetPinUnlockPrice(index);
        }
        EXPECT_EQ(Save().Get(Currency::Gems), gems);
        EXPECT_EQ(Save().Get(Currency::Stars), stars);
        EXPECT_THAT(Data().CharacterPinsData.AvailablePins, IsEmpty());
        EXPECT_FALSE(H02_PartnerArrival::IsInProgress());
        EXPECT_THAT(logged, IsEmpty());
    }

private:
    // Boils the situation down to a string: the saved home data, the partner, whether somebody is
    // talking, and which of five objects are on screen. The words spoken aren't part of it, so
    // going from one line of a talk to the next doesn't by itself count as a new moment.
    static std::string Moment() {
        std::string moment = engine::WriteJson(engine::WriteRecord(Save())["_homeData"]) + Save().PartnerID;
        moment += Line().empty() ? "" : " talking";
        for (const char* path : {"Item-0", "RepairPanel/Safe/Window", "ChoosePartner", "Taxi", "DeliveryCar"})
            if (Fingers::Find(path)) moment += path;
        return moment;
    }
};

struct Chapter {
    const char* Name;
    Interruption How;
    const char *From, *To;

    // PrintToStringParamName names the tests by what this prints, so the names must be unique and
    // consist of letters, digits and underscores.
    friend void PrintTo(const Chapter& chapter, std::ostream* out) { *out << chapter.Name; }
};
class InterruptedChapterTest : public InterruptedStoryTest, public testing::WithParamInterface<Chapter> {};

TEST_P(InterruptedChapterTest, NothingIsLostOrPaidTwiceAndTheStoryGoesOn) {
    PlayInterrupted(GetParam().How, GetParam().From, GetParam().To);
}

// The same three stretches for each kind of interruption. Any step of the story can serve as From
// or To, as long as To comes later.
INSTANTIATE_TEST_SUITE_P(
    Story, InterruptedChapterTest,
    testing::Values(Chapter{"KilledWithThePartner", Interruption::Killed, "H02_PartnerPinProposal", "h1-living/lamp"},
                    Chapter{"KilledInRepairAndShop", Interruption::Killed, "h1-living/lamp", "h1-living/shelf"},
                    Chapter{"KilledWithTheCat", Interruption::Killed, "H02_CatPinProposal", "h1-kitchen/tiles"},
                    Chapter{"LeftWithThePartner", Interruption::Left, "H02_PartnerPinProposal", "h1-living/lamp"},
                    Chapter{"LeftInRepairAndShop", Interruption::Left, "h1-living/lamp", "h1-living/shelf"},
                    Chapter{"LeftWithTheCat", Interruption::Left, "H02_CatPinProposal", "h1-kitchen/tiles"}),
    testing::PrintToStringParamName());

TEST_F(InterruptedStoryTest, TheArrivalPlaysAgainUntilItHasEndedOnce) {
    StartGame(Rich);
    // Killed in the middle of the talk, the scene has not been recorded as complete, so it must be
    // in progress again after the start.
    ASSERT_TRUE(PlayUntil([] { return Line() == "story_arrival_3"; }));
    KillAndRestart();
    EXPECT_TRUE(H02_R01_OpenZone::IsInProgress());

    ASSERT_TRUE(PlayUntil([] { return Data().IsActionScriptComplete("open-zone-h1-living"); }));
    // Makes sure that the gap was hit: the script is recorded as complete, but the zone it opens
    // isn't active yet. The next start has to open the zone from the record alone, without playing
    // the scene again.
    ASSERT_FALSE(Map().GetZoneByID("h1-living")->IsActive());
    KillAndRestart();
    EXPECT_FALSE(H02_R01_OpenZone::IsInProgress());
    EXPECT_TRUE(Map().GetZoneByID("h1-living")->IsActive());
}

TEST_F(InterruptedStoryTest, AfterACrashRightAfterPayingForTheCatNoSecondOneIsOffered) {
    StartBefore("H02_CatPinProposal");
    // Stops as soon as the cat counts as complete, before the rest of its scene can tidy up the
    // pin that offered it.
    ASSERT_TRUE(PlayUntil([] { return Map().GetObject("h1-living/cat")->IsComplete(); }));
    Restart();  // only the purchase itself has written the file
    StartGame(Rich);
    EXPECT_THAT(Data().CharacterPinsData.AvailablePins, IsEmpty());
    EXPECT_TRUE(PlayUntilStep("h1-kitchen/tiles"));
}

TEST_F(InterruptedStoryTest, LeavingTheShopWithoutACatLeadsBackIntoTheHouse) {
    StartBefore("H02_CatPinProposal");
    ASSERT_TRUE(PlayUntil([] { return Fingers::Find("Item-0/Face/Buy"); }));
    Wait(1);
    EXPECT_GT(Fingers::Find("Cat/0/CatBowls")->GetTransform().Position().z, 0);
    // Leaves the shop without buying. The scene must put player and partner back at z > 0, which
    // is inside the house, and offer the cat's pin again.
    Fingers::Back();
    ASSERT_TRUE(WaitUntil(IsSettled));
    EXPECT_GT(People().Player().GetTransform().Position().z, 0);
    EXPECT_GT(People().Partner()->GetTransform().Position().z, 0);
    EXPECT_TRUE(Fingers::Find("CatPin/Content"));
}

TEST_F(InterruptedStoryTest, StepsFromNewerSettingsArePassedOver) {
    // Of the four steps the first two name an action and an object that don't exist here. Each is
    // skipped with one line in the log, so the story comes to rest at the third, and the sofa
    // follows.
    StartGame(R"({"_homeSettings": [{"_id": "home-02", "_sceneName": "HomeScreen",
        "_mapObjectPrices": [10], "_pinUnlockPrices": [1],
        "_mainMapZones": [{"_zoneId": "h1-living", "_openZoneActionId": "R01_OpenZone"}],
        "_progression": [{"_actionId": "H03_Garden"}, {"_objectId": "h1-living/piano"},
                         {"_actionId": "H02_R01_WaitForFirstLevelComplete"}, {"_objectId": "h1-living/sofa"}]}]})");
    ASSERT_TRUE(PlayUntilStep("H02_R01_WaitForFirstLevelComplete"));
    EXPECT_THAT(logged, ElementsAre(HasSubstr("skipped"), HasSubstr("skipped")));

    Fingers::Wait(0.5f);
    // This step is waiting for a finished level, so one has to be played before the sofa's turn
    // comes.
    Fingers::Tap(*Fingers::Find("Home/Play"));
    EXPECT_TRUE(PlayUntilStep("h1-living/sofa")) << "one level later";
}

TEST_F(InterruptedStoryTest, AnOddRecordLoadsAndKeepsWhatThisBuildDoesNotKnow) {
    std::string save = SaveBefore("H02_PartnerArrival");
    // The text to be replaced must occur in the save: otherwise find returns npos and replace
    // throws.
    const auto replace = [&](const std::string& from, const std::string& to) {
        save.replace(save.find(from), from.size(), to);
    };
    replace(R"("_zonesData")",
            R"("ProgressionStepIndex": -4, "CharacterPinsData": {"_availablePins": [7, 1]}, "_zonesData")");
    replace(R"("_objectsData": {)", R"("_objectsData": {"h9-attic/chest": {"SelectedSkinId": "h9-attic/chest/1"},)");
    replace(R"("StoryProgressionValue": 1)", R"("StoryProgressionValue": -3)");
    // Written in the binary form of the save file and loaded through the main scene, so the record
    // takes the same way as one found at an ordinary start.
    engine::Files::WriteAll(folder + "/gamesave.json", engine::WriteBinaryJson(engine::ReadJson(save)));
    engine::Content::LoadScene("Main");
    ASSERT_TRUE(game::WaitForStart());

    ASSERT_TRUE(PlayUntilStep("h1-living/lamp")) << "the unknown pin does not hold up the partner's";
    // Of the pins 7 and 1 the story has used up 1. The unknown 7 stays in the list, as does the
    // object from the attic, so neither is lost when this game saves.
    EXPECT_THAT(Data().CharacterPinsData.AvailablePins, ElementsAre(CharacterPinType{7}));
    EXPECT_TRUE(Data().GetObjectData("h9-attic/chest"));
    EXPECT_THAT(logged, testing::Each(HasSubstr("character pin type 7")));
}

TEST_F(InterruptedStoryTest, WithoutPartnersToChooseFromTheSceneEndsAndThePinReturns) {
    StartBefore("H02_PartnerPinProposal", R"({"_partnerIds": []})");
    // With nobody to choose from, the scene reports the problem in the log, which serves here as
    // the sign that it has got that far.
    ASSERT_TRUE(PlayUntil([&] { return !logged.empty(); }));
    ASSERT_TRUE(WaitUntil(IsSettled));
    EXPECT_TRUE(Fingers::Find("PartnerPin"));
    EXPECT_FALSE(H02_PartnerArrival::IsInProgress());
}

}  // namespace
}  // namespace home
