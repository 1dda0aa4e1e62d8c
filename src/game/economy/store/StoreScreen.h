#pragma once

#include "engine/assets/Asset.h"
#include "engine/images/Sprite.h"
#include "game/economy/data/IAPStoreSettings.h"
#include "game/economy/store/ShopPopup.h"

#include <vector>

namespace engine {
class ScrollView;
}
namespace ui {
class RewardedVideoButtonModule;
}

namespace game {

class StoreScreenCurrencyPack;
class StoreScreenNoAdsPack;

/// The store: the no-ads pack, ticket and gem packs, and either the way to the subscription or free gems for a video.
/// The cells are made from the settings at each opening and grant their goods themselves.
class StoreScreen final : public ShopPopup<StoreScreen> {
public:
    static constexpr const char* RewardPlacement = "StoreScreen";

    /// The packs of one currency.
    struct Section {
        engine::Ref<engine::SceneObject> Base;  ///< hidden without packs
        engine::Ref<engine::SceneObject> Content;
        engine::Ref<StoreScreenCurrencyPack> Template;
        std::vector<engine::Asset<engine::Sprite>> Icons;  ///< by the pack's index in the settings

        FIELDS(Section, Base, Content, Template, Icons)
    };

    /// Closes the store and opens the subscription screen.
    void ShowVipStore();
    /// The gems for the store's video.
    static int CalculateAdReward();

protected:
    void OnLoaded() override;

private:
    void GenerateContent();
    void UpdateNoAdsPack();
    /// Returns the number of cells. The first pops in after `popDelay` seconds.
    int CreateCells(const Section& section, const std::vector<StorePackSettings>& packs, float flareDelay,
                    float popDelay);
    void OfferGemsForAd();
    void FitWindowToContent();

    engine::Ref<StoreScreenNoAdsPack> _noAdsPack;
    Section _tickets;
    Section _coins;
    engine::Ref<engine::Button> _vipButton;
    engine::Ref<ui::RewardedVideoButtonModule> _gemsForAdButton;
    engine::Ref<engine::SceneObject> _gemsForAdButtonContainer;
    engine::Ref<engine::Text> _gemsForAdText;
    engine::Ref<engine::ScrollView> _scroll;
    engine::Ref<engine::CanvasGroup> _backButtonCanvas;

    FIELDS(StoreScreen, _noAdsPack, _tickets, _coins, _vipButton, _gemsForAdButton, _gemsForAdButtonContainer,
           _gemsForAdText, _scroll, _backButtonCanvas)
};

}  // namespace game
