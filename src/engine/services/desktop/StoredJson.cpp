/*
 * Rewrites JSON text in one recursive pass, without a tree of values: a view of the unread rest
 * shrinks from the front, while each value returns its new text. The input must be valid, as
 * malformed text is not detected.
 */
#include "engine/services/desktop/StoredJson.h"

#include "engine/data/Json.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <utility>

namespace engine {

namespace {

/// Works on the text, because numbers must keep their digits.
class Rewriter {
public:
    explicit Rewriter(std::string_view json) : _rest(json) {}

    // Also set by a member that a later one of the same name replaces.
    bool HasNul = false;

    std::string Value() {
        if (Take('{')) return Members();
        if (Take('[')) return Items();
        // The two failed Takes have skipped the white space, so this is the value's first
        // character.
        if (_rest.front() == '"') return Quote(Text());
        const std::string_view word = Cut(_rest.find_first_of(",]} \t\r\n"));
        // True and false contain an e and must not pass for numbers; null has none and comes back
        // unchanged.
        return word.front() == 't' || word.front() == 'f' ? std::string(word) : WithoutExponent(word);
    }

private:
    std::string Members() {
        // The key puts "b" before "aa", and assigning to an existing key keeps the last duplicate.
        std::map<std::pair<std::size_t, std::string>, std::string> members;
        while (!Take('}')) {
            const std::string name = Text();
            Take(':');
            members[{name.size(), name}] = Value();
            Take(',');
        }
        std::string text;
        for (const auto& [name, value] : members)
            text += (text.empty() ? "" : ", ") + Quote(name.second) + ": " + value;
        return "{" + text + "}";
    }

    std::string Items() {
        std::string text;
        for (; !Take(']'); Take(',')) text += (text.empty() ? "" : ", ") + Value();
        return "[" + text + "]";
    }

    std::string Text() {
        // Starts behind the opening quote. A backslash skips two characters, so an escaped quote
        // does not end the string.
        std::size_t end = 1;
        while (_rest[end] != '"') end += _rest[end] == '\\' ? 2 : 1;
        std::string text = Unquote(Cut(end + 1));
        HasNul |= text.find('\0') != std::string::npos;
        return text;
    }

    // Moves the decimal point through the bare digits. 1.5e3 has digits 15 and point 1 + 3 = 4, so
    // zeros fill it up to 1500. For 25e-4 the point is 2 - 4 = -2: three zeros go in front, the
    // point becomes 1, and the result is 0.0025.
    static std::string WithoutExponent(std::string_view number) {
        const std::size_t e = number.find_first_of("eE");
        if (e == std::string_view::npos) return std::string(number);
        const bool isNegative = number.front() == '-';
        std::string digits(number.substr(isNegative, e - isNegative));
        long point = static_cast<long>(std::min(digits.find('.'), digits.size()));
        std::erase(digits, '.');
        // The clamp bounds the number of zeros that a huge exponent can add.
        point += std::clamp(std::atol(std::string(number.substr(e + 1)).c_str()), -400L, 400L);
        if (point < 1) digits.insert(0, static_cast<std::size_t>(1 - std::exchange(point, 1)), '0');
        if (point < std::ssize(digits))
            digits.insert(static_cast<std::size_t>(point), ".");
        else
            digits.resize(static_cast<std::size_t>(point), '0');
        while (digits.size() > 1 && digits[0] == '0' && digits[1] != '.') digits.erase(0, 1);
        return (isNegative ? "-" : "") + digits;
    }

    /// Skips white space, and the character if it comes next.
    bool Take(char character) {
        Cut(_rest.find_first_not_of(" \t\r\n"));
        // Cut(1) is never empty after a match; it stands in the condition to consume the
        // character.
        return _rest.starts_with(character) && !Cut(1).empty();
    }

    std::string_view Cut(std::size_t length) {
        const std::string_view start = _rest.substr(0, length);
        _rest.remove_prefix(start.size());
        return start;
    }

    std::string_view _rest;
};

}  // namespace

std::optional<std::string> AsStoredJson(std::string_view json) {
    Rewriter rewriter(json);
    std::string text = rewriter.Value();
    return rewriter.HasNul ? std::nullopt : std::optional(std::move(text));
}

}  // namespace engine
