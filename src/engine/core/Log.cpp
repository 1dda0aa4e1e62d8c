#include "engine/core/Log.h"

#include "engine/core/Errors.h"
#include "engine/core/Object.h"

#include <cstdio>

namespace engine {

namespace {

constexpr std::string_view Kinds[] = {"error", "assert", "warning", "info", "exception"};

/// Only the first line of an entry starts at the margin, so that a script can tell entries apart.
void Print(LogLevel level, std::string_view text, const Object* context) {
    std::string line(Kinds[static_cast<int>(level)]);
    line += ": ";
    for (char c : text) {
        line += c;
        if (c == '\n') line += "  ";
    }
    if (context) line += " [" + context->Name() + "]";
    line += '\n';
    std::fwrite(line.data(), 1, line.size(), stderr);
}

}  // namespace

void Log::Info(std::string_view text, const Object* context, Place) { Print(LogLevel::Info, text, context); }
void Log::Warning(std::string_view text, const Object* context, Place) { Print(LogLevel::Warning, text, context); }
void Log::Error(std::string_view text, const Object* context, Place) { Print(LogLevel::Error, text, context); }
void Log::Assert(std::string_view text, const Object* context, Place) { Print(LogLevel::Assert, text, context); }
void Log::Exception(const std::exception_ptr& error, const Object* context, Place) {
    Print(LogLevel::Exception, Describe(error), context);
}

void ReportException(std::string_view where, Log::Place) {
    Print(LogLevel::Exception, std::string(where) + ": " + Describe(std::current_exception()), nullptr);
}

}  // namespace engine
