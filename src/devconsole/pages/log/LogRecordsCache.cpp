/*
 * Buffers log messages in a bounded queue between the engine's log event and whoever dequeues
 * them. The first reference subscribes to the log; the last one unsubscribes, empties the queue
 * and gives up the current slot.
 */
#include "devconsole/pages/log/LogRecordsCache.h"

#include "engine/core/StaticState.h"
#include "engine/time/Clock.h"
#include "engine/time/DateTime.h"

#include <string>

namespace devconsole {

static engine::StaticState<std::shared_ptr<LogRecordsCache>> current;

std::shared_ptr<LogRecordsCache> LogRecordsCache::Current() { return *current; }

bool LogRecordsCache::TrySetAsCurrent() {
    if (*current) return false;
    *current = shared_from_this();
    return true;
}

void LogRecordsCache::IncReference() {
    if (_references++ > 0) return;
    // The handler owns a shared pointer to the cache, so the cache stays alive while it is
    // subscribed. The cache must already be held by a shared_ptr here.
    _subscription = engine::Log::Message.Add(
        [self = shared_from_this()](std::string_view message, std::string_view stackTrace, engine::LogLevel type) {
            self->OnMessageReceived(message, stackTrace, type);
        });
}

void LogRecordsCache::DecReference() {
    // A call without a matching IncReference is ignored, so the count stays at 0 or above.
    if (_references < 1 || --_references > 0) return;
    // Removing the handler and resetting current may release the other owners; this copy keeps the
    // object alive until the method ends.
    const auto self = shared_from_this();
    engine::Log::Message.Remove(_subscription);
    Clear();
    if (*current == self) current->reset();
}

void LogRecordsCache::OnMessageReceived(std::string_view message, std::string_view stackTrace, engine::LogLevel type) {
    if (Count() == MaxQueued) {
        // The oldest record is counted before it is removed; one without a category goes
        // uncounted.
        if (const auto category = EngineLogUtils::GetCategory(_records.front().LogType))
            ++_dropped[static_cast<int>(*category)];
        _records.pop_front();
    }
    _records.push_back({type, engine::Clock::LocalNow(), std::string(message), std::string(stackTrace)});
}

std::optional<LogRecord> LogRecordsCache::TryDequeue() {
    if (_records.empty()) return std::nullopt;
    LogRecord record = std::move(_records.front());
    _records.pop_front();
    return record;
}

void LogRecordsCache::Clear() {
    _records.clear();
    _dropped = {};
}

}  // namespace devconsole
