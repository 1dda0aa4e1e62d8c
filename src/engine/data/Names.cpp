/*
 * Splits comma-separated name lists and compares names without regard to ASCII case or the locale.
 */
#include "engine/data/Names.h"

#include <algorithm>

namespace engine {

std::string_view TakeName(std::string_view& names) {
    // Without a comma the rest is the last name, and the list becomes empty.
    std::size_t end = std::min(names.find(','), names.size());
    std::string_view name = names.substr(0, end);
    names.remove_prefix(std::min(end + 1, names.size()));
    // A name must not be blank: substr would throw for npos.
    std::size_t first = name.find_first_not_of(" \n\t");
    std::size_t last = name.find_last_not_of(" \n\t");
    return name.substr(first, last - first + 1);
}

bool EqualIgnoringCase(std::string_view a, std::string_view b) {
    auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + ('a' - 'A')) : c; };
    // With both ends given, texts of different length are unequal.
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [&](char x, char y) { return lower(x) == lower(y); });
}

}  // namespace engine
