/*
 * Checks how routines run side by side and how exceptions pass through nested ones. Small
 * coroutines count their own steps through a pointer, and FramesOf drives a routine by hand and
 * counts the frames, so no engine has to run.
 */
#include "meta/home/actions/RoutineExecutor.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace home {
namespace {

using engine::Routine;

// The coroutine keeps only the pointer, so the counter has to live until the routine has ended.
Routine Walk(int frames, int* steps) {
    for (; *steps < frames; ++*steps) co_yield engine::NextFrame{};
}
Routine WalkAndRest(int frames, int* steps) {
    co_yield Walk(frames, steps);
    co_yield engine::Seconds{5};
}
Routine Fail() {
    co_yield engine::NextFrame{};
    throw std::runtime_error("failed");
}
Routine Catch(bool* hasCaught) {
    try {
        co_yield Fail();
    } catch (const std::runtime_error&) {
        *hasCaught = true;
    }
}
// Advance returns true while there is more to do, so a routine that ends at its first call takes 0
// frames.
int FramesOf(Routine routine) {
    int frames = 0;
    while (routine.Advance()) ++frames;
    return frames;
}

TEST(RoutineExecutorTest, SideBySideAWalkTakesItsTimeAndATimedWaitOneFrame) {
    // The longest routine sets the time: 20 steps and the 3 extra frames make 23. The empty
    // routine adds nothing.
    int slow = 0, quick = 0;
    // Entering the inner routine, leaving it and the wait are one frame each.
    EXPECT_EQ(FramesOf(WaitForRoutines(WalkAndRest(20, &slow), Walk(5, &quick), Routine())), 23);
    EXPECT_EQ(slow, 20);
    EXPECT_EQ(quick, 5);
    EXPECT_EQ(FramesOf(WaitForRoutines(std::vector<Routine>())), 0);
}

TEST(RoutineExecutorTest, AnExceptionTravelsOutwardsThroughTheRoutines) {
    bool hasCaught = false;
    // The error appears in Catch at its co_yield, where an ordinary try block can handle it.
    RoutineExecutor::ExecuteSynchronously(Catch(&hasCaught));
    EXPECT_TRUE(hasCaught);
    int steps = 0;
    // One failing routine ends the whole group, long before the walk has made its 100 steps.
    EXPECT_THROW(FramesOf(WaitForRoutines(Walk(100, &steps), Fail())), std::runtime_error);
}

}  // namespace
}  // namespace home
