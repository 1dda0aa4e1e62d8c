/*
 * Drops messages whose level compares above the stored limit and records the others as analytics
 * events.
 */
#include "cloud/sync/VantorKitNakamaLogger.h"

#include "engine/services/Analytics.h"

namespace cloud {

void VantorKitNakamaLogger::Log(LogLevel level, const std::string& message) {
    if (level <= _level) engine::Analytics::Current().Event("nakama_service", {engine::NameOf(level), message});
}

}  // namespace cloud
