#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

/// A good document with a few wrong bytes, as the fuzzer likes: it gets much deeper than with bytes of its own.
inline std::string Edited(std::string good, const std::uint8_t* data, std::size_t size) {
    for (; size >= 3; data += 3, size -= 3) good[(data[0] | data[1] << 8) % good.size()] = static_cast<char>(data[2]);
    if (size == 2) good.resize((data[0] | data[1] << 8) % good.size());
    return good;
}
