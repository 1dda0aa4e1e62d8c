#pragma once

#include "game/economy/data/IAPStoreSettings.h"
#include "game/economy/store/Rewards.h"
#include "game/economy/store/cells/StoreScreenCell.h"

namespace engine {
class Text;
}
namespace ui {
class LocalizedTextModule;
}

namespace game {

/// A gem or ticket pack in the store's list.
class StoreScreenCurrencyPack : public StoreScreenCell {
public:
    /// The icon may be null.
    void Initialize(const StorePackSettings& settings, engine::Sprite* icon, float flareDelay);

private:
    virtual std::shared_ptr<const IReward> MakeReward(engine::Sprite* icon, int amount) const = 0;

    engine::Ref<engine::Text> _amountText;
    engine::Ref<ui::LocalizedTextModule> _captionText;
    engine::Ref<engine::SceneObject> _noAdsLabel;  ///< shown if this pack also removes the ads

    FIELDS(StoreScreenCurrencyPack, _amountText, _captionText, _noAdsLabel)
};

class StoreScreenCoins final : public StoreScreenCurrencyPack {
    std::shared_ptr<const IReward> MakeReward(engine::Sprite* icon, int amount) const override {
        return std::make_shared<GemsReward>(icon, amount);
    }
};

class StoreScreenTickets final : public StoreScreenCurrencyPack {
    std::shared_ptr<const IReward> MakeReward(engine::Sprite* icon, int amount) const override {
        return std::make_shared<TicketsReward>(icon, amount);
    }
};

}  // namespace game
