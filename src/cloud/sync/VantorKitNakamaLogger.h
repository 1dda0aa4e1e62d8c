#pragma once

#include "cloud/backend/Loggers.h"

namespace cloud {

/// Sends the backend service's messages to the publisher's analytics, up to the given level of detail.
class VantorKitNakamaLogger final : public ILogger {
public:
    explicit VantorKitNakamaLogger(LogLevel level) : _level(level) {}
    void Log(LogLevel level, const std::string& message) override;

private:
    LogLevel _level;
};

}  // namespace cloud
