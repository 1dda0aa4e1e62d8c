#pragma once

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/MainThread.h"
#include "engine/tasks/SelfHold.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

namespace engine {

class DateTime;

/// The status and result of a task, shared by the coroutine and all its handles.
class TaskState {
public:
    enum class Status { Running, Done, Faulted, Cancelled };

    TaskState() = default;
    TaskState(const TaskState&) = delete;
    TaskState& operator=(const TaskState&) = delete;
    /// Logs an unobserved failure.
    ~TaskState();

    bool IsOver() const { return Now != Status::Running; }
    void Fail(std::exception_ptr error);
    void PostWaiters();
    /// Rethrows the task's exception, or throws InvalidOperation while it runs.
    [[noreturn]] void ThrowFailure();

    Status Now = Status::Running;
    bool IsWatched = false;
    std::exception_ptr Error;
    std::vector<std::coroutine_handle<>> Waiters;
};

template <class T>
struct TaskResult : TaskState {
    std::optional<T> Value;
    T& Get() {
        if (!Value) ThrowFailure();
        return *Value;
    }
};
template <>
struct TaskResult<void> : TaskState {
    void Get() {
        if (Now != Status::Done) ThrowFailure();
    }
};

/// Awaits the end of a task, whatever its outcome.
struct TaskEnd {
    std::shared_ptr<TaskState> State;

    bool await_ready() const noexcept { return State->IsOver(); }
    void await_suspend(std::coroutine_handle<> waiter) const { State->Waiters.push_back(waiter); }
    void await_resume() const noexcept {}
};

template <class T>
class TaskPromise;

/// An asynchronous operation on the main thread, such as a load or a call to a service.
///
///     Task<> Gallery::ShowPage(int page, CancellationToken token) {
///         Picture picture = co_await LoadPicture(page, token);
///         if (IsDestroyed()) co_return;
///         ...
///     }
///
/// It runs synchronously up to its first real wait, and resumes in the frame loop's task step. Awaiting a finished task
/// costs no frame. Dropping a Task does not stop it. An unobserved failure is logged.
template <class T = void>
class [[nodiscard]] Task {
public:
    using promise_type = TaskPromise<T>;

    /// An empty handle.
    Task() = default;
    explicit operator bool() const { return _state != nullptr; }

    /// Whether the task has succeeded, failed or been cancelled.
    bool IsOver() const { return _state->IsOver(); }
    bool IsDone() const { return _state->Now == TaskState::Status::Done; }
    bool IsFaulted() const { return _state->Now == TaskState::Status::Faulted; }
    bool IsCancelled() const { return _state->Now == TaskState::Status::Cancelled; }
    /// What it failed with, a cancellation included, or none.
    std::exception_ptr Error() const {
        _state->IsWatched = true;
        return _state->Error;
    }
    /// Throws what the task failed with, or InvalidOperation while it runs.
    std::add_lvalue_reference_t<const T> Result() const { return _state->Get(); }

    /// Calls `next` after the task has ended, in whatever way; always from the main-thread queue.
    Task<> Then(std::function<void(const Task&)> next) const;

    struct Awaiter : TaskEnd {
        T await_resume() const {
            auto& result = static_cast<TaskResult<T>&>(*State);
            if constexpr (std::is_void_v<T>) {
                result.Get();
            } else {
                T& value = result.Get();
                if constexpr (std::is_copy_constructible_v<T>)
                    if (State.use_count() > 1) return value;
                return std::move(value);
            }
        }
    };
    Awaiter operator co_await() const& { return {_state}; }
    Awaiter operator co_await() && { return {std::move(_state)}; }

    /// For `co_yield task;` in a Routine: a condition that is true when the task is over, and rethrows its exception.
    friend std::function<bool()> EndOf(const Task& task) {
        return [state = task._state] { return state->IsOver() && (state->Get(), true); };
    }

private:
    friend class TaskPromise<T>;
    template <class>
    friend class TaskSource;
    explicit Task(std::shared_ptr<TaskResult<T>> state) : _state(std::move(state)) {}

    std::shared_ptr<TaskResult<T>> _state;
};

/// `co_await Yield();` resumes in the next frame, or throws Cancelled there.
struct Yield {
    CancellationToken Token;

    bool await_ready() const noexcept { return false; }
    void await_suspend(std::coroutine_handle<> waiter) const { MainThread::Post(waiter); }
    void await_resume() const { Token.ThrowIfCancelled(); }
};

// These wait for a frame at least, and end early with Cancelled.

/// Waits in real time, regardless of the time scale.
Task<> Delay(int milliseconds, CancellationToken token = {});
/// Waits until the wall clock has passed that moment; time that the phone slept counts.
Task<> DelayUntil(DateTime utc, CancellationToken token = {});
/// Waits until the condition holds; it is polled once a frame.
Task<> WaitUntil(std::function<bool()> condition, CancellationToken token = {});

/// A task that is completed by hand, to await a dialog, the store or any other callback.
template <class T = void>
class TaskSource {
public:
    engine::Task<T> Task() const { return engine::Task<T>(_state); }

    // Only the first completion counts; later ones return false. Waiters resume from the main-thread queue, not inside
    // this call.
    template <class... Value>
    bool SetResult(Value&&... value) {
        if (_state->IsOver()) return false;
        if constexpr (!std::is_void_v<T>) _state->Value.emplace(std::forward<Value>(value)...);
        _state->Now = TaskState::Status::Done;
        _state->PostWaiters();
        return true;
    }
    /// Also for Cancelled.
    bool SetError(std::exception_ptr error) {
        if (_state->IsOver()) return false;
        _state->Fail(std::move(error));
        _state->PostWaiters();
        return true;
    }

private:
    std::shared_ptr<TaskResult<T>> _state = std::make_shared<TaskResult<T>>();
};

/// Base of all task promises. Running tasks are kept in a list, so that they can be freed when the program ends.
class TaskFrame {
public:
    TaskFrame(const TaskFrame&) = delete;
    TaskFrame& operator=(const TaskFrame&) = delete;

    struct FirstStep {
        TaskFrame* Frame;
        bool await_ready() const noexcept { return false; }
        bool await_suspend(std::coroutine_handle<> frame) const noexcept { return Frame->_frame = frame, false; }
        void await_resume() const noexcept {}
    };
    struct LastStep {
        TaskFrame* Frame;
        bool await_ready() const noexcept { return false; }
        void await_suspend(std::coroutine_handle<>) const noexcept { Frame->Finish(); }
        void await_resume() const noexcept {}
    };
    FirstStep initial_suspend() noexcept { return {this}; }
    LastStep final_suspend() noexcept { return {this}; }
    void unhandled_exception() { _state->Fail(std::current_exception()); }

protected:
    TaskFrame(std::shared_ptr<TaskState> state, SelfHold self);
    ~TaskFrame();

    std::shared_ptr<TaskState> _state;

private:
    friend class MainThread;
    void Finish() noexcept;

    std::coroutine_handle<> _frame;
    SelfHold _self;
    TaskFrame* _previous = nullptr;
    TaskFrame* _next = nullptr;
};

template <class T>
class TaskPromiseBase : public TaskFrame {
public:
    TaskPromiseBase() : TaskFrame(std::make_shared<TaskResult<T>>(), {}) {}
    template <CompleteType Self, class... Arguments>
    explicit TaskPromiseBase(const Self& self, const Arguments&...)
        : TaskFrame(std::make_shared<TaskResult<T>>(), SelfHold(self)) {}

protected:
    std::shared_ptr<TaskResult<T>> State() const { return std::static_pointer_cast<TaskResult<T>>(_state); }
};

template <class T>
class TaskPromise final : public TaskPromiseBase<T> {
public:
    using TaskPromiseBase<T>::TaskPromiseBase;
    Task<T> get_return_object() { return Task<T>(this->State()); }
    template <class Value>
    void return_value(Value&& value) {
        this->State()->Value.emplace(std::forward<Value>(value));
        this->_state->Now = TaskState::Status::Done;
    }
};

template <>
class TaskPromise<void> final : public TaskPromiseBase<void> {
public:
    using TaskPromiseBase::TaskPromiseBase;
    Task<> get_return_object() { return Task<>(State()); }
    void return_void() { _state->Now = TaskState::Status::Done; }
};

Task<> CallAfter(TaskEnd end, std::function<void()> next);

template <class T>
Task<> Task<T>::Then(std::function<void(const Task&)> next) const {
    _state->IsWatched = true;
    return CallAfter({_state}, [task = *this, next = std::move(next)] { next(task); });
}

}  // namespace engine
