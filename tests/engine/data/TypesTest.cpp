/*
 * Checks the registry that finds types by name and tells the frame loop what each one needs. The
 * types at the top are entered by REGISTER_TYPE; two share the simple name Pin, one has an alias
 * and one is abstract. The tests then ask Types by name, by typeid and by base.
 */
#include "engine/data/Types.h"

#include "engine/core/Errors.h"
#include "engine/scene/Component.h"

#include <gmock/gmock.h>

namespace home {
struct Pin : engine::Component {};
REGISTER_TYPE(Pin)
}  // namespace home

namespace city {
/// Its hooks are as hidden as a game's are.
class Pin : public engine::Component {
    void LateUpdate() override {}
    void OnTriggerLeave(engine::Collider&) override {}
};
REGISTER_TYPE(Pin)
REGISTER_ALIAS("OldPin", Pin)

class BigPin final : public Pin {
public:
    // The constants and the Companions list end up in the TypeInfo; a type without them, such as
    // home::Pin, can be registered as well.
    static constexpr int UpdateOrder = -100;
    static constexpr bool OnePerObject = true;
    using Companions = engine::TypeList<home::Pin>;

protected:
    void Update() override {}
};
REGISTER_TYPE(BigPin)

class AnyPin : public Pin {
    // The pure virtual method makes the class abstract, so its TypeInfo has an empty New.
    virtual void Show() = 0;
};
REGISTER_TYPE(AnyPin)
}  // namespace city

namespace engine {
namespace {

TEST(Types, AreFoundByTheNamesThatContentUses) {
    EXPECT_EQ(Types::Find("BigPin"), Types::Find(typeid(city::BigPin)));
    EXPECT_EQ(Types::Find("OldPin"), Types::Find("city::Pin"));
    EXPECT_EQ(Types::Find("Pin"), nullptr) << "two have that name";
    EXPECT_EQ(Types::Find("bigpin"), nullptr);
    // Get throws for a type that isn't registered, whereas Find answers an unknown name with null.
    EXPECT_THROW(Types::Get(typeid(int)), InvalidOperation);
}

TEST(Types, KnowWhatTheFrameLoopAsks) {
    const TypeInfo& plain = Types::Get(typeid(home::Pin));
    const TypeInfo& pin = Types::Get(typeid(city::Pin));
    const TypeInfo& big = Types::Get(typeid(city::BigPin));
    EXPECT_FALSE(plain.HasUpdate || plain.HasLateUpdate || plain.HasTriggers || plain.HasRectTriggers);
    EXPECT_FALSE(pin.HasUpdate);
    // OnTriggerLeave alone is enough to set HasTriggers.
    EXPECT_TRUE(pin.HasLateUpdate && pin.HasTriggers);
    EXPECT_TRUE(big.HasUpdate && big.HasLateUpdate) << "inherited ones count";
    EXPECT_EQ(big.UpdateOrder, -100);
    EXPECT_TRUE(big.IsOnePerObject);
    EXPECT_EQ(big.Companions.front().get(), typeid(home::Pin));
    EXPECT_FALSE(Types::Get(typeid(city::AnyPin)).New);
}

TEST(Types, KnowTheirBases) {
    std::vector<std::string> names;
    for (const TypeInfo* type : Types::DerivedFrom(typeid(city::Pin))) names.push_back(type->FullName);
    // The base itself is included, and the order is that of the names, not of registration, which
    // ran Pin, BigPin, AnyPin.
    EXPECT_THAT(names, testing::ElementsAre("city::AnyPin", "city::BigPin", "city::Pin"));
    EXPECT_TRUE(Types::IsA(typeid(city::BigPin), typeid(Object)));
    EXPECT_FALSE(Types::IsA(typeid(Object), typeid(city::BigPin)));
}

}  // namespace
}  // namespace engine
