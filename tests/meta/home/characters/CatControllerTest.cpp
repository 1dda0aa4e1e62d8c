/*
 * Checks that a cat's timed walk calls back exactly once or not at all, and that random picks of
 * clips and indexes seldom repeat. The fixture clones the cat from its resource, and the tests
 * drive it through engine steps.
 */
#include "meta/home/characters/CatController.h"

#include "engine/assets/Resources.h"
#include "meta/home/characters/AnimationStateSelectors.h"
#include "meta/home/characters/CatAnimations.h"
#include "support/ProgramTest.h"

#include <map>

namespace home {
namespace {

class CatControllerTest : public ProgramTest {
protected:
    CatController& cat =
        *engine::Clone(*engine::Resources::Load<engine::SceneObject>("home/characters/Cat")).Get<CatController>();
};

TEST_F(CatControllerTest, AWalkCallsBackUnlessTheCatStopsFirst) {
    int calls = 0;
    // The walk lasts one second. It must not have ended after 55 steps, but must have after 65.
    cat.SetState(CatController::State::Walk, 1, [&] { ++calls; });
    engine::Engine::Steps(55);
    EXPECT_EQ(calls, 0);
    engine::Engine::Steps(10);
    EXPECT_EQ(calls, 1);

    cat.Stay();
    cat.SetState(CatController::State::Walk, 1, [&] { ++calls; });
    // Switching the object off ends the walk for good. Switching it on again neither resumes it
    // nor calls back late, and the cat is idle.
    cat.Owner().SetActive(false);
    cat.Owner().SetActive(true);
    engine::Engine::Steps(120);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(cat.ActiveState(), CatController::State::Idle);
}

TEST_F(CatControllerTest, RandomPicksRarelyRepeat) {
    CatAnimations& animations = *cat.Owner().Below<CatAnimations>();
    // With no clips to choose from the result is an empty clip, even when repeats are to be
    // avoided.
    EXPECT_FALSE(animations.GetRandomAnimation({}, true));
    CatAnimations::Clip clip;
    // -1 lies outside the range of 1 to 3, so the first pick can't count as a repeat.
    int index = -1, repeatedClips = 0, repeatedIndexes = 0;
    std::map<int, int> counts;
    for (int pick = 0; pick < 600; ++pick) {
        const CatAnimations::Clip nextClip = animations.GetRandomAnimation(animations.Idle(), true);
        const int nextIndex = RandomAnimationStateSelector::GetRandomIndex(1, 3, index, true);
        // exchange stores the new clip and returns the one before it, so this compares two picks
        // in a row.
        repeatedClips += std::exchange(clip, nextClip) == nextClip;
        repeatedIndexes += std::exchange(index, nextIndex) == nextIndex;
        ++counts[index];
    }
    // Without avoidance a third would repeat.
    EXPECT_LT(repeatedClips, 15);
    EXPECT_LT(repeatedIndexes, 25);
    // The map is sorted by key, so this demands exactly 1, 2 and 3: both ends of the range belong
    // to it.
    EXPECT_THAT(counts, testing::ElementsAre(testing::Key(1), testing::Key(2), testing::Key(3)));
}

}  // namespace
}  // namespace home
