#pragma once

#include <functional>

namespace engine {

/// The queue of work for the main thread: resumed tasks and the results of worker jobs.
class MainThread {
public:
    /// From any thread. What is posted while the queue is being emptied waits for the next frame.
    static void Post(std::function<void()> work);

    /// The frame loop empties the queue once a frame.
    static void RunPosted();
    /// At the end of the program: worker jobs end, and every task that still waits is freed without being resumed.
    static void Stop();
};

}  // namespace engine
