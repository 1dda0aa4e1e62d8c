/*
 * Times each frame between two engine events and files it under play or loading. The beginning
 * handler stores the thread's counters and whether the screen is covered; the ended handler does
 * the extra drawing and baking, subtracts the counters and keeps a description of slow frames.
 * Report and FramesAboveLimit read what has been collected, so they belong after the run.
 */
#include "play/journey/FrameProfiler.h"

#include "engine/audio/Sounds.h"
#include "engine/core/Streaming.h"
#include "engine/render/Drawing.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "engine/time/FrameEvents.h"
#include "engine/time/Time.h"
#include "engine/ui/CanvasGroup.h"
#include "game/core/splash/SplashTransitionBackground.h"
#include "game/level/stages/AbstractStage.h"
#include "game/level/stages/Level.h"
#include "ui/splash/ZephraAppSplash.h"

#include <sys/resource.h>

#include <algorithm>
#include <ctime>
#include <functional>
#include <iomanip>
#include <numeric>
#include <ostream>
#include <ranges>

namespace game {

namespace {

double MillisecondsOf(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    // Seconds and nanoseconds are joined: 2 s and 500000 ns give 2000.5.
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

bool IsScreenCovered() {
    if (engine::Scenes::Count() == 0) return true;  // nothing has been shown yet
    if (const auto* splash = engine::FindFirst<ui::ZephraAppSplash>())
        if (engine::CanvasGroup::At(splash->Owner()).Alpha >= 1) return true;
    // A splash that is missing or partly faded does not settle the question; the transition may
    // still cover everything.
    const auto* transition = engine::FindFirst<SplashTransitionBackground>();
    return transition && transition->IsEnabled() && transition->Fade() >= 1;
}

/// With graphics, this is part of a mesh's first upload.
void BakeVisibleMeshes() {
    for (const engine::Renderer* renderer : engine::Renderer::All()) {
        if (!renderer->IsVisible()) continue;
        const auto* filter = renderer->Get<engine::MeshFilter>();
        const auto* skinned = dynamic_cast<const engine::SkinnedRenderer*>(renderer);
        // A skinned renderer holds its mesh itself, others get it from a mesh filter. Renderers
        // with neither are skipped.
        const engine::Mesh* mesh = skinned ? skinned->SharedMesh.Get() : filter ? filter->SharedMesh.Get() : nullptr;
        if (mesh) mesh->StreamOcclusion();
    }
}

/// The frame's number since the last start, the loaded scenes and the level's stage.
std::string DescribeFrame() {
    std::string text = "frame " + std::to_string(engine::Time::Frame()) + ":";
    // Starts at 1, which leaves the first loaded scene out of the text.
    for (int i = 1; i < engine::Scenes::Count(); ++i) text += " " + engine::Scenes::At(i).Name();
    if (Level::Current() && Level::Current()->CurrentStage())
        text.append(", stage ").append(Level::Current()->CurrentStage()->StageName());
    return text;
}

}  // namespace

FrameProfiler::Usage FrameProfiler::Usage::Now() {
    rusage usage{};
    // Like the CPU clock below, this counts the calling thread alone, so both readings of a frame
    // must come from the same thread.
    getrusage(RUSAGE_THREAD, &usage);
    return {MillisecondsOf(CLOCK_THREAD_CPUTIME_ID), MillisecondsOf(CLOCK_MONOTONIC), usage.ru_nvcsw};
}

void FrameProfiler::Attach() {
    engine::Streaming::TurnOn();
    engine::Sounds::UseSilentDevice();
    // The handlers keep a pointer to this profiler, so it must live as long as frames are run.
    engine::FrameEvents::Current().Beginning.Add([this] { OnFrameBeginning(); });
    engine::FrameEvents::Current().Ended.Add([this] { OnFrameEnded(); });
}

void FrameProfiler::OnFrameBeginning() {
    // Searches the scene, so it runs before the counters are read and its cost stays out of the
    // frame.
    _wasCovered = IsScreenCovered();
    _atBeginning = Usage::Now();
}

void FrameProfiler::OnFrameEnded() {
    // Drawing and baking come before the second reading, so that their time is part of the frame.
    engine::Drawing::DrawFrame();
    BakeVisibleMeshes();
    const Usage now = Usage::Now();

    // A voluntary context switch means the thread waited, and CPU time would hide that: 3 ms of
    // work with a 12 ms wait count as 15, not 3.
    const bool hasBlocked = now.Waits > _atBeginning.Waits;
    const double milliseconds = hasBlocked ? now.Wall - _atBeginning.Wall : now.Cpu - _atBeginning.Cpu;
    Frames& frames = _wasCovered || IsScreenCovered() ? _loading : _play;
    frames.Milliseconds.push_back(milliseconds);
    // With a limit of 16, frames above 4 ms get a description. It is built after the reading and
    // therefore not timed.
    if (milliseconds > _limit / 4)
        frames.Slow.push_back({milliseconds, DescribeFrame() + (hasBlocked ? " (blocked)" : "")});
}

int FrameProfiler::FramesAboveLimit() const {
    return static_cast<int>(std::ranges::count_if(_play.Milliseconds, [this](double time) { return time > _limit; }));
}

void FrameProfiler::Report(std::ostream& out) const {
    // Asks for 20 more than exceed the limit, to show those just below it. The list is shorter
    // when fewer frames were slow enough to be described.
    _play.Report(out, "Frames in play", FramesAboveLimit() + 20);
    _loading.Report(out, "Loading frames", 5);
}

void FrameProfiler::Frames::Report(std::ostream& out, const char* title, int listed) const {
    const double sum = std::accumulate(Milliseconds.begin(), Milliseconds.end(), 0.0);
    out << std::fixed << std::setprecision(2) << title << ": " << Milliseconds.size() << ", mean "
        << sum / static_cast<double>(Milliseconds.size()) << " ms. The slowest:\n";
    // Sorts a copy, as the method is const and the original keeps the order of the frames.
    std::vector<SlowFrame> sorted = Slow;
    std::ranges::sort(sorted, std::greater(), &SlowFrame::Milliseconds);
    for (const SlowFrame& frame : sorted | std::views::take(listed))
        out << std::setw(8) << frame.Milliseconds << " ms  " << frame.Description << '\n';
}

}  // namespace game
