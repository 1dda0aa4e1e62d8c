#pragma once

#include "engine/tasks/Routine.h"

#include <concepts>
#include <utility>
#include <vector>

namespace home {

/// Drives a routine and the routines it yields by hand, without the engine's scheduler. Every other wait (seconds, a
/// tween, a condition) counts as one step and is not waited for.
class RoutineExecutor {
public:
    explicit RoutineExecutor(engine::Routine routine);
    RoutineExecutor(RoutineExecutor&&) = default;
    ~RoutineExecutor() { Reset(); }

    /// Runs the routine to its end inside the call.
    static void ExecuteSynchronously(engine::Routine routine);  ///< unused

    /// One step; false once the routine has ended. An inner routine's exception is thrown inside the routine that
    /// yielded it, and comes out here when none catches it.
    bool Advance();
    /// What the innermost routine waits for; null after the end.
    const engine::Wait* Current() const { return _stack.empty() ? nullptr : &_stack.back().Current(); }
    /// Drops all routines, the innermost first.
    void Reset();

private:
    std::vector<engine::Routine> _stack;  ///< the outermost first
};

/// Runs the routines side by side, one `RoutineExecutor` step each per frame, until all have ended. Walks and turns
/// take as long as they need; a timed wait inside them lasts one frame.
engine::Routine WaitForRoutines(std::vector<engine::Routine> routines);

template <std::same_as<engine::Routine>... Routines>
engine::Routine WaitForRoutines(Routines... routines) {
    std::vector<engine::Routine> all;
    (all.push_back(std::move(routines)), ...);
    return WaitForRoutines(std::move(all));
}

}  // namespace home
