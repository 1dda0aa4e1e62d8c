#include "framework/device/AdsService.h"
#include "game/core/GameSaveData.h"
#include "game/core/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/core/flow/Progression.h"
#include "game/hud/ResultScreen.h"
#include "meta/city/GalleryUtils.h"

// What follows a level: its result, and the way to the next one.

namespace game {

void GameManager::CompleteLevel(bool isWin, engine::Asset<engine::Sprite> roomPhoto, int qualityStars,
                                bool startAgain) {
    if (!_currentLevel) return;
    const std::shared_ptr<LevelSettings> level = _currentLevel;
    const GameSaveData& save = *GameSaveData::Instance();
    const GameSettings& settings = GameSettings::Instance();
    if (isWin) GameSaveData::Instance()->SaveCompletedLevel(level->Id);
    StopLevel(isWin);

    const LevelPay pay = Progression::TakeReward(*level, qualityStars);
    const GiftProgress gift = Progression::NextGift().value_or(GiftProgress{});
    city::GalleryUtils::SaveLevelScreenshot(level->Id, roomPhoto.Get());
    ResultScreen::Show({
        .Parameters = {.Currency = Currency::Gems,
                       .Reward = pay.Reward.Gems,
                       .RewardMultiplier = pay.GemsMultiplier,
                       .StarsReward = pay.Reward.Stars,
                       .QualityStars = qualityStars,
                       .LevelSize = level->Size,
                       .AllowToShowRateApp = save.LevelNumber >= settings.ShowRateAppAfterLevel,
                       .GiftViewType = GiftViewType::GiftBox,
                       .GiftType = gift.Gift,
                       .GiftProgress = gift.Progress,
                       .GiftProgressDiff = gift.Step,
                       .GiftForRewardedVideo = settings.IsGiftRequiresRewardedVideo,
                       .RoomPhoto = roomPhoto},
        .Owner = this,
        .Closed =
            [this, gift = gift.Gift, startAgain](const ResultScreenOutput& output) {
                if (output.IsGiftUnlocked) GameSaveData::Instance()->SetGiftUnlocked(gift);
                GoOn(startAgain);
            },
    });
    _currentLevel = nullptr;
    if (auto* adverts = framework::AdsService::Instance()) adverts->ShowInterstitial("ad_interstitial_level_finish");
}

void GameManager::GoOn(bool startAgain) {
    if (startAgain) {
        Progression::MakeGiftStep();
        // The level's name is still needed to load it once more.
        ReloadLevel(true, Progression::MoveToNextLevel);
    } else {
        Progression::MoveToNextLevel();
        Progression::MakeGiftStep();
        LoadLocation(true);
    }
}

}  // namespace game
