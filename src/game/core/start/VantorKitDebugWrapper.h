#pragma once

#include <cstdint>
#include <string>

/// Forwards the log messages of the publisher's kit, filtered by level.
namespace game::VantorKitDebugWrapper {

enum class LogLevels : std::uint8_t { None = 0, Errors = 1, Warnings = 2, Info = 4 };
constexpr LogLevels operator|(LogLevels a, LogLevels b) {
    return static_cast<LogLevels>(static_cast<int>(a) | static_cast<int>(b));
}

/// By default, errors only.
LogLevels Level();
void SetLevel(LogLevels levels);

void Log(const std::string& message);
void LogWarning(const std::string& message);
void LogError(const std::string& message);

}  // namespace game::VantorKitDebugWrapper
