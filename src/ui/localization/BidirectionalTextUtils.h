#pragma once

#include <cstddef>
#include <string_view>
#include <vector>

namespace ui::BidirectionalTextUtils {

/// The visual order of a right-to-left line: the first result is the index of the leftmost character. Numbers and
/// left-to-right words keep their own direction.
std::vector<std::size_t> ConvertToLtr(std::u32string_view line);

}  // namespace ui::BidirectionalTextUtils
