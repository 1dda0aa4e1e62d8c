/*
 * Checks three ways of sharing one object: a value made on first use, a component found in the
 * scene by its type, and an instance settled by whoever asks first. Each test follows the object
 * through its life, from before it exists to after it is replaced or destroyed. The types
 * registered here give the lookups something to find.
 */
#include "framework/config/Singleton.h"

#include "engine/data/Types.h"
#include "engine/scene/SceneObject.h"
#include "framework/config/LazyValue.h"
#include "framework/config/PolymorphicSingleton.h"
#include "support/ProgramTest.h"

namespace framework {
namespace {

TEST(LazyValue, IsMadeWhenItIsWanted) {
    for (bool mayBeMadeAgain : {false, true}) {
        int made = 0;
        auto value = LazyValue<int>::Create([&made] { return ++made; }, mayBeMadeAgain);
        EXPECT_FALSE(value.IsValueCreated());
        EXPECT_EQ(made, 0);
        // Both reads give 1. A factory run at each read would make this 1 + 2 = 3.
        EXPECT_EQ(value.Value() + value.Value(), 2);
        value.Reinitialize();
        EXPECT_EQ(value.Value(), mayBeMadeAgain ? 2 : 1);
        value.SetValue(7);
        EXPECT_EQ(value.Value(), 7);
    }
}

class Landlord : public Singleton<Landlord> {
    FIELDS(Landlord)
};
REGISTER_TYPE(Landlord)

struct Rules {
    virtual ~Rules() = default;
};
struct HouseRules : Rules {};
struct PartyRules : Rules {};

/// Settings of which there is no file.
class Wallpaper : public engine::AssetObject {
    FIELDS(Wallpaper)
};
class Striped final : public Wallpaper {
    FIELDS(Striped)
};
REGISTER_TYPE(Striped)

using SingletonTest = ProgramTest;

TEST_F(SingletonTest, AComponentIsFoundOnceItIsThereAndAgainWhenItIsReplaced) {
    EXPECT_EQ(Landlord::Instance(), nullptr);
    Landlord* first = &engine::SceneObject::New("first").Add<Landlord>();
    EXPECT_EQ(Landlord::Instance(), first);
    Landlord* second = &engine::SceneObject::New("second").Add<Landlord>();
    // A second component does not push out the first, which has to be destroyed before the other
    // is found.
    EXPECT_EQ(Landlord::Instance(), first);
    engine::DestroyNow(first);
    EXPECT_EQ(Landlord::Instance(), second);
}

TEST_F(SingletonTest, WhoAsksFirstDecidesWhichRulesHold) {
    using TheRules = PolymorphicSingleton<Rules>;
    const auto nothing = [] { return std::shared_ptr<Rules>(); };
    // The flag lets a factory come back with nothing. Without it the same factory throws, and
    // neither attempt may take the place that PartyRules gets below.
    EXPECT_EQ(TheRules::GetInstance(nothing, true), nullptr);
    EXPECT_THROW(TheRules::GetInstance(nothing), engine::NullReference);
    EXPECT_FALSE(TheRules::HasInstance());

    PartyRules* rules = TheRules::GetInstance<PartyRules>();
    ASSERT_NE(rules, nullptr);
    EXPECT_EQ(TheRules::GetInstance(), rules);
    EXPECT_EQ(TheRules::GetInstance<HouseRules>(), nullptr);
}

TEST_F(SingletonTest, AnAssetIsFoundAgainOnceItIsGone) {
    using TheWallpaper = PolymorphicSingleton<Wallpaper>;
    // No factory is given, so the instance comes from the registered subclass.
    Wallpaper* wallpaper = TheWallpaper::GetInstance();
    EXPECT_NE(dynamic_cast<Striped*>(wallpaper), nullptr);
    engine::Destroy(wallpaper);
    EXPECT_FALSE(TheWallpaper::HasInstance());
    auto* own = new Wallpaper();
    EXPECT_EQ(TheWallpaper::GetInstance([own] { return own; }), own);
}

}  // namespace
}  // namespace framework
