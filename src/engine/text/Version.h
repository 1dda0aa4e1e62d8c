#pragma once

#include <compare>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

/// "2.14.0": two to four numbers. A missing one counts as -1, so 1.2 comes before 1.2.0.
struct Version {
    int Major = 0, Minor = 0, Build = -1, Revision = -1;

    /// None for anything that isn't a version.
    static std::optional<Version> Parse(std::string_view text);
    std::string ToString() const;

    auto operator<=>(const Version&) const = default;
};

}  // namespace engine
