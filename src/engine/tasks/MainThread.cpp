#include "engine/tasks/MainThread.h"

#include "engine/core/Callback.h"
#include "engine/tasks/Job.h"
#include "engine/tasks/Task.h"

#include <mutex>
#include <vector>

namespace engine {

namespace {

std::mutex postedLock;
std::vector<std::function<void()>> posted;
std::vector<std::function<void()>> runningCalls;  // cleared by Stop, which may be called from inside one of them
TaskFrame* lastTask = nullptr;

std::vector<std::function<void()>> TakePosted() {
    std::lock_guard guard(postedLock);
    return std::exchange(posted, {});
}

}  // namespace

void MainThread::Post(std::function<void()> work) {
    std::lock_guard guard(postedLock);
    posted.push_back(std::move(work));
}

void MainThread::RunPosted() {
    runningCalls = TakePosted();
    for (std::size_t i = 0; i < runningCalls.size(); ++i)
        Guarded("posted call", std::exchange(runningCalls[i], nullptr));
    runningCalls.clear();
}

void MainThread::Stop() {
    StopWorkers();
    runningCalls.clear();
    TakePosted();
    // The destructors in one task's frame may start another task, or post work.
    while (lastTask) lastTask->_frame.destroy();
    TakePosted();
}

TaskFrame::TaskFrame(std::shared_ptr<TaskState> state, SelfHold self)
    : _state(std::move(state)), _self(std::move(self)), _previous(std::exchange(lastTask, this)) {
    if (_previous) _previous->_next = this;
}

TaskFrame::~TaskFrame() {
    (_next ? _next->_previous : lastTask) = _previous;
    if (_previous) _previous->_next = _next;
}

}  // namespace engine
