/*
 * Parses hexadecimal colours, refusing text of any other length or with a stray character.
 */
#include "engine/maths/Color.h"

#include <charconv>

namespace engine {

std::optional<Color> Color::FromHex(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    if (text.size() != 6 && text.size() != 8) return {};
    std::uint32_t bits = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), bits, 16);
    // Parsing stops at the first character that isn't hexadecimal, so "12345g" is caught by the
    // end check.
    if (error != std::errc() || end != text.data() + text.size()) return {};
    // "ff8000" becomes ff8000ff: red 1, green 128 / 255, blue 0, opaque.
    if (text.size() == 6) bits = bits << 8 | 0xff;
    auto part = [&](int shift) { return static_cast<float>(bits >> shift & 0xff) / 255; };
    return Color{part(24), part(16), part(8), part(0)};
}

}  // namespace engine
