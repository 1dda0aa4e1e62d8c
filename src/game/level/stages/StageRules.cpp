/*
 * Stateless arithmetic for a stage's progress, quality, stars and hint order; the star thresholds
 * come from the settings.
 */
#include "game/level/stages/StageRules.h"

#include "engine/maths/Numbers.h"
#include "game/core/data/GameSettings.h"

namespace game {

float CalculateProgress(int done, int total) {
    return total > 0 ? engine::Clamp01(static_cast<float>(done) / static_cast<float>(total)) : 1;
}

int CalculateQualityPercent(int valid, int total) { return total > 0 ? engine::RoundToInt(100.0 * valid / total) : 0; }

int CalculateStars(int qualityPercent, const GameSettings& settings) {
    if (qualityPercent >= settings.QualityPercentStars3) return 3;
    return qualityPercent >= settings.QualityPercentStars2 ? 2 : 1;
}

bool IsHintedBefore(const HintCandidate& a, const HintCandidate& b) {
    if (a.LastSnapTime <= 0 && b.LastSnapTime <= 0 && a.IsInActiveRoom != b.IsInActiveRoom) return a.IsInActiveRoom;
    // Times of 10.02 and 10 give -2, so `a` goes first; 10.004 and 10 round to 0, and neither
    // precedes the other.
    return engine::RoundToInt((b.LastSnapTime - a.LastSnapTime) * 100) < 0;
}

}  // namespace game
