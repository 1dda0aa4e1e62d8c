/*
 * Keeps pairs of name and number in the order in which they were added, and searches them in that
 * order. Names are cut one by one from the front of a comma-separated text, which each call leaves
 * shorter for the next.
 */
#include "engine/data/EnumNames.h"

#include "engine/text/Text.h"

#include <algorithm>

namespace engine {

std::string_view TakeName(std::string_view& names) {
    // Without a comma `find` returns npos, which becomes the length: the last name takes the rest.
    // " Green, Blue" gives "Green" and leaves " Blue", then "Blue" and leaves nothing.
    std::size_t end = std::min(names.find(','), names.size());
    std::string_view name = names.substr(0, end);
    names.remove_prefix(std::min(end + 1, names.size()));
    std::size_t first = name.find_first_not_of(" \n\t");
    std::size_t last = name.find_last_not_of(" \n\t");
    // Needs a name with at least one character that is not blank.
    return name.substr(first, last - first + 1);
}

void EnumNames::AddNext(std::string_view& names, std::int64_t value) { _names.emplace_back(TakeName(names), value); }

const std::string* EnumNames::NameOf(std::int64_t value) const {
    // Of several names with the same value, the first added is returned.
    for (const auto& [name, known] : _names)
        if (known == value) return &name;
    return nullptr;
}

std::optional<std::int64_t> EnumNames::ValueOf(std::string_view wanted) const {
    // Exact matches go first, so that names differing only in case stay distinct: with "on" and
    // "On" known, "On" finds the second.
    for (const auto& [name, value] : _names)
        if (name == wanted) return value;
    for (const auto& [name, value] : _names)
        if (EqualsIgnoringCase(name, wanted)) return value;
    return std::nullopt;
}

std::vector<std::int64_t> EnumNames::Values() const {
    std::vector<std::int64_t> values;
    for (const auto& [name, value] : _names) values.push_back(value);
    return values;
}

}  // namespace engine
