#include "game/economy/ads/NoAdsOffer.h"

#include "engine/services/Adverts.h"
#include "engine/services/Publisher.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/economy/store/StoreScreens.h"

namespace game {

engine::Task<ui::AdsImpressionHandlerResult> NoAdsScreenImpressionsHandler(std::string placement) {
    using enum ui::AdsImpressionHandlerResult;
    const NoAdsScreenSettings& settings = GameSettings::Instance().NoAdsScreenSettings;
    int& impressions = GameSaveData::Instance()->NoAdsOfferImpressions;
    if (!settings.Enabled || !engine::Adverts::Current().HasOwnPopup(placement)) co_return Show;
    if (settings.ImpressionsLimit >= 0 && impressions >= settings.ImpressionsLimit) co_return Show;
    ++impressions;
    // The shop has the offer, too.
    engine::TaskSource<> over;
    const auto goOn = [over]() mutable { over.SetResult(); };
    StoreScreen::Show({.Closed = goOn, .Failed = goOn});
    co_await over.Task();
    co_return engine::Publisher::Current().IsPremium() ? Skip : Show;
}

}  // namespace game
