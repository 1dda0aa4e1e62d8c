#pragma once

#include <string_view>

namespace engine {

/// Takes the first name off a list that a macro wrote down: "_first, _second".
std::string_view TakeName(std::string_view& names);
/// Letters of the Latin alphabet only: stored names have no others.
bool EqualIgnoringCase(std::string_view a, std::string_view b);

}  // namespace engine
