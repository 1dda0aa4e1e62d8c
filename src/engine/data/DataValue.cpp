/*
 * Implements the lookups, the growing and the message texts of a document value. Objects are plain
 * lists of members, so a lookup by name goes through them in order and takes the first match. A
 * null value turns into an object or a list when something is first put into it, while any other
 * kind refuses with an InvalidOperation.
 */
#include "engine/data/DataValue.h"

#include "engine/core/Errors.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

namespace {

template <class Number>
std::string ToText(Number number) {
    // Large enough for the longest cases: 20 characters for an int64, 24 for a double. `to_chars`
    // ignores the locale and writes no terminator, so its end pointer sets the length.
    char text[32];
    return std::string(text, std::to_chars(text, text + sizeof(text), number).ptr);
}

}  // namespace

std::string_view DataValue::KindName() const {
    // Must follow the order of the variant's types, as the index picks the name. The assertion
    // below checks the count, not the order.
    constexpr std::string_view names[] = {"nothing", "a flag", "a number",      "a number", "a number", "a number",
                                          "a text",  "bytes",  "an identifier", "a date",   "a list",   "an object"};
    static_assert(std::size(names) == std::variant_size_v<decltype(_value)>);
    return names[_value.index()];
}

std::optional<std::string> DataValue::ToText() const {
    if (auto value = As<std::string>()) return *value;
    if (auto value = As<bool>()) return *value ? "true" : "false";
    // Needs the `engine::` prefix, since the member of the same name hides the template.
    if (auto value = As<std::int32_t>()) return engine::ToText(*value);
    if (auto value = As<std::int64_t>()) return engine::ToText(*value);
    // Converted as a float, so 0.1f gives "0.1" and not the longer digits of its double value.
    if (auto value = As<float>()) return engine::ToText(*value);
    if (auto value = As<double>()) return engine::ToText(*value);
    if (auto value = As<Guid>()) return value->ToString();
    if (auto value = As<DateTime>()) return value->ToString();
    // Null ends here as well, so `Describe` gives just "nothing" for it.
    return std::nullopt;
}

std::string DataValue::Describe() const {
    constexpr std::size_t longest = 40;
    std::string description(KindName());
    if (auto text = ToText())
        description += " \"" + (text->size() > longest ? text->substr(0, longest) + "..." : *text) + "\"";
    return description;
}

const DataValue* DataValue::Find(std::string_view name) const {
    const auto* members = As<Object>();
    if (!members) return nullptr;
    auto found = std::ranges::find(*members, name, &Member::first);
    return found == members->end() ? nullptr : &found->second;
}

DataValue& DataValue::operator[](std::string_view name) {
    if (IsNull()) _value = Object();
    auto* members = As<Object>();
    if (!members) throw InvalidOperation("Only an object has members, not " + std::string(KindName()) + ".");
    auto found = std::ranges::find(*members, name, &Member::first);
    // The reference lasts until the next member is added, which may move the list.
    return found != members->end() ? found->second : members->emplace_back(name, DataValue()).second;
}

void DataValue::Append(DataValue item) {
    if (IsNull()) _value = Array();
    auto* items = As<Array>();
    if (!items) throw InvalidOperation("Only a list has items, not " + std::string(KindName()) + ".");
    items->push_back(std::move(item));
}

std::size_t DataValue::Count() const {
    if (const auto* items = As<Array>()) return items->size();
    if (const auto* members = As<Object>()) return members->size();
    return 0;
}

}  // namespace engine
