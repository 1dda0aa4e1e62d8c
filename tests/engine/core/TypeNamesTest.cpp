#include "engine/core/TypeNames.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace home {
struct MapObject {};
template <class Item, class Key>
struct Shelf {};
}  // namespace home

namespace engine {

TEST(TypeNames, AreThoseOfContentWhateverTheNamespace) {
    EXPECT_EQ(FullTypeName(typeid(home::MapObject)), "home::MapObject");
    EXPECT_EQ(SimpleTypeName(typeid(home::MapObject)), "MapObject");
    EXPECT_EQ(DisplayTypeName(typeid(home::Shelf<home::MapObject, int>)), "Shelf<MapObject, int>");
}

}  // namespace engine
