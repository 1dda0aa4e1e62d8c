/*
 * Checks how purchases are granted, recorded and carried over, partly on the bare rules and partly
 * in a launched game. The game tests put damaged or unusual data into settings, preferences or the
 * store file, then buy or restore and read the result. Preferences and the store file are written
 * before a launch, so that the new run starts from them.
 */
#include "game/economy/purchases/PurchaseRules.h"

#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "game/economy/EconomyTest.h"
#include "ui/services/UserInputService.h"

#include <limits>

namespace game {
namespace {

using engine::DateTime;
using PurchasesTest = EconomyTest;

TEST(PurchaseRulesTest, ASubscriptionCountsFromNowAndIsNeverShortened) {
    const DateTime now(2031, 1, 31, 10);
    // The new end is counted from now, not from the current end: a year gives 31 January 2032,
    // although the old end was 3 February. A month from 31 January falls on 28 February, as there
    // is no 31st. An end that is already later stays, and a product that is no subscription gives
    // no date.
    const struct {
        const char* Product;
        DateTime Current;
        std::optional<DateTime> Expiry;
    } cases[] = {{"vipweek", {}, DateTime(2031, 2, 7, 10)},
                 {"vipmonth", {}, DateTime(2031, 2, 28, 10)},
                 {"vipyear", DateTime(2031, 2, 3), DateTime(2032, 1, 31, 10)},
                 {"vipweek", DateTime(2031, 12, 1), DateTime(2031, 12, 1)},
                 {"gems1", DateTime(2031, 12, 1), std::nullopt}};
    for (const auto& [product, current, expiry] : cases)
        EXPECT_EQ(PurchaseRules::RenewedExpiry(product, current, now), expiry) << product;
}

TEST_F(PurchasesTest, AnExpiryBeyond32BitsIsClampedAndCountsUpToItsLastMoment) {
    // A year from June 2037 goes beyond 2147483647 seconds, a moment in January 2038, so the
    // stored int stops there.
    engine::Clock::Set(DateTime(2037, 6, 1, 0, 0, 0, engine::DateTimeKind::Utc));
    IapServiceHelper::OpenProductContentSafety("vipyear", IapOperationType::Purchase);
    EXPECT_EQ(Save().SubscriptionTimestamp, std::numeric_limits<int>::max());
    engine::Clock::Set(IapServiceHelper::SubscriptionExpirationTime());
    EXPECT_TRUE(IapServiceHelper::HasAnySubsciption());
    engine::Clock::Advance(engine::TimeSpan(1));
    EXPECT_FALSE(IapServiceHelper::HasAnySubsciption());
}

TEST_F(PurchasesTest, EachPurchaseMovesOnceIntoTheSaveThatReplacesItsOwn) {
    GameSaveData former, next;
    former.SubscriptionTimestamp = 2'000'000'000;
    next.SubscriptionTimestamp = 1'900'000'000;
    former.NoAdsTicketsWasAdded = true;
    // These hundred are in both saves and must add no goods. What counts are the two that the next
    // save lacks, gems1 with 1000 gems and vipweek with 5 tickets, and the 30 tickets of the
    // no-adverts pack.
    for (int i = 0; i < 100; ++i)
        for (GameSaveData* save : {&former, &next}) save->AddGrantedTransaction("both " + std::to_string(i), "gems2");
    former.AddGrantedTransaction("another", "gems1");
    former.AddGrantedTransaction("subscription", "vipweek");
    next.AddGrantedTransaction("only there", "gems2");
    EXPECT_TRUE(PurchaseRules::KeepPurchases(Settings(), former, next));
    EXPECT_FALSE(PurchaseRules::KeepPurchases(Settings(), former, next));
    EXPECT_EQ(next.Get(Currency::Gems), 1000);
    EXPECT_EQ(next.Get(Currency::Tickets), 30 + 5);
    EXPECT_EQ(next.SubscriptionTimestamp, 2'000'000'000);
}

TEST_F(PurchasesTest, BadRowsNeitherGiveNorTake) {
    Settings().NoAdsTickets = -30;
    // Neither row may change the save: one reward is negative, and the other is in stars.
    Settings().IAPStoreSettings = {
        .Gems = {{"gems1", "", {Currency::Gems, "", -500}}, {"gems2", "", {Currency::Stars, "", 500}}}, .Tickets = {}};
    for (const char* id : {"gems1", "gems2", "gems3", "tickets1", "noads", ""})
        IapServiceHelper::OpenProductContentSafety(id, IapOperationType::UncompletedTransaction);
    for (const Currency currency : {Currency::Gems, Currency::Stars, Currency::Tickets})
        EXPECT_EQ(Save().Get(currency), 0);
}

TEST_F(PurchasesTest, OnlyNonConsumablesAreRecordedAndADamagedRecordStartsEmpty) {
    engine::Preferences::SetText("IapService", "{\"pp\":[");
    Launch();
    EXPECT_FALSE(IapService::Instance().IsProductPurchased("noads"));
    // The consumable comes second, to show that it neither joins the record nor displaces the
    // entry made before it.
    for (const char* id : {"noads", "gems1"}) {
        IapService::Instance().PurchaseProduct(id);
        EXPECT_FALSE(ui::UserInputService::Instance()->IsEnabled());
        Wait(1);
        EXPECT_EQ(engine::Preferences::GetText("IapService"), R"({"pp":["noads"]})");
    }
}

TEST_F(PurchasesTest, ARestoreTellsThePlayerWhatItFound) {
    const auto restore = [] {
        RestorePurchasesResult found;
        IapServiceHelper::RestorePurchases([&found](const auto& result) { found = result; });
        Wait(1);
        std::string shown;
        // The texts are gathered while the message is up. The longer wait that follows lets it go,
        // so that the next call does not read it again.
        for (const engine::Text* text : engine::FindAll<engine::Text>()) shown += text->Value();
        Wait(3);
        return std::pair(found.Products.size(), shown);
    };
    using testing::HasSubstr, testing::Pair;
    EXPECT_THAT(restore(), Pair(0, HasSubstr("Nothing to restore.")));

    // Bought on another device.
    engine::Files::WriteText("store.json", R"({"Owned": ["noads2"]})");
    Launch();
    Store().CanRestore = false;
    EXPECT_THAT(restore(), Pair(0, HasSubstr("Failed to restore purchases.")));
    Store().CanRestore = true;
    EXPECT_THAT(restore(), Pair(1, HasSubstr("Purchases successfully restored.")));
    EXPECT_TRUE(engine::Publisher::Current().IsPremium() && IapService::Instance().IsProductPurchased("noads2"));
    EXPECT_EQ(Save().Get(Currency::Tickets), 30);
}

}  // namespace
}  // namespace game
