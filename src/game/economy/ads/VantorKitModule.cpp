/*
 * Hooks the publisher's SDK into two start-up phases. `Configure` registers the localization
 * provider, the purchase reporting and the window order. `Run` waits for the SDK within a time
 * limit and then initializes the provider, which `Configure` must have registered by then.
 */
#include "game/economy/ads/VantorKitModule.h"

#include "engine/scene/SceneObject.h"
#include "engine/services/Adverts.h"
#include "engine/services/Analytics.h"
#include "engine/services/Publisher.h"
#include "engine/time/Time.h"
#include "engine/ui/Canvas.h"
#include "framework/host/AppHostBuilder.h"
#include "game/economy/purchases/IapService.h"
#include "ui/localization/VantorKitLocalizationProvider.h"

namespace game {

static constexpr int aboveAllScreens = 2000;
static constexpr double longestWait = 5;

static void RaiseWindows(engine::Publisher& publisher) {
    // An order of 2000 or more is kept. A lower one, such as 100, becomes 2000 both in the options
    // and on the canvases that already exist.
    if (publisher.Options().CanvasOrder >= aboveAllScreens) return;
    publisher.Options().CanvasOrder = aboveAllScreens;
    for (const auto& window : {publisher.Windows(), publisher.Banner()})
        if (auto* canvas = window ? window->Get<engine::Canvas>() : nullptr) canvas->SetSortingOrder(aboveAllScreens);
}

static void Configure() {
    framework::AppHost::Services()
        .CreateService<ui::VantorKitLocalizationProvider>()
        .BindTo<ui::ILocalizationProvider>()
        .BindTo<ui::VantorKitLocalizationProvider>()
        .AsSingleton();
    IapService::Instance().PurchaseProductComplete.Add([](const PurchaseProductResult& result) {
        if (result.IsSucceeded()) engine::Analytics::Current().Purchased(result.Purchase);
    });
    RaiseWindows(engine::Publisher::Current());
}

// The loop yields until the SDK is ready or five seconds of real time have passed, whichever comes
// first; the steps after it run in both cases.
static engine::Task<> Run(engine::CancellationToken token) {
    engine::Publisher& publisher = engine::Publisher::Current();
    // A publisher that can't be reached must not keep the player out.
    const double latest = engine::Time::Real() + longestWait;
    while (!publisher.IsInitialized() && engine::Time::Real() < latest) co_await engine::Yield{token};
    // From now on only the ads service shows the banner.
    if (publisher.Options().HasAutomaticBanner) engine::Adverts::Current().HideBanner();
    // Comes after the wait, so that the provider finds an initialized SDK unless the time ran out.
    framework::AppHost::Services().GetRequiredService<ui::VantorKitLocalizationProvider>()->Initialize();
}

void AddVantorKit(framework::AppHostBuilder& builder) {
    builder.AddConfigureAction("publisher", Configure, framework::AppHostLayer::CommonServiceModules);
    builder.AddRunAction("publisher", Run, framework::AppHostLayer::CommonServiceModules);
}

}  // namespace game
