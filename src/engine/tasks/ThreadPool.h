#pragma once

#include <cstddef>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

/// Background threads, started as they are needed, that take jobs in the order given.
class ThreadPool {
public:
    explicit ThreadPool(std::size_t mostThreads);
    ThreadPool(const ThreadPool&) = delete;
    ThreadPool& operator=(const ThreadPool&) = delete;
    ~ThreadPool();

    /// `job` must not throw.
    void Run(std::function<void()> job);
    /// Waits for the jobs that run, and drops those that have not begun. The pool can be used again.
    void Stop();

private:
    struct Semaphore;

    void WorkUntilStopped();

    std::size_t _mostThreads;
    std::mutex _lock;
    /// Not a condition variable: notifying one can block until the threads woken before have been scheduled.
    std::unique_ptr<Semaphore> _wakeUps;
    std::deque<std::function<void()>> _waiting;
    std::vector<std::thread> _threads;
    std::size_t _busy = 0;
    bool _isStopping = false;
};

}  // namespace engine
