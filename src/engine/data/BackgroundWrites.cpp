/*
 * Queues writes on a pool of one thread and lets callers wait for them. Each write gets a promise,
 * and `lastWrite` holds the future of the newest one, so waiting for that one covers the earlier
 * writes too.
 */
#include "engine/data/BackgroundWrites.h"

#include "engine/core/Callback.h"
#include "engine/tasks/MainThread.h"
#include "engine/tasks/ThreadPool.h"

#include <exception>
#include <future>
#include <memory>
#include <mutex>
#include <utility>

namespace engine {

namespace {

ThreadPool writingThread(1);
std::mutex lastWriteLock;
std::shared_future<void> lastWrite;  ///< ends after all earlier writes
thread_local bool isWritingThread = false;

}  // namespace

void BackgroundWrites::Add(std::string activity, std::function<void()> write) {
    const auto ended = std::make_shared<std::promise<void>>();
    // Held until the write is queued, so that two callers can't queue in one order and set
    // `lastWrite` in the other.
    const std::lock_guard guard(lastWriteLock);
    lastWrite = ended->get_future();
    writingThread.Run([ended, activity = std::move(activity), write = std::move(write)] {
        isWritingThread = true;
        try {
            write();
        } catch (...) {
            MainThread::Post([activity, error = std::current_exception()] {
                Guarded(activity, [&] { std::rethrow_exception(error); });
            });
        }
        // Also reached after an exception, otherwise `Finish` would wait forever.
        ended->set_value();
    });
}

void BackgroundWrites::Finish() {
    // A write that waited for the last write could be waiting for itself.
    if (isWritingThread) return;
    std::unique_lock guard(lastWriteLock);
    const std::shared_future<void> last = lastWrite;
    // Waiting without the lock lets other threads go on adding writes.
    guard.unlock();
    if (last.valid()) last.wait();
}

}  // namespace engine
