/*
 * Checks how a container binds services to the interfaces they do a job for, and how it finds and
 * makes them. A registration is a chain that starts with CreateService, names its jobs with BindTo
 * and takes effect with AsSingleton or Apply. Small lamps and meters serve as the services; two of
 * them need each other, to provoke a circle.
 */
#include "framework/services/ServiceContainer.h"

#include "engine/core/Errors.h"

#include <gmock/gmock.h>

namespace framework {
namespace {

using engine::InvalidOperation;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct ILamp {
    virtual ~ILamp() = default;
};
struct Candle : ILamp {};
struct Bulb : ILamp {};
struct IMeter {
    virtual ~IMeter() = default;
};

/// Implements two jobs, so that its addresses as one and as the other differ.
struct Clock : IMeter, ILamp {};

TEST(ServiceContainer, TheNewestDoesTheJobAndAllCanBeAskedFor) {
    ServiceContainer services;
    EXPECT_EQ(services.GetService<ILamp>(), nullptr);
    EXPECT_THAT(services.GetServices<ILamp>(), IsEmpty());
    EXPECT_THROW(services.GetRequiredService<ILamp>(), InvalidOperation);

    auto candle = std::make_shared<Candle>();
    auto clock = std::make_shared<Clock>();
    services.CreateService(candle).BindTo<ILamp>().AsSingleton();
    services.CreateService(clock).BindTo<ILamp>().BindTo<IMeter>().AsSingleton();
    // Both comparisons convert clock to the interface first. As its two bases lie at different
    // addresses, a container that handed out the wrong one would fail here.
    EXPECT_EQ(services.GetService<ILamp>(), clock);
    EXPECT_EQ(services.GetService<IMeter>(), clock);
    // Oldest first, although the single lookup gives the newest.
    EXPECT_THAT(services.GetServices<ILamp>(), ElementsAre(candle, clock));
}

TEST(ServiceContainer, AnExclusiveJobIsNotShared) {
    // The order must not matter: an exclusive job refuses a later service, and a service that
    // wants a job exclusively is refused when another already does it.
    for (bool isFirstExclusive : {true, false}) {
        ServiceContainer services;
        services.CreateService<Candle>().BindTo<ILamp>(isFirstExclusive).AsSingleton();
        // IMeter is free and is bound before the refused ILamp, so the check below shows that no
        // half of a registration remains.
        EXPECT_THROW(services.CreateService<Clock>().BindTo<IMeter>().BindTo<ILamp>(!isFirstExclusive).AsSingleton(),
                     InvalidOperation);
        EXPECT_NE(std::dynamic_pointer_cast<Candle>(services.GetService<ILamp>()), nullptr);
        EXPECT_FALSE(services.ContainsAbstraction<IMeter>()) << "a refused service does none of its jobs";
    }
}

// The counter is shared by the whole program, so a test has to set it to zero before it counts.
struct Counted : ILamp {
    inline static int made = 0;
    Counted() { ++made; }
};

TEST(ServiceContainer, MakesServicesWhenTheyAreNeeded) {
    Counted::made = 0;
    ServiceContainer services;
    services.CreateService<Counted>().BindTo<ILamp>().AsSingleton();
    EXPECT_EQ(Counted::made, 0);
    // Two lookups, one object: it is made at the first and kept.
    EXPECT_EQ(services.GetService<ILamp>(), services.GetService<ILamp>());
    EXPECT_EQ(Counted::made, 1);

    ServiceContainer others;
    others.CreateService<Counted>().BindTo<ILamp>().SetLifetime(ServiceLifetime::Transient).Apply();
    // A transient service is made anew for each lookup, so the two pointers differ.
    EXPECT_NE(others.GetService<ILamp>(), others.GetService<ILamp>());
}

// Needs a lamp while it is being made, as SmartLamp needs a meter. With both bound, making either
// one leads back to itself.
struct Meter : IMeter {
    explicit Meter(ServiceContainer& services) : Lamp(services.GetRequiredService<ILamp>()) {}
    std::shared_ptr<ILamp> Lamp;
};
struct SmartLamp : ILamp {
    explicit SmartLamp(ServiceContainer& services) : Meter(services.GetRequiredService<IMeter>()) {}
    std::shared_ptr<IMeter> Meter;
};

TEST(ServiceContainer, NamesTheCircleOfServicesThatNeedEachOther) {
    ServiceContainer services;
    services.CreateService<Meter>().BindTo<IMeter>().AsSingleton();
    services.CreateService<SmartLamp>().BindTo<ILamp>().AsSingleton();
    try {
        services.GetService<IMeter>();
        FAIL();
    } catch (const InvalidOperation& error) {
        EXPECT_THAT(error.Message(), HasSubstr("Meter ->\n"));
        EXPECT_THAT(error.Message(), HasSubstr("SmartLamp ->\n"));
    }
    // The candle is the newer lamp, so Meter no longer gets to SmartLamp and the circle is broken.
    // The lookup that failed before now succeeds.
    services.CreateService<Candle>().BindTo<ILamp>().AsSingleton();
    EXPECT_NE(services.GetService<IMeter>(), nullptr) << "a failure is not kept";
}

}  // namespace
}  // namespace framework
