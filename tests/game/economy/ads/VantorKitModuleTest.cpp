/*
 * Runs an app host with the advert module and the purchase service, then checks what startup did
 * to the desktop publisher and its adverts. A run action added after both modules records whether
 * the publisher was ready when the game's own start was reached. A purchase at the end shows that
 * sales are passed on to analytics.
 */
#include "game/economy/ads/VantorKitModule.h"

#include "engine/scene/SceneObject.h"
#include "engine/services/desktop/DesktopAdverts.h"
#include "engine/services/desktop/DesktopPublisher.h"
#include "engine/services/desktop/PhoneLog.h"
#include "engine/ui/Canvas.h"
#include "framework/host/AppHostBuilder.h"
#include "game/economy/purchases/IapService.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "support/ProgramTest.h"
#include "ui/localization/ILocalizationProvider.h"

namespace game {
namespace {

using VantorKitModuleTest = ProgramTest;

TEST_F(VantorKitModuleTest, TheStartWaitsForThePublisherAndTakesItsTexts) {
    engine::DesktopPublisher& publisher = engine::DesktopPublisher::Current();
    publisher.Start({.CanvasOrder = 100});
    // Starts as true so that the later check for false proves that startup cleared it.
    engine::DesktopAdverts::Current().IsBannerShown = true;
    bool isPublisherReady = false;
    framework::AppHostBuilder builder;
    AddVantorKit(builder);
    AddEngineInAppPurchase(builder, IapServiceHelper::Configure);
    builder.AddRunAction("game", [&] { isPublisherReady = publisher.IsInitialized(); });
    builder.Run();
    engine::Engine::Steps(5);
    EXPECT_TRUE(isPublisherReady);
    EXPECT_FALSE(engine::DesktopAdverts::Current().IsBannerShown) << "the game says when there is one";
    // Must not be the 100 that was passed to Start above.
    EXPECT_EQ(publisher.Windows()->Get<engine::Canvas>()->SortingOrder(), 2000);
    EXPECT_TRUE(framework::AppHost::Services().GetService<ui::ILocalizationProvider>()->HasLocalizedString("play_key"));

    IapService::Instance().PurchaseProduct("gems1");
    engine::Engine::Steps(5);
    EXPECT_THAT(engine::PhoneLog::Lines(), testing::Contains(testing::HasSubstr("Analytics.Purchased(\"gems1\"")));
}

}  // namespace
}  // namespace game
