#include "engine/tasks/Task.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/time/Clock.h"
#include "engine/time/Time.h"

namespace engine {

TaskState::~TaskState() {
    if (Now == Status::Faulted && !IsWatched) Log::Exception(Error);
}

void TaskState::Fail(std::exception_ptr error) {
    Error = std::move(error);
    Now = IsCancellation(Error) ? Status::Cancelled : Status::Faulted;
}

void TaskState::PostWaiters() {
    for (auto waiter : std::exchange(Waiters, {})) MainThread::Post(waiter);
}

void TaskState::ThrowFailure() {
    IsWatched = true;
    if (Error) std::rethrow_exception(Error);
    throw InvalidOperation("The task has no result yet.");
}

void TaskFrame::Finish() noexcept {
    // The frame is destroyed first, so its scope guards have run when the waiters resume. They resume right here, since
    // a task with waiters was itself resumed from the main-thread queue.
    auto waiters = std::exchange(_state->Waiters, {});
    _frame.destroy();
    for (auto waiter : waiters) waiter.resume();
}

Task<> Delay(int milliseconds, CancellationToken token) {
    double end = Time::Real() + milliseconds / 1000.0;
    return WaitUntil([end] { return Time::Real() >= end; }, std::move(token));
}

Task<> DelayUntil(DateTime utc, CancellationToken token) {
    return WaitUntil([utc] { return Clock::UtcNow() > utc; }, std::move(token));
}

Task<> WaitUntil(std::function<bool()> condition, CancellationToken token) {
    token.ThrowIfCancelled();
    do co_await Yield(token);
    while (!condition());
}

Task<> CallAfter(TaskEnd end, std::function<void()> next) {
    co_await end;
    co_await Yield();
    next();
}

}  // namespace engine
