#include "engine/core/Numbers.h"
#include "framework/device/AdsService.h"
#include "game/core/GameSaveData.h"
#include "game/core/GameSettings.h"
#include "game/core/flow/GameManager.h"
#include "game/economy/IapServiceHelper.h"
#include "game/hud/ResultScreen.h"
#include "game/level/stages/LevelData.h"
#include "meta/city/GalleryUtils.h"

#include <algorithm>

// What follows a level: its reward, the way to the next gift, the next level.

namespace game {

void GameManager::CompleteLevel(bool isWin, engine::Asset<engine::Sprite> roomPhoto, int qualityStars,
                                bool startAgain) {
    if (!_currentLevel) return;
    const std::shared_ptr<LevelSettings> level = _currentLevel;
    GameSaveData& save = *GameSaveData::Instance();
    const GameSettings& settings = GameSettings::Instance();
    if (isWin) save.SaveCompletedLevel(level->Id);
    StopLevel(isWin);

    ResultSettings result;
    result.Reward = GetReward(*level, qualityStars);
    result.GemsRewardMultiplier = settings.DefaultLevelRewardMultiplier;
    if (IapServiceHelper::HasAnySubsciption()) {
        const int gemsFactor = std::max(settings.VipGemsFactor, 1) * result.GemsRewardMultiplier;
        result.Reward.Gems = engine::WrapMul(result.Reward.Gems, gemsFactor);
        result.Reward.Stars = engine::WrapMul(result.Reward.Stars, std::max(settings.VipStarsFactor, 1));
        result.GemsRewardMultiplier = 1;
    }
    result.LevelSize = level->Size;
    result.RoomPhoto = roomPhoto;
    result.QualityStars = qualityStars;
    result.StartAgain = startAgain;
    city::GalleryUtils::SaveLevelScreenshot(level->Id, roomPhoto.Get());
    ShowResultScreen(result);
    _currentLevel = nullptr;
    if (auto* adverts = framework::AdsService::Instance()) adverts->ShowInterstitial("ad_interstitial_level_finish");
}

LevelReward GameManager::GetReward(const LevelSettings& level, int qualityStars) const {
    GameSaveData& save = *GameSaveData::Instance();
    const GameSettings& settings = GameSettings::Instance();
    const bool isFirst = save.LevelNumber <= 1 && settings.EnableFirstLevelReward;
    LevelReward reward = save.LevelReplay ? save.LevelAdditionalReward
                         : isFirst        ? settings.FirstLevelReward
                                          : settings.GetLevelReward(level.Size);

    const bool isRated = save.CompletedLevelsCount() > 1 || !settings.EnableFirstLevelReward;
    if (qualityStars >= 0 && settings.EnableQualityStars && isRated) {
        // Only what is better than last time counts.
        const int previous = save.GetLevelStars(level.Id);
        reward.Stars = std::max(qualityStars - previous, 0);
        if (reward.Stars > 0) save.SaveLevelStars(level.Id, qualityStars);
    }
    return reward;
}

void GameManager::ShowResultScreen(const ResultSettings& settings) {
    const GameSettings& game = GameSettings::Instance();
    GiftProgressData gift;
    CalculateGiftProgression(gift);
    ResultScreen::Show({
        .Parameters = {.Currency = Currency::Gems,
                       .Reward = settings.Reward.Gems,
                       .RewardMultiplier = settings.GemsRewardMultiplier,
                       .StarsReward = settings.Reward.Stars,
                       .QualityStars = settings.QualityStars,
                       .LevelSize = settings.LevelSize,
                       .AllowToShowRateApp = GameSaveData::Instance()->LevelNumber >= game.ShowRateAppAfterLevel,
                       .GiftViewType = GiftViewType::GiftBox,
                       .GiftType = gift.GiftType,
                       .GiftProgress = gift.Progress,
                       .GiftProgressDiff = gift.ProgressDiff,
                       .GiftForRewardedVideo = game.IsGiftRequiresRewardedVideo,
                       .RoomPhoto = settings.RoomPhoto},
        .Owner = this,
        .Closed = [this, settings, gift](const ResultScreenOutput& output) { OnResultClosed(output, settings, gift); },
    });
}

void GameManager::OnResultClosed(const ResultScreenOutput& output, const ResultSettings& settings,
                                 const GiftProgressData& gift) {
    if (output.IsGiftUnlocked) GameSaveData::Instance()->SetGiftUnlocked(gift.GiftType);
    if (settings.StartAgain) {
        MakeGiftProgressionStep();
        // The level's name is still needed to load it once more.
        ReloadLevel(true, [this] { MoveToNextLevel(); });
    } else {
        MoveToNextLevel();
        MakeGiftProgressionStep();
        LoadLocation(true);
    }
}

void GameManager::MoveToNextLevel() {
    GameSaveData& save = *GameSaveData::Instance();
    const GameSettings& settings = GameSettings::Instance();
    save.CurrentLevel()->Clear();
    const std::shared_ptr<LevelSettings> level = settings.GetLevelSettings(save.LevelName);
    if (level && level->Type == LevelType::Vip && !settings.VipLevels.empty())
        save.LastVipLevelNumber = (save.LastVipLevelNumber + 1) % static_cast<int>(settings.VipLevels.size());
    if (level && !save.LevelReplay) {
        if (level->Type == LevelType::Sorting) {
            ++save.SortingLevelNumber;
            save.LastSortingLevelNumberInGeneralOrder = save.LevelNumber;
        }
        if (level->Type == LevelType::Vip) save.LastVipLevelNumberInGeneralOrder = save.LevelNumber;
        if (level->Type == LevelType::Default) ++save.LevelNumber;
    }
    save.LevelName.clear();
    save.LevelReplay = false;
    save.LevelAdditionalReward = {};
    framework::ZephraGameSaveData::Save();
}

// ---- Gifts ----------------------------------------------------------------------------------------------------------

bool GameManager::CalculateGiftProgression(GiftProgressData& data) const {
    const GameSaveData& save = *GameSaveData::Instance();
    const GameSettings& settings = GameSettings::Instance();
    const int index = save.GiftProgressionIndex;
    if (index >= static_cast<int>(settings.GiftsUnlockingOrder.size())) return false;
    const float total = static_cast<float>(settings.GetGiftsProgressionTotalSteps(index));
    data = {index, static_cast<float>(save.GiftProgressionStep) / total, 1 / total, settings.GetGiftType(index)};
    return true;
}

void GameManager::MakeGiftProgressionStep() {
    GameSaveData& save = *GameSaveData::Instance();
    const GameSettings& settings = GameSettings::Instance();
    const int index = save.GiftProgressionIndex;
    if (index >= static_cast<int>(settings.GiftsUnlockingOrder.size())) return;
    if (++save.GiftProgressionStep < settings.GetGiftsProgressionTotalSteps(index)) return;
    save.SetGiftReached(settings.GetGiftType(index));
    save.GiftProgressionStep = 0;
    save.GiftProgressionIndex = GetNextGiftProgressionIndex();
}

int GameManager::GetNextGiftProgressionIndex() const {
    const GameSaveData& save = *GameSaveData::Instance();
    const auto& order = GameSettings::Instance().GiftsUnlockingOrder;
    const auto next = std::ranges::find_if(order, [&](GiftType gift) {
        return !save.UnlockedGifts().contains(gift) && !save.ReachedGifts().contains(gift);
    });
    if (next != order.end()) return static_cast<int>(next - order.begin());
    return std::min(save.GiftProgressionIndex + 1, static_cast<int>(order.size()));
}

}  // namespace game
