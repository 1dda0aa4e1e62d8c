#pragma once

#include "devconsole/pages/log/LogRecord.h"
#include "engine/core/Event.h"
#include "engine/core/Log.h"

#include <array>
#include <deque>
#include <memory>
#include <optional>
#include <string_view>
#include <utility>

namespace devconsole {

/// Queues the engine's log messages from early in the start-up until the log page takes them. It records while at least
/// one reference is held.
class LogRecordsCache final : public std::enable_shared_from_this<LogRecordsCache> {
public:
    /// Beyond this the oldest records are dropped. They would have left the page within a few frames anyway.
    static constexpr int MaxQueued = 2048;

    /// May be null.
    static std::shared_ptr<LogRecordsCache> Current();
    /// False when another cache is current.
    bool TrySetAsCurrent();

    void IncReference();
    /// The last reference empties the queue and makes the cache no longer current.
    void DecReference();

    int Count() const { return static_cast<int>(_records.size()); }
    std::optional<LogRecord> TryDequeue();
    /// How many records of the category were dropped since the last call, so that the page's counters stay exact.
    int TakeDroppedCount(LogCategory category) { return std::exchange(_dropped[static_cast<int>(category)], 0); }
    void Clear();

private:
    void OnMessageReceived(std::string_view message, std::string_view stackTrace, engine::LogLevel type);

    std::deque<LogRecord> _records;
    std::array<int, 3> _dropped{};  ///< by LogCategory
    int _references = 0;
    engine::EventToken _subscription;
};

}  // namespace devconsole
