/*
 * Prepares a string for drawing in two steps. TaggedText reads it from front to back, turning
 * colour tags into paints and the rest into characters, then joins Arabic letters; this can
 * shorten the text, so the paints are shifted with it. BreakLines cuts such characters into lines
 * that are mere index ranges with a width, so they hold only for the text that was passed in.
 */
#include "engine/ui/TextLines.h"

#include "engine/models/Palette.h"
#include "engine/text/Text.h"
#include "engine/ui/Font.h"

#include <fribidi/fribidi.h>

#include <algorithm>
#include <array>

namespace engine {

static std::optional<Color> ColorNamed(std::string_view name) {
    static constexpr std::array<std::pair<std::string_view, Color>, 12> names{{
        {"white", Color::White},
        {"black", Color::Black},
        {"red", Color::Red},
        {"green", {0, 0.5f, 0}},
        {"blue", Color::Blue},
        {"yellow", {1, 1, 0}},
        {"orange", {1, 0.65f, 0}},
        {"purple", {0.5f, 0, 0.5f}},
        {"grey", Color::Gray},
        {"gray", Color::Gray},
        {"cyan", {0, 1, 1}},
        {"magenta", {1, 0, 1}},
    }};
    // The names above win; what none of them matches, such as a "#" code, goes to FindColor.
    for (const auto& [known, color] : names)
        if (EqualsIgnoringCase(known, name)) return color;
    return FindColor(std::string(name));
}

/// In any letter case: a whole text may have been put into capitals.
static bool StartsWith(std::string_view text, std::string_view tag) {
    // The text must not be empty, which the loop in TaggedText ensures. Comparing one character
    // first spares most positions the longer comparison.
    return text.front() == tag.front() && EqualsIgnoringCase(text.substr(0, tag.size()), tag);
}

/// Replaces each Arabic letter by the form it takes beside its neighbours, and lam-alef by its ligature. Fonts have
/// these forms as characters of their own.
static void JoinArabicLetters(TaggedText& text) {
    const auto isArabic = [](char32_t character) { return character >= 0x600 && character < 0x700; };
    if (std::ranges::none_of(text.Characters, isArabic)) return;
    std::vector<FriBidiChar> letters(text.Characters.begin(), text.Characters.end());
    const auto length = static_cast<FriBidiStrIndex>(letters.size());
    std::vector<FriBidiCharType> types(letters.size());
    std::vector<FriBidiArabicProp> joining(letters.size());
    // Level 1 is odd, which means right to left. Only the letters' forms change here; they keep
    // their stored order.
    const std::vector<FriBidiLevel> rightToLeft(letters.size(), 1);
    fribidi_get_bidi_types(letters.data(), length, types.data());
    fribidi_get_joining_types(letters.data(), length, joining.data());
    fribidi_join_arabic(types.data(), length, rightToLeft.data(), joining.data());
    fribidi_shape_arabic(FRIBIDI_FLAGS_ARABIC, rightToLeft.data(), length, joining.data(), letters.data());
    text.Characters.assign(letters.begin(), letters.end());

    // A ligature stands in place of its second letter, and a filler in place of the first.
    for (std::size_t at; (at = text.Characters.find(FRIBIDI_CHAR_FILL)) != std::u32string::npos;) {
        text.Characters.erase(at, 1);
        // With a filler at 3, a paint from 5 moves to 4, while one from 3 stays and now starts at
        // the ligature.
        for (TaggedText::Paint& paint : text.Paints)
            if (paint.From > at) --paint.From;
    }
}

// Open colours form a stack, so that a closing tag returns to the one around it:
// "<color=red>a<color=blue>b</color>c</color>d" gives "abcd" with red from 0, blue from 1, red
// from 2 and plain from 3.
TaggedText::TaggedText(std::string_view text) {
    constexpr std::string_view opening = "<color=", closing = "</color>";
    std::vector<Color32> open;
    while (!text.empty()) {
        if (StartsWith(text, opening)) {
            const std::size_t end = text.find('>');
            std::string_view name = text.substr(opening.size(), end == text.npos ? 0 : end - opening.size());
            if (name.size() > 1 && name.front() == '"' && name.back() == '"') name = name.substr(1, name.size() - 2);
            // If the colour isn't known, the tag falls through and is kept as text, character by
            // character.
            if (auto color = ColorNamed(name)) {
                open.push_back(*color);
                Paints.push_back({Characters.size(), open.back(), false});
                text.remove_prefix(end + 1);
                continue;
            }
        } else if (!open.empty() && StartsWith(text, closing)) {
            open.pop_back();
            Paints.push_back({Characters.size(), open.empty() ? Color32() : open.back(), open.empty()});
            text.remove_prefix(closing.size());
            continue;
        }
        Characters += TakeCharacter(text);
    }
    JoinArabicLetters(*this);
}

std::vector<TextLine> BreakLines(std::u32string_view text, Font& font, int size, float width) {
    width += 0.01f;  // the width that the same text asked for may come back with a rounding error
    std::vector<TextLine> lines;
    TextLine line;
    std::size_t lastSpace = text.npos;  // of this line
    float widthAtSpace = 0;
    // The end is exclusive. The space or line feed between it and next belongs to no line.
    auto finish = [&](std::size_t end, float lineWidth, std::size_t next) {
        lines.push_back({line.Begin, end, lineWidth});
        line = {next, next, 0};
        lastSpace = text.npos;
    };
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == '\n') {
            finish(i, line.Width, i + 1);
            continue;
        }
        const auto advance = static_cast<float>(font.Advance(text[i], size));
        // A space never causes a break itself, and the width before it is kept so that a line
        // broken here doesn't count it.
        if (text[i] == ' ') {
            lastSpace = i;
            // The second condition leaves at least one character on each wrapped line, so the loop
            // gets on even when the width is 0.
            widthAtSpace = line.Width;
        } else if (line.Width + advance > width && i > line.Begin) {
            if (lastSpace != text.npos) {
                // Characters after the space are measured again. With advances of 10 and a width
                // of 50, "abc defg" breaks at "e": the first line is "abc" with 30, and the second
                // starts at "d".
                i = lastSpace;  // the word goes on in the next line
                finish(lastSpace, widthAtSpace, lastSpace + 1);
                continue;
            }
            // Breaks inside the word; this character then counts towards the new line.
            finish(i, line.Width, i);
        }
        line.Width += advance;
    }
    // Added even when empty, so a final line feed yields an empty last line.
    finish(text.size(), line.Width, text.size());
    return lines;
}

}  // namespace engine
