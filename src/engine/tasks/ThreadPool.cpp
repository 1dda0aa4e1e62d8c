/*
 * Runs jobs on background threads that share one queue. Run adds a job under the lock and posts
 * the semaphore; a worker wakes, takes the oldest job under that lock and runs it unlocked. Stop
 * empties the queue, then posts once per thread, since a stopping worker uses up one post before
 * it returns.
 */
#include "engine/tasks/ThreadPool.h"

#include <pthread.h>
#include <semaphore.h>

#include <utility>

namespace engine {

struct ThreadPool::Semaphore {
    sem_t handle{};

    Semaphore() { sem_init(&handle, 0, 0); }
    ~Semaphore() { sem_destroy(&handle); }
};

ThreadPool::ThreadPool(std::size_t mostThreads) : _mostThreads(mostThreads), _wakeUps(std::make_unique<Semaphore>()) {}
ThreadPool::~ThreadPool() { Stop(); }

void ThreadPool::Run(std::function<void()> job) {
    {
        const std::lock_guard guard(_lock);
        _waiting.push_back(std::move(job));
        // One busy thread of two and one waiting job make 2, not more than 2, so no thread is
        // started.
        if (_busy + _waiting.size() > _threads.size() && _threads.size() < _mostThreads)
            _threads.emplace_back([this] { WorkUntilStopped(); });
    }
    sem_post(&_wakeUps->handle);
}

void ThreadPool::Stop() {
    {
        const std::lock_guard guard(_lock);
        _isStopping = true;
        _waiting.clear();
    }
    for (std::size_t i = 0; i < _threads.size(); ++i) sem_post(&_wakeUps->handle);
    for (std::thread& thread : _threads) thread.join();
    _threads.clear();
    _isStopping = false;
}

void ThreadPool::WorkUntilStopped() {
    // Under the batch policy, a thread that wakes up doesn't preempt the main thread.
    const sched_param noPriority{};
    pthread_setschedparam(pthread_self(), SCHED_BATCH, &noPriority);
    for (;;) {
        if (sem_wait(&_wakeUps->handle) != 0) continue;  // interrupted by a signal
        std::unique_lock guard(_lock);
        if (_isStopping) return;
        if (_waiting.empty()) continue;  // the wake-up of a job that an earlier Stop dropped
        auto job = std::move(_waiting.front());
        _waiting.pop_front();
        ++_busy;
        guard.unlock();
        // The temporary that takes the job dies before the lock is taken again, so whatever the
        // job captured is destroyed outside the lock.
        std::exchange(job, nullptr)();
        guard.lock();
        --_busy;
    }
}

}  // namespace engine
