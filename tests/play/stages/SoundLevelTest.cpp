/*
 * Plays whole levels under odd settings, damaged records, random touches and faulty scenes, and
 * checks that they can still be finished or are counted correctly. A test starts a level with a
 * fragment of JSON settings, tampers with the record or the input, may call Resume to start again
 * from the record, and lets LevelPlayer do the work of the stages. The outcome is then read from
 * the stars, the stage name, the record and the logged lines. The fixture switches graphics off
 * before a level starts.
 */
#include "play/stages/LevelPlayTest.h"

#include <functional>
#include <random>

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

/// Whatever the settings, the save or the player do to a level, it can be finished.
class SoundLevelTest : public LevelPlayTest {
protected:
    SoundLevelTest() { WithoutGraphics(); }
};

// Settings holds JSON members and ends in a comma, so that more can follow it. FirstStage is the
// stage expected right after the start.
struct Exclusion {
    const char *Name, *Settings, *FirstStage;
};

class ExclusionTest : public SoundLevelTest, public testing::WithParamInterface<Exclusion> {};

TEST_P(ExclusionTest, LeavesALevelWorthThreeStars) {
    StartLevel("DemoLevel", GetParam().Settings);
    EXPECT_EQ(StageName(), GetParam().FirstStage);
    // The record lists all four stages even when the level starts later, so an index means the
    // same stage under any of these settings: unpacking is 3 also where it is the only one played.
    EXPECT_THAT(Record().LevelStages, ElementsAre("packing", "floor_walls", "furniture", "unpacking"));
    LevelPlayer{}.PlayLevel();
    EXPECT_EQ(Stars(), 3);
}
// The lambda turns Name into the end of the test's name, so each Name must be unique and made of
// letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(
    , ExclusionTest,
    testing::Values(
        Exclusion{"EmptiedBoxes", R"("_excludedStuff": ["DemoLevel/old teddy", "DemoLevel/teapot", "DemoLevel/mug"],)",
                  "packing"},
        Exclusion{"Boxes",
                  R"("_excludedBoxes": ["DemoLevel/table crate", "DemoLevel/kitchen box"], "_disablePremiumBoxes": true,
                     "_disablePackingStage": true,)",
                  "floor_walls"},
        Exclusion{"AllButUnpacking", R"("_onlyUnpackingMode": true, "_reorderVariants": ["DemoLevel/box/table:112"],)",
                  "unpacking"}),
    [](const auto& exclusion) { return exclusion.param.Name; });

TEST_F(SoundLevelTest, ASkippedStageKeepsItsNumberAndAllSkippedEndsTheLevel) {
    StartLevel("DemoLevel", R"("_disablePackingStage": true,)");
    // Numbers count from one and include skipped stages: floor_walls is the first stage played
    // here, yet it is reported as 2.
    EXPECT_EQ(Reported(R"("floor_walls", 2)"), 1) << testing::PrintToString(engine::PhoneLog::Lines());
    Resume(
        R"("_excludedStages": ["DemoLevel/packing", "DemoLevel/floor_walls", "DemoLevel/furniture", "DemoLevel/unpacking"],)");
    // With every stage excluded there is nothing to play, and the level ends at once with the
    // lowest reward.
    EXPECT_EQ(Stars(), 1);
}

TEST_F(SoundLevelTest, ADamagedRecordLeavesALevelThatCanBeFinished) {
    StartLevel("DemoLevel");
    Record().ActiveStageIndex = -1;
    Resume();
    EXPECT_EQ(StageName(), "packing");

    // Index 3 is unpacking. The values below stay in the record while the level resumes there, so
    // the stages before it can't repair them by being played.
    Record().ActiveStageIndex = 3;
    Record().Customizables["table crate"].variantIndex = 7;
    Record().Customizables["Level/Room/Finishes/Flooring"].variantIndex = -5;
    Record().Boxes["kitchen box"].worldPos = {900, 0, 0};
    Resume();
    ASSERT_EQ(StageName(), "unpacking");
    LevelPlayer{}.PlayLevel();
    EXPECT_EQ(Stars(), 3);
}

TEST_F(SoundLevelTest, ARestartDuringTheEndingCompletesNothing) {
    StartLevel("DemoLevel", R"("_onlyUnpackingMode": true,)");
    LevelPlayer{}.DoStageWork();
    LevelPlayer::TapButton("Level/Complete");
    // The restart falls into the ending, 0.8 seconds after the tap. The long wait after it gives a
    // leftover step of the old ending time to do harm.
    Fingers::Wait(0.8f);
    GameManager::Instance()->RestartLevel();
    Fingers::Wait(4);
    EXPECT_FALSE(Save().IsCompletedLevel("DemoLevel"));
    EXPECT_EQ(Record().ActiveStageIndex, 3);
    EXPECT_THAT(Record().Stuff, testing::IsEmpty());
}

TEST_F(SoundLevelTest, WildFingersAndRestartsInEveryStageBreakNothing) {
    // The fixed seed repeats the same moves in each run, so that a failure can be reproduced.
    std::mt19937 dice(3);
    const auto somewhere = [&dice] {
        const auto between = [&dice](float from, float to) { return std::uniform_real_distribution(from, to)(dice); };
        // The points are drawn in the space of the room and then projected, which keeps the
        // touches around the room instead of spreading them over the screen.
        return ItemCarrier::PixelOf({between(-2, 3.5f), between(0, 1.5f), between(-3, 1)});
    };
    StartLevel("DemoLevel");
    for (const char* stage : {"packing", "floor_walls", "furniture", "unpacking"}) {
        ASSERT_NO_FATAL_FAILURE(LevelPlayer{}.PlayUpTo(stage));
        for (int move = 0; move < 50; ++move) {
            const engine::Vector2 point = somewhere();
            // The remainder picks the move: 0 drags, 1 taps once, 2 taps twice at the same point.
            // Fifty moves make 17 drags, 17 single taps and 16 double taps.
            if (move % 3 == 0) Fingers::Drag(point, somewhere(), 0.05f);
            for (int tap = 0; tap < move % 3; ++tap) Fingers::Tap(point);
        }
        Resume();
    }
    LevelPlayer{}.PlayLevel();
    // Wild moves may cost stars, so only finishing is required.
    EXPECT_GE(Stars(), 1);
}

TEST_F(SoundLevelTest, MistakesOfTheContentAreOneLineEachAndHoldNothingUp) {
    AddScene("Faulty", R"([{"use": "rooms/Level", "children": [
        {"name": "1", "PackingStage": {"contentNodes": ["Corner/Old"]}},
        {"name": "2", "FloorWallsStage": {"contentNodes": ["Corner/Finishes"]}},
        {"name": "3", "RedecorFurnitureStage": {"contentNodes": ["Corner/Redecor"]}},
        {"name": "4", "FurnitureStage": {"contentNodes": ["Corner/New"]}},
        {"name": "5", "UnpackingStage": {"contentNodes": ["Corner/Boxes"]}},
        {"use": "showcase/rooms/Corner", "children": [
            {"name": "Old", "children": [{"name": "ghost", "RemovableFurniture": {}}]},
            {"name": "Finishes", "children": [{"name": "bare", "CustomizableObject": {}}]},
            {"name": "Redecor", "RedecorCustomizableObject": {}, "children": [{"use": "hud/Pin"}]},
            {"name": "New", "children": [{"use": "stages/Crate", "name": "hollow"}]},
            {"name": "Boxes", "children": [{"use": "stages/Box", "name": "knot", "Box": {"lockBox": "."}, "children": [
                {"name": "Content", "children": [{"use": "items/Mug", "Stuff": {"Quality_AllowFloor": true}}]}]}]}]}]}])");
    StartLevel("Faulty");
    // The exchange also empties the log. The match wants exactly one line for each of the four
    // mistakes, in the order of their stages; the redecor stage adds none.
    EXPECT_THAT(std::exchange(logged, {}),
                ElementsAre(HasSubstr("ghost"), HasSubstr("bare"), HasSubstr("hollow"), HasSubstr("knot")));
    LevelPlayer player;
    player.PlayUpTo("redecor_furniture_stage");
    Fingers::Wait(1.2f);
    ASSERT_TRUE(ItemCarrier::Tap(engine::FindFirst<Pin>()->Owner()));
    player.PlayLevel();
    EXPECT_EQ(Stars(), 3);
}

TEST_F(SoundLevelTest, MergedPremiumBoxesKeepAllItemsAndTheirPaths) {
    AddScene("Gifts", R"([{"use": "rooms/Level", "children": [{"use": "showcase/rooms/Corner", "children": [
        {"name": "Unpacking", "UnpackingStage": {}, "children": [
            {"use": "stages/PremiumBox", "name": "a", "children": [{"name": "Content", "children": [{"use": "items/Mug"}]}]},
            {"use": "stages/PremiumBox", "name": "b", "children": [{"name": "Content", "children": [{"use": "items/Mug"}]}]},
            {"use": "stages/PremiumBox", "name": "c", "children": [{"name": "Content", "children": [{"use": "items/Mug"}]}]}]}]}]}])");
    StartLevel("Gifts", R"("_mergePremiumBoxes": true,)");
    EXPECT_EQ(Named<Box>("a").CurrentStuffCount(), 3);
    EXPECT_FALSE(Named<Box>("b").Owner().IsActive());
    // Nothing has been unpacked yet, but items in premium boxes don't count towards the progress,
    // so it is already full.
    EXPECT_EQ(Progress(), 1);
}

}  // namespace
}  // namespace game
