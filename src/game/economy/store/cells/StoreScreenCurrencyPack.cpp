/*
 * Fills a gem or ticket cell from its pack settings and binds the matching reward. The shared
 * setup lives here, while the derived class only chooses the reward type through `MakeReward`.
 */
#include "game/economy/store/cells/StoreScreenCurrencyPack.h"

#include "engine/data/Types.h"
#include "engine/services/Publisher.h"
#include "engine/ui/Image.h"
#include "game/core/data/GameSettings.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "ui/localization/LocalizationService.h"
#include "ui/localization/LocalizedTextModule.h"

namespace game {

REGISTER_TYPE(StoreScreenCoins)
REGISTER_TYPE(StoreScreenTickets)

void StoreScreenCurrencyPack::Initialize(const StorePackSettings& settings, engine::Sprite* icon, float flareDelay) {
    RewardPlacement = "IAPStore";
    SetProductId(settings.ProductId);
    Icon().SetSprite(icon);
    _amountText->SetValue(std::to_string(settings.Reward.Amount));
    const auto& texts = ui::LocalizationService::Instance();
    // The product name serves as a text key if the localization knows it, and otherwise appears as
    // it is written in the settings.
    if (texts.IsEnabled() && texts.HasLocalizedString(settings.ProductName))
        _captionText->SetKey(settings.ProductName);
    else
        _captionText->SetCustomText(settings.ProductName);
    // A player with premium or a subscription isn't shown the label, even on a pack that removes
    // ads.
    _noAdsLabel->SetActive(GameSettings::Instance().IsProductRemoveAds(settings.ProductId) &&
                           !engine::Publisher::Current().IsPremium() && !IapServiceHelper::HasAnySubsciption());
    Bind(MakeReward(icon, settings.Reward.Amount), flareDelay);
}

}  // namespace game
