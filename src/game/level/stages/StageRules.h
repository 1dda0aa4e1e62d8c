#pragma once

namespace game {

class GameSettings;

/// The fill of a stage's progress bar, 0 to 1. A stage with nothing to do is done.
float CalculateProgress(int done, int total);

/// The share of items on valid places, 0 to 100, with halves rounded to even. 0 without items.
int CalculateQualityPercent(int valid, int total);

/// 1 to 3 stars.
int CalculateStars(int qualityPercent, const GameSettings& settings);

/// The properties by which items are ranked for a hint.
struct HintCandidate {
    float LastSnapTime = 0;  ///< seconds; 0 or less: never placed
    bool IsInActiveRoom = false;
};

/// The most recently placed item comes first, compared to a hundredth of a second. Of two that were never placed, the
/// one in the shown room does.
bool IsHintedBefore(const HintCandidate& a, const HintCandidate& b);

}  // namespace game
