/*
 * Fills the description of a cloud save from the current game state and the running build.
 */
#include "cloud/data/GameSaveMetadata.h"

#include "engine/data/Types.h"
#include "framework/config/BuildInfo.h"
#include "game/core/data/GameSaveData.h"

namespace cloud {

GameSaveMetadata GameSaveMetadata::Create(game::GameSaveData& save) {
    // The gem balance goes into MoneyAmount, and the instance id comes from the save itself.
    return {.CloudSaveInstanceId = save.CloudSaveInstanceId(),
            .GameVersion = framework::BuildInfo::FormatedVersion(),
            .LevelNumber = save.LevelNumber,
            .StarsAmount = save.Get(game::Currency::Stars),
            .MoneyAmount = save.Get(game::Currency::Gems)};
}

REGISTER_TYPE(GameSaveMetadata)

}  // namespace cloud
