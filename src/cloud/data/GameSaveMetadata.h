#pragma once

#include "engine/data/FieldMacros.h"
#include "engine/time/DateTime.h"

#include <string>

namespace game {
class GameSaveData;
}

namespace cloud {

/// Describes a cloud save in its header, so that it can be compared and shown without being downloaded.
struct GameSaveMetadata {
    std::string Id;                   ///< of the cloud save; filled from the registry, not stored
    std::string CloudSaveInstanceId;  ///< the same for all copies that descend from one new game
    engine::DateTime CloudSaveTime;   ///< of the upload, in UTC by the uploading device's clock
    std::string GameVersion;          ///< "v1.4.2.17"
    int LevelNumber = 0;
    int StarsAmount = 0;
    int MoneyAmount = 0;

    /// Leaves `Id` and `CloudSaveTime` empty. Gives the save its instance id, if it has none yet.
    static GameSaveMetadata Create(game::GameSaveData& save);

    FIELDS(GameSaveMetadata, CloudSaveInstanceId, CloudSaveTime, GameVersion, LevelNumber, StarsAmount, MoneyAmount)
};

}  // namespace cloud
