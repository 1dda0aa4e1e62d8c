/*
 * Turns JSON text into a DataValue without building the library's own tree: sax_parse calls back
 * as it meets values, and the builder stores them straight into their slots. Containers still
 * being filled sit on a stack, and a key prepares the slot that the next value takes. A callback
 * that returns false ends the parse, and the reason left in Problem goes into the FormatError.
 */
#include "engine/core/Errors.h"
#include "engine/data/Json.h"

#include <nlohmann/json.hpp>

#include <limits>

namespace engine {

namespace {

/// Builds the document while the library reads the text.
class Builder {
public:
    DataValue Document;
    std::string Problem;

    bool null() { return Put({}); }
    bool boolean(bool value) { return Put(value); }
    bool number_integer(std::int64_t value) {
        // A whole number becomes an int32 if it survives the cast: 5 does, while 3000000000 turns
        // into -1294967296, differs and stays an int64.
        auto small = static_cast<std::int32_t>(value);
        return Put(small == value ? DataValue(small) : DataValue(value));
    }
    bool number_unsigned(std::uint64_t value) {
        // Beyond the int64 range the cast below would turn negative, so a double takes the value,
        // rounded.
        if (value > static_cast<std::uint64_t>(std::numeric_limits<std::int64_t>::max()))
            return Put(static_cast<double>(value));
        return number_integer(static_cast<std::int64_t>(value));
    }
    bool number_float(double value, const std::string&) { return Put(value); }
    bool string(std::string& value) { return Put(std::move(value)); }
    bool binary(std::vector<std::uint8_t>&) { return false; }
    bool key(std::string& value) {
        // Appended without a search, so a repeated key stays as a second member.
        _next = &_open.back()->As<DataValue::Object>()->emplace_back(std::move(value), DataValue()).second;
        return true;
    }
    bool start_object(std::size_t) { return Open(DataValue::Object()); }
    bool start_array(std::size_t) { return Open(DataValue::Array()); }
    bool end_object() { return Close(); }
    bool end_array() { return Close(); }
    bool parse_error(std::size_t, const std::string&, const nlohmann::json::exception& error) {
        // "[json.exception.parse_error.101] parse error at line 1, column 5: ..."
        Problem = error.what();
        Problem.erase(0, Problem.find("] ") + 2);
        return false;
    }

private:
    /// The slot for the next value. Only the innermost container grows, so pointers to the outer ones stay valid.
    DataValue& Place() {
        // Each call uses up a slot, so call it once per value: the one a key prepared, a new array
        // item, or the document itself.
        if (_next) return *std::exchange(_next, nullptr);
        return _open.empty() ? Document : _open.back()->As<DataValue::Array>()->emplace_back();
    }
    bool Put(DataValue value) {
        Place() = std::move(value);
        return true;
    }
    bool Open(DataValue value) {
        // With 64 containers open the 65th is refused; plain values at that depth still pass.
        if (_open.size() == DeepestDocument) {
            Problem = "it is nested deeper than " + std::to_string(DeepestDocument);
            return false;
        }
        DataValue& place = Place();
        place = std::move(value);
        _open.push_back(&place);
        return true;
    }
    bool Close() {
        _open.pop_back();
        return true;
    }

    std::vector<DataValue*> _open;
    DataValue* _next = nullptr;
};

}  // namespace

DataValue ReadJson(std::string_view text, std::string_view source) {
    // Blank text is handled here because the library would report it as an error.
    if (text.find_first_not_of(" \t\r\n") == std::string_view::npos) return {};
    Builder builder;
    if (!nlohmann::json::sax_parse(text.begin(), text.end(), &builder))
        throw FormatError((source.empty() ? "A JSON text" : std::string(source)) +
                          " can't be read: " + builder.Problem);
    return std::move(builder.Document);
}

std::string Unquote(std::string_view quoted) {
    DataValue value = ReadJson(quoted);
    auto* text = value.As<std::string>();
    // Blank input arrives here as null and throws as well.
    if (!text) throw FormatError("Expected a text between quotation marks, found " + value.Describe());
    return std::move(*text);
}

}  // namespace engine
