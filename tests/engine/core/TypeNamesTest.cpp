/*
 * Checks that type names come out readable: the full name keeps the namespace, while the simple
 * name drops both the namespace and the template arguments.
 */
#include "engine/core/TypeNames.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace home {
struct Ornament {};
template <class Item, class Key>
struct Shelf {};
}  // namespace home

namespace engine {

TEST(TypeNames, AreThoseOfContentWhateverTheNamespace) {
    EXPECT_EQ(FullTypeName(typeid(home::Ornament)), "home::Ornament");
    EXPECT_EQ(SimpleTypeName(typeid(home::Ornament)), "Ornament");
    EXPECT_EQ(SimpleTypeName(typeid(home::Shelf<home::Ornament, int>)), "Shelf");
}

}  // namespace engine
