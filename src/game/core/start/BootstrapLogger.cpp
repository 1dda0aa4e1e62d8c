/*
 * Collects timed start-up notes in one string and writes them to the engine's log in a single
 * entry. Callbacks registered during static initialisation create the shared logger at the first
 * start moment of a development build; other code then adds lines through Note. Stop writes the
 * entry and ends the recording, after which further lines are dropped until Start is called again.
 */
#include "game/core/start/BootstrapLogger.h"

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/time/Time.h"
#include "game/core/data/GameSettings.h"

#include <cstdio>
#include <utility>

namespace game {

// Stays null unless NoteMoment finds a development build, which turns every Note into a no-op for
// players.
static engine::StaticState<std::shared_ptr<BootstrapLogger>> current;

std::shared_ptr<BootstrapLogger> BootstrapLogger::Current() { return *current; }
void BootstrapLogger::Note(const std::string& line) {
    if (*current) (*current)->Log(line);
}

void BootstrapLogger::Start() {
    // A second Start while running is ignored, so the lines and the start time so far are kept.
    if (std::exchange(_isRunning, true)) return;
    _log = "BootstrapLogger\n";
    _startedAt = engine::Time::Real();
    Log("Log started");
}

void BootstrapLogger::Log(const std::string& line) {
    if (!_isRunning) return;
    char time[32];
    // Times count from Start: a line logged half a second later begins with "[0.500 s]: ".
    std::snprintf(time, sizeof(time), "%.3f s", engine::Time::Real() - _startedAt);
    _log += "[" + std::string(time) + "]: " + line + "\n";
}

void BootstrapLogger::Stop() {
    if (!_isRunning) return;
    Log("Done.");
    // The entry is long enough without a stack trace.
    const bool hadStack = engine::Log::HasStackText(engine::LogLevel::Info);
    // The setting belongs to the whole engine, so its former value is put back right after the
    // entry is written.
    engine::Log::SetStackText(engine::LogLevel::Info, false);
    engine::Log::Info(_log);
    engine::Log::SetStackText(engine::LogLevel::Info, hadStack);
    _log.clear();
    _isRunning = false;
}

template <engine::StartMoment Moment>
static void NoteMoment() {
    // Whichever moment comes first creates the logger; the later ones find it and only add their
    // line.
    if (!*current && GameSettings::Instance().IsDevelopmentBuild) {
        *current = std::make_shared<BootstrapLogger>();
        (*current)->Start();
    }
    // Indexed by the moment's numeric value, so the order must match the StartMoment enum.
    constexpr const char* names[] = {"Types are registered", "Before the splash screen", "The code is loaded",
                                     "Before the first scene"};
    BootstrapLogger::Note(names[static_cast<int>(Moment)]);
}
using engine::StartMoment;
// The variable exists only for its initialiser, which registers the callbacks before main. The &&
// chain stops at the first registration that returns false.
[[maybe_unused]] static const bool areMomentsNoted =
    engine::Engine::AtStart(StartMoment::AtRegistration, NoteMoment<StartMoment::AtRegistration>) &&
    engine::Engine::AtStart(StartMoment::BeforeSplash, NoteMoment<StartMoment::BeforeSplash>) &&
    engine::Engine::AtStart(StartMoment::AfterCodeLoaded, NoteMoment<StartMoment::AfterCodeLoaded>) &&
    engine::Engine::AtStart(StartMoment::BeforeFirstScene, NoteMoment<StartMoment::BeforeFirstScene>);

}  // namespace game
