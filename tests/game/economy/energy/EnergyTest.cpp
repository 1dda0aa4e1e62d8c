/*
 * Checks the energy rules on plain numbers first, and then the controller in a running game whose
 * clock is set by hand. Each launch in these tests writes the save, starts the game anew at a
 * chosen moment and builds the controller on a fresh object. What a controller holds after a
 * launch therefore follows from the saved amount, the saved restore time and the clock.
 */
#include "game/economy/EconomyTest.h"
#include "game/economy/energy/EnergyController.h"
#include "game/economy/purchases/SubscriptionHandler.h"

#include <cmath>
#include <limits>

namespace game {
namespace {

using EnergyRules::NotRestoring;
using engine::Clock;
using engine::DateTime;
using engine::TimeSpan;

const DateTime start = DateTime::FromUnixSeconds(1'900'000'000);

TEST(EnergyRulesTest, RegenerationSurvivesAnySettingsAndAnyClock) {
    // RestoreTime is the number of seconds until the next unit. With an interval of 600, 1500
    // seconds give two units and leave 300 to wait, and a clock 1000 seconds back makes the wait
    // 1600. After exactly 600 seconds the unit is not counted yet and the time left is 0. In the
    // last row the gap between -7 and the largest int does not fit an int, so the result stops at
    // that maximum.
    constexpr int most = std::numeric_limits<int>::max();
    const struct {
        const char* Case;
        int Capacity, Amount;
        float Interval;
        double Elapsed;
        int Units;
        float RestoreTime;
    } cases[] = {{"two and a half intervals", 5, 0, 600, 1500, 2, 300},
                 {"one missing", 5, 4, 600, 1500, 1, NotRestoring},
                 {"exactly one interval", 5, 0, 600, 600, 0, 0},
                 {"bought beyond the capacity", 5, 9, 600, 1500, 0, NotRestoring},
                 {"clock set back", 5, 2, 600, -1000, 0, 1600},
                 {"clock a thousand years ahead", 5, 2, 600, 3e10, 3, NotRestoring},
                 {"no interval", 5, 2, 0, 0, 3, NotRestoring},
                 {"negative interval", 5, 2, -1, -50, 3, NotRestoring},
                 {"interval is not a number", 5, 2, NAN, 10, 3, NotRestoring},
                 {"tiny interval", 5, 2, 1e-30f, 1e6, 3, NotRestoring},
                 {"no capacity", 0, 0, 600, 1500, 0, NotRestoring},
                 {"negative capacity", -5, 2, 600, 1500, 0, NotRestoring},
                 {"more missing than an int holds", most, -7, 0, 1, most, NotRestoring}};
    for (const auto& row : cases) {
        const EnergyConfig config{.energyCapacity = row.Capacity, .energyRestoreTime = row.Interval};
        const auto due = EnergyRules::Regenerate(config, row.Amount, start, start.AddSeconds(row.Elapsed));
        EXPECT_EQ(due.Units, row.Units) << row.Case;
        EXPECT_EQ(due.RestoreTime, row.RestoreTime) << row.Case;
    }
}

TEST(EnergyRulesTest, TextsAndFill) {
    // Seconds are cut, not rounded, and hours do not turn into days: 90000 seconds are 25 hours.
    EXPECT_EQ(EnergyRules::TimerText(59.9f), "00:59");
    EXPECT_EQ(EnergyRules::TimerText(3725), "01:02:05");
    EXPECT_EQ(EnergyRules::TimerText(90'000), "25:00:00");
    EXPECT_EQ(EnergyRules::AmountText(10, 10), "10/10");
    EXPECT_EQ(EnergyRules::AmountText(12, 10), "12");
    EXPECT_FLOAT_EQ(EnergyRules::Fill(7, 10), 0.7f);
    // A capacity of zero counts as full, so there is no division by it.
    EXPECT_EQ(EnergyRules::Fill(0, 0), 1);
}

class EnergyTest : public EconomyTest {
protected:
    /// Starts the game that many seconds after `start`.
    EnergyController& LaunchAt(double seconds, bool isEnergyOn = true) {
        // The state must be on disk before the launch, since the next game reads it from there.
        // Settings are filled in before Initialize, so that the controller starts with them.
        GameSaveData::Save();
        Launch();
        Clock::Set(start.AddSeconds(seconds));
        Settings().IsEnergyAvailable = isEnergyOn;
        Settings().EnergyConfig = {.energyCapacity = 5, .energyStartAmount = 5, .energyRestoreTime = 600};
        auto& object = engine::SceneObject::New("Game");
        object.Add<SubscriptionHandler>().Init();
        auto& energy = object.Add<EnergyController>();
        energy.Initialize();
        return energy;
    }
    static bool MayStart(EnergyController& energy, int price, bool isVip = false) {
        // The callback has to come before TryStartLevel returns, because the answer is read at
        // once.
        bool answer = false;
        energy.TryStartLevel(price, isVip, [&answer](bool mayStart) { answer = mayStart; });
        return answer;
    }
};

TEST_F(EnergyTest, StartsOnceEvenFromASaveMadeWhileItWasOffAndRefillsWhileTheGameIsClosed) {
    EXPECT_TRUE(MayStart(LaunchAt(0, false), 3));
    EnergyController* energy = &LaunchAt(0);
    EXPECT_EQ(energy->EnergyAmount(), 5);
    Clock::Advance(TimeSpan::FromSeconds(5000));
    EXPECT_TRUE(MayStart(*energy, 5));
    EXPECT_EQ(energy->RestoreTime(), 600) << "time at the capacity does not count";

    // All energy was spent at 5000, so 1500 seconds have passed. Two units are due, and the
    // restore time moves on by 1200 to 6200, which keeps the 300 seconds already run. At 6801, 601
    // seconds later, the third unit arrives.
    energy = &LaunchAt(6500);
    EXPECT_EQ(energy->EnergyAmount(), 2);
    EXPECT_EQ(Save().EnergyRestoredTime(), start.AddSeconds(6200));
    Clock::Advance(TimeSpan::FromSeconds(301));
    Wait(0.1f);
    EXPECT_EQ(energy->EnergyAmount(), 3);
    EXPECT_EQ(LaunchAt(-1e8).EnergyAmount(), 3) << "a clock that is set back takes nothing";
}

TEST_F(EnergyTest, VipLevelsAndSubscribersAreNotCharged) {
    EnergyController& energy = LaunchAt(0);
    // Only the first call costs anything: 5 - 4 = 1. The VIP level is free, and a negative price
    // neither charges nor adds.
    EXPECT_TRUE(MayStart(energy, 4) && MayStart(energy, 4, true) && MayStart(energy, -4));
    EXPECT_EQ(energy.EnergyAmount(), 1);

    std::vector<bool> changes;
    energy.AvailabilityChanged.Add([&changes](bool available) { changes.push_back(available); });
    IapServiceHelper::OpenProductContentSafety("vipweek", IapOperationType::Purchase);
    Wait(1.2f);
    EXPECT_TRUE(MayStart(energy, 4));
    // Six days would be enough for a refill, yet the amount stays at 1 while the week runs. After
    // eight days it has ended and the energy is full.
    Clock::Advance(TimeSpan::FromDays(6));
    Wait(1.2f);
    EXPECT_EQ(energy.EnergyAmount(), 1);
    Clock::Advance(TimeSpan::FromDays(2));
    Wait(1.2f);
    EXPECT_EQ(energy.EnergyAmount(), 5);
    EXPECT_THAT(changes, testing::ElementsAre(false, true));
}

TEST_F(EnergyTest, BadOffersAreLeftOut) {
    using enum EnergyPurchaseCurrency;
    logged.clear();
    // Dropped are a gem offer without prices, one with a negative price, one with a negative
    // amount and the second one named gems, with one log line each. An offer paid with adverts
    // needs no price.
    const auto offers = EnergyRules::ValidOffers({.purchaseConfigs = {{"video", 1, Ads, {}},
                                                                      {"no price", 1, Gems, {}},
                                                                      {"pays out", 1, Gems, {10, -10}},
                                                                      {"takes energy", -1, Stars, {1}},
                                                                      {"gems", 3, Gems, {10, 20, 40}},
                                                                      {"gems", 9, Gems, {1}}}});
    ASSERT_EQ(offers.size(), 2);
    EXPECT_EQ(logged.size(), 4);
    // The purchase count picks the price and is held within the list: -1 gives the first, 10, and
    // 9 the last, 40.
    for (const auto [purchases, price] : {std::pair{-1, 10}, {0, 10}, {1, 20}, {2, 40}, {9, 40}})
        EXPECT_EQ(offers[1].GetPrice(purchases), price);
}

}  // namespace
}  // namespace game
