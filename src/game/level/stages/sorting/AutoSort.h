#pragma once

#include <vector>

namespace game {

class AbstractShelf;
class ContainerShelf;
class Stuff;

/// Sorts items for testers, who let a sorting stage complete itself.
namespace AutoSort {

/// Keeps items of the same mesh together: in one stack, else in one group of slots, else on one grid shelf. Items that
/// are the only ones of their mesh stay where they are.
void PlaceGroups(const std::vector<Stuff*>& items, const std::vector<ContainerShelf*>& containers,
                 const std::vector<AbstractShelf*>& shelves);

}  // namespace AutoSort

}  // namespace game
