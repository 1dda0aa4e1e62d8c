/*
 * Reads and writes dotted version numbers. Parse eats the text from the left, one number and one
 * dot per round, and ToString leaves out the parts that are -1.
 */
#include "engine/text/Version.h"

#include <charconv>

namespace engine {

std::optional<Version> Version::Parse(std::string_view text) {
    Version version;
    int count = 0;
    for (int* part : {&version.Major, &version.Minor, &version.Build, &version.Revision}) {
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), *part);
        // "-0" would parse as 0, so the sign is tested on its own.
        if (error != std::errc() || *part < 0 || text.starts_with('-')) return {};
        text.remove_prefix(static_cast<std::size_t>(end - text.data()));
        ++count;
        if (text.empty()) break;
        if (text.front() != '.') return {};
        text.remove_prefix(1);
        // A dot after the fourth number ends in none.
        if (count == 4) return {};
    }
    if (count < 2) return {};
    return version;
}

std::string Version::ToString() const {
    std::string text = std::to_string(Major) + "." + std::to_string(Minor);
    if (Build >= 0) text += "." + std::to_string(Build);
    if (Build >= 0 && Revision >= 0) text += "." + std::to_string(Revision);
    return text;
}

}  // namespace engine
