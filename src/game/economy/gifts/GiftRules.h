#pragma once

#include "engine/core/Guid.h"

#include <optional>
#include <set>
#include <vector>

namespace game {

class GameSettings;

/// Which item a gift box holds, and where the cells of the reel stand.
namespace GiftRules {

/// The next item that the designers have planned for the home's zone, or for an earlier one, and that the player
/// doesn't have yet. Premium boxes look into the premium list first. Malformed GUIDs are skipped.
std::optional<engine::Guid> NextPredefinedItem(const GameSettings& settings, const std::set<engine::Guid>& collected,
                                               int zoneIndex, bool usePremiumItems);
/// The items planned for any zone, which random gifts leave alone.
std::set<engine::Guid> AllPredefinedItems(const GameSettings& settings);

/// A ring of cells, scrolled by an offset that grows towards later cells.
struct ReelLayout {
    int CurrentIndex = 0;
    std::vector<float> Positions;  ///< x of each cell from the middle of the reel
};
ReelLayout LayOutReel(int count, float pitch, float offset);

}  // namespace GiftRules
}  // namespace game
