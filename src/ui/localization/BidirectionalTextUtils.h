#pragma once

#include <cstddef>
#include <string_view>
#include <vector>

namespace ui::BidirectionalTextUtils {

/// Where the characters of one line stand for somebody who reads from right to left: the first answer is the number of
/// the leftmost character. Numbers and foreign words keep their own direction.
std::vector<std::size_t> ConvertToLtr(std::u32string_view line);

}  // namespace ui::BidirectionalTextUtils
