#pragma once

#include "engine/data/EnumNames.h"

#include <exception>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace cloud {

/// From the most severe to the most detailed.
enum class LogLevel { Error, Warning, Information, Debug };
ENUM_NAMES(LogLevel, Error, Warning, Information, Debug)

/// Receives the backend service's messages. They hold no tokens, keys or whole login ids, so they may leave the device.
class ILogger {
public:
    virtual ~ILogger() = default;
    virtual void Log(LogLevel level, const std::string& message) = 0;

    void LogError(const std::string& message) { Log(LogLevel::Error, message); }
    /// The failure's full text follows on a new line.
    void LogError(const std::string& message, const std::exception_ptr& failure);
    void LogWarning(const std::string& message) { Log(LogLevel::Warning, message); }
    void LogInfo(const std::string& message) { Log(LogLevel::Information, message); }
    void LogDebug(const std::string& message) { Log(LogLevel::Debug, message); }
};

/// Passes each message to several loggers; one that throws doesn't keep it from the others.
class MultipleLoggers final : public ILogger {
public:
    explicit MultipleLoggers(std::vector<std::shared_ptr<ILogger>> loggers = {}) : _loggers(std::move(loggers)) {}
    void Log(LogLevel level, const std::string& message) override;

private:
    std::vector<std::shared_ptr<ILogger>> _loggers;
};

/// Writes to the engine's log, up to the given level of detail.
class EngineLogger final : public ILogger {
public:
    explicit EngineLogger(LogLevel logLevel) : _logLevel(logLevel) {}
    void Log(LogLevel level, const std::string& message) override;

private:
    LogLevel _logLevel;
};

}  // namespace cloud
