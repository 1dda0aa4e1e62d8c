/*
 * Steps nested routines by hand, with the innermost on top of a stack, and so lets several of them
 * run side by side within one routine.
 */
#include "meta/home/actions/RoutineExecutor.h"

#include <exception>

namespace home {

using engine::Routine;

RoutineExecutor::RoutineExecutor(Routine routine) {
    if (routine) _stack.push_back(std::move(routine));
}

void RoutineExecutor::ExecuteSynchronously(Routine routine) {
    RoutineExecutor executor(std::move(routine));
    while (executor.Advance()) {
    }
}

bool RoutineExecutor::Advance() {
    if (_stack.empty()) return false;
    try {
        // A finished routine uncovers the one that yielded it. An inner routine is pushed now and
        // takes its first step on the next call; an empty one is not pushed and costs just this
        // step.
        if (!_stack.back().Advance())
            _stack.pop_back();
        else if (auto* inner = std::get_if<Routine>(&_stack.back().Current()); inner && *inner)
            _stack.push_back(std::move(*inner));
    } catch (...) {
        _stack.pop_back();
        if (_stack.empty()) throw;
        // The error moves out one level, to the routine that was waiting; only the outermost one
        // throws to the caller.
        _stack.back().FailWith(std::current_exception());
    }
    return !_stack.empty();
}

void RoutineExecutor::Reset() {
    while (!_stack.empty()) _stack.pop_back();
}

Routine WaitForRoutines(std::vector<Routine> routines) {
    std::vector<RoutineExecutor> executors;
    for (Routine& routine : routines) executors.emplace_back(std::move(routine));
    for (;;) {
        bool isAnyRunning = false;
        // `|=` does not short-circuit, so each executor takes its step in every frame.
        for (RoutineExecutor& executor : executors) isAnyRunning |= executor.Advance();
        if (!isAnyRunning) co_return;
        co_yield engine::NextFrame{};
    }
}

}  // namespace home
