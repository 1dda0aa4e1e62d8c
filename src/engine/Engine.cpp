/*
 * Runs the program from start to stop. Step, with a given length, and Run, with measured time,
 * both lead to RunFrame, which moves the clocks and then steps the parts of the engine in a fixed
 * order. Quit only sets a flag, which is acted on late in the frame or, during a pause, in Run's
 * loop. The program's state, the clocks and the frame events are static state that Stop resets at
 * its end.
 */
#include "engine/Engine.h"

#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/assets/Resources.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Callback.h"
#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/core/Streaming.h"
#include "engine/data/BackgroundWrites.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/input/Devices.h"
#include "engine/input/WindowEvents.h"
#include "engine/physics/Physics.h"
#include "engine/render/Drawing.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Window.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/Scene.h"
#include "engine/tasks/Routine.h"
#include "engine/tasks/Task.h"
#include "engine/time/Clock.h"
#include "engine/time/FrameEvents.h"
#include "engine/time/Time.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/Layout.h"

#include <algorithm>
#include <chrono>
#include <memory>
#include <thread>

namespace engine {

namespace {

/// Caps the frame time, so that a pause, a load or a slow frame doesn't skip animations.
constexpr float longestFrame = 0.1f;

struct ProgramState {
    StartOptions options;
    bool isRunning = false;
    bool isPaused = false;
    bool wantsQuit = false;
    int targetFrameRate = 60;
};
StaticState<ProgramState> program;

struct TimeState {
    // Doubles, because a float would lose the small steps of a long session. `real` is in use only
    // while isByHand is true; otherwise real time is measured from `begin`.
    double now = 0, unscaledNow = 0, real = 0;
    float delta = 0, unscaledDelta = 0, scale = 1;
    std::int64_t frame = 0;
    std::chrono::steady_clock::time_point begin = std::chrono::steady_clock::now();
    bool isByHand = true;  ///< real time advances with the frames that a test steps, until Run takes over
};
StaticState<TimeState> timeState;
StaticState<std::unique_ptr<FrameEvents>> frameEvents([] { return std::make_unique<FrameEvents>(); });

// A local static exists from the first call on, so static initialisers of other source files can
// register hooks in any order. It is no StaticState, so the hooks outlast Stop and serve the next
// Start.
std::vector<std::pair<StartMoment, void (*)()>>& StartHooks() {
    static std::vector<std::pair<StartMoment, void (*)()>> hooks;
    return hooks;
}

double SecondsSinceBegin() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - timeState->begin).count();
}

}  // namespace

// The clocks.

float Time::Now() { return static_cast<float>(timeState->now); }
float Time::Delta() { return timeState->delta; }
float Time::UnscaledNow() { return static_cast<float>(timeState->unscaledNow); }
float Time::UnscaledDelta() { return timeState->unscaledDelta; }
double Time::Real() { return timeState->isByHand ? timeState->real : SecondsSinceBegin(); }
std::int64_t Time::Frame() { return timeState->frame; }
float Time::Scale() { return timeState->scale; }
// A negative scale becomes 0, which halts Now() while the unscaled clock goes on.
void Time::SetScale(float scale) { timeState->scale = std::max(scale, 0.0f); }

// The frame.

FrameEvents& FrameEvents::Current() { return **frameEvents; }

static void FlushFiles() {
    Preferences::Flush();
    BackgroundWrites::Finish();
}

// The exchange lets the quit callbacks run once per start, and IsRunning() is false by the time
// they run. The files are flushed after them, so that what they save is included.
static void QuitNow() {
    if (!std::exchange(program->isRunning, false)) return;
    Lifecycle::ApplicationQuit();
    FlushFiles();
}

// Both clocks advance before anything is stepped, so the whole frame sees one time. With a scale
// of 0.5, a frame of 0.1 seconds adds 0.1 to the unscaled clock and 0.05 to the scaled one. A
// scale set during the frame counts from the next one.
static void RunFrame(float seconds) {
    ++timeState->frame;
    timeState->unscaledDelta = seconds;
    timeState->delta = seconds * timeState->scale;
    timeState->unscaledNow += timeState->unscaledDelta;
    timeState->now += timeState->delta;

    FrameEvents::Current().Beginning();
    Sounds::Step(seconds);
    DeviceInput::TakeIn();
    Canvas::RefreshAll();
    Physics::Step();
    Scenes::Step();
    Layout::UpdateAll();
    Lifecycle::RunStarts();
    Lifecycle::Update();
    Routines::Step();
    MainThread::RunPosted();
    Tweens::Step(timeState->delta, timeState->unscaledDelta);
    Animator::StepAll(timeState->delta);
    ClipPlayer::StepAll(timeState->delta);
    ParticleSystem::StepAll(timeState->delta);
    Lifecycle::LateUpdate();
    DeviceInput::ForgetEndedTouches();
    // Comes before the marked objects are destroyed, so the quit callbacks run while these still
    // exist. The rest of the frame is completed even so.
    if (program->wantsQuit) QuitNow();
    Lifecycle::DestroyMarked();
    // The updates, tweens and animations since the first refresh may have changed the interface,
    // so it is brought up to date again before it is drawn.
    Canvas::RefreshAll();
    Layout::UpdateAll();
    if (!Drawing::IsOnDemand()) Drawing::DrawFrame();
    Routines::StepEndOfFrame();
    Drawing::ShowFrame();
    // Not before the first scene: the splash must be complete in its first frame, which may stay for a second.
    if (program->options.Display == Display::Window && Scenes::Count() > 0) Streaming::TurnOn();
    Object::FreeDestroyed();
    FrameEvents::Current().Ended();
}

// The program.

bool Engine::AtStart(StartMoment moment, void (*hook)()) {
    StartHooks().emplace_back(moment, hook);
    return true;
}

void Engine::Start(const StartOptions& options) {
    // Ends a run that is still going, so Start may follow another Start directly.
    Stop();
    program->options = options;
    // Options() thus returns the folder that Files reports, not necessarily the one passed in.
    program->options.PersistentFolder = Files::PersistentFolder();
    program->isRunning = true;
    timeState->isByHand = options.Display == Display::Headless;
    if (const std::string problem = Window::Open(options); !problem.empty())
        Log::Error("Nothing is drawn: " + problem + ".");
    // A phone has no keyboard, and the keys that finish a stage are for testers.
    if (options.Display == Display::Window) DeviceInput::Attach(true, true, options.IsDevelopmentBuild);
    // Sorts a copy, so the registration order stays as it is and a hook that registers another
    // doesn't disturb the loop; the new one first runs at the next start. The stable sort keeps
    // hooks of the same moment in the order of their registration.
    auto hooks = StartHooks();
    std::stable_sort(hooks.begin(), hooks.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    for (const auto& [moment, hook] : hooks) Guarded("start hook", hook);
}

const StartOptions& Engine::Options() { return program->options; }

void Engine::Step(float seconds) {
    if (!program->isRunning || program->isPaused) return;
    // On the change from measured time to stepped time, real time carries on from the value
    // reached: after 12.5 measured seconds, a step of 0.1 gives 12.6.
    if (!std::exchange(timeState->isByHand, true)) timeState->real = SecondsSinceBegin();
    timeState->real += seconds;
    Clock::Advance(TimeSpan::FromSeconds(seconds));
    RunFrame(seconds);
}

void Engine::Steps(int count, float seconds) {
    for (int i = 0; i < count; ++i) Step(seconds);
}

// At least 1, because Run divides by it.
void Engine::SetTargetFrameRate(int framesPerSecond) { program->targetFrameRate = std::max(framesPerSecond, 1); }

void Engine::Run() {
    using Clock = std::chrono::steady_clock;
    auto last = Clock::now();
    // The reverse of the change in Step: if tests have stepped 3 seconds, `begin` is put 3 seconds
    // before now, and Time::Real() goes on without a jump.
    if (std::exchange(timeState->isByHand, false))
        timeState->begin =
            last - std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(timeState->real));
    while (program->isRunning) {
        // Counted from when the last frame really began, so a late frame isn't made up for by a
        // burst of short ones.
        const auto next = last + std::chrono::duration_cast<Clock::duration>(
                                     std::chrono::duration<double>(1.0 / program->targetFrameRate));
        std::this_thread::sleep_until(next);
        const auto now = Clock::now();
        const float passed = std::chrono::duration<float>(now - last).count();
        // Moves on during a pause too, so the first frame after it has the length of one interval
        // and not of the whole pause.
        last = now;
        if (program->isPaused) {
            WindowEvents::Report();  // one of them ends the pause
            if (program->wantsQuit) QuitNow();
        } else {
            // After a stall of 2 seconds the frame counts as 0.1; the other 1.9 are lost to the
            // game's clocks, though Time::Real() includes them.
            RunFrame(std::min(passed, longestFrame));
        }
    }
}

void Engine::Pause(bool paused) {
    // A repeated call does nothing, so the callbacks hear of each change once.
    if (!program->isRunning || program->isPaused == paused) return;
    program->isPaused = paused;
    Sounds::Pause(paused);
    Lifecycle::ApplicationPause(paused);
    // After the callbacks, so that their saves are written too: a phone may end a paused program
    // without a further word.
    if (paused) FlushFiles();
}

void Engine::Quit() { program->wantsQuit = true; }
bool Engine::IsRunning() { return program->isRunning; }

// After a completed quit, QuitNow returns at once and the callbacks aren't called again. The
// static state is reset last, because QuitNow still reads it.
void Engine::Stop() {
    QuitNow();
    Lifecycle::CloseAll();
    BackgroundWrites::Finish();  // the rest of the last frame, or a closing scene, may have added one
    Resources::DropAll();
    MainThread::Stop();
    Object::FreeDestroyed();
    ResetStaticState();
}

}  // namespace engine
