/*
 * Checks how many icons fly for an amount of currency and in what order a flight reports its
 * progress. The callbacks of the fixture's flight write into one list, so a test can let time pass
 * and then compare both their order and their number.
 */
#include "game/hud/controls/IconFlight.h"

#include "engine/time/Time.h"
#include "game/hud/controls/FlyingCurrencyFx.h"
#include "game/hud/controls/ParticlesPools.h"
#include "play/Fingers.h"
#include "support/ProgramTest.h"

namespace game {
namespace {

using engine::Fingers;
using testing::ElementsAre;

class IconFlightTest : public ProgramTest {
protected:
    engine::Transform& parent = engine::SceneObject::New("Counter").GetTransform();
    std::vector<std::string> calls;
    // Stands after parent, because members are initialised in the order of declaration and the
    // address of parent is taken here.
    IconFlight flight{.Parent = &parent,
                      .ParticlesCount = 20,
                      .TargetPosition = engine::Vector3{400, 900, 0},
                      .SetOnTop = [this](bool onTop) { calls.emplace_back(onTop ? "raised" : "lowered"); },
                      .FirstHitCallback = [this] { calls.emplace_back("first"); },
                      .Callback = [this] { calls.emplace_back("done"); }};
};

TEST_F(IconFlightTest, TheNumberOfIconsFollowsTheAmount) {
    using enum Currency;
    // Gems do not fly one for one: 100 of them give 15 icons and 5000 give 30, while 14 tickets
    // give 14.
    const std::tuple<int, Currency, int> cases[] = {{14, Tickets, 14}, {15, Tickets, 15}, {200, Stars, 20},
                                                    {100, Gems, 15},   {2000, Gems, 20},  {5000, Gems, 30}};
    for (const auto& [amount, currency, icons] : cases)
        EXPECT_EQ(FlyingCurrencyFx::GetParticlesCountFor(amount, currency), icons) << amount;
}

TEST_F(IconFlightTest, IconsArriveOneAfterAnotherAlsoDuringAPause) {
    engine::Time::SetScale(0);
    flight.Play(std::make_shared<SpriteParticlesPool>("Icon", nullptr));
    Fingers::Wait(0.87f);
    // At 0.87 seconds the first icon is within 20 of the target but has not hit; the hit comes by
    // 1.42 and the end by 1.5.
    EXPECT_THAT(calls, ElementsAre("raised"));
    ASSERT_EQ(parent.ChildCount(), 20);
    EXPECT_LT(Distance(parent.Child(0).Position(), *flight.TargetPosition), 20);
    Fingers::Wait(0.55f);
    EXPECT_THAT(calls, ElementsAre("raised", "first"));
    Fingers::Wait(0.08f);
    EXPECT_THAT(calls, ElementsAre("raised", "first", "lowered", "done"));
    EXPECT_EQ(parent.ChildCount(), 0);
}

TEST_F(IconFlightTest, WhenNothingCanFlyOnlyTheCallbackComes) {
    // Three calls that cannot fly, for lack of a picture, of icons or of a target, add one "done"
    // each.
    flight.Play(std::make_shared<CustomImageParticlesPool>("Missing"));
    EXPECT_THAT(logged, testing::Contains("Failed to laod resource at path 'Missing'"));
    flight.ParticlesCount = 0;
    FlyingCurrencyFx::Show({.CurrencyAmount = -5, .Flight = flight});
    flight.TargetPosition.reset();
    FlyingCurrencyFx::Show({.CurrencyAmount = 5, .Flight = flight});
    EXPECT_THAT(calls, ElementsAre("done", "done", "done"));
}

}  // namespace
}  // namespace game
