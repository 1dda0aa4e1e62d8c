#pragma once

#include "game/core/data/GiftType.h"
#include "game/core/data/LevelReward.h"

#include <memory>
#include <optional>

namespace game {

struct LevelSettings;

struct LevelPay {
    LevelReward Reward;
    int GemsMultiplier = 1;  ///< for a watched video
};

struct GiftProgressData {
    int ProgressionIndex = 0;
    game::GiftType GiftType = game::GiftType::TempGift1;
    float Progress = 0;      ///< from 0 to 1
    float ProgressDiff = 0;  ///< what one level adds
};

/// The rewards and progress that finished levels give, from the settings and the save.
namespace Progression {

/// Pays the plain reward for the level in play, which the save already lists as completed. Stores `qualityStars` if
/// they beat the previous best; below 0 means that the level has none. A level that has been paid gives nothing more.
LevelPay PayReward(const LevelSettings& level, int qualityStars);
/// Counts the save's level, closes its record and writes the save.
void MoveToNextLevel();

/// Empty when the player has received all gifts.
std::optional<GiftProgressData> CalculateGiftProgression();
void MakeGiftProgressionStep();
/// The index of the first gift that the player hasn't reached; without one, the index after the current one.
int GetNextGiftProgressionIndex();

}  // namespace Progression
}  // namespace game
