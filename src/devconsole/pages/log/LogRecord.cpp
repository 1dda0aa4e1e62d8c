/*
 * Maps log levels to categories, colour tags and names, and cuts messages and stack traces down
 * for display. The functions keep no state; the colour tag builds on the category.
 */
#include "devconsole/pages/log/LogRecord.h"

#include "engine/text/Text.h"

#include <algorithm>

namespace devconsole {

using engine::LogLevel;

std::optional<LogCategory> EngineLogUtils::GetCategory(LogLevel type) {
    switch (type) {
        case LogLevel::Error:
        case LogLevel::Assert:
        case LogLevel::Exception: return LogCategory::Error;
        case LogLevel::Warning: return LogCategory::Warning;
        case LogLevel::Info: return LogCategory::Info;
    }
    return std::nullopt;
}

std::string_view EngineLogUtils::GetRichTextColorTag(LogLevel type) {
    // Error, Assert and Exception share one category, so all three turn red.
    if (GetCategory(type) == LogCategory::Error) return "<color=red>";
    return type == LogLevel::Warning ? "<color=yellow>" : "";
}

std::string EngineLogUtils::GetRecordTypeName(LogLevel type) {
    switch (type) {
        case LogLevel::Error: return "Error";
        case LogLevel::Assert: return "Assert";
        case LogLevel::Warning: return "Warning";
        case LogLevel::Info: return "Info";
        case LogLevel::Exception: return "Exception";
    }
    return std::to_string(static_cast<int>(type));
}

std::string EngineLogUtils::TruncateMessageIfRequired(std::string_view text) {
    constexpr int maxLength = 15'000;
    constexpr std::string_view mark = "<truncated>";
    if (engine::Length16(text) <= maxLength) return std::string(text);
    // The mark has 11 characters, so the text is cut to 14,989 and the result stays within 15,000.
    return std::string(engine::Cut16(text, maxLength - static_cast<int>(mark.size()))).append(mark);
}

std::string_view EngineLogUtils::GetTopMethodFromStackTrace(std::string_view stackTrace) {
    while (!stackTrace.empty()) {
        const std::string_view line = stackTrace.substr(0, stackTrace.find('\n'));
        if (!line.empty() && !line.starts_with("static void engine::Log::")) return line;
        // The extra 1 skips the newline. The min is for a last line without one, where the count
        // would exceed the view's size, which remove_prefix does not allow.
        stackTrace.remove_prefix(std::min(line.size() + 1, stackTrace.size()));
    }
    return {};
}

}  // namespace devconsole
