#pragma once

#include <string>
#include <vector>

namespace game {

class Stuff;

/// What would go wrong in play because an item was put together wrongly, in words for whoever builds the level. To be
/// asked before anything has been placed.
std::vector<std::string> FindMistakes(const Stuff& stuff);

}  // namespace game
