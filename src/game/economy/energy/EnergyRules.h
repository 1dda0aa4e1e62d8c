#pragma once

#include "engine/time/DateTime.h"
#include "game/economy/data/EnergyConfig.h"

#include <limits>
#include <string>
#include <vector>

/// The arithmetic of energy. Every function accepts any value that remote config or a changed device clock can bring.
namespace game::EnergyRules {

/// The time to the next unit while the amount is at or above the capacity.
inline constexpr float NotRestoring = std::numeric_limits<float>::lowest();

struct Regeneration {
    int Units = 0;                     ///< due now; never more than is missing to the capacity
    double ClockAdvance = 0;           ///< seconds by which the restore clock moves forward
    float RestoreTime = NotRestoring;  ///< seconds to the next unit, once both are applied
};
Regeneration Regenerate(const EnergyConfig& config, int amount, engine::DateTime restoreClock, engine::DateTime now);

/// The offers that can be sold, in order. Those without energy, with a missing or negative price, or with a repeated id
/// are logged and left out.
std::vector<EnergyPurchaseConfig> ValidOffers(const EnergyConfig& config);

/// "7/10"; above the capacity just "12".
std::string AmountText(int amount, int capacity);
/// From 0 to 1.
float Fill(int amount, int capacity);
/// "02:05", or with hours "01:02:05". Fractions of a second are dropped.
std::string TimerText(float seconds);

}  // namespace game::EnergyRules
