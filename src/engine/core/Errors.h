#pragma once

#include <exception>
#include <memory>
#include <source_location>
#include <string>
#include <vector>

namespace engine {

/// Base of all exceptions that the engine and game throw. It records its source location for the log.
class Error : public std::exception {
public:
    using Place = std::source_location;

    explicit Error(std::string message, Place place = Place::current()) : _message(std::move(message)), _place(place) {}

    const char* what() const noexcept override { return _message.c_str(); }
    const std::string& Message() const { return _message; }
    const Place& ThrownAt() const { return _place; }
    /// The kind without its namespace: "KeyNotFound".
    std::string TypeName() const;
    /// Kind, message and place, for the log.
    std::string FullText() const;

private:
    std::string _message;
    Place _place;
};

/// The object isn't in a state in which this can be done.
struct InvalidOperation : Error {
    using Error::Error;
};
struct InvalidCast : Error {
    using Error::Error;
};
/// A text that should hold a number, a date, an identifier or a document does not.
struct FormatError : Error {
    using Error::Error;
};
struct OverflowError : Error {
    using Error::Error;
};
struct IndexError : Error {
    using Error::Error;
};
struct KeyNotFound : Error {
    using Error::Error;
};
struct DuplicateKey : Error {
    using Error::Error;
};
struct NotSupported : Error {
    using Error::Error;
};
struct NotImplemented : Error {
    using Error::Error;
};
struct NullReference : Error {
    using Error::Error;
};
/// A reference was used whose object is gone.
struct MissingReference : Error {
    using Error::Error;
};

struct ArgumentError : Error {
    std::string Parameter;
    ArgumentError(const std::string& message, std::string parameter, Place place = Place::current());
};
struct ArgumentNull : ArgumentError {
    explicit ArgumentNull(const std::string& parameter, Place place = Place::current());
};
struct OutOfRange : ArgumentError {
    explicit OutOfRange(const std::string& parameter, Place place = Place::current());
};
/// The content catalogue lacks this key.
struct InvalidKey : Error {
    std::string Key;
    explicit InvalidKey(std::string key, Place place = Place::current());
};
struct ObjectDisposed : Error {
    std::string ObjectName;
    explicit ObjectDisposed(std::string objectName, Place place = Place::current());
};
struct FileNotFound : Error {
    std::string Path;
    explicit FileNotFound(std::string path, Place place = Place::current());
    FileNotFound(std::string path, std::string message, Place place = Place::current())
        : Error(std::move(message), place), Path(std::move(path)) {}
};
/// Several failures at once.
struct AggregateError : Error {
    std::vector<std::exception_ptr> Errors;
    explicit AggregateError(std::vector<std::exception_ptr> errors, Place place = Place::current());
};
/// Ends a task whose token was cancelled. It doesn't count as a failure.
struct Cancelled : Error {
    explicit Cancelled(Place place = Place::current()) : Error("cancelled", place) {}
};

/// Kind, message and place of any exception, for the log.
std::string Describe(const std::exception_ptr& error);
/// "void game::Drawer::Open() (src/game/level/items/Drawer.cpp:20)"
std::string DescribePlace(const std::source_location& place);

}  // namespace engine
