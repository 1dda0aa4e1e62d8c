/*
 * Plays the same small level again and again in one process and compares memory and object counts
 * after the third round with those after the last. Each round starts and ends on the home screen,
 * so two measurements are taken in the same situation. Whatever the first two rounds load and keep
 * is left out of the comparison.
 */
#include "engine/time/Clock.h"
#include "play/PlayTest.h"
#include "support/HomeSaves.h"

#include <malloc.h>
#include <sanitizer/allocator_interface.h>

#include <cstdlib>
#include <iostream>

namespace game {
namespace {

using engine::Fingers;

std::size_t AllocatedBytes() {
#if __has_feature(address_sanitizer)
    // The sanitizer puts its own allocator in place of malloc, so glibc's figures would miss what
    // the program allocates.
    return __sanitizer_get_current_allocated_bytes();
#else
    const struct mallinfo2 heap = mallinfo2();
    // glibc counts large blocks that it maps one by one apart from the rest, so both figures are
    // needed.
    return heap.uordblks + heap.hblkhd;
#endif
}

/// DWELLORY_SESSION_ROUNDS makes a longer run.
class LongSessionTest : public PlayTest {
protected:
    struct Usage {
        double Bytes = 0, Objects = 0;
    };

    // The base constructor has already started the engine off-screen, so another start has to
    // follow the change of display.
    LongSessionTest() {
        display = engine::Display::Headless;
        Restart();
        engine::Clock::Set(engine::Clock::UtcNow());
    }

    /// From the home through the city, a level and its result, and home again.
    static void PlayRound() {
        engine::Clock::Advance(engine::TimeSpan::FromHours(1));  // for the energy
        // A failed ASSERT only leaves the function it stands in, so each step is wrapped to end
        // the round as well.
        ASSERT_NO_FATAL_FAILURE(PlayFromHome());
        ASSERT_NO_FATAL_FAILURE(PlayFromCity());
        ASSERT_NO_FATAL_FAILURE(FinishLevel());
        ASSERT_NO_FATAL_FAILURE(CloseResult());
        // The result may close to the city or straight to the home. Only the city needs the tap
        // below.
        ASSERT_TRUE(
            Fingers::WaitUntil([] { return Fingers::Find("Buttons/GoHome") || Fingers::Find("Home/Play"); }, 20));
        if (Fingers::Find("Buttons/GoHome")) Tap("Buttons/GoHome");
        ASSERT_TRUE(SeesHome());
        Fingers::Wait(3);
    }

    // Bytes are read before the walk through the scenes, because the lists built by the walk take
    // memory themselves.
    static Usage Measure() {
        Usage usage{.Bytes = static_cast<double>(AllocatedBytes())};
        for (const engine::Scene* scene : engine::Scenes::AllWithPersistent())
            for (const engine::SceneObject* root : scene->Roots())
                usage.Objects += static_cast<double>(root->AllBelow<engine::Transform>(true).size());
        return usage;
    }
};

TEST_F(LongSessionTest, MemoryAndObjectsDoNotGrow) {
    // The same small level in every round, without offers, so that rounds can be compared.
    const char* config = R"({"_mainLevels": [{"_id": "ChildRoom", "_size": 1}], "_sortingLevels": [], "_vipLevels": [],
                             "_noAdsScreenLevels": [], "_vipStoreScreenLevels": []})";
    // Position 1 is just behind the opening brace. The inserted text ends in a comma, so the save
    // needs at least one more field after it.
    const std::string save = home::SaveBefore("").insert(1, R"("LevelNumber": 5, "_completedLevels": ["ChildRoom"], )");
    ASSERT_NO_FATAL_FAILURE(StartGame(config, save.c_str()));
    Save().ProposedEvents = {"winter_cabin"};
    TutorialsData& tutorials = Save().Tutorials();
    tutorials.TapToPin = tutorials.TapToStart = tutorials.TapToHome = false;
    const char* wanted = std::getenv("DWELLORY_SESSION_ROUNDS");
    // At least three rounds are needed: below that `third` stays zero and the comparisons fail.
    // Text that isn't a number gives 0 rounds.
    const int rounds = wanted ? std::atoi(wanted) : 8;
    Usage third, last;
    for (int round = 1; round <= rounds; ++round) {
        ASSERT_NO_FATAL_FAILURE(PlayRound()) << "round " << round;
        last = Measure();
        if (round == 3) third = last;
        std::cout << "round " << round << ": " << last.Bytes / 1e6 << " MB, " << last.Objects << " objects\n";
    }
    // With 100 MB after the third round, the last one has to stay below 105 MB.
    EXPECT_LT(last.Bytes, third.Bytes * 1.05);
    EXPECT_LT(last.Objects, third.Objects * 1.05);
    EXPECT_THAT(logged, testing::IsEmpty());
}

}  // namespace
}  // namespace game
