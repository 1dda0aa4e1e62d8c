/*
 * Four tests play the home's story in stretches, each on a game of its own, and each beginning at
 * the step where the one before it stops: the lamp, the kitchen tiles, the bathroom sink. Taps
 * come from PlayUntil, which asks its condition before each move, so a test can halt in the middle
 * of a scene and look at people, cars and zones. Film must come first, because it installs the
 * hook that takes the pictures and fills the set of tapped things that later checks read.
 */
#include "meta/home/actions/story/H02_PartnerArrival.h"
#include "meta/home/characters/CatController.h"
#include "play/home/StoryPlayer.h"

#include <set>

namespace home {
namespace {

using city::CustomerState;
using testing::IsEmpty;

class StoryTest : public StoryPlayer {
protected:
    /// Leaves numbered pictures of the chapter: every line, and the first of everything else that is tapped.
    void Film(std::string chapter) {
        _chapter = std::move(chapter);
        // Inserting tells whether the name is new, so one set both filters the pictures and
        // records what was tapped. The hook runs before the tap, while the thing is still on
        // screen.
        beforeTap = [this](const std::string& what) {
            if (seen.insert(what).second) Shot(what);
        };
    }
    void Shot(const std::string& what) {
        ++_shots;
        // The zero keeps the files in playing order when sorted by name: the seventh picture gets
        // "07", the tenth "10".
        Picture(_chapter + "/" + (_shots < 10 ? "0" : "") + std::to_string(_shots) + " " + what);
    }
    /// Plays until the condition holds, and takes a picture that much later.
    void ShotWhen(const std::string& what, const std::function<bool()>& isTrue, float delay) {
        // A failed assertion leaves only this helper, so the test that called it plays on without
        // this picture.
        ASSERT_TRUE(PlayUntil(isTrue)) << what;
        Wait(delay);
        Shot(what);
    }
    static std::function<bool()> PlayerIs(CustomerState state) {
        // People() goes through the home screen, which is absent during a level, so that is asked
        // first.
        return [state] { return HomeScreen::Find() && People().Player().ActiveState() == state; };
    }
    static std::function<bool()> PartnerIs(CustomerState state) {
        // There may be no partner yet, which counts as not being in the state. The home must be
        // open when this is asked.
        return [state] { return People().Partner() && People().Partner()->ActiveState() == state; };
    }

    std::set<std::string> seen;

private:
    std::string _chapter;
    int _shots = 0;
};

TEST_F(StoryTest, FromANewSaveToThePartnersHug) {
    Film("1 moving in");
    StartGame(Rich);
    Shot("car");
    ShotWhen("walking up", PlayerIs(CustomerState::Walk), 2);
    // The condition is asked before the next move, so this stops with the level still running. The
    // following ShotWhen is what skips it.
    ASSERT_TRUE(PlayUntil([] { return game::GameManager::Instance()->IsLevelRunning(); }));
    EXPECT_TRUE(seen.contains("story_arrival_5")) << "the first level follows her last line by itself";

    ShotWhen("unlocking", [] { return HomeScreen::Find() && Map().GetObject("h1-living/floor")->IsUnlocked(); }, 0.5f);
    ShotWhen("experience", [] { return Data().ExperiencePoints == 10; }, 0.5f);
    ASSERT_TRUE(PlayUntilStep("H02_PartnerArrival"));
    EXPECT_THAT(seen, testing::IsSupersetOf({"clearing", "stars", "play", "story_floor_1", "story_sofa_1"}));
    EXPECT_FALSE(People().PartnerBox().Owner().IsActive());
    // Read before the scene begins, to compare with where the box stands after the hug.
    const engine::Vector3 boxPlace = People().PartnerBox().Position();

    ShotWhen("taxi", [] { return People().Taxi().Owner().IsActive(); }, 3);
    EXPECT_TRUE(H02_PartnerArrival::IsInProgress());
    ShotWhen("carrying", PartnerIs(CustomerState::Carry_Walk), 2);
    ShotWhen("box", PartnerIs(CustomerState::Carry_Place), 0.8f);
    ShotWhen("hug", PlayerIs(CustomerState::Hugging), 1.2f);
    EXPECT_NEAR(Distance(People().Player().GetTransform().Position(), People().Partner()->GetTransform().Position()),
                2.04f, 0.2f);
    EXPECT_LT(Distance(People().PartnerBox().Position(), boxPlace), 0.3f) << "where it stands on later visits";
    ASSERT_TRUE(PlayUntilStep("h1-living/lamp"));
    EXPECT_EQ(Save().PartnerID, "leo");
    EXPECT_THAT(Data().CharacterPinsData.AvailablePins, IsEmpty());
    EXPECT_FALSE(H02_PartnerArrival::IsInProgress());
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(StoryTest, FromTheLampToTheCat) {
    Film("2 living room");
    StartBefore("h1-living/lamp");
    ShotWhen("van", [] { return People().DeliveryCar().Owner().IsActive(); }, 4);
    // Forgetting the name lets the next purchase be pictured too, even if one was filmed already.
    seen.erase("shop");
    ShotWhen("cat runs home", [] { return Map().GetObject("h1-living/cat")->IsComplete(); }, 1.5f);
    // Stops while this line is still in the bubble, so the cat and the van are checked at that
    // moment of the scene.
    ASSERT_TRUE(PlayUntil([] { return Line() == "story_cat_2"; }));
    EXPECT_GT(engine::FindFirst<CatController>()->GetTransform().Position().z, 0) << "the cat is in the house";
    EXPECT_FALSE(People().DeliveryCar().Owner().IsActive());

    ShotWhen("kitchen opens", [] { return Map().GetZoneByID("h1-kitchen")->IsActive(); }, 0.2f);
    ASSERT_TRUE(PlayUntilStep("h1-kitchen/tiles"));
    EXPECT_FALSE(Map().GetZoneByID("h1-bath")->IsActive());
    EXPECT_THAT(Data().CharacterPinsData.AvailablePins, IsEmpty());
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(StoryTest, ThroughTheKitchenAndTheBathroom) {
    Film("3 kitchen and bathroom");
    StartBefore("h1-kitchen/tiles");
    ASSERT_TRUE(PlayUntilStep("h1-bath/sink"));
    EXPECT_THAT(seen, testing::IsSupersetOf({"story_stove_3", "story_bath_2", "story_tub_1"}));
    EXPECT_EQ(Fingers::Find("LevelBar/Badge/Level")->Get<engine::Text>()->Value(), "3");
    EXPECT_THAT(logged, IsEmpty());
}

TEST_F(StoryTest, FromTheBabysRoomToTheFinishedHouse) {
    Film("4 baby's room");
    StartBefore("h1-bath/sink");
    ASSERT_TRUE(PlayUntilStep(""));
    EXPECT_THAT(seen, testing::IsSupersetOf({"story_baby_3", "story_car_2"}));
    EXPECT_EQ(Data().ExperiencePoints, 180);
    Wait(2);
    Shot("finished");
    ASSERT_TRUE(Fingers::Find("LevelBar/ComingSoon"));
    Fingers::Tap(*Fingers::Find("LevelBar/ComingSoon"));
    EXPECT_TRUE(Fingers::Find("Home/Toast"));
    EXPECT_THAT(logged, IsEmpty());
}

}  // namespace
}  // namespace home
