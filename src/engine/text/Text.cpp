/*
 * Reads and converts UTF-8 and UTF-16 text, parses numbers and fills placeholders. Conversions go
 * character by character: TakeCharacter removes one from the front of a view and returns its code
 * point, and Append writes it as UTF-8. Broken input becomes U+FFFD instead of an error. Parsing
 * ignores the culture, whereas TextArgument writes numbers in the current one.
 */
#include "engine/text/Text.h"

#include "engine/core/Log.h"
#include "engine/core/StaticState.h"
#include "engine/text/Culture.h"

#include <locale.h>
#include <wctype.h>

#include <charconv>
#include <set>

namespace engine {

namespace {

constexpr char32_t Broken = 0xfffd;

bool IsHighHalf(char32_t unit) { return unit >= 0xd800 && unit < 0xdc00; }
bool IsLowHalf(char32_t unit) { return unit >= 0xdc00 && unit < 0xe000; }
bool NeedsPair(char32_t character) { return character >= 0x10000; }

/// The rules for letters outside ASCII, whatever the program's locale is.
locale_t Letters() {
    static const locale_t rules = newlocale(LC_CTYPE_MASK, "C.UTF-8", locale_t());
    return rules;
}

// Maps one character to one, so "ß" can't become "SS", but the length in bytes may still change.
template <class Change>
std::string ChangeLetters(std::string_view text, Change change) {
    std::string changed;
    changed.reserve(text.size());
    while (!text.empty()) Append(changed, static_cast<char32_t>(change(static_cast<wint_t>(TakeCharacter(text)))));
    return changed;
}

std::string_view Trim(std::string_view text) {
    constexpr std::string_view Space = " \t\r\n\v\f";
    std::size_t first = text.find_first_not_of(Space);
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(Space) - first + 1);
}

// Takes the whole text or nothing: "12 kg" and "1,5" give none, and so does a number out of range,
// such as 3000000000 for 32 bits. std::from_chars accepts neither leading spaces nor "+", so both
// are removed first.
template <class Number>
std::optional<Number> Parse(std::string_view text) {
    text = Trim(text);
    if (text.starts_with('+')) {
        text.remove_prefix(1);
        if (text.starts_with('-')) return {};
    }
    // The library also reads "inf" and "nan".
    std::size_t first = text.starts_with('-') ? 1 : 0;
    if (first == text.size() || std::string_view(".0123456789").find(text[first]) == std::string_view::npos) return {};
    Number number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    return number;
}

// Keeps the texts already reported, so that one filled repeatedly is logged once.
void WarnOnce(std::string_view text) {
    static StaticState<std::set<std::string, std::less<>>> known;
    if (known->emplace(text).second)
        Log::Warning("A text has a placeholder that can't be filled: " + std::string(text));
}

}  // namespace

// The text must not be empty. "é" is C3 A9: C3 announces two bytes and leaves 3, and 3 << 6 | 0x29
// gives 0xE9. Bytes past the end read as 0, which isn't a continuation byte, so a character that
// is cut off counts as broken.
char32_t TakeCharacter(std::string_view& text) {
    auto byte = [&text](std::size_t index) {
        return index < text.size() ? static_cast<unsigned char>(text[index]) : 0u;
    };
    unsigned first = byte(0);
    std::size_t length = first < 0x80 ? 1 : first >= 0xc2 && first < 0xe0 ? 2 : first >= 0xe0 && first < 0xf0 ? 3 : 4;
    char32_t character = length == 1 ? first : first & (0x7f >> length);
    bool isBroken = first >= 0xf5 || (first >= 0x80 && first < 0xc2);
    for (std::size_t i = 1; i < length; ++i) {
        isBroken |= (byte(i) & 0xc0) != 0x80;
        character = character << 6 | (byte(i) & 0x3f);
    }
    // The least value that needs each length. E0 80 80 would spell 0 in three bytes, which is
    // below 0x800, so it is refused.
    constexpr char32_t Least[] = {0, 0, 0x80, 0x800, 0x10000};
    isBroken |= character < Least[length] || character > 0x10ffff || IsHighHalf(character) || IsLowHalf(character);
    // After an error just one byte goes, so that a good character right behind it is still read.
    text.remove_prefix(isBroken ? 1 : length);
    return isBroken ? Broken : character;
}

// The text must not be empty. D83D DE00 gives 0x10000 + (0x3D << 10) + 0x200 = 0x1F600. After a
// high half without its partner, the next unit stays for the following call.
char32_t TakeCharacter(std::u16string_view& text) {
    char32_t first = text[0];
    text.remove_prefix(1);
    if (!IsHighHalf(first)) return IsLowHalf(first) ? Broken : first;
    if (text.empty() || !IsLowHalf(text[0])) return Broken;
    char32_t second = text[0];
    text.remove_prefix(1);
    return 0x10000 + ((first - 0xd800) << 10) + (second - 0xdc00);
}

// The first byte tells the length in its upper bits, and the following ones carry six bits each:
// 0x20AC becomes E2 82 AC.
void Append(std::string& text, char32_t character) {
    auto add = [&text](char32_t byte) { text += static_cast<char>(byte); };
    if (character < 0x80) return add(character);
    if (character < 0x800) {
        add(0xc0 | character >> 6);
    } else {
        if (character < 0x10000) {
            add(0xe0 | character >> 12);
        } else {
            add(0xf0 | character >> 18);
            add(0x80 | (character >> 12 & 0x3f));
        }
        add(0x80 | (character >> 6 & 0x3f));
    }
    add(0x80 | (character & 0x3f));
}

int Length16(std::string_view text) {
    int length = 0;
    while (!text.empty()) length += NeedsPair(TakeCharacter(text)) ? 2 : 1;
    return length;
}

// Doesn't split a pair: "a😀" cut to 2 units gives "a", as both characters need 3. The result is a
// view into the given text.
std::string_view Cut16(std::string_view text, int length) {
    std::string_view rest = text;
    while (!rest.empty()) {
        std::string_view after = rest;
        length -= NeedsPair(TakeCharacter(after)) ? 2 : 1;
        if (length < 0) break;
        rest = after;
    }
    return text.substr(0, text.size() - rest.size());
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    // This is enough, since a character takes no more units than it has bytes.
    units.reserve(text.size());
    while (!text.empty()) {
        char32_t character = TakeCharacter(text);
        if (!NeedsPair(character)) {
            units += static_cast<char16_t>(character);
            continue;
        }
        units += static_cast<char16_t>(0xd800 + ((character - 0x10000) >> 10));
        // Subtracting 0x10000 wouldn't change the lower ten bits.
        units += static_cast<char16_t>(0xdc00 + (character & 0x3ff));
    }
    return units;
}

std::string ToUtf8(std::u16string_view text) {
    std::string bytes;
    bytes.reserve(text.size());
    while (!text.empty()) Append(bytes, TakeCharacter(text));
    return bytes;
}

std::string ToUpper(std::string_view text) {
    return ChangeLetters(text, [](wint_t letter) { return towupper_l(letter, Letters()); });
}
std::string ToLower(std::string_view text) {
    return ChangeLetters(text, [](wint_t letter) { return towlower_l(letter, Letters()); });
}
bool EqualsIgnoringCase(std::string_view a, std::string_view b) { return ToLower(a) == ToLower(b); }

// The number is formatted here, so a later change of culture doesn't affect the argument.
TextArgument::TextArgument(std::int32_t number) : _text(Culture::Current().Number(std::int64_t{number})) {}
TextArgument::TextArgument(std::int64_t number) : _text(Culture::Current().Number(number)) {}
TextArgument::TextArgument(float number) : _text(Culture::Current().Number(number)) {}
TextArgument::TextArgument(double number) : _text(Culture::Current().Number(number)) {}

// Copies the text up to a brace, then tries to read an index in braces there. With one argument,
// "{0} of {1}" gets the first filled and keeps "{1}" as it stands. Inserted arguments aren't
// searched, so braces in them stay.
std::string Fill(std::string_view text, std::span<const TextArgument> arguments) {
    std::string filled;
    bool isComplete = true;
    for (std::size_t at = 0; at < text.size();) {
        std::size_t open = std::min(text.find_first_of("{}", at), text.size());
        filled += text.substr(at, open - at);
        at = open;
        if (at == text.size()) break;
        std::size_t index = 0;
        const char* first = text.data() + at + 1;
        const char* last = text.data() + text.size();
        auto [end, error] = std::from_chars(first, last, index);
        if (text[at] == '{' && error == std::errc() && end != last && *end == '}' && index < arguments.size()) {
            filled += arguments[index].Text();
            at = static_cast<std::size_t>(end + 1 - text.data());
        } else {
            isComplete = false;
            filled += text[at++];
        }
    }
    if (!isComplete) WarnOnce(text);
    return filled;
}

std::optional<std::int32_t> ParseInt(std::string_view text) { return Parse<std::int32_t>(text); }
std::optional<std::int64_t> ParseInt64(std::string_view text) { return Parse<std::int64_t>(text); }
std::optional<float> ParseFloat(std::string_view text) { return Parse<float>(text); }
std::optional<double> ParseDouble(std::string_view text) { return Parse<double>(text); }

}  // namespace engine
