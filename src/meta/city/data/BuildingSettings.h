#pragma once

#include "engine/data/FieldMacros.h"

#include <string>

namespace city {

/// A building of the city that opens after some levels.
struct BuildingSettings {
    std::string Id;
    int CompletedLevelsCountToUnlock = 0;
    bool IsRelativeLevelsCountToUnlock = true;  ///< counted from when buildings came into the player's game
    bool IsTutorialAvailable = false;
    std::string UnlockLevelId;   ///< the level behind its door
    std::string SpecialEventId;  ///< the event that lights its badge

    SETTINGS(BuildingSettings, Id, CompletedLevelsCountToUnlock, IsRelativeLevelsCountToUnlock, IsTutorialAvailable,
             UnlockLevelId, SpecialEventId)
};

}  // namespace city
