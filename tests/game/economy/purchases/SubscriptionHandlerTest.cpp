/*
 * Follows one subscription handler through an end and a new beginning, with the clock moved by
 * hand. The expiry comes from the save at first and from the publisher later, and frames are
 * stepped after each change so that the handler can notice it.
 */
#include "game/economy/purchases/SubscriptionHandler.h"

#include "engine/services/desktop/DesktopPublisher.h"
#include "engine/time/Clock.h"
#include "game/core/data/GameSaveData.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "support/ProgramTest.h"

namespace game {
namespace {

using testing::ElementsAre;

class SubscriptionHandlerTest : public ProgramTest {};

TEST_F(SubscriptionHandlerTest, TellsWhenASubscriptionEndsAndWhenOneBegins) {
    const engine::DateTime now = engine::DateTime::FromUnixSeconds(2'000'000'000);
    engine::Clock::Set(now);
    GameSaveData::Open();
    GameSaveData::Instance()->SubscriptionTimestamp = 2'000'000'010;
    auto& handler = engine::SceneObject::New("Subscription").Add<SubscriptionHandler>();
    std::vector<bool> changes;
    // Attached before Init, so the list also shows that starting with an active subscription
    // reports no change.
    handler.SubscriptionStateChanged.Add([&changes](bool active) { changes.push_back(active); });
    handler.Init();
    EXPECT_TRUE(handler.HasAnySubscription()) << "the publisher knows of none, the save does";
    EXPECT_EQ(handler.ExpirationDate(), now.AddSeconds(10));

    engine::Clock::Advance(engine::TimeSpan::FromSeconds(11));
    engine::Engine::Steps(12, 0.1f);
    EXPECT_THAT(changes, ElementsAre(false));
    engine::DesktopPublisher::Current().SubscriptionExpirySeconds = 2'000'000'100;
    IapServiceHelper::FetchSubsciptions();
    engine::Engine::Steps(12, 0.1f);
    EXPECT_THAT(changes, ElementsAre(false, true));
    EXPECT_EQ(handler.ExpirationDate(), now.AddSeconds(100));
    // The clock is static, so the time set here is not left behind for later tests.
    engine::Clock::Reset();
}

}  // namespace
}  // namespace game
