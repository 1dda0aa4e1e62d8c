#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace engine {

// Texts are UTF-8. Where a rule of the game counts characters, it counts UTF-16 units.

int Length16(std::string_view text);
/// The first `length` units, or one less where that would split a character.
std::string_view Cut16(std::string_view text, int length);

std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);
/// Takes the first character off a text that isn't empty. Broken bytes and units read as U+FFFD, one at a time.
char32_t TakeCharacter(std::string_view& text);
char32_t TakeCharacter(std::u16string_view& text);
void Append(std::string& text, char32_t character);

// Letter by letter, by the rules that all languages of the game share.
std::string ToUpper(std::string_view text);
std::string ToLower(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);

/// An argument for a placeholder. Numbers are formatted in the current culture.
class TextArgument {
public:
    TextArgument(std::string text) : _text(std::move(text)) {}
    TextArgument(std::string_view text) : _text(text) {}
    TextArgument(const char* text) : _text(text) {}
    TextArgument(std::int32_t number);
    TextArgument(std::int64_t number);
    TextArgument(float number);
    TextArgument(double number);

    const std::string& Text() const { return _text; }

private:
    std::string _text;
};

/// Replaces `{0}`, `{1}` and so on by the arguments. Anything else in braces is kept and logged once, since the text
/// may come from a translator.
std::string Fill(std::string_view text, std::span<const TextArgument> arguments);
inline std::string Fill(std::string_view text, std::initializer_list<TextArgument> arguments) {
    return Fill(text, std::span(arguments.begin(), arguments.size()));
}

// Numbers in data: a sign, digits, for the latter two also a point and an exponent, with white space around them. None
// for everything else, and for what doesn't fit.
std::optional<std::int32_t> ParseInt(std::string_view text);
std::optional<std::int64_t> ParseInt64(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);

}  // namespace engine
