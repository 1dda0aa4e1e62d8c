/*
 * Passes messages on to the engine's log if their level is in a shared bit mask. SetLevel replaces
 * the whole mask, so levels to be kept must be combined with |.
 */
#include "game/core/start/VantorKitDebugWrapper.h"

#include "engine/core/Log.h"
#include "engine/core/StaticState.h"

namespace game {

using VantorKitDebugWrapper::LogLevels;

static engine::StaticState<LogLevels> wanted{[] { return LogLevels::Errors; }};

// With Errors | Info the mask is 5: warnings give 5 & 2 = 0 and are dropped, info gives 5 & 4 = 4
// and passes. None drops everything.
static bool IsWanted(LogLevels level) { return (static_cast<int>(*wanted) & static_cast<int>(level)) != 0; }

LogLevels VantorKitDebugWrapper::Level() { return *wanted; }
void VantorKitDebugWrapper::SetLevel(LogLevels levels) { *wanted = levels; }

void VantorKitDebugWrapper::Log(const std::string& message) {
    if (IsWanted(LogLevels::Info)) engine::Log::Info(message);
}
void VantorKitDebugWrapper::LogWarning(const std::string& message) {
    if (IsWanted(LogLevels::Warnings)) engine::Log::Warning(message);
}
void VantorKitDebugWrapper::LogError(const std::string& message) {
    if (IsWanted(LogLevels::Errors)) engine::Log::Error(message);
}

}  // namespace game
