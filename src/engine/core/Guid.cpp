/*
 * Converts GUIDs between 16 bytes and their 36-character text, and makes random ones. Reading and
 * writing share `IsDashAt`, so both agree on where the dashes stand.
 */
#include "engine/core/Guid.h"

#include "engine/core/Errors.h"

#include <random>

namespace engine {

namespace {

constexpr std::size_t TextLength = 36;

bool IsDashAt(std::size_t index) { return index == 8 || index == 13 || index == 18 || index == 23; }

int HexDigit(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    return -1;
}

}  // namespace

bool Guid::TryParse(std::string_view text, Guid& guid) {
    if (text.size() != TextLength) return false;
    // Filled in place of `guid`, which stays untouched when the text turns out to be malformed.
    Guid read;
    std::size_t digits = 0;
    for (std::size_t i = 0; i < TextLength; ++i) {
        if (IsDashAt(i)) {
            if (text[i] != '-') return false;
            continue;
        }
        int digit = HexDigit(text[i]);
        if (digit < 0) return false;
        // Two digits go into each byte, the high one first: "3f" gives 3, then 3 * 16 + 15 = 63.
        std::uint8_t& byte = read.Bytes[digits++ / 2];
        byte = static_cast<std::uint8_t>(byte << 4 | digit);
    }
    guid = read;
    return true;
}

Guid Guid::Parse(std::string_view text) {
    Guid guid;
    if (!TryParse(text, guid)) throw FormatError("\"" + std::string(text) + "\" is no GUID.");
    return guid;
}

Guid Guid::New() {
    // Not the game's random generator: extra draws would change what a seed produces.
    std::random_device device;
    Guid guid;
    for (std::size_t i = 0; i < guid.Bytes.size(); i += 4) {
        std::uint32_t bits = device();
        std::memcpy(&guid.Bytes[i], &bits, sizeof(bits));
    }
    // These bits mark the version and variant: the third group starts with 4 and the fourth with
    // 8, 9, a or b.
    guid.Bytes[6] = static_cast<std::uint8_t>((guid.Bytes[6] & 0x0f) | 0x40);  // "random"
    guid.Bytes[8] = static_cast<std::uint8_t>((guid.Bytes[8] & 0x3f) | 0x80);
    return guid;
}

std::string Guid::ToString() const {
    std::string text;
    text.reserve(TextLength);
    for (std::uint8_t byte : Bytes) {
        // The text's own length tells where a dash is due: after four bytes it is 8.
        if (IsDashAt(text.size())) text += '-';
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

}  // namespace engine
