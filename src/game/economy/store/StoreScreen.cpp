/*
 * Builds the store from the settings when it loads, then shrinks the window to what was built.
 * `GetStoreSections` decides which rows appear, and the cells handle their own payments. Finished
 * purchases and restores only make the screen check whether the no-ads pack must go. The video
 * reward is the exception to the screen's lifetime: its handler can pay after the store has
 * closed.
 */
#include "game/economy/store/StoreScreen.h"

#include "engine/core/Log.h"
#include "engine/data/Types.h"
#include "engine/services/Publisher.h"
#include "engine/ui/Text.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/RectTransform.h"
#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/purchases/IapService.h"
#include "game/economy/purchases/IapServiceHelper.h"
#include "game/economy/store/StoreRules.h"
#include "game/economy/store/cells/StoreScreenBanner.h"
#include "game/economy/store/cells/StoreScreenCurrencyPack.h"
#include "meta/home/HomeUtils.h"
#include "ui/controls/buttons/RewardedVideoButtonModule.h"

#include <algorithm>

namespace game {

static constexpr float popInterval = 0.1f;
static constexpr float flareInterval = 0.5f;

REGISTER_TYPE(StoreScreen)

static StoreSections CurrentSections() {
    // Needs a loaded save, since the pointer is dereferenced unchecked; `CanOpenStore` is false
    // without one.
    return GetStoreSections(GameSettings::Instance(), *GameSaveData::Instance(),
                            engine::Publisher::Current().IsPremium(), IapServiceHelper::HasAnySubsciption());
}

// The content must exist before the window is fitted, because the fit measures the finished rows.
void StoreScreen::OnLoaded() {
    Enter(0.85f);
    GenerateContent();
    FitWindowToContent();
    engine::Tweens::Fade(*_backButtonCanvas, 1, 1).From(0.0f).SetDelay(1).SetUnscaled().SetId(this);

    _vipButton->Clicked.Add(this, &StoreScreen::ShowVipStore);
    IapService& purchases = IapService::Instance();
    // Purchases of other products are heard too, as one of them may bring premium or a
    // subscription and so end the no-ads offer.
    purchases.PurchaseProductComplete.Add(this, [this](const PurchaseProductResult&) { UpdateNoAdsPack(); });
    purchases.RestorePurchasesComplete.Add(this, [this](const RestorePurchasesResult&) { UpdateNoAdsPack(); });
}

// `Close` only starts the exit, so the subscription screen is requested while the store is still
// fading out.
void StoreScreen::ShowVipStore() {
    Close();
    GameManager::ShowVipStoreScreen();
}

// Rows pop in from top to bottom through growing delays: the no-ads pack at 0.1 s, the first
// ticket cell at 0.2 s, and the first gem cell at 0.5 s, or at 0.2 s if no ticket cell was made.
void StoreScreen::GenerateContent() {
    const StoreSections shown = CurrentSections();
    const IAPStoreSettings& packs = GameSettings::Instance().IAPStoreSettings;
    _noAdsPack->Owner().SetActive(shown.NoAdsPack);
    if (shown.NoAdsPack) {
        _noAdsPack->Initialize(true);
        _noAdsPack->RewardPlacement = RewardPlacement;
        _noAdsPack->Show(StepSeconds, popInterval);
    }

    // An empty list stands for a section that isn't offered: `CreateCells` then hides its base and
    // returns 0.
    const int tickets = CreateCells(_tickets, shown.Tickets ? packs.Tickets : std::vector<StorePackSettings>(),
                                    flareInterval, 2 * popInterval);
    const int gems =
        CreateCells(_coins, packs.Gems, (shown.Tickets ? 2 : 1) * flareInterval, (tickets > 0 ? 5 : 2) * popInterval);

    _vipButton->Owner().SetActive(shown.VipButton);
    _gemsForAdButtonContainer->SetActive(shown.GemsForAd);
    if (shown.GemsForAd) OfferGemsForAd();
    // The VIP button and the free gems never show together, so one delay serves both: with 6 gem
    // cells the last row pops in at 0.8 s. If neither is shown, the inactive container is taken.
    engine::SceneObject& lastRow = shown.VipButton ? _vipButton->Owner() : *_gemsForAdButtonContainer;
    PopIn(lastRow.GetTransform(), static_cast<float>(gems + 2) * popInterval);
}

// Only hides the pack, and only once the rules no longer offer it. The rows below move up, so the
// window is fitted again.
void StoreScreen::UpdateNoAdsPack() {
    if (IsClosing() || CurrentSections().NoAdsPack) return;
    _noAdsPack->Owner().SetActive(false);
    FitWindowToContent();
}

int StoreScreen::CreateCells(const Section& section, const std::vector<StorePackSettings>& packs, float flareDelay,
                             float popDelay) {
    int count = 0;
    for (std::size_t i = 0; i < packs.size(); ++i) {
        if (packs[i].Reward.Amount <= 0) {
            engine::Log::Warning("Pack '" + packs[i].ProductId + "' has no reward and is not sold.");
            continue;
        }
        // `count` numbers the cells made, while `i` stays the index in the settings. If the second
        // of three packs is skipped, the third still gets icon 2 but takes position 1, so its
        // delays leave no gap.
        const auto position = static_cast<float>(count++);
        StoreScreenCurrencyPack& cell = engine::Clone(*section.Template, section.Content.Get());
        cell.Owner().SetName(packs[i].ProductId);
        cell.Owner().SetActive(true);
        cell.Initialize(packs[i], i < section.Icons.size() ? section.Icons[i].Get() : nullptr,
                        flareDelay + position * flareInterval);
        PopIn(cell, popDelay + position * popInterval);
    }
    section.Base->SetActive(count > 0);
    return count;
}

int StoreScreen::CalculateAdReward() {
    const auto home = home::HomeUtils::GetCurrentHomeData();
    // A negative result becomes 0, so the button never promises or pays less than nothing.
    return std::max(home::HomeUtils::CalculateAdsReward(GameSettings::Instance().HomeGeneralSettings, home.get()), 0);
}

void StoreScreen::OfferGemsForAd() {
    // Calculated once and captured below, so that the amount paid is the amount shown.
    const int gems = CalculateAdReward();
    _gemsForAdText->SetValue("+" + std::to_string(gems));
    _gemsForAdButton->SetAdsPlacement("ad_rewarded_store_get_money");
    // Hidden from the start of the advert, the button can't be tapped again; only an unwatched
    // video brings it back.
    _gemsForAdButton->AdsImpressionStarting.Add(this, [](auto& button) { button.Owner().SetActive(false); });
    // Without an owner: a watched video pays even if the store is gone by then.
    _gemsForAdButton->AdImpressionCompleted.Add([gems, button = _gemsForAdButton](const auto& result) {
        if (!result.IsWatched) {
            if (button) button->Owner().SetActive(true);
            return;
        }
        GameSaveData& save = *GameSaveData::Instance();
        // Storing the level is what stops `GetStoreSections` from offering the gems again before
        // the next completed level.
        save.LastLevelStoreGemsForAds = save.CompletedLevelsCount();
        // If the button no longer exists, the gems start from the game manager's transform
        // instead.
        const engine::Component& source = button ? static_cast<engine::Component&>(*button) : *GameManager::Instance();
        GiveCurrency(Currency::Gems, gems, source.GetTransform(), "home");
    });
}

void StoreScreen::FitWindowToContent() {
    // Brings the layout up to date first, as cells may just have been added or a row hidden.
    ForceRebuildLayoutImmediate();
    // The designed height is the limit; a longer list scrolls.
    const float needed = engine::Layout::SizesOf(*_scroll->Content(), engine::LayoutAxis::Vertical).Preferred;
    // The window only ever shrinks. With a viewport of 900 and rows needing 700, the spare 200
    // turns a window of 1400 into 1200.
    const float spare = _scroll->Viewport().Height() - needed;
    if (spare <= 0) return;
    engine::RectTransform& window = engine::RectOf(Window());
    window.SetHeight(window.Height() - spare);
    engine::Layout::Rebuild(*_scroll->Content());
}

}  // namespace game
