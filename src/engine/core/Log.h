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

/// What happened, for whoever has to find out why. Entries go to standard error, and may come from any thread.
class Log {
public:
    using Place = std::source_location;

    /// `context` is the object that the entry is about.
    static void Info(std::string_view text, const Object* context = nullptr, Place place = Place::current());
    static void Warning(std::string_view text, const Object* context = nullptr, Place place = Place::current());
    static void Error(std::string_view text, const Object* context = nullptr, Place place = Place::current());
    /// Something that the code takes for granted does not hold.
    static void Assert(std::string_view text, const Object* context = nullptr, Place place = Place::current());
    static void Exception(const std::exception_ptr& error, const Object* context = nullptr,
                          Place place = Place::current());

    /// Text, stack text and level of every entry, on the main thread. What a handler logs itself comes after it, not
    /// inside.
    static Event<std::string_view, std::string_view, LogLevel> Message;

    /// The stack text has one call per line, the place of the entry last. A long text may ask to come without.
    static bool HasStackText(LogLevel level);
    static void SetStackText(LogLevel level, bool wanted);
};

/// To be called in a catch block wherever the engine has called the game's code: logs the exception, so that the next
/// callback can run. `where` says what was being called, such as "Drawer::Update".
void ReportException(std::string_view where, Log::Place place = Log::Place::current());

}  // namespace engine
