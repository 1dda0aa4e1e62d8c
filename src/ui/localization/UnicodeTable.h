#pragma once

#include <cstdint>
#include <span>
#include <unordered_map>

namespace ui {

/// The direction in which a character is written.
enum class BidirectionalCategory : std::uint8_t { Undefined, LeftToRight, RightToLeft, RightToLeftArabic };

/// What the game has to know of Unicode: the letters that are written from right to left. tools/unicode_table.py makes
/// the resource of that name.
class UnicodeTable {
public:
    static const UnicodeTable& Instance();
    UnicodeTable() = default;
    /// Throws FormatError.
    explicit UnicodeTable(std::span<const std::uint8_t> file);

    /// Undefined for all that the table doesn't name.
    BidirectionalCategory GetBidirectionalCategory(char32_t character) const;
    bool IsRtlChar(char32_t character) const;

private:
    std::unordered_map<char32_t, BidirectionalCategory> _categories;
};

}  // namespace ui
