#pragma once

#include "engine/core/Guid.h"
#include "engine/time/DateTime.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

/// One value of a document: what JSON text and binary JSON have in common.
class DataValue {
public:
    using Bytes = std::vector<std::uint8_t>;
    using Array = std::vector<DataValue>;
    using Member = std::pair<std::string, DataValue>;
    using Object = std::vector<Member>;  ///< in the order of the document

    DataValue() = default;
    DataValue(std::nullptr_t) {}
    DataValue(bool value) : _value(value) {}
    DataValue(std::int32_t value) : _value(value) {}
    DataValue(std::int64_t value) : _value(value) {}
    DataValue(double value) : _value(value) {}
    DataValue(float value) : _value(value) {}
    DataValue(std::string value) : _value(std::move(value)) {}
    DataValue(std::string_view value) : _value(std::string(value)) {}
    DataValue(const char* value) : _value(std::string(value)) {}
    DataValue(Bytes value) : _value(std::move(value)) {}
    DataValue(Guid value) : _value(value) {}
    DataValue(DateTime value) : _value(value) {}
    DataValue(Array value) : _value(std::move(value)) {}
    DataValue(Object value) : _value(std::move(value)) {}

    template <class T>
    bool Is() const {
        return std::holds_alternative<T>(_value);
    }
    template <class T>
    const T* As() const {
        return std::get_if<T>(&_value);
    }
    template <class T>
    T* As() {
        return std::get_if<T>(&_value);
    }
    /// Calls the visitor with the held value; null is std::monostate.
    template <class Visitor>
    void Visit(Visitor&& visitor) const {
        std::visit(visitor, _value);
    }
    bool IsNull() const { return Is<std::monostate>(); }
    bool IsNumber() const { return Is<std::int32_t>() || Is<std::int64_t>() || Is<double>() || Is<float>(); }
    /// "a text", "an object", for messages.
    std::string_view KindName() const;
    /// The kind and the start of the value, for messages: a number "12".
    std::string Describe() const;
    /// A scalar as culture-invariant text; none for lists, objects and bytes.
    std::optional<std::string> ToText() const;

    /// The member of that name, or none; also none when this is no object.
    const DataValue* Find(std::string_view name) const;
    /// The member of that name, made when missing. A null value becomes an object first.
    DataValue& operator[](std::string_view name);
    /// A null value becomes an array first.
    void Append(DataValue item);
    /// Of an array or object; 0 for everything else.
    std::size_t Count() const;

    bool operator==(const DataValue&) const = default;

private:
    std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, double, std::string, Bytes, Guid, DateTime,
                 Array, Object>
        _value;
};

}  // namespace engine
