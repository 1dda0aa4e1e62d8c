#pragma once

#include "engine/assets/Asset.h"
#include "engine/core/Task.h"

#include <exception>
#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

namespace engine {

enum class LoadStatus { None, Running, Succeeded, Failed };

/// A download or a load on its way, as all copies of its handle see it.
struct LoadState {
    virtual ~LoadState() = default;

    LoadStatus Status = LoadStatus::Running;
    std::exception_ptr Error;
    float Progress = 0;
    std::int64_t ReceivedBytes = 0, TotalBytes = 0;
    std::vector<std::function<void()>> OnCompleted;
    TaskSource<> End;

    /// Without an error it has succeeded.
    void Finish(std::exception_ptr error = nullptr);
    void Release();
    virtual void DropResult() {}
};

template <class T = void>
class Handle;

/// What the game holds of something that is being delivered. A failure shows only here: whoever waits isn't thrown at.
/// Copies are one handle: releasing one makes all of them invalid.
template <>
class Handle<void> {
public:
    Handle() = default;
    explicit Handle(std::shared_ptr<LoadState> state) : _state(std::move(state)) {}

    bool IsValid() const { return _state && _state->Status != LoadStatus::None; }
    bool IsDone() const { return !_state || _state->Status != LoadStatus::Running; }
    LoadStatus Status() const { return _state ? _state->Status : LoadStatus::None; }
    std::exception_ptr Error() const { return _state ? _state->Error : nullptr; }
    /// Of everything there is to do, from 0 to 1.
    float Progress() const { return _state ? _state->Progress : 0; }
    /// Of the bytes to download, from 0 to 1; 1 when there are none.
    float DownloadedShare() const;

    /// Calls back at the end, in whatever way: inside the step that brings it, before anything new is drawn. At once if
    /// it is over.
    void OnCompleted(std::function<void()> call) const;
    /// `co_await handle;` goes on with the tasks of the frame in which it ends.
    auto operator co_await() const { return Waiter().operator co_await(); }

    /// Gives up what the handle holds. Nothing more is heard of what still runs.
    void Release() const {
        if (_state) _state->Release();
    }

    /// The same handle, for one who knows what will come.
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
