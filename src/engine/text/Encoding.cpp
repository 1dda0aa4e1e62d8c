/*
 * Turns bytes into Base64 text and back, and escapes text for web addresses. Encode and
 * FromBase64Url both shift their input into a 32-bit buffer, in which count tells how many of the
 * low bits are still to be used; older bits run out at the top. The two Base64 encoders differ in
 * alphabet and padding.
 */
#include "engine/text/Encoding.h"

#include "engine/core/Errors.h"

#include <fmt/format.h>

#include <cctype>
#include <charconv>
#include <cstdint>

namespace engine {

constexpr std::string_view standardAlphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr std::string_view urlAlphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";

// "M" is 77: its upper six bits give 19, "T", and the remaining two are filled up with zeros to
// 16, "Q".
static std::string Encode(std::string_view bytes, std::string_view alphabet) {
    std::string text;
    std::uint32_t bits = 0;
    int count = 0;
    for (const char byte : bytes) {
        bits = bits << 8 | static_cast<unsigned char>(byte);
        for (count += 8; count >= 6;) text += alphabet[bits >> (count -= 6) & 63];
    }
    if (count > 0) text += alphabet[bits << (6 - count) & 63];
    return text;
}

std::string ToBase64(std::string_view bytes) {
    std::string text = Encode(bytes, standardAlphabet);
    while (text.size() % 4 != 0) text += '=';
    return text;
}

std::string ToBase64Url(std::string_view bytes) { return Encode(bytes, urlAlphabet); }

// Stops at the first "=" and drops leftover bits: "TQ" holds 12, of which 8 make "M".
std::string FromBase64Url(std::string_view text) {
    std::string bytes;
    std::uint32_t bits = 0;
    int count = 0;
    for (const char character : text.substr(0, text.find('='))) {
        const auto value = urlAlphabet.find(character);
        if (value == std::string_view::npos) throw FormatError("The text is not Base64.");
        bits = bits << 6 | static_cast<std::uint32_t>(value);
        if ((count += 6) >= 8) bytes += static_cast<char>(bits >> (count -= 8));
    }
    return bytes;
}

// Works on bytes, so "é" becomes "%C3%A9". The test for ASCII keeps std::isalnum from judging
// higher bytes by the locale.
std::string PercentEncode(std::string_view text) {
    std::string encoded;
    for (const unsigned char byte : text)
        if ((byte < 128 && std::isalnum(byte)) || byte == '-' || byte == '_' || byte == '~')
            encoded += static_cast<char>(byte);
        else
            encoded += fmt::format("%{:02X}", byte);
    return encoded;
}

std::string PercentDecode(std::string_view text) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        unsigned char byte = text[i];
        const char* digits = text.data() + i + 1;
        // The length is checked before the two digits are read, so "100%" keeps its last sign.
        if (byte == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2)
            i += 2;
        decoded += static_cast<char>(byte);
    }
    return decoded;
}

}  // namespace engine
