#pragma once

#include "engine/time/DateTime.h"
#include "framework/host/AppHost.h"

#include <memory>
#include <string>

namespace game {

/// Records the time of each start-up step in development builds, and writes them as one log entry at the end.
class BootstrapLogger final : public framework::IBootstrapLogger {
public:
    /// Null in a player's build.
    static std::shared_ptr<BootstrapLogger> Current();
    /// Logs to the current logger, if there is one.
    static void Note(const std::string& line);

    bool EnableAutostop() const override { return true; }
    bool IsRunning() const override { return _isRunning; }
    void Start() override;
    void Stop() override;
    void Log(const std::string& line) override;

private:
    bool _isRunning = false;
    std::string _log;
    double _startedAt = 0;
};

}  // namespace game
