/*
 * Writes a DataValue as compact JSON by visiting it: Writer passes itself on to the items of
 * containers, so the whole tree is appended to one string. Texts, member names, bytes, Guids and
 * dates go through WriteQuoted, which copies plain runs whole and handles the other characters
 * singly. Since JSON has no types for bytes, Guids and dates, reading the result gives texts in
 * their place.
 */
#include "engine/data/Json.h"
#include "engine/text/Encoding.h"
#include "engine/text/Text.h"

#include <array>
#include <charconv>
#include <cmath>

namespace engine {

namespace {

/// Bytes that must be escaped, or that begin a multi-byte character that must be checked.
constexpr std::array<bool, 256> NeedsCare = [] {
    std::array<bool, 256> bytes{};
    for (int byte = 0; byte < 256; ++byte) bytes[byte] = byte < 0x20 || byte == '"' || byte == '\\' || byte >= 0x80;
    return bytes;
}();

void AppendEscaped(std::string& out, char32_t character) {
    // The two lists run in parallel: a line feed has index 4 in the first, and index 4 of the
    // second is the n of its escape.
    constexpr std::string_view plain = "\"\\\b\f\n\r\t", letters = "\"\\bfnrt";
    // Without the test for ASCII the cast would cut U+0122 down to 0x22, a quotation mark.
    if (std::size_t index = character < 0x80 ? plain.find(static_cast<char>(character)) : plain.npos;
        index != plain.npos) {
        out += '\\';
        out += letters[index];
    } else if (character < 0x20 || character == 0x85 || character == 0x2028 || character == 0x2029) {
        // Some readers take the last three for the end of a line.
        constexpr std::string_view digits = "0123456789abcdef";
        out += "\\u";
        // Four hexadecimal digits, the highest first: U+2028 gives 2, 0, 2, 8.
        for (int shift = 12; shift >= 0; shift -= 4) out += digits[character >> shift & 15];
    } else {
        Append(out, character);
    }
}

void WriteQuoted(std::string& out, std::string_view text) {
    out += '"';
    while (!text.empty()) {
        std::size_t plain = 0;
        while (plain < text.size() && !NeedsCare[static_cast<unsigned char>(text[plain])]) ++plain;
        out += text.substr(0, plain);
        text.remove_prefix(plain);
        // TakeCharacter has to shorten the text, or the loop would not end.
        if (!text.empty()) AppendEscaped(out, TakeCharacter(text));
    }
    out += '"';
}

template <class Number>
void WriteNumber(std::string& out, Number number) {
    // to_chars picks the shortest digits that read back as the same value of that type, so the
    // float 0.1 stays "0.1". A double needs at most 24 characters and an int64 20, so the buffer
    // is large enough.
    char text[32];
    out.append(text, std::to_chars(text, text + sizeof(text), number).ptr);
}

struct Writer {
    std::string& Out;

    void operator()(std::monostate) { Out += "null"; }
    void operator()(bool value) { Out += value ? "true" : "false"; }
    void operator()(std::int32_t value) { WriteNumber(Out, value); }
    void operator()(std::int64_t value) { WriteNumber(Out, value); }
    // Readers take "-0" for the whole number 0.
    void operator()(float value) { WriteNumber(Out, std::isfinite(value) && value != 0 ? value : 0); }
    // JSON has no infinity or NaN; both become 0.
    void operator()(double value) { WriteNumber(Out, std::isfinite(value) && value != 0 ? value : 0); }
    void operator()(const std::string& value) { WriteQuoted(Out, value); }
    void operator()(const DataValue::Bytes& value) {
        WriteQuoted(Out, ToBase64({reinterpret_cast<const char*>(value.data()), value.size()}));
    }
    void operator()(const Guid& value) { WriteQuoted(Out, value.ToString()); }
    void operator()(const DateTime& value) { WriteQuoted(Out, value.ToString()); }
    void operator()(const DataValue::Array& items) {
        Out += '[';
        for (const DataValue& item : items) {
            // Only the first item lies at data(), so the others get a comma before them.
            if (&item != items.data()) Out += ',';
            item.Visit(*this);
        }
        Out += ']';
    }
    void operator()(const DataValue::Object& members) {
        Out += '{';
        for (const auto& member : members) {
            if (&member != members.data()) Out += ',';
            WriteQuoted(Out, member.first);
            Out += ':';
            member.second.Visit(*this);
        }
        Out += '}';
    }
};

/// An estimate of the output's length, to reserve memory.
std::size_t LengthOf(const DataValue& value) {
    constexpr std::size_t Number = 8;
    std::size_t length = Number;
    if (const auto* text = value.As<std::string>()) length = text->size() + 2;
    if (const auto* items = value.As<DataValue::Array>())
        for (const DataValue& item : *items) length += LengthOf(item) + 1;
    // The 4 stands for two quotation marks, a colon and a comma: {"a":1} is put at 8 + 1 + 8 + 4 =
    // 21 bytes, though it takes 7. Escapes or long byte arrays can exceed the estimate; the string
    // then grows as usual.
    if (const auto* members = value.As<DataValue::Object>())
        for (const auto& [name, member] : *members) length += name.size() + LengthOf(member) + 4;
    return length;
}

}  // namespace

std::string WriteJson(const DataValue& value) {
    std::string out;
    out.reserve(LengthOf(value));
    value.Visit(Writer{out});
    return out;
}

std::string Quote(std::string_view text) {
    std::string out;
    WriteQuoted(out, text);
    return out;
}

}  // namespace engine
