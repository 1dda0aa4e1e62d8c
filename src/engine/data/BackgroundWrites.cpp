#include "engine/data/BackgroundWrites.h"

#include "engine/core/Callback.h"
#include "engine/core/MainThread.h"

#include <exception>
#include <future>
#include <mutex>
#include <utility>

namespace engine {

namespace {

std::mutex lastWriteLock;
std::shared_future<void> lastWrite;  ///< ends after all earlier writes
thread_local bool isWritingThread = false;

}  // namespace

void BackgroundWrites::Add(std::string activity, std::function<void()> write) {
    const std::lock_guard guard(lastWriteLock);
    auto run = [previous = lastWrite, activity = std::move(activity), write = std::move(write)]() mutable {
        isWritingThread = true;
        // The future keeps this closure, so the captures are released as soon as they are used.
        if (previous.valid()) std::exchange(previous, {}).wait();
        try {
            std::exchange(write, nullptr)();
        } catch (...) {
            MainThread::Post([activity, error = std::current_exception()] {
                Guarded(activity, [&] { std::rethrow_exception(error); });
            });
        }
    };
    lastWrite = std::async(std::launch::async, std::move(run));
}

void BackgroundWrites::Finish() {
    if (isWritingThread) return;
    std::unique_lock guard(lastWriteLock);
    const std::shared_future<void> last = lastWrite;
    guard.unlock();
    if (last.valid()) last.wait();
}

}  // namespace engine
