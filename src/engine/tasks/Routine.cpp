/*
 * Drives coroutines across frames. StartRoutine wraps a routine in a run, lists it and takes it to
 * its first wait; after that the two steps of the frame loop resume the runs whose wait is over.
 * In a run only the innermost routine of the stack executes, and its end or exception passes
 * outward to the one below. Ended runs stay listed until a step has finished its loop, so indexes
 * hold while game code starts and stops routines.
 */
#include "engine/tasks/Routine.h"

#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/scene/Component.h"
#include "engine/tasks/Cancellation.h"
#include "engine/time/Time.h"

#include <algorithm>
#include <vector>

namespace engine {

/// A running routine, with the stack of nested routines that it waits for.
class RoutineRun : public std::enable_shared_from_this<RoutineRun> {
public:
    RoutineRun(Component* owner, Routine routine) : _owner(owner) { _stack.push_back(std::move(routine)); }
    RoutineHandle Handle() { return RoutineHandle(shared_from_this()); }
    static RoutineRun* Of(const RoutineHandle& handle) { return handle._run.get(); }

    bool IsRunning() const { return !_isStopped; }
    bool WaitsForEndOfFrame() const {
        return IsRunning() && std::holds_alternative<EndOfFrame>(_stack.back().Current());
    }

    /// Resumes the routine if its wait is over.
    void Step();
    void GoOn();
    void Stop();

private:
    bool IsWaitOver();
    bool RunToWait();
    void BeginWait();
    void FreeStack();

    Ref<Component> _owner;
    std::vector<Routine> _stack;  ///< the outermost first
    // Runs waiting for this one. Its own end resumes them directly; after a Stop they find out in
    // their next Step.
    std::vector<std::shared_ptr<RoutineRun>> _watchers;
    std::int64_t _waitsSince = 0;  ///< a frame number
    double _secondsLeft = 0;       ///< of game time
    double _waitsUntil = 0;        ///< in real time
    bool _isStopped = false;
    // Set while the routine or its condition runs, when freeing the stack would destroy code in
    // use.
    bool _isExecuting = false;
};

namespace {

/// Summed frame times may fall short of a wait by a rounding error, which must not cost a frame.
constexpr double Rounding = 1e-5;

struct Running {
    const Component* owner;  ///< to compare only
    std::shared_ptr<RoutineRun> run;
};
StaticState<std::vector<Running>> running;

}  // namespace

void RoutineRun::Step() {
    // IsWaitOver counts time down, so it must come last: not in the frame where the wait began,
    // and once a frame.
    if (!IsRunning() || Time::Frame() <= _waitsSince || !IsWaitOver()) return;
    // The condition just polled may have stopped this run and freed its stack.
    if (IsRunning()) GoOn();
}

bool RoutineRun::IsWaitOver() {
    Wait& wait = _stack.back().Current();
    if (std::holds_alternative<Seconds>(wait)) return (_secondsLeft -= double{Time::Delta()}) <= Rounding;
    if (std::holds_alternative<RealSeconds>(wait)) return Time::Real() >= _waitsUntil - Rounding;
    if (auto* watched = std::get_if<RoutineHandle>(&wait)) return !watched->IsRunning();
    if (auto* until = std::get_if<Until>(&wait)) {
        // The condition is game code: it may fail, and it may stop this routine.
        _isExecuting = true;
        // Stays true if the condition throws, so that the routine is resumed and meets the error
        // at its yield.
        bool isOver = true;
        try {
            isOver = until->Condition();
        } catch (...) {
            _stack.back().FailWith(std::current_exception());
        }
        _isExecuting = false;
        // A Stop from inside the condition left the stack for this place to free.
        if (_isStopped) FreeStack();
        return isOver;
    }
    // An end-of-frame wait is never over here; StepEndOfFrame resumes it. A Routine found here is
    // empty: it was yielded so, or was moved to the stack and has ended.
    return std::holds_alternative<NextFrame>(wait) || std::holds_alternative<Routine>(wait);
}

void RoutineRun::GoOn() {
    auto keep = shared_from_this();
    _isExecuting = true;
    bool hasEnded = RunToWait();
    _isExecuting = false;
    // False from RunToWait can also mean that the routine stopped itself; its stack is then freed
    // below.
    if (!hasEnded && IsRunning()) return;
    _isStopped = true;
    FreeStack();
    // A watcher whose wait began in this very frame is left to Step, since the wait must last a
    // frame.
    if (hasEnded)
        for (const auto& watcher : std::exchange(_watchers, {}))
            if (watcher->IsRunning() && watcher->_waitsSince < Time::Frame()) watcher->GoOn();
}

/// Runs until the next wait; false when the routine is waiting.
bool RoutineRun::RunToWait() {
    // Decides whether an outer routine goes on at once. With two on the stack, an inner one that
    // has waited ends and leaves 1, less than 2, so the outer continues in this frame. If it then
    // yields a routine that ends without waiting, the size is 1 again, not less than 1, and the
    // outer waits a frame.
    std::size_t waited = _stack.size();  // those above have not waited yet
    while (IsRunning()) {
        try {
            if (_stack.back().Advance()) {
                auto* inner = std::get_if<Routine>(&_stack.back().Current());
                if (!inner || !*inner) {
                    BeginWait();
                    return false;
                }
                // The pointer leads into the coroutine's frame, not into the vector, so it
                // survives the growth of the stack.
                _stack.push_back(std::move(*inner));
                continue;
            }
            _stack.pop_back();
            if (_stack.empty()) return true;
        } catch (...) {
            _stack.pop_back();
            if (_stack.empty()) {
                auto error = std::current_exception();
                // A cancellation ends the outermost routine silently.
                if (!IsCancellation(error)) Log::Exception(error, _owner.Get());
                return true;
            }
            // Only stored here; the outer routine throws it when it is next advanced.
            _stack.back().FailWith(std::current_exception());
        }
        if (_stack.size() >= waited) {
            BeginWait();
            return false;
        }
        waited = _stack.size();
    }
    return false;
}

void RoutineRun::BeginWait() {
    _waitsSince = Time::Frame();
    Wait& wait = _stack.back().Current();
    if (auto* seconds = std::get_if<Seconds>(&wait)) _secondsLeft = double{seconds->Value};
    if (auto* seconds = std::get_if<RealSeconds>(&wait)) _waitsUntil = Time::Real() + double{seconds->Value};
    if (auto* watched = std::get_if<RoutineHandle>(&wait); watched && watched->IsRunning())
        Of(*watched)->_watchers.push_back(shared_from_this());
}

void RoutineRun::Stop() {
    if (_isStopped) return;
    _isStopped = true;
    // During execution, GoOn or IsWaitOver frees the stack afterwards.
    if (!_isExecuting) FreeStack();
}

void RoutineRun::FreeStack() {
    auto keep = shared_from_this();
    // Detached first, so destructors that call back into this run find its stack already empty.
    auto stack = std::exchange(_stack, {});
    while (!stack.empty()) stack.pop_back();  // innermost first, as in stack unwinding
}

namespace {

// The action is taken by value, so it lives in the coroutine's frame during the wait.
Routine CallLater(float seconds, std::function<void()> action) {
    co_yield Seconds{seconds};
    action();
}

void RemoveEnded() {
    std::erase_if(*running, [](const Running& entry) { return !entry.run->IsRunning(); });
}

}  // namespace

RoutineHandle StartRoutine(Component* component, Routine routine) {
    if (!component || component->IsDestroyed() || !component->Owner().IsActiveInHierarchy()) {
        Log::Error("A routine was started on something inactive.", component);
        return {};
    }
    if (!routine) return {};
    auto run = std::make_shared<RoutineRun>(component, std::move(routine));
    // Listed before it runs, so that StopRoutines finds it even when called from its first stretch
    // of code.
    running->push_back({component, run});
    run->GoOn();
    return run->Handle();
}

void StopRoutine(const RoutineHandle& handle) {
    if (handle) RoutineRun::Of(handle)->Stop();
}

void StopRoutines(const Component* component) {
    // A routine that ends may start another; that one is stopped too.
    for (std::size_t i = 0; i < running->size(); ++i)
        if ((*running)[i].owner == component) std::shared_ptr((*running)[i].run)->Stop();
}

RoutineHandle Delayed(Component* component, float seconds, std::function<void()> action) {
    if (!action) return {};
    // Without a wait the action runs here, with no check of the component, and the handle is
    // empty.
    if (seconds > 0) return StartRoutine(component, CallLater(seconds, std::move(action)));
    action();
    return {};
}

void Routines::Step() {
    // Routines started in this loop have already run to their first wait, which lasts at least a frame.
    for (std::size_t i = 0, count = running->size(); i < count; ++i) std::shared_ptr((*running)[i].run)->Step();
    // Erasing inside the loop would shift the indexes.
    RemoveEnded();
}

void Routines::StepEndOfFrame() {
    // Collected beforehand, so a routine that yields EndOfFrame again is not resumed twice in one
    // frame.
    std::vector<std::shared_ptr<RoutineRun>> waiting;
    for (const Running& entry : *running)
        if (entry.run->WaitsForEndOfFrame()) waiting.push_back(entry.run);
    for (const auto& run : waiting)
        if (run->IsRunning()) run->GoOn();
    RemoveEnded();
}

bool RoutineHandle::IsRunning() const { return _run && _run->IsRunning(); }

Routine& Routine::operator=(Routine&& other) noexcept {
    // The old frame goes to the other object, whose destructor frees it.
    std::swap(_frame, other._frame);
    return *this;
}

Routine::~Routine() {
    if (_frame) _frame.destroy();
}

bool Routine::Advance() {
    if (!_frame || _frame.done()) return false;
    _frame.promise().Current = NextFrame{};
    _frame.resume();
    // An exception that left the coroutine was stored in its promise, and reaches the caller from
    // here.
    if (_frame.done()) _frame.promise().ThrowError();
    return !_frame.done();
}

Wait& Routine::Current() const { return _frame.promise().Current; }
void Routine::FailWith(std::exception_ptr error) { _frame.promise().Error = std::move(error); }

Routine::promise_type::YieldedWait Routine::promise_type::yield_value(Wait wait) {
    Current = std::move(wait);
    return {this};
}

void Routine::promise_type::ThrowError() {
    // Cleared as it is thrown, or a routine that catches the error would meet it again at its next
    // wait.
    if (Error) std::rethrow_exception(std::exchange(Error, nullptr));
}

}  // namespace engine
