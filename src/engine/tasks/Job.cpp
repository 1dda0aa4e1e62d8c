/*
 * Runs awaited work on a thread pool, then sends the waiting coroutine back through the
 * main-thread queue.
 */
#include "engine/tasks/Job.h"

#include "engine/tasks/ThreadPool.h"

#include <algorithm>
#include <thread>

namespace engine {

// At least one thread, even if the hardware count is unknown and reads 0: max(2, 0) - 1 = 1.
static ThreadPool workers(std::max(2u, std::thread::hardware_concurrency()) - 1);

void OnWorker::await_suspend(std::coroutine_handle<> waiter) {
    workers.Run([this, waiter] {
        try {
            Work();
        } catch (...) {
            Error = std::current_exception();
        }
        MainThread::Post(waiter);  // after this, the awaiter may already be destroyed
    });
}

void StopWorkers() { workers.Stop(); }

}  // namespace engine
