#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

/// A hash that is the same in every run and on every device; 0 only for the empty text.
constexpr std::int32_t StableHash(std::string_view text) {
    if (text.empty()) return 0;
    std::uint32_t hash = 2166136261u;
    for (char letter : text) hash = (hash ^ static_cast<unsigned char>(letter)) * 16777619u;
    return hash == 0 ? 1 : static_cast<std::int32_t>(hash);
}

}  // namespace engine
