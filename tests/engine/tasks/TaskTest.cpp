/*
 * Plays coroutine tasks on a started engine and checks when they go on, where their errors end up
 * and what stays alive meanwhile. Coroutines, callbacks and destructors leave words in the shared
 * trace, while log collects the engine's messages. Time moves by hand through Engine::Step and
 * Steps, so an expectation between two steps pins the frame in which something happens. Tests that
 * stop the engine themselves start it again, since TearDown stops it once more.
 */
#include "engine/Engine.h"
#include "engine/core/Errors.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"
#include "engine/tasks/Job.h"
#include "engine/tasks/Task.h"
#include "engine/time/Clock.h"

#include <gmock/gmock.h>

#include <thread>

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

std::vector<std::string> trace;

class TaskTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Start({});
        trace.clear();
        Log::Message.Add([this](std::string_view text, std::string_view, LogLevel) { log.emplace_back(text); });
    }
    void TearDown() override { Engine::Stop(); }

    std::vector<std::string> log;
};

Task<int> After(int frames, int result) {
    while (frames-- > 0) co_await Yield();
    co_return result;
}
Task<> Fail(int frames) {
    while (frames-- > 0) co_await Yield();
    throw KeyNotFound("lamp");
}
Task<int> Sum(int frames) { co_return co_await After(frames, 1) + co_await After(0, 2); }

TEST_F(TaskTest, TakesOneFrameForEachRealWaitAndNoneForTheRest) {
    Task<int> now = Sum(0);
    EXPECT_EQ(now.Result(), 3);
    // Passing the result through Sum costs no frame of its own: three steps for three yields.
    Task<int> later = Sum(3);
    for (int frame = 0; frame < 3; ++frame) {
        EXPECT_FALSE(later.IsOver());
        EXPECT_THROW(later.Result(), InvalidOperation);
        Engine::Steps(1);
    }
    EXPECT_EQ(later.Result(), 3);
}

TEST_F(TaskTest, GivesErrorsToWhoAwaitsAndElseToTheLog) {
    auto handle = []() -> Task<> {
        // Fail(0) has failed before it is awaited, Fail(1) fails a frame later; both throw at the
        // co_await.
        for (int frames : {0, 1}) try {
                co_await Fail(frames);
            } catch (const KeyNotFound& error) {
                trace.push_back(error.Message());
            }
    };
    Task<> handled = handle();
    Task<> asked = Fail(1);
    Fail(0).Then([](const Task<>&) {}).IsOver();
    {
        // Nobody asks for this outcome, so the error is logged when the handle goes; the Then
        // above counts as asking.
        Task<> held = Fail(0);
    }
    EXPECT_THAT(log, ElementsAre(HasSubstr("KeyNotFound: lamp")));
    {
        Task<> dropped = Fail(1);
        // Asking before the failure does not count: the error comes later, with no handle left,
        // and makes the second log entry.
        dropped.IsOver();
    }
    Engine::Steps(3);
    EXPECT_THAT(trace, ElementsAre("lamp", "lamp"));
    EXPECT_TRUE(handled.IsDone());
    EXPECT_TRUE(asked.IsFaulted());
    EXPECT_TRUE(asked.Error());
    EXPECT_EQ(log.size(), 2u);
}

TEST_F(TaskTest, DelaysEndWhenTheirTimeHasComeOrWhenCancelled) {
    CancellationSource source;
    Task<> delay = Delay(250, source.Token());
    Task<> endless = Delay(1'000'000, source.Token());
    Clock::Set(DateTime(2024, 5, 1));
    Task<> until = DelayUntil(Clock::UtcNow().AddSeconds(0.25), source.Token());
    // 0.125 is exact as a float, so two steps make just the 250 ms of the delay.
    Engine::Step(0.125f);
    EXPECT_FALSE(delay.IsOver());
    Engine::Step(0.125f);
    EXPECT_TRUE(delay.IsDone());
    EXPECT_FALSE(until.IsOver());  // the moment has come, but not passed
    Engine::Step(0.125f);
    EXPECT_TRUE(until.IsDone());

    source.Cancel();
    // Cancel does not end the waiting task inside the call; the next frame does.
    EXPECT_FALSE(endless.IsOver());
    Engine::Steps(1);
    EXPECT_TRUE(endless.IsCancelled());
    EXPECT_THROW(endless.Result(), Cancelled);
    EXPECT_TRUE(Delay(0, source.Token()).IsCancelled());
    EXPECT_TRUE(log.empty());
    source.Dispose();
    EXPECT_THROW(source.Token(), ObjectDisposed);
}

TEST_F(TaskTest, CallsWhatFollowsFromTheQueueWhateverTheOutcome) {
    auto note = [](const auto& task) {
        trace.push_back(task.IsDone() ? "done" : task.IsFaulted() ? "failed" : "cancelled");
    };
    TaskSource<int> answer;
    (void)After(0, 1).Then(note);
    (void)Fail(0).Then(note);
    (void)answer.Task().Then(note);
    // An error of type Cancelled ends the task as cancelled, not as failed. The first answer
    // stands, so the SetResult after it returns false.
    EXPECT_TRUE(answer.SetError(std::make_exception_ptr(Cancelled())));
    EXPECT_FALSE(answer.SetResult(3));
    // Two of the tasks were over before Then was called, and still their callbacks wait for a
    // step.
    EXPECT_TRUE(trace.empty());
    Engine::Steps(2);
    EXPECT_THAT(trace, ElementsAre("done", "failed", "cancelled"));
}

TEST_F(TaskTest, AnAnswerNeverRunsTheWaiterInsideTheCall) {
    auto wait = [](Task<std::unique_ptr<int>> answer) -> Task<> { trace.push_back(std::to_string(*co_await answer)); };
    TaskSource<std::unique_ptr<int>> answer;
    Task<> waiting = wait(answer.Task());
    answer.SetResult(std::make_unique<int>(7));
    EXPECT_TRUE(trace.empty());
    Engine::Steps(1);
    EXPECT_THAT(trace, ElementsAre("7"));
}

class Loader : public Object {
public:
    ~Loader() override { trace.push_back("freed"); }

    // Goes on after Destroy: the object is marked, but its memory stays until the coroutine has
    // ended, so IsDestroyed may still be asked.
    Task<> Load(int frames) {
        co_await After(frames, 0);
        trace.push_back(IsDestroyed() ? "too late" : "in time");
    }
    void Destroy() { MarkDestroyed(); }
};

TEST_F(TaskTest, KeepsTheMemoryOfItsOwnObject) {
    auto* loader = new Loader();
    Task<> loading = loader->Load(3);
    loader->Destroy();
    Engine::Steps(2);
    EXPECT_TRUE(trace.empty());
    Engine::Steps(2);
    EXPECT_THAT(trace, ElementsAre("too late", "freed"));
    EXPECT_TRUE(loading.IsDone());
}

struct TraceGuard {
    ~TraceGuard() { trace.push_back("guard"); }
};

TEST_F(TaskTest, IsFreedAndNotResumedAtTheEnd) {
    auto wait = []() -> Task<> {
        TraceGuard guard;
        co_await Delay(100);
        trace.push_back("resumed");
    };
    auto outer = [](Task<> inner) -> Task<> {
        TraceGuard guard;
        co_await inner;
        trace.push_back("resumed");
    };
    auto* loader = new Loader();
    (void)loader->Load(1000);
    loader->Destroy();
    (void)outer(wait());
    Engine::Stop();
    EXPECT_THAT(trace, testing::UnorderedElementsAre("guard", "guard", "freed"));
    Engine::Start({});
    // One second is more than the delay of 100 ms, so a task that had outlived Stop would show
    // itself here.
    Engine::Step(1);
    EXPECT_EQ(trace.size(), 3u);
}

/// Runs frames until the worker has answered.
void WaitFor(const Task<>& task) {
    // Gives up after 5000 rounds of at least 1 ms without failing; the caller's own checks must
    // notice an unfinished task.
    for (int i = 0; i < 5000 && !task.IsOver(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Engine::Steps(1);
    }
}

TEST_F(TaskTest, WorkersAnswerOnTheMainThread) {
    auto ask = []() -> Task<> {
        auto here = std::this_thread::get_id();
        auto there = co_await RunJob([] { return std::this_thread::get_id(); });
        trace.push_back(here != there && here == std::this_thread::get_id() ? "beside" : "wrong thread");
        try {
            co_await RunJob([] { throw FormatError("no mesh"); });
        } catch (const FormatError& error) {
            trace.push_back(error.Message());
        }
    };
    Task<> asking = ask();
    WaitFor(asking);
    EXPECT_THAT(trace, ElementsAre("beside", "no mesh"));

    std::vector<Task<int>> many;
    for (int i = 0; i < 100; ++i) many.push_back(RunJob([i] { return i; }));
    for (int i = 0; i < 100; ++i) {
        // WaitUntil turns the Task<int> into the Task<> that WaitFor takes; its condition holds
        // its own handle to the task.
        WaitFor(WaitUntil([task = many[static_cast<std::size_t>(i)]] { return task.IsOver(); }));
        EXPECT_EQ(many[static_cast<std::size_t>(i)].Result(), i);
    }
}

TEST_F(TaskTest, TheEndWaitsForWorkersWhoseAskerIsGone) {
    // The jobs write to this local by reference, so none may run on after Stop has returned.
    std::atomic<int> finished = 0;
    for (int i = 0; i < 20; ++i)
        (void)RunJob([&finished, text = std::string(1000, 'x')] {
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            finished += text.size() == 1000;
        });
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    Engine::Stop();
    int atTheEnd = finished;
    // Twice a job's sleep, so one still running would change the count. How many had begun stays
    // open.
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_EQ(finished, atTheEnd);
    Engine::Start({});
}

}  // namespace
}  // namespace engine
