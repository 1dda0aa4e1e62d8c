#pragma once

#include "engine/tasks/SelfHold.h"

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <utility>
#include <variant>

namespace engine {

class Component;
class RoutineRun;

/// A piece of game code that runs over several frames:
///
///     Routine Announcer::HideLater() {
///         co_yield Seconds{1.2f};
///         co_yield FadeOut();          // another routine, to its end
///         Owner().SetActive(false);
///     }
///
/// It does nothing by itself: StartRoutine gives it to a component, and a script of the game may step it by hand.
class [[nodiscard]] Routine {
public:
    struct promise_type;

    /// An empty routine; waiting for it waits one frame.
    Routine() = default;
    Routine(Routine&& other) noexcept : _frame(std::exchange(other._frame, nullptr)) {}
    Routine& operator=(Routine&& other) noexcept;
    ~Routine();
    explicit operator bool() const { return _frame != nullptr; }

    /// Runs to the next wait; false once the routine has ended. Throws what the routine throws.
    bool Advance();
    /// The current wait. A nested routine found there may be moved out and stepped first.
    struct Wait& Current() const;
    /// The next Advance throws this error inside the routine, at its current wait.
    void FailWith(std::exception_ptr error);

private:
    explicit Routine(std::coroutine_handle<promise_type> frame) : _frame(frame) {}
    std::coroutine_handle<promise_type> _frame;
};

/// A routine that was started. The handle stays set after the end.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit operator bool() const { return _run != nullptr; }
    bool IsRunning() const;
    bool operator==(const RoutineHandle&) const = default;

private:
    friend class RoutineRun;
    explicit RoutineHandle(std::shared_ptr<RoutineRun> run) : _run(std::move(run)) {}
    std::shared_ptr<RoutineRun> _run;
};

// What a routine can wait for. Every wait lasts a frame at least, except that for the end of the frame.
struct NextFrame {};
/// After the frame was drawn.
struct EndOfFrame {};
/// Waits for seconds of game time.
struct Seconds {
    float Value;
};
struct RealSeconds {
    float Value;
};
/// Waits until the condition holds; it is polled once a frame.
struct Until {
    std::function<bool()> Condition;
};
/// A routine yielded by value is nested: its exceptions surface in the waiting routine, and both stop together. A
/// routine yielded by handle is only awaited.
struct Wait : std::variant<NextFrame, EndOfFrame, Seconds, RealSeconds, Until, Routine, RoutineHandle> {
    using variant::variant;
};

struct Routine::promise_type {
    Wait Current;
    std::exception_ptr Error;
    SelfHold Self;

    promise_type() = default;
    template <CompleteType Owner, class... Arguments>
    explicit promise_type(const Owner& owner, const Arguments&...) : Self(owner) {}

    struct YieldedWait {
        promise_type* Promise;
        bool await_ready() const noexcept { return false; }
        void await_suspend(std::coroutine_handle<>) const noexcept {}
        void await_resume() const { Promise->ThrowError(); }
    };
    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() const noexcept { return {}; }
    std::suspend_always final_suspend() const noexcept { return {}; }
    void return_void() const {}
    void unhandled_exception() { Error = std::current_exception(); }

    YieldedWait yield_value(Wait wait);
    /// Waits for a task or a tween to end.
    template <class Operation>
        requires requires(const Operation& operation) { EndOf(operation); }
    YieldedWait yield_value(const Operation& operation) {
        return yield_value(Wait(Until{EndOf(operation)}));
    }
    void ThrowError();
};

/// Runs the routine to its first wait inside the call, and on in the frame loop. It ends when the component is
/// destroyed or its object becomes inactive, not when the component is disabled. On an inactive object it is refused,
/// with an error in the log.
RoutineHandle StartRoutine(Component* component, Routine routine);
/// Harmless after the end. Called from inside the routine, it takes effect at the next wait.
void StopRoutine(const RoutineHandle& handle);
void StopRoutines(const Component* component);

/// Calls `action` after that much game time, as a routine of the component; at once when there is nothing to wait for.
RoutineHandle Delayed(Component* component, float seconds, std::function<void()> action);

/// Called by the frame loop.
namespace Routines {

void Step();
void StepEndOfFrame();

}  // namespace Routines
}  // namespace engine
