#pragma once

#include <exception>
#include <source_location>
#include <string>
#include <string_view>

namespace engine {

class Object;
template <class... Args>
class Event;

enum class LogLevel { Error, Assert, Warning, Info, Exception };

/// The log. Entries go to standard error, and may come from any thread.
class Log {
public:
    using Place = std::source_location;

    /// `context` is the object that the entry is about.
    static void Info(std::string_view text, const Object* context = nullptr, Place place = Place::current());
    static void Warning(std::string_view text, const Object* context = nullptr, Place place = Place::current());
    static void Error(std::string_view text, const Object* context = nullptr, Place place = Place::current());
    /// Reports a broken assumption.
    static void Assert(std::string_view text, const Object* context = nullptr, Place place = Place::current());
    static void Exception(const std::exception_ptr& error, const Object* context = nullptr,
                          Place place = Place::current());

    /// Raised on the main thread with the text, stack trace and level of every entry. Entries that a handler logs are
    /// delivered after it returns.
    static Event<std::string_view, std::string_view, LogLevel> Message;

    /// Whether entries of that level carry a stack trace: one call per line, the entry's location last.
    static bool HasStackText(LogLevel level);
    static void SetStackText(LogLevel level, bool wanted);
};

/// To be called in a catch block wherever the engine has called the game's code: logs the exception, so that the next
/// callback can run. `where` says what was being called, such as "Drawer::Update".
void ReportException(std::string_view where, Log::Place place = Log::Place::current());

}  // namespace engine
