/*
 * Searches the products in order by Id; the pointer returned leads into Products' own vector.
 */
#include "engine/services/Store.h"

#include <algorithm>

namespace engine {

const Product* Store::Find(const std::string& productId) {
    const auto& all = Products();
    auto found = std::ranges::find(all, productId, &Product::Id);
    return found == all.end() ? nullptr : &*found;
}

}  // namespace engine
