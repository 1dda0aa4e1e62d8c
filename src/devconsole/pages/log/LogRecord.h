#pragma once

#include "engine/core/Log.h"
#include "engine/time/DateTime.h"

#include <optional>
#include <string>
#include <string_view>

namespace devconsole {

/// One message of the engine's log.
struct LogRecord {
    engine::LogLevel LogType = engine::LogLevel::Info;
    engine::DateTime Time;  ///< local
    std::string Message;
    std::string StackTrace;  ///< one frame per line
};

/// The category by which records are counted and filtered.
enum class LogCategory { Error, Warning, Info };

/// Formatting of log records.
namespace EngineLogUtils {

/// None for a type that the engine does not define.
std::optional<LogCategory> GetCategory(engine::LogLevel type);
/// Empty for plain messages.
std::string_view GetRichTextColorTag(engine::LogLevel type);
std::string GetRecordTypeName(engine::LogLevel type);
/// Shortens a text to 15,000 characters, the last of which say so.
std::string TruncateMessageIfRequired(std::string_view text);
/// The first frame that is not the log call itself.
std::string_view GetTopMethodFromStackTrace(std::string_view stackTrace);

}  // namespace EngineLogUtils

}  // namespace devconsole
