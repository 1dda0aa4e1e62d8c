#pragma once

#include "engine/maths/Color.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Font;

/// The characters that a text is drawn with: without its tags, and with its Arabic letters joined.
struct TaggedText {
    struct Paint {
        std::size_t From;  ///< the first character that has it
        Color32 Color;
        bool IsPlain;  ///< the text's own colour again
    };
    std::u32string Characters;
    std::vector<Paint> Paints;  ///< where each part has another colour

    /// Reads "<color=red>", "<color=#999999>" and "</color>"; all else in angle brackets is text.
    explicit TaggedText(std::string_view text);
};

/// One line of a wrapped text.
struct TextLine {
    std::size_t Begin = 0, End = 0;
    float Width = 0;
};

/// Breaks at spaces and line feeds; a word that is wider than the line, between its characters.
std::vector<TextLine> BreakLines(std::u32string_view text, Font& font, int size, float width);

}  // namespace engine
