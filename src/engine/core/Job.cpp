#include "engine/core/Job.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace engine {

namespace {

class ThreadPool {
public:
    ~ThreadPool() { Stop(); }

    void Run(std::function<void()> job) {
        std::lock_guard guard(_lock);
        _waiting.push_back(std::move(job));
        std::size_t most = std::max(2u, std::thread::hardware_concurrency()) - 1;
        if (_idle < _waiting.size() && _threads.size() < most) _threads.emplace_back([this] { WorkUntilStopped(); });
        _changed.notify_one();
    }

    void Stop() {
        {
            std::lock_guard guard(_lock);
            _isStopping = true;
            _waiting.clear();
        }
        _changed.notify_all();
        for (auto& thread : _threads) thread.join();
        _threads.clear();
        _isStopping = false;
    }

private:
    void WorkUntilStopped() {
        std::unique_lock guard(_lock);
        for (;;) {
            ++_idle;
            _changed.wait(guard, [this] { return _isStopping || !_waiting.empty(); });
            --_idle;
            if (_isStopping) return;
            auto job = std::move(_waiting.front());
            _waiting.pop_front();
            guard.unlock();
            job();
            guard.lock();
        }
    }

    std::mutex _lock;
    std::condition_variable _changed;
    std::deque<std::function<void()>> _waiting;
    std::vector<std::thread> _threads;
    std::size_t _idle = 0;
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
