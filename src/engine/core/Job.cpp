#include "engine/core/Job.h"

#include <pthread.h>
#include <semaphore.h>

#include <algorithm>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

namespace engine {

namespace {

class ThreadPool {
public:
    ThreadPool() { sem_init(&_wakeUps, 0, 0); }
    ~ThreadPool() {
        Stop();
        sem_destroy(&_wakeUps);
    }

    void Run(std::function<void()> job) {
        {
            std::lock_guard guard(_lock);
            _waiting.push_back(std::move(job));
            const std::size_t most = std::max(2u, std::thread::hardware_concurrency()) - 1;
            if (_busy + _waiting.size() > _threads.size() && _threads.size() < most)
                _threads.emplace_back([this] { WorkUntilStopped(); });
        }
        sem_post(&_wakeUps);
    }

    void Stop() {
        {
            std::lock_guard guard(_lock);
            _isStopping = true;
            _waiting.clear();
        }
        for (std::size_t i = 0; i < _threads.size(); ++i) sem_post(&_wakeUps);
        for (auto& thread : _threads) thread.join();
        _threads.clear();
        _isStopping = false;
    }

private:
    void WorkUntilStopped() {
        // Under the batch policy, a worker that wakes up doesn't preempt the main thread.
        const sched_param noPriority{};
        pthread_setschedparam(pthread_self(), SCHED_BATCH, &noPriority);
        for (;;) {
            if (sem_wait(&_wakeUps) != 0) continue;  // interrupted by a signal
            std::unique_lock guard(_lock);
            if (_isStopping) return;
            if (_waiting.empty()) continue;  // the wake-up of a job that an earlier Stop dropped
            auto job = std::move(_waiting.front());
            _waiting.pop_front();
            ++_busy;
            guard.unlock();
            std::exchange(job, nullptr)();
            guard.lock();
            --_busy;
        }
    }

    std::mutex _lock;
    /// Not a condition variable: notifying one can block until the workers woken before have been scheduled.
    sem_t _wakeUps;
    std::deque<std::function<void()>> _waiting;
    std::vector<std::thread> _threads;
    std::size_t _busy = 0;
    bool _isStopping = false;
};

ThreadPool pool;

}  // namespace

void OnWorker::await_suspend(std::coroutine_handle<> waiter) {
    pool.Run([this, waiter] {
        try {
            Work();
        } catch (...) {
            Error = std::current_exception();
        }
        MainThread::Post(waiter);  // after this, the awaiter may already be destroyed
    });
}

void StopWorkers() { pool.Stop(); }

}  // namespace engine
