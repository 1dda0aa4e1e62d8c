#pragma once

#include <string>
#include <vector>

namespace game {

class Stuff;

/// Authoring errors of an item, as messages for the level's author. Call before anything has been placed.
std::vector<std::string> FindMistakes(const Stuff& stuff);

}  // namespace game
