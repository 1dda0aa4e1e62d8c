#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <cstring>
#include <functional>
#include <string>
#include <string_view>

namespace engine {

/// The identity of an item in content and saves, where it reads "0f8fad5b-d9cb-469f-a165-70867728950e".
struct Guid {
    std::array<std::uint8_t, 16> Bytes{};  ///< in the order of the text

    /// Throws FormatError for anything but the 36 characters above, whose letters may be upper case.
    static Guid Parse(std::string_view text);
    static bool TryParse(std::string_view text, Guid& guid);
    /// A new random GUID.
    static Guid New();

    std::string ToString() const;
    bool IsEmpty() const { return *this == Guid{}; }

    friend bool operator==(const Guid&, const Guid&) = default;
    friend auto operator<=>(const Guid&, const Guid&) = default;
};

}  // namespace engine

template <>
struct std::hash<engine::Guid> {
    std::size_t operator()(const engine::Guid& guid) const noexcept {
        std::uint64_t halves[2];
        std::memcpy(halves, guid.Bytes.data(), sizeof(halves));
        return halves[0] ^ halves[1] * 0x9e3779b97f4a7c15u;
    }
};
