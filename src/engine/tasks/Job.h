#pragma once

#include "engine/tasks/Task.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>

namespace engine {

/// `co_await OnWorker{work};` resumes when a worker thread has done the work, and rethrows its exception.
struct OnWorker {
    std::function<void()> Work;
    std::exception_ptr Error = nullptr;

    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<> waiter);
    void await_resume() const {
        if (Error) std::rethrow_exception(Error);
    }
};

/// Waits for the jobs that run, and drops those that have not begun.
void StopWorkers();

template <class Result>
Task<Result> RunJobFunction(std::function<Result()> work) {
    if constexpr (std::is_void_v<Result>) {
        co_await OnWorker{std::move(work)};
    } else {
        std::unique_ptr<Result> result;
        co_await OnWorker{[&result, &work] { result = std::make_unique<Result>(work()); }};
        co_return std::move(*result);
    }
}

/// Runs heavy work on a worker thread. `work` must own all that it uses, such as a copy of a mesh, and must not touch
/// engine or game objects.
template <class Work>
auto RunJob(Work work) {
    using Result = std::invoke_result_t<Work&>;
    return RunJobFunction(std::function<Result()>(std::move(work)));
}

}  // namespace engine
