#pragma once

#include <iosfwd>
#include <string>
#include <vector>

namespace game {

/// Measures the main thread's work in each frame of a headless run: everything except the calls to the graphics driver.
/// The work that such a run normally skips is done and counted too: canvas geometry and glyphs, culling, baking the
/// ambient occlusion of visible meshes, and sound synthesis. Assets stream as they do in a window. What a test does
/// between two frames is not counted.
///
/// A frame's time is its CPU time, so that other programs disturb it little. For a frame that blocked, on a file or a
/// worker thread, it is the time on the wall clock.
///
/// A loading frame is one that begins or ends with the start-up splash or the transition covering the whole screen.
/// Frames in which those fade in or out count as play.
class FrameProfiler {
public:
    explicit FrameProfiler(double limitMilliseconds) : _limit(limitMilliseconds) {}

    /// Call after each start of the engine.
    void Attach();

    /// Not counting loading frames.
    int FramesAboveLimit() const;
    void Report(std::ostream& out) const;

private:
    /// The main thread's counters at one moment; times in milliseconds.
    struct Usage {
        double Cpu = 0, Wall = 0;
        long Waits = 0;  ///< voluntary context switches

        static Usage Now();
    };
    struct SlowFrame {
        double Milliseconds;
        std::string Description;
    };
    struct Frames {
        std::vector<double> Milliseconds;
        std::vector<SlowFrame> Slow;  ///< those above a quarter of the limit

        void Report(std::ostream& out, const char* title, int listed) const;
    };

    void OnFrameBeginning();
    void OnFrameEnded();

    double _limit;
    Usage _atBeginning;
    bool _wasCovered = false;
    Frames _play, _loading;
};

}  // namespace game
