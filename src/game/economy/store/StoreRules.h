#pragma once

namespace game {

class GameSaveData;
class GameSettings;

/// The rating prompt marks the end of the introduction: until then nothing is sold, so that a new player isn't asked
/// for money first.
bool CanOpenStore();

/// The parts of the store that a player is shown.
struct StoreSections {
    bool NoAdsPack = false;
    bool Tickets = false;
    bool VipButton = false;
    bool GemsForAd = false;  ///< once per completed level, and only in place of the VIP button

    bool operator==(const StoreSections&) const = default;
};

StoreSections GetStoreSections(const GameSettings& settings, const GameSaveData& save, bool isPremium,
                               bool hasSubscription);

}  // namespace game
