#include "ui/localization/BidirectionalTextUtils.h"

#include "ui/localization/UnicodeTable.h"

#include <algorithm>
#include <iterator>
#include <numeric>

namespace ui {

/// Spaces, punctuation and the Arabic vowel marks have no direction of their own.
static bool IsNeutral(char32_t character) {
    const bool isVowelMark = character >= 0x64B && character <= 0x65F;
    return isVowelMark || std::u32string_view(U" \u00A0.,:;!?\"\u00AB\u00BB\u2026\u060C\u061B\u061F").find(character) !=
                              std::u32string_view::npos;
}

std::vector<std::size_t> BidirectionalTextUtils::ConvertToLtr(std::u32string_view line) {
    std::vector<std::size_t> order(line.size());
    std::iota(order.begin(), order.end(), 0);
    const UnicodeTable& table = UnicodeTable::Instance();
    const auto isRtl = [&](std::size_t character) { return table.IsRtlChar(line[character]); };
    if (std::ranges::none_of(order, isRtl)) return order;
    std::ranges::reverse(order);
    const auto isLtr = [&](std::size_t character) { return !isRtl(character) && !IsNeutral(line[character]); };
    for (auto begin = order.begin(); begin != order.end();) {
        begin = std::find_if(begin, order.end(), isLtr);
        const auto next = std::find_if(begin, order.end(), isRtl);
        // Neutral characters take the line's direction, unless left-to-right text is on both sides of them.
        const auto end = std::find_if(std::reverse_iterator(next), std::reverse_iterator(begin), isLtr).base();
        std::reverse(begin, end);
        begin = next;
    }
    return order;
}

}  // namespace ui
