/*
 * Tests coroutines that a component runs over several frames. The routines of Actor write into the
 * shared list "steps"; a test starts them on an actor, steps the engine, and compares the list
 * that Take() returns. The order of the entries shows who ran first, and a Guard adds an entry
 * when a routine's locals are destroyed, be it at its end or because it was stopped. Errors that
 * no routine catches are looked for in the collected log.
 */
#include "engine/Engine.h"
#include "engine/core/Errors.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"
#include "engine/tasks/Task.h"
#include "engine/time/Time.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Shared by all tests and written to even by destructors, so routines that end in TearDown() may
// still add to it. SetUp() therefore clears it.
std::vector<std::string> steps;

struct Guard {
    std::string name;
    // Runs when the coroutine is destroyed, also when that happens at a wait.
    ~Guard() { steps.push_back("-" + name); }
};

class Actor : public Component {
public:
    // Called from Update(), which lets a test start a routine within a frame and not only between
    // two frames.
    std::function<void(Actor&)> OnUpdate;

    // The name is taken by value, because the routine lives on after the call. Count("a", 2)
    // writes a0 when it is started, a1 one frame later and -a in the frame after that.
    Routine Count(std::string name, int frames) {
        Guard guard{name};
        for (int i = 0; i < frames; ++i) {
            steps.push_back(name + std::to_string(i));
            co_yield NextFrame{};
        }
    }
    // Owns the inner routine, so stopping the outer one stops both. "after" is written only when
    // the inner one ended without an error.
    Routine Outer(Routine inner) {
        Guard guard{"outer"};
        co_yield std::move(inner);
        steps.push_back("after");
    }
    /// Waits once, and notes the number of frames that it took.
    Routine Measure(Wait wait) {
        std::int64_t begin = Time::Frame();
        co_yield std::move(wait);
        steps.push_back(std::to_string(Time::Frame() - begin));
    }
    // With 0 frames the error comes before the first wait, so it is thrown while the routine is
    // still being started.
    Routine Fail(int frames) {
        while (frames-- > 0) co_yield NextFrame{};
        throw KeyNotFound("lamp");
    }
    Routine Catch(int frames) {
        try {
            co_yield Fail(frames);
        } catch (const KeyNotFound& error) {
            steps.push_back(error.Message());
        }
    }
    // Waits a frame before acting, so that the handle from StartRoutine is already stored when the
    // action uses it. "too far" appears only if the routine survives one more wait after the
    // action.
    Routine Act(std::function<void(Actor&)> act) {
        Guard guard{"act"};
        co_yield NextFrame{};
        act(*this);
        steps.push_back(IsDestroyed() ? "gone" : "there");  // its memory is still here
        co_yield NextFrame{};
        steps.push_back("too far");
    }

protected:
    void Update() override {
        if (OnUpdate) OnUpdate(*this);
    }

    FIELDS(Actor)
};
REGISTER_TYPE(Actor)

class RoutineTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Start({});
        steps.clear();
        actor = &SceneObject::New("actor").Add<Actor>();
        // Collects messages of every level, so an empty log means that not even a warning was
        // written.
        Log::Message.Add([this](std::string_view text, std::string_view, LogLevel) { log.emplace_back(text); });
    }
    void TearDown() override { Engine::Stop(); }

    // Empties the list as well, so that each check sees only what happened since the one before.
    std::vector<std::string> Take() { return std::exchange(steps, {}); }

    Actor* actor = nullptr;
    std::vector<std::string> log;
};

TEST_F(RoutineTest, RunsToItsFirstWaitInsideTheCallAndThenOnceAFrame) {
    RoutineHandle handle = StartRoutine(actor, actor->Count("a", 2));
    EXPECT_THAT(Take(), ElementsAre("a0"));
    StartRoutine(actor, actor->Count("b", 2));
    Take();
    Engine::Steps(1);
    EXPECT_THAT(Take(), ElementsAre("a1", "b1"));
    EXPECT_TRUE(handle.IsRunning());
    Engine::Steps(1);
    EXPECT_THAT(Take(), ElementsAre("-a", "-b"));
    // The handle still stands for the routine after its end; only IsRunning() tells that it is
    // over.
    EXPECT_TRUE(handle);
    EXPECT_FALSE(handle.IsRunning());
}

TEST_F(RoutineTest, EveryWaitTakesItsTimeAndAFrameAtLeast) {
    // Frames last 0.1 s, and at half speed game time grows by 0.05 s in each. So 0.3 s take 6
    // frames, but only 3 in real time. Waiting for something already over, such as an empty
    // routine, still takes one frame; only EndOfFrame ends in the same one.
    struct {
        std::function<Wait()> wait;
        const char* frames;
    } cases[] = {
        {[] { return Wait(NextFrame{}); }, "1"},
        {[] { return Wait(Seconds{0}); }, "1"},
        {[] { return Wait(Seconds{0.3f}); }, "6"},  // at half speed
        {[] { return Wait(RealSeconds{0.3f}); }, "3"},
        {[] { return Wait(EndOfFrame{}); }, "0"},
        {[] { return Wait(Routine()); }, "1"},
        {[] { return Wait(RoutineHandle()); }, "1"},
        {[] { return Wait(Until{[] { return true; }}); }, "1"},
        {[this] { return Wait(actor->Count("", 0)); }, "1"},
        {[this] { return Wait(actor->Measure(EndOfFrame{})); }, "0"},
    };
    Time::SetScale(0.5f);
    for (auto& one : cases) {
        // Within a frame, before the step of the routines.
        actor->OnUpdate = [&](Actor&) {
            StartRoutine(actor, actor->Measure(one.wait()));
            actor->OnUpdate = nullptr;
        };
        Engine::Steps(10, 0.1f);
        // Only the last entry is compared, because the Guard in Count and the inner Measure write
        // entries of their own before it.
        EXPECT_EQ(Take().back(), one.frames) << &one - cases;
    }
}

TEST_F(RoutineTest, TheOuterOneGoesOnInTheFrameInWhichTheInnerOneEnds) {
    StartRoutine(actor, actor->Outer(actor->Count("inner", 2)));
    // By its handle, also when the one that is waited for comes later in the order.
    RoutineHandle later;
    // The pointer is passed as an argument and not captured: the lambda is gone after this
    // statement, while arguments are kept in the coroutine. It must be a pointer, because "later"
    // is assigned only after this routine has started.
    RoutineHandle waiting = StartRoutine(actor, [](const RoutineHandle* later) -> Routine {
        co_yield NextFrame{};
        co_yield *later;
        steps.push_back("seen");
    }(&later));
    later = StartRoutine(actor, actor->Count("later", 3));
    Engine::Steps(1);
    Take();
    Engine::Steps(1);
    EXPECT_THAT(Take(), ElementsAre("-inner", "after", "-outer", "later2"));
    Engine::Steps(1);
    // "waiting" was started before "later" and so has its turn first, yet it must go on in the
    // very frame in which "later" ends.
    EXPECT_THAT(Take(), ElementsAre("-later", "seen"));
    EXPECT_FALSE(waiting.IsRunning());
}

TEST_F(RoutineTest, ErrorsComeOutAtTheOuterWaitOrInTheLog) {
    // With 0 the error is thrown inside StartRoutine, with 2 in a later frame. Both must arrive at
    // the wait in Catch, and then nothing is logged.
    for (int frames : {0, 2}) {
        StartRoutine(actor, actor->Catch(frames));
        Engine::Steps(4);
        EXPECT_THAT(Take(), ElementsAre("lamp"));
    }
    EXPECT_THAT(log, IsEmpty());
    StartRoutine(actor, actor->Outer(actor->Fail(1)));
    StartRoutine(actor, actor->Count("next", 2));
    Engine::Steps(1);
    EXPECT_THAT(log, ElementsAre(HasSubstr("KeyNotFound: lamp")));
    // The error leaves Outer at its wait, so "after" is missing but its Guard still runs. The
    // routine started next is not disturbed.
    EXPECT_THAT(Take(), ElementsAre("next0", "-outer", "next1"));
    // An error thrown by the condition of a wait is handled like one thrown by the routine itself.
    StartRoutine(actor, actor->Measure(Until{[]() -> bool { throw FormatError("x"); }}));
    Engine::Steps(1);
    EXPECT_THAT(log.back(), HasSubstr("FormatError"));
}

TEST_F(RoutineTest, StopsWithWhatItWaitsForByValueOnly) {
    RoutineHandle seen = StartRoutine(actor, actor->Count("seen", 9));
    // Waits by handle, which does not own "seen". Outer, in contrast, holds its inner routine by
    // value.
    RoutineHandle watcher = StartRoutine(actor, actor->Measure(seen));
    RoutineHandle outer = StartRoutine(actor, actor->Outer(actor->Count("inner", 9)));
    Engine::Steps(1);
    Take();
    StopRoutine(watcher);
    StopRoutine(outer);
    // Stopping a routine twice, or stopping with an empty handle, does nothing.
    StopRoutine(outer);
    StopRoutine({});
    // The inner routine is destroyed before the locals of the outer one.
    EXPECT_THAT(Take(), ElementsAre("-inner", "-outer"));
    EXPECT_TRUE(seen.IsRunning());
    StopRoutines(actor);
    EXPECT_FALSE(seen.IsRunning());
}

TEST_F(RoutineTest, WhoWatchesAStoppedRoutineGoesOn) {
    RoutineHandle seen = StartRoutine(actor, actor->Count("seen", 9));
    StartRoutine(actor, actor->Measure(seen));
    StopRoutine(seen);
    Engine::Steps(1);
    // A stopped routine counts as ended for whoever waits for it, so the wait is over after one
    // frame. The entry of its Guard comes first, hence back().
    EXPECT_EQ(steps.back(), "1");
}

TEST_F(RoutineTest, EndsWithTheComponentAndWithTheActivityOfItsObject) {
    // Declared outside the table, because "stop itself" reads it by reference; the loop sets it
    // for each case before the action runs.
    RoutineHandle handle;
    struct {
        const char* name;
        std::function<void(Actor&)> act;
        // No action breaks the routine off in the middle: it first runs on to its next wait, so
        // "there" or "gone" is always written. Only disabling the component lets it go further.
        // Deactivating ends it even if the object is active again at once.
        std::vector<std::string> expected;
    } cases[] = {
        {"stop itself", [&](Actor&) { StopRoutine(handle); }, {"there", "-act"}},
        {"stop all", [](Actor& self) { StopRoutines(&self); }, {"there", "-act"}},
        {"disable", [](Actor& self) { self.SetEnabled(false); }, {"there", "too far", "-act"}},
        {"deactivate", [](Actor& self) { self.Owner().SetActive(false); }, {"there", "-act"}},
        {"deactivate for a moment",
         [](Actor& self) {
             self.Owner().SetActive(false);
             self.Owner().SetActive(true);
         },
         {"there", "-act"}},
        {"destroy", [](Actor& self) { Destroy(&self.Owner()); }, {"there", "-act"}},
        {"destroy now", [](Actor& self) { DestroyNow(&self); }, {"gone", "-act"}},
        {"destroy the object now", [](Actor& self) { DestroyNow(&self.Owner()); }, {"gone", "-act"}},
    };
    for (const auto& one : cases) {
        // Each case gets an object of its own, as some of them destroy it or leave it inactive.
        Actor& self = SceneObject::New(one.name).Add<Actor>();
        handle = StartRoutine(&self, self.Act(one.act));
        Engine::Steps(3);
        EXPECT_EQ(Take(), one.expected) << one.name;
        EXPECT_FALSE(handle.IsRunning()) << one.name;
    }
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(RoutineTest, AConditionMayEndWhatAsksIt) {
    // The condition destroys the object of the routine that is asking it. Although it then returns
    // true, the routine must not go on, so Measure writes nothing.
    StartRoutine(actor, actor->Measure(Until{[this] {
        DestroyNow(&actor->Owner());
        return true;
    }}));
    Engine::Steps(2);
    EXPECT_THAT(Take(), IsEmpty());
}

TEST_F(RoutineTest, IsRefusedOnAnInactiveObject) {
    actor->Owner().SetActive(false);
    // Not even the first step is run: the returned handle is empty, and one message is logged.
    EXPECT_FALSE(StartRoutine(actor, actor->Count("a", 1)));
    EXPECT_THAT(steps, IsEmpty());
    EXPECT_EQ(log.size(), 1u);
}

TEST_F(RoutineTest, WaitsForTasksAndTakesTheirErrors) {
    auto load = [](bool fails) -> Task<int> {
        co_await Delay(100);
        if (fails) throw KeyNotFound("picture");
        co_return 5;
    };
    // Holds the task itself, so Result() can still be asked after the wait. If the task failed,
    // its error is already thrown at the wait.
    auto show = [](Task<int> loading) -> Routine {
        try {
            co_yield loading;
            steps.push_back(std::to_string(loading.Result()));
        } catch (const KeyNotFound& error) {
            steps.push_back(error.Message());
        }
    };
    StartRoutine(actor, show(load(false)));
    StartRoutine(actor, show(load(true)));
    // Four frames of 0.05 s make 0.2 s, which is enough for the delay of 100 ms.
    Engine::Steps(4, 0.05f);
    EXPECT_THAT(Take(), ElementsAre("5", "picture"));
    EXPECT_THAT(log, IsEmpty());
}

TEST_F(RoutineTest, CanBeSteppedByHand) {
    // Calling the method only creates the routine; its body first runs with Advance(). That
    // returns true while there is something to wait for, and false at the end and after it.
    Routine outer = actor->Outer(actor->Count("inner", 1));
    EXPECT_THAT(steps, IsEmpty());
    ASSERT_TRUE(outer.Advance());
    // Stepped by hand, nobody runs the inner routine for the outer one. It has to be taken out of
    // Current() and brought to its end before the outer one is advanced again.
    Routine inner = std::move(std::get<Routine>(outer.Current()));
    EXPECT_TRUE(inner.Advance());
    EXPECT_FALSE(inner.Advance());
    EXPECT_FALSE(inner.Advance());
    EXPECT_FALSE(outer.Advance());
    EXPECT_THAT(Take(), ElementsAre("inner0", "-inner", "after", "-outer"));
    Routine failing = actor->Fail(1);
    EXPECT_TRUE(failing.Advance());
    // There is no engine here to log the error, so it reaches the caller.
    EXPECT_THROW(failing.Advance(), KeyNotFound);
}

TEST_F(RoutineTest, DelayedCallsComeInTimeOrAtOnce) {
    auto note = [](const char* text) { return [text] { steps.push_back(text); }; };
    Delayed(actor, 0.2f, note("late"));
    // A delay of 0 calls the function inside Delayed itself, before any frame. An empty function,
    // as in the next line, is accepted and does nothing.
    Delayed(actor, 0, note("now"));
    Delayed(actor, 0.1f, nullptr);
    EXPECT_THAT(Take(), ElementsAre("now"));
    Engine::Steps(1, 0.1f);
    EXPECT_THAT(Take(), IsEmpty());
    Engine::Steps(1, 0.1f);
    EXPECT_THAT(Take(), ElementsAre("late"));
    Delayed(actor, 0.1f, note("never"));
    // Delayed calls belong to the component like its routines, so stopping those drops the call
    // that is still waiting.
    StopRoutines(actor);
    Engine::Steps(3, 0.1f);
    EXPECT_THAT(Take(), IsEmpty());
}

}  // namespace
}  // namespace engine
