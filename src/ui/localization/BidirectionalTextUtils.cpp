#include "ui/localization/BidirectionalTextUtils.h"

#include "ui/localization/UnicodeTable.h"

#include <algorithm>
#include <numeric>

namespace ui {

std::vector<std::size_t> BidirectionalTextUtils::ConvertToLtr(std::u32string_view line) {
    std::vector<std::size_t> order(line.size());
    std::iota(order.rbegin(), order.rend(), 0);
    const UnicodeTable& table = UnicodeTable::Instance();
    const auto isRtl = [&](std::size_t character) { return table.IsRtlChar(line[character]); };
    for (auto begin = order.begin(); begin != order.end();) {
        begin = std::find_if_not(begin, order.end(), isRtl);
        const auto end = std::find_if(begin, order.end(), isRtl);
        std::reverse(begin, end);
        begin = end;
    }
    return order;
}

}  // namespace ui
