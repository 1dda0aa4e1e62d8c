#pragma once

#include <cstdint>
#include <span>
#include <unordered_map>

namespace ui {

/// The direction in which a character is written.
enum class BidirectionalCategory : std::uint8_t { Undefined, LeftToRight, RightToLeft, RightToLeftArabic };

/// The Unicode data that the game needs: which characters are right-to-left. tools/unicode_table.py generates the
/// resource.
class UnicodeTable {
public:
    static const UnicodeTable& Instance();
    UnicodeTable() = default;
    /// Throws FormatError.
    explicit UnicodeTable(std::span<const std::uint8_t> file);

    /// Undefined for characters that the table doesn't list.
    BidirectionalCategory GetBidirectionalCategory(char32_t character) const;
    bool IsRtlChar(char32_t character) const;

private:
    std::unordered_map<char32_t, BidirectionalCategory> _categories;
};

}  // namespace ui
