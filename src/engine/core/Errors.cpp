/*
 * Builds the texts of the engine's exceptions and turns any caught exception into a log text. An
 * `Error` is described by its kind, message and place, and other exceptions by what little they
 * offer. An `AggregateError` describes each of its parts through the same `Describe`, so nested
 * failures are spelled out too.
 */
#include "engine/core/Errors.h"

#include "engine/core/TypeNames.h"

#include <typeinfo>

namespace engine {

std::string Error::TypeName() const { return SimpleTypeName(typeid(*this)); }

std::string Error::FullText() const { return TypeName() + ": " + _message + "\n  at " + DescribePlace(_place); }

// The base is initialised first, so the message copies `parameter` before the member moves it
// away. The constructors below rely on the same order.
ArgumentError::ArgumentError(const std::string& message, std::string parameter, Place place)
    : Error(message + " (parameter \"" + parameter + "\")", place), Parameter(std::move(parameter)) {}
ArgumentNull::ArgumentNull(const std::string& parameter, Place place)
    : ArgumentError("Value cannot be null.", parameter, place) {}
OutOfRange::OutOfRange(const std::string& parameter, Place place)
    : ArgumentError("Value is out of range.", parameter, place) {}
InvalidKey::InvalidKey(std::string key, Place place)
    : Error("No content has the key \"" + key + "\".", place), Key(std::move(key)) {}
ObjectDisposed::ObjectDisposed(std::string objectName, Place place)
    : Error("\"" + objectName + "\" is disposed.", place), ObjectName(std::move(objectName)) {}
FileNotFound::FileNotFound(std::string path, Place place)
    : Error("There is no file \"" + path + "\".", place), Path(std::move(path)) {}

static std::string JoinMessages(const std::vector<std::exception_ptr>& errors) {
    std::string all = "Several failures:";
    for (const auto& error : errors) all += "\n" + Describe(error);
    return all;
}
AggregateError::AggregateError(std::vector<std::exception_ptr> errors, Place place)
    : Error(JoinMessages(errors), place), Errors(std::move(errors)) {}

// Rethrowing is the way to get at the type behind the pointer, which must hold an exception.
std::string Describe(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const Error& known) {
        return known.FullText();
    } catch (const std::exception& other) {
        return SimpleTypeName(typeid(other)) + ": " + other.what();
    } catch (...) {
        return "An unknown exception";
    }
}

std::string DescribePlace(const std::source_location& place) {
    std::string file = place.file_name();
    // The last "src/" counts: "/src/work/src/engine/A.cpp" becomes "src/engine/A.cpp". A path
    // without it stays whole.
    if (auto source = file.rfind("src/"); source != std::string::npos) file.erase(0, source);
    return std::string(place.function_name()) + " (" + file + ":" + std::to_string(place.line()) + ")";
}

}  // namespace engine
