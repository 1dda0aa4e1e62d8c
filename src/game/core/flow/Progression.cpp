/*
 * Works out what a finished level pays, moves the save on to the next level and advances the
 * progress towards gifts. All state lives in GameSaveData, and GameSettings supplies the rules.
 * The reward must be paid before MoveToNextLevel, which clears the name and the flags that
 * PayReward depends on. The gift progress is read for the result screen before the step is made.
 */
#include "game/core/flow/Progression.h"

#include "game/core/data/GameSaveData.h"
#include "game/core/data/GameSettings.h"
#include "game/economy/purchases/IapServiceHelper.h"

#include <algorithm>
#include <utility>

namespace game {

LevelPay Progression::PayReward(const LevelSettings& level, int qualityStars) {
    GameSaveData& save = *GameSaveData::Instance();
    // The flag makes payment happen once per attempt; a repeated call returns an empty pay.
    // SetCurrentLevel and MoveToNextLevel clear it again.
    if (std::exchange(save.LevelIsPaid, true)) return {};
    const GameSettings& settings = GameSettings::Instance();
    const bool isFirst = save.LevelNumber <= 1 && settings.EnableFirstLevelReward;
    LevelPay pay{.Reward = save.LevelReplay ? save.LevelAdditionalReward
                           : isFirst        ? settings.FirstLevelReward
                                            : settings.GetLevelReward(level.Size),
                 .GemsMultiplier = settings.DefaultLevelRewardMultiplier};

    if (qualityStars >= 0 && settings.EnableQualityStars) {
        // A replay pays only the stars above the previous best.
        const int newStars = std::max(qualityStars - save.GetLevelStars(level.Id), 0);
        // With a previous best of 2, a result of 3 pays 1 star and stores 3; a result of 1 pays
        // none and leaves the best alone.
        if (newStars > 0) save.SaveLevelStars(level.Id, qualityStars);
        // CompleteLevel records a won level before paying, so a count of 1 already includes this
        // one.
        const bool isRewardFixed = save.CompletedLevelsCount() <= 1 && settings.EnableFirstLevelReward;
        if (!isRewardFixed) pay.Reward.Stars = newStars;
    }
    if (IapServiceHelper::HasAnySubsciption()) {
        // Subscribers needn't watch the video.
        pay.Reward = pay.Reward.Times(std::max(settings.VipGemsFactor, 1), std::max(settings.VipStarsFactor, 1))
                         .Times(pay.GemsMultiplier, 1);
        // The multiplier is now part of the reward, so the result screen must not offer it again.
        // For example, 10 gems with a factor of 2 and a multiplier of 3 are paid as 60. A factor
        // below 1 counts as 1.
        pay.GemsMultiplier = 1;
    }
    if (pay.Reward.Gems != 0) save.Change(Currency::Gems, pay.Reward.Gems, "result");
    if (pay.Reward.Stars != 0) save.Change(Currency::Stars, pay.Reward.Stars, "result");
    return pay;
}

void Progression::MoveToNextLevel() {
    GameSaveData& save = *GameSaveData::Instance();
    const GameSettings& settings = GameSettings::Instance();
    // The record and the settings are both found by the level's name, so the name is cleared only
    // further down.
    save.ClearCurrentLevel(save.LevelName);
    const std::shared_ptr<LevelSettings> level = settings.GetLevelSettings(save.LevelName);
    if (level && level->Type == LevelType::Vip && !settings.VipLevels.empty())
        save.LastVipLevelNumber = (save.LastVipLevelNumber + 1) % static_cast<int>(settings.VipLevels.size());
    // Only a Default level raises LevelNumber. Sorting and Vip levels note the main number at
    // which they were played, and a replay changes none of these.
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
    save.LevelIsPaid = false;
    // On a full disk the game continues, and the next pause tries again.
    GameSaveData::SaveInBackground("saving after a level");
}

/// False after the last gift, and in a game without gifts.
static bool IsGiftWaiting() {
    const GameSettings& settings = GameSettings::Instance();
    return GameSaveData::Instance()->GiftProgressionIndex < std::ssize(settings.GiftsUnlockingOrder) &&
           !settings.GiftsUnlockingProgression.empty();
}

std::optional<GiftProgressData> Progression::CalculateGiftProgression() {
    if (!IsGiftWaiting()) return {};
    const GameSaveData& save = *GameSaveData::Instance();
    const GameSettings& settings = GameSettings::Instance();
    const int index = save.GiftProgressionIndex;
    const auto steps = static_cast<float>(settings.GetGiftsProgressionTotalSteps(index));
    return GiftProgressData{.ProgressionIndex = index,
                            .GiftType = settings.GetGiftType(index),
                            .Progress = static_cast<float>(save.GiftProgressionStep) / steps,
                            .ProgressDiff = 1 / steps};
}

void Progression::MakeGiftProgressionStep() {
    if (!IsGiftWaiting()) return;
    GameSaveData& save = *GameSaveData::Instance();
    const GameSettings& settings = GameSettings::Instance();
    const int index = save.GiftProgressionIndex;
    // With 4 steps in total, the fourth one reaches the gift and the count starts again at 0.
    if (++save.GiftProgressionStep < settings.GetGiftsProgressionTotalSteps(index)) return;
    // Marked before the next index is sought, so that the search passes over this gift.
    save.SetGiftReached(settings.GetGiftType(index));
    save.GiftProgressionStep = 0;
    save.GiftProgressionIndex = GetNextGiftProgressionIndex();
}

// Picks the first gift in the order that is neither unlocked nor reached, which may lie before the
// current index. If none is left, the index moves on by one, at most to the size of the order,
// where IsGiftWaiting turns false.
int Progression::GetNextGiftProgressionIndex() {
    const GameSaveData& save = *GameSaveData::Instance();
    const auto& order = GameSettings::Instance().GiftsUnlockingOrder;
    const auto next = std::ranges::find_if(order, [&](GiftType gift) {
        return !save.UnlockedGifts().contains(gift) && !save.ReachedGifts().contains(gift);
    });
    const int behind = std::min(save.GiftProgressionIndex + 1, static_cast<int>(order.size()));
    return next == order.end() ? behind : static_cast<int>(next - order.begin());
}

}  // namespace game
