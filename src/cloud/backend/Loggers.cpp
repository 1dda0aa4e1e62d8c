/*
 * Appends a failure's text to its message, fans messages out to several loggers, and filters them
 * by level before the engine's log, where Debug messages arrive as Info.
 */
#include "cloud/backend/Loggers.h"

#include "engine/core/Errors.h"
#include "engine/core/Log.h"

namespace cloud {

void ILogger::LogError(const std::string& message, const std::exception_ptr& failure) {
    LogError(message + "\n" + engine::Describe(failure));
}

void MultipleLoggers::Log(LogLevel level, const std::string& message) {
    for (const auto& logger : _loggers) {
        try {
            logger->Log(level, message);
        } catch (...) {
            // A logger's own failure has nowhere to be logged.
        }
    }
}

void EngineLogger::Log(LogLevel level, const std::string& message) {
    // Values grow with detail: a limit of Warning (1) passes Error (0) and stops Information (2).
    if (level > _logLevel) return;
    if (level == LogLevel::Error)
        engine::Log::Error(message);
    else if (level == LogLevel::Warning)
        engine::Log::Warning(message);
    else
        engine::Log::Info(message);
}

}  // namespace cloud
