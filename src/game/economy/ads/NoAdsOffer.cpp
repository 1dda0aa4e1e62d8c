#include "game/economy/ads/NoAdsOffer.h"

#include "engine/services/Adverts.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/economy/ads/AdRules.h"
#include "game/economy/ads/NoAdsScreen.h"
#include "game/economy/purchases/IapProductIds.h"

#include <memory>

namespace game {

namespace {

struct Offer {
    engine::Ref<NoAdsScreen> Screen;
    bool HasFailed = false;
    bool IsAccepted = false;
};

}  // namespace

engine::Task<ui::AdsImpressionHandlerResult> NoAdsScreenImpressionsHandler(std::string placement) {
    using enum ui::AdsImpressionHandlerResult;
    const NoAdsScreenSettings& settings = GameSettings::Instance().NoAdsScreenSettings;
    int& impressions = GameSaveData::Instance()->NoAdsOfferImpressions;
    if (!settings.Enabled || !engine::Adverts::Current().HasOwnPopup(placement)) co_return Show;
    if (settings.ImpressionsLimit >= 0 && impressions >= settings.ImpressionsLimit) co_return Show;
    ++impressions;

    const auto offer = std::make_shared<Offer>();
    const auto watch = [offer](NoAdsScreen& screen) {
        offer->Screen = &screen;
        screen.ScreenClosing.Add(&screen, [offer] { offer->IsAccepted = offer->Screen->IsOfferAccepted(); });
    };
    NoAdsScreen::Show({.Parameters = {settings.ShowNoAds, settings.Duration, IapProductIds::CurrentNoAds()},
                       .Shown = watch,
                       .Failed = [offer] { offer->HasFailed = true; }});
    // Waits for the screen's destruction, not for its Closed callback: a cloud save unloads screens without closing
    // them, and the ads service would stay busy for good.
    co_await engine::WaitUntil([offer] { return offer->HasFailed || offer->Screen.IsGone(); },
                               engine::CancellationSource::Global().Token());
    // The player may also have paid in the store, opened above the offer.
    co_return offer->IsAccepted || !AreAdvertsAllowed() ? Skip : Show;
}

}  // namespace game
