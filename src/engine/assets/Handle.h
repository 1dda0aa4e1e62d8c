#pragma once

#include "engine/assets/Asset.h"
#include "engine/tasks/Task.h"

#include <exception>
#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

namespace engine {

enum class LoadStatus { None, Running, Succeeded, Failed };

/// The state of a download or load, shared by all copies of its handle.
struct LoadState {
    virtual ~LoadState() = default;

    LoadStatus Status = LoadStatus::Running;
    std::exception_ptr Error;
    float Progress = 0;
    std::int64_t ReceivedBytes = 0, TotalBytes = 0;
    std::vector<std::function<void()>> OnCompleted;
    TaskSource<> End;

    /// Completes the load; no error means success.
    void Finish(std::exception_ptr error = nullptr);
    void Release();
    virtual void DropResult() {}
};

template <class T = void>
class Handle;

/// The handle of a download or load. A failure shows only in the handle; awaiting it never throws. Copies share their
/// state: releasing one invalidates all.
template <>
class Handle<void> {
public:
    Handle() = default;
    explicit Handle(std::shared_ptr<LoadState> state) : _state(std::move(state)) {}

    bool IsValid() const { return _state && _state->Status != LoadStatus::None; }
    bool IsDone() const { return !_state || _state->Status != LoadStatus::Running; }
    LoadStatus Status() const { return _state ? _state->Status : LoadStatus::None; }
    std::exception_ptr Error() const { return _state ? _state->Error : nullptr; }
    /// Overall progress, from 0 to 1.
    float Progress() const { return _state ? _state->Progress : 0; }
    /// Of the bytes to download, from 0 to 1; 1 when there are none.
    float DownloadedShare() const;

    /// Calls back on success or failure, in the step that finishes the handle and before the next frame is drawn; at
    /// once if it is already done.
    void OnCompleted(std::function<void()> call) const;
    /// `co_await handle;` resumes in the task step of the frame in which the handle finishes.
    auto operator co_await() const { return Waiter().operator co_await(); }

    /// Releases what was loaded. A load that is still running no longer reports.
    void Release() const {
        if (_state) _state->Release();
    }

    /// The same handle with a typed result.
    template <class T>
    Handle<T> As() const;

    bool operator==(const Handle&) const = default;

protected:
    Task<> Waiter() const;
    std::shared_ptr<LoadState> _state;
};

template <class Value>
struct LoadStateWith : LoadState {
    Value Result{};
    void DropResult() override { Result = Value{}; }
};

template <class T>
class Handle : public Handle<void> {
public:
    using Handle<void>::Handle;

    /// What was loaded, as a reference if it is an object. Missing, or zero, before the end and after a failure.
    auto Result() const {
        if constexpr (std::is_base_of_v<Object, T>)
            return engine::As<T>(IsValid() ? ResultAs<Asset<Object>>() : Asset<Object>());
        else
            return IsValid() ? ResultAs<T>() : T();
    }

private:
    template <class Value>
    const Value& ResultAs() const {
        return static_cast<const LoadStateWith<Value>&>(*_state).Result;
    }
};

template <class T>
Handle<T> Handle<void>::As() const {
    return Handle<T>(_state);
}

}  // namespace engine
