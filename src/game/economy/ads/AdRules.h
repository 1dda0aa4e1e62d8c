#pragma once

namespace game {

/// Ads start after the rating prompt. Premium players and subscribers never see them.
bool AreAdvertsAllowed();

}  // namespace game
