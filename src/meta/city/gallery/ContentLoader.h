#pragma once

#include "engine/scene/Component.h"
#include "engine/tasks/Routine.h"

#include <deque>
#include <functional>
#include <memory>

namespace city {

/// One entry in the queue of a ContentLoader.
class ContentLoaderOperation {
public:
    explicit ContentLoaderOperation(std::function<engine::Routine()> action) : _action(std::move(action)) {}

    void Start(engine::Component& owner) { _routine = engine::StartRoutine(&owner, _action()); }
    void Stop() { engine::StopRoutine(_routine); }
    /// Whether it was started and has ended, successfully or not.
    bool IsComplete() const { return _routine && !_routine.IsRunning(); }

private:
    std::function<engine::Routine()> _action;
    engine::RoutineHandle _routine;
};

/// Runs loading routines one at a time, in the order in which they were asked for.
class ContentLoader {
public:
    using Operation = std::shared_ptr<ContentLoaderOperation>;

    /// The routines run on `owner`.
    explicit ContentLoader(engine::Component& owner) : _owner(&owner) {}

    Operation Enqueue(std::function<engine::Routine()> action);
    /// Stops the operation if it is the running one.
    void Dequeue(const Operation& operation);
    /// Processes the queue in an endless loop. The owner starts it whenever it becomes active.
    engine::Routine Proc();

private:
    engine::Ref<engine::Component> _owner;
    std::deque<Operation> _operations;
    Operation _currentOperation;
};

}  // namespace city
