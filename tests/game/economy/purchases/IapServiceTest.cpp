/*
 * Drives the purchase service against the desktop store and checks result codes and the order of
 * logged calls. The fixture opens the service through an app host and collects the codes in the
 * order the callbacks come. An order is settled over later frames, so a test has to wait before it
 * reads the outcome.
 */
#include "game/economy/purchases/IapService.h"

#include "engine/services/desktop/DesktopStore.h"
#include "engine/services/desktop/PhoneLog.h"
#include "framework/host/AppHostBuilder.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "support/ProgramTest.h"

namespace game {
namespace {

using enum PurchaseProductResultCode;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

class IapServiceTest : public ProgramTest {
protected:
    IapServiceTest() { Open(); }
    static void Open() {
        framework::AppHostBuilder builder;
        AddEngineInAppPurchase(builder, IapServiceHelper::Configure);
        builder.Run();
    }
    static void Wait() { engine::Engine::Steps(20, 0.1f); }
    void Buy(const std::string& id) {
        IapService::Instance().PurchaseProduct(id, [this](const auto& result) { codes.push_back(result.ResultCode); });
    }
    PurchaseProductResultCode Bought(const std::string& id) {
        codes.clear();
        Buy(id);
        Wait();
        // None stands for no answer as well as for several, so a callback that comes twice fails
        // the test too.
        return codes.size() == 1 ? codes.front() : None;
    }

    std::vector<PurchaseProductResultCode> codes;
};

TEST_F(IapServiceTest, SellsOneThingAtATime) {
    // The service has just been opened and refuses, but the wait inside Bought gives it time to be
    // ready for the second try.
    EXPECT_EQ(Bought("gems1"), ServiceNotReady);
    EXPECT_EQ(Bought("gems1"), Ok);
    EXPECT_EQ(Bought("gems9"), ProductNotRegistered);
    EXPECT_EQ(Bought("noads"), Ok);
    EXPECT_EQ(Bought("noads"), ProductAlreadyOwned);
    engine::DesktopStore::Current().Failure = engine::PurchaseFailure::UserCancelled;
    EXPECT_EQ(Bought("gems1"), UserCancelled);

    codes.clear();
    engine::DesktopStore::Current().Failure.reset();
    // Both orders go out without a wait between them. The second is refused before the first is
    // settled, which is why its code comes first.
    Buy("gems1");
    Buy("gems2");
    Wait();
    EXPECT_THAT(codes, ElementsAre(ConcurentOperationDenied, Ok));
}

TEST_F(IapServiceTest, AnalyticsHearOfEveryWishAndWhatBecameOfIt) {
    Wait();
    engine::PhoneLog::Clear();
    Bought("vipweek");
    EXPECT_THAT(engine::PhoneLog::Lines(),
                ElementsAre(R"(Analytics.Event("iap_intention", "vipweek"))", R"(Store.Buy("vipweek"))",
                            R"(Analytics.Event("iap_result", "vipweek", "Ok"))", R"(Store.Complete("vipweek"))"));
}

TEST_F(IapServiceTest, WhatWasPaidButNotHandedOverStaysWithTheStore) {
    Wait();
    engine::DesktopStore::Current().AreDeferred = true;
    EXPECT_EQ(Bought("gems3"), Deferred);
    // Opening the service again must not complete the deferred order by itself, or the store would
    // forget a payment whose goods were not handed over.
    Start();
    Open();
    Wait();
    EXPECT_THAT(engine::PhoneLog::Lines(), Not(Contains(HasSubstr("Store.Complete"))));
}

}  // namespace
}  // namespace game
